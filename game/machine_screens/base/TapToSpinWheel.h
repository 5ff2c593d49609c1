#pragma once
// A wheel in a window: its wedges fan out, a tap (or autospin) starts it, and it stops on the wedge
// that has won. What is on the wedges, how the button behaves and how it ends is its heir's; the
// template is built on wheels/TapToSpin.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/machine_screens/base/WheelPopup.h"
#include "runtime/sound/Sound.h"

class BaseLightEffects;
class CircleLightEffects;
class Label;
class SpinnableWheel;
class Sprite;
class Tweener;

// Unturned, it points up. It has a panel, by which the winner comes before the wheel's mask.
class BonusWheel2Wedge : public Component {
 public:
  static void Describe(ClassTable<BonusWheel2Wedge>& t);

  Ref<Sprite> wedgeBG;
  Ref<Label> awardsLabel;
  Colour color;

  void SetColor(Colour c, Colour textColor);
  void ResetWedge(const std::string& amount);  // and grows out of the hub
  void Win(bool win);
};

class TapToSpinWheel : public WheelPopup {
 public:
  static void Describe(ClassTable<TapToSpinWheel>& t);

  std::string wedge;  // the template of a BonusWheel2Wedge
  Ref<Object> wedgwsParent;
  Ref<SpinnableWheel> wheel;
  Ref<Tweener> wheelTweenPosition;
  Ref<BaseLightEffects> lightEffects;
  Ref<CircleLightEffects> circleLightEffects;
  Ref<Object> wedgeWinLight, mask, centerLight, CoinsGroup;
  std::string spinButtonSoundClip;  // over and over, while the button waits
  std::vector<Colour> colors;       // of the wedges, in turn
  Colour colorOnWhiteWedge;         // of the first wedge's amount

  std::vector<Ref<BonusWheel2Wedge>> Wedges;
  int winIndex = 0;
  bool isSpining = false;

  void OnSpinBtnClick();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  virtual std::vector<Decimal> Amounts() const = 0;  // clockwise from the pointer
  virtual std::string Caption(int wedge, const Decimal& amount) const;  // "1.5M"
  virtual int WinningWedge() const = 0;
  virtual Routine OfferButton() = 0;   // until it shows; it calls PlayButtonLoop
  virtual Routine AnswerButton() = 0;  // from the tap until the wheel may start
  virtual Routine CloseWheel() = 0;    // from the stop until the window may close

  void PlayButtonLoop(float volume = 1);
  static Routine PlayTween(Ref<Tweener> tween, bool forward, float duration, float delay = 0);

 private:
  void CreateWheelWedges(int count);
  Routine ShowWedges();
  Routine Spin();
  void OnSpinComplete();
  Routine Finish();

  SoundHandle audioSource;
};
