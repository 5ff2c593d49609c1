#pragma once
// What lies behind the reels, one piece for each.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class Widget;

// Their grounds, copies of the machine's reelColumnBGTemplate. They glow during free spins.
class ReelColumnsBG : public Component {
 public:
  static void Describe(ClassTable<ReelColumnsBG>& t);
  static inline Signal<Colour> startBgEffect;  // all that there are
  static inline Signal<> stopBgEffect;

  float glowSeconds = 0.5f;  // each way
  float freeSpinsTint = 1;   // how far they go towards the machine's colour then

  void onStartBgEffect(Colour colour) { Glow(colour, 1); }
  void onStopBgEffect();

  void OnCreated() override;
  void OnReelsBuilt();
  void OnFreeSpinsStart();

 private:
  void Glow(Colour colour, float strength);

  struct Tinted {
    Ref<Widget> widget;
    Colour originalColor;
  };
  std::vector<Tinted> colorTarget_;
};

// A shade, copies of one sprite: it sets the reels off from the scenery where their grounds let
// that through.
class ReelColumnsDarkener : public Component {
 public:
  static void Describe(ClassTable<ReelColumnsDarkener>& t);
  Ref<Object> columnSprite;  // switched off, and sized by its scale

  void OnCreated() override;
  void OnReelsBuilt();
};
