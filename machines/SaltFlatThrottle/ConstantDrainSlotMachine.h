#pragma once
// Salt Flat Throttle. Now and then wilds appear after the reels have stopped, and the faster the
// player spins, the more they are. A tachometer measures that; autospin, turbo and free spins
// overrule it.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class ConstantDrainSlotMachine : public SlotMachine, public CarriesOver {
 public:
  enum class PlaySpeed { TACH_25, TACH_50, AUTO, TURBO, FREESPINS };
  static constexpr int kPlaySpeeds = 5;

  // How the game ran in a frame.
  struct Pace {
    float seconds = 0;
    bool isHeld = false, isAutospin = false, isTurbo = false;
  };

  float playSpeedMeter = 0;  // 0 to 1
  PlaySpeed currentPlaySpeed = PlaySpeed::TACH_25;
  CellSet wildAppear;  // the random wilds of this spin
  std::string debugPrintMeter;

  void OnTimeProcess() override;
  void ProcessSpinTimes(const Pace& pace);
  void SetupDebugPrintMeter();

  void AddFreespinScatter() override;
  void AddMinigameScatter() override {}
  void CarryOver(Luggage& each) override;
  void PrintSampling() override;

 private:
  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

  void AddRandomWilds();

  std::array<RandomSet, kPlaySpeeds> wildCountRollers_;
  std::vector<float> recentSpinTimes_;  // their ages in seconds, the oldest first
  Pace pace_;                           // of the last frame
  int sampledSpeed_ = 0;
};
