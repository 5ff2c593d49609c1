#pragma once
// The machine in another light while free spins are shown: fades its panel in and out, behind the
// reels or on their border.
//   <Panel alpha="0"/><FreeSpinMood place="MachineBackground" content="#Sky" light="#Rays"/>
#include <string>
#include <vector>

#include "game/presentation/screens/BaseMachineAnimationEffects.h"

class Widget;

class FreeSpinMood : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<FreeSpinMood>& t);

  std::string place;                     // of the screen, below which it goes
  std::vector<Ref<Object>> content;      // off while nobody sees it
  std::vector<Ref<Widget>> deep, light;  // take the machine's colours, and keep their alpha
  float seconds = 0.8f;

  void Init() override { SwitchContent(false); }
  void OnFrame() override;

 private:
  void TakePlace() override;
  static void Tint(const std::vector<Ref<Widget>>& widgets, Colour colour);
  void SwitchContent(bool on);
  bool isShown_ = false;
};
