#pragma once
// What the last spin won, on the machine's bar. It counts up a moment after it is told, flashes,
// and fades when the next paid spin starts. The sum of respins or free spins counts on from where
// it stands. Nothing is counted to the player twice.
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/draw/Canvas.h"
#include "runtime/scene/Component.h"

class Label;

class LastWinLabel : public Component {
 public:
  static void Describe(ClassTable<LastWinLabel>& t);

  Ref<Label> lastWinLabel;        // beside it, unless told otherwise
  Ref<Label> winDecriptionLabel;  // fades with the amount
  bool autoFadeOutAfterDuration = false;
  bool fadeOnSpin = true, dontClearOnSpin = false;
  bool animateOutline = false;
  float winFadeOutDuration = 1;
  float countDuration = 0.7f;  // of the count up to an amount; 0: it is there at once

  // `seen`: up to which a window has just counted it.
  void UpdateLastWin(const Decimal& amount, const std::string& prefix, const std::string& suffix,
                     const Decimal& seen = 0);
  void UpdateLastWinText(const std::string& text, Align align, bool hideDescription);
  void SetWinningsTextToZero();
  void SetWinningsTextToZeroDelayed(float delay) { CallLater("SetWinningsTextToZero", delay); }
  void StopAlphaFade();
  bool showingWin() const { return showingWin_; }

  void OnCreated() override;
  void OnStart() override;

 private:
  void OnSpinStarted();
  Routine DelayedUpdate(Decimal amount, std::string prefix, std::string suffix, Decimal seen);
  Routine FlashOutline();
  Routine FadeOut();
  void StartFadeOut();
  void SetAlphas(float alpha);

  RoutineHandle updating_, flashing_, fading_;
  bool isFading_ = false, showingWin_ = false;
  Decimal counted_;    // what it reads, while it shows an amount
  std::string whole_;  // what it reads in the end
  Vec3 cachedPosition_;
  Align cachedAlign_ = Align::Right;
};
