// Balloon Canyon Dawn. The window shows three of the five rows. For respins the view draws back and
// it opens to all.
#include <cmath>

#include "game/machine_screens/base/HoldAndRespinReelsHandler.h"
#include "game/reels/layout/ScaleWidthToMatchReelGridWidth.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/BalloonCanyonDawn/ZarArururoridSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/widgets/Panel.h"

class ZarArururoridReelsHandler : public HoldAndRespinReelsHandler {
  using Rules = ZarArururoridSlotMachine;
  static constexpr float animationDuration = 0.5f;
  static constexpr float kOpenScale = 0.67f, kOpenDrop = 30;

  void Init() override {
    // The crown lies below the object that SetOpening scales and moves. Its height is read before
    // the first SetOpening shifts it, because later positions are worked out from this value.
    crown_ = reelsManager->Owner()->FindBelow("Crown");
    crownHeight_ = crown_->Position().y;
    reelsManager->Start(Close());
  }
  Routine Close() {
    SetOpening(0);
    co_await NextFrame();
    SetOpening(0);  // the cabinet has fitted itself to five rows when it started
  }

  Routine OnSpinStart() override {
    // The count of landed symbols starts again with the spin, and a spin that is no respin draws
    // the view in again if it was open.
    if (machine.spinType != SpinType::RESPIN) Zoom(false);
    stopped_mg_symbol = 0;
    co_await NextFrame();
  }

  void OnReelStop(int reelNumber) override {
    if (reelsManager->spinCancelled) return;
    const int reel = reelNumber - 1;
    CellSet cells = rules_.FeatureCells();
    // Symbols locked by earlier spins are taken out, so what remains is what this reel has just
    // landed.
    cells -= machine.symbolsLocked;
    int landed = 0, named = 0;
    for (int row = 0; row < machine.numberOfRows; ++row) {
      if (!cells.Has(reel, row)) continue;
      ++landed;
      named += rules_.jackpotIndexes[reel][row] >= Rules::kMinor;
    }
    if (machine.spinType == SpinType::RESPIN) {
      // In respins a reel sounds once for each named jackpot on it, and the counting towards the
      // trigger below is skipped.
      for (; named > 0; --named) Play("jackpotWin");
      return;
    }
    stopped_mg_symbol += landed;
    // With a trigger of 6, four symbols so far and one more on this reel, missing is 1: the
    // landing sound plays and the anticipation starts. One more on the next reel makes it 0 and
    // brings bonusObtained.
    const int missing = machine.minigameSymbolsToTrigger - stopped_mg_symbol;
    if (landed > 0 && missing > 0) Play("bonusLand");
    if (missing == 1) Keep("bonusAnticipation");
    if (landed == 0 || missing > 0) return;
    Keep("bonusObtained");
    if (named > 0) Play("jackpotWin");
  }
  void OnReelLanded(Reel&, std::string& heard) override {
    if (heard == "mg" && machine.spinType != SpinType::RESPIN) heard.clear();
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (rules_.BeginsRespins()) {
      for (int row : {0, machine.numberOfRows - 1}) ShowRow(row);  // became blanks out of sight
      Zoom(true);
    }
    co_await NextFrame();
  }

  void OnRespinsResumed() override { Zoom(true); }

  void Zoom(bool open) {
    // isOpen_ holds the goal and not the present state, so asking again for the same goal leaves a
    // running zoom undisturbed.
    if (open == isOpen_) return;
    isOpen_ = open;
    zooming_.Kill();
    // The tween sets out from the current opening_, so a zoom that is turned back halfway does not
    // jump. The old one is killed first, or both would write opening_.
    zooming_ = Tween::Value(reelsManager.Get(), opening_, open ? 1.f : 0.f, animationDuration,
                            [this](float opening) { SetOpening(opening); });
  }

  // From 0 to 1. Cabinet and shades follow the window; the jackpots above it stay as they are.
  void SetOpening(float opening) {
    opening_ = opening;
    const MachineLook& look = MachineLook::Current();
    const Vec2 whole = look.WindowSize(machine);
    // Closed, the outer rows at top and bottom are cut off. With one outer row on each side, a
    // spacing of 100 and a whole height of 500, this gives 300 closed, 400 halfway and 500 open.
    const Vec2 seen{whole.x, whole.y - 2 * Rules::kOuterRows * look.symbolSpacing * (1 - opening)};
    const float scale = std::lerp(1.f, kOpenScale, opening), drop = kOpenDrop * opening;

    Object* all = reelsManager->Owner();
    all->SetScale(scale);
    all->SetPosition(Vec2{0, -drop});
    crown_->SetScale(1 / scale);
    // Dividing by the scale cancels what the parent does. For a height of 300 fully open, (300 +
    // 30) / 0.67 is about 492.5; the parent scales that to 330 and lowers it by 30, back to 300.
    crown_->SetPosition(Vec2{0, (crownHeight_ + drop) / scale});
    for (auto* cover : all->GetAllBelow<ScaleWidthToMatchReelGridWidth>()) {
      cover->Owner()->SetScale(Vec3(seen, 1));
    }
    for (Reel* reel : reelsManager->reels()) {
      reel->SetClip(Rect::Around({}, {look.gridColumnWidth, seen.y}));
    }
    auto* columns = all->FindBelow("Columns")->Get<Panel>();
    columns->clips = true;
    columns->clip = Rect::Around({}, seen);
    // The viewport takes the seen share of the whole height, 0.6 for 300 of 500.
    TransformPositionManager::Instance()
        ->GetPosition("ReelViewportAdapter")
        ->SetScale(Vec3{1, seen.y / whole.y, 1});
  }

  // Only one of these longer sounds is held at a time: the handle is kept so that the next one can
  // fade it out.
  void Keep(std::string_view sound) {
    bonusAnticipationAudioSource.FadeOut(0.1f);
    bonusAnticipationAudioSource = Play(sound);
  }

  Rules& rules_ = dynamic_cast<Rules&>(machine);
  Ref<Object> crown_;
  float crownHeight_ = 0, opening_ = 0;
  bool isOpen_ = false;
  Tween zooming_;
  int stopped_mg_symbol = 0;
  SoundHandle bonusAnticipationAudioSource;
};

REGISTER_REELS_HANDLER(ZarArururorid, ZarArururoridReelsHandler)
