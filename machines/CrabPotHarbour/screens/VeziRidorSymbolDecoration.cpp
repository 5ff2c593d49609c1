// Crab Pot Harbour
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// The jackpot sticker. It whirls down on its cell as the reel stops.
class VeziRidorSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<VeziRidorSymbolDecoration>& t) {
    using D = VeziRidorSymbolDecoration;
    t.Field("sticker", &D::sticker).Field("highlight", &D::highlight);
    t.Field("jackpotStopSound", &D::jackpotStopSound);
  }
  Ref<Sprite> sticker, highlight;  // the latter pulses while it shows
  std::string jackpotStopSound;

  void Init() override {
    // OnReelColunmStop moves and turns the sticker, so the place and angle set in the scene are
    // kept here as the end of each fall.
    restsAt_ = sticker->Owner()->Position();
    restsTurned_ = sticker->Owner()->Turn().z;
    Show(false);
  }

  void SetDecoration(const std::string& /*spriteName*/, int depth) override {
    highlight->depth = depth + kAboveSymbols;
    sticker->depth = highlight->depth + 1;
    // Ends a fall still under way, so that the sticker isn't caught half way down when the symbol
    // changes.
    Tween::Complete(sticker->Owner());
    const bool isInBox = reelSymbol->Mode == ReelSymbolMode::INWINBOX;
    Show(isInBox && IsStickered());
    // The box is looked up until it is found and then kept; from then on OnLateFrame decides what
    // shows.
    if (!isInBox || box_) return;
    // A symbol that dances in its box replaces the picture, and all that is below that.
    box_ = Owner()->GetAbove<WinBoxHighlighter>();
    if (box_) Owner()->SetParent(box_->Owner());
  }

  void OnLateFrame() override {
    // Inside a box the sticker comes and goes with the box, so this is checked every frame.
    if (box_) Show(box_->IsShowing() && IsStickered());
  }

  void OnReelColunmStop() override {
    // Only a symbol on the strip drops its sticker; the one in a win box has it in place from
    // SetDecoration.
    if (reelSymbol->Mode != ReelSymbolMode::INSTRIP || !IsStickered()) return;
    constexpr float kFall = 0.7f;
    Object* falling = sticker->Owner();
    Show(true);
    falling->SetScale(3);
    falling->SetPosition(Vec2{});
    falling->SetTurn(0);
    Tween::Scale(falling, 1, kFall).Ease(Ease::BounceIn);
    Tween::Move(falling, restsAt_, kFall).Ease(Ease::ExpoIn);
    // 1080 is three whole turns, so the sticker ends as it rests: from a rest of 10 it turns to
    // 1090, which looks the same.
    Tween::Turn(falling, restsTurned_ + 1080, kFall).Ease(Ease::QuartIn);
    SlotsSoundManager::PlaySFX(jackpotStopSound);
  }

  void SetAlpha(float alpha) override { sticker->SetAlpha(alpha); }

 private:
  static constexpr int kAboveSymbols = 50;

  bool IsStickered() const {
    const auto* harbour = dynamic_cast<const VeziRidorSlotMachine*>(machine());
    const int row = reelSymbol->reelPosY;  // -1, above the window, is also "no sticker"
    // The cast gives null on another machine, which then has no stickers. Row 2 of reel 3 is
    // stickered only if reelJackpotPositions[3] is 2.
    return harbour && row >= 0 && harbour->reelJackpotPositions[reelSymbol->reelPosX] == row;
  }
  void Show(bool on) {
    sticker->SetActive(on);
    highlight->SetActive(on);
  }

  Ref<WinBoxHighlighter> box_;
  Vec3 restsAt_;
  float restsTurned_ = 0;
};
REGISTER_COMPONENT(VeziRidorSymbolDecoration, Component)
