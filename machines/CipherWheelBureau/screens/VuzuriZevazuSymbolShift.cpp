/*
 * Covers a reel with a column of sprites and slides it until top symbols fill the window. Show
 * picks the reels, the distance and the direction, then calls Setup and Play for each effect.
 * Setup copies the reel's visible symbols, so it must run before ShiftReel updates the reel
 * underneath. The real reel is hidden during the slide and comes back shortly before the effect
 * stops, or through OnDisabled.
 */
#include "machines/CipherWheelBureau/screens/VuzuriZevazuSymbolShift.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ReelFXTypeVuzuriZevazuSymbolShift, ReelFXType)
REGISTER_COMPONENT(VuzuriZevazuSymbolShiftHandler, Component)

namespace {
// Must match SYMBOL_RESPIN, with which the machine's StartRespins fills the outer reels.
constexpr const char* kTopSymbol = "10";
}  // namespace

// --- the column

void ReelFXTypeVuzuriZevazuSymbolShift::Describe(ClassTable<ReelFXTypeVuzuriZevazuSymbolShift>& t) {
  t.Field("glowEffects", &ReelFXTypeVuzuriZevazuSymbolShift::glowEffects);
  t.Field("symbolParent", &ReelFXTypeVuzuriZevazuSymbolShift::symbolParent);
}

void ReelFXTypeVuzuriZevazuSymbolShift::Setup(int reel, int symbolsPerRow, int shiftSymbolsCount,
                                              bool downwards) {
  const MachineLook& look = MachineLook::Current();
  reel_ = ReelsManager::Instance()->GetReel(reel);
  // Three windows of sprites, kept for later slides: for 3 rows these are rows -3 to 5, and only 0
  // to 2 copy the reel. A full shift of 3 either way thus still covers the window.
  while (std::ssize(symbols) < 3 * symbolsPerRow) {
    symbols.emplace_back(Object::Make("Symbol", symbolParent)->Add<Sprite>());
  }
  const float middle = static_cast<float>(symbolsPerRow - 1) / 2;
  for (int row = -symbolsPerRow; Sprite * sprite : symbols) {
    const bool isSeen = row >= 0 && row < symbolsPerRow;
    sprite->SetPicture(MachineLook::Picture(isSeen ? reel_->GetSymbolName(row) : kTopSymbol));
    sprite->size = {look.CellWidth(), look.CellHeight()};
    sprite->Owner()->SetPosition(
        Vec2{0, (middle - static_cast<float>(row++)) * look.symbolSpacing});
  }
  const auto steps = static_cast<float>(shiftSymbolsCount);
  target_ = (downwards ? -steps : steps) * look.symbolSpacing;
  // One step takes 0.56 seconds, and three take (2 * 0.35 + 1) * 0.56 = 0.952.
  slideSeconds_ = ((steps - 1) * 0.35f + 1) * 0.56f;
}

void ReelFXTypeVuzuriZevazuSymbolShift::Play() {
  ReelFXType::Play();
  glowEffects->SetActive(true);
  WinBoxes::Instance()->HideAllOnColumn(reelNumber);
  Start(ShiftReel());
}

Routine ReelFXTypeVuzuriZevazuSymbolShift::ShiftReel() {
  reel_->UpdateNextSymbolStripSprites();
  reel_->SetActive(false);
  co_await Finished(Tween::MoveY(symbolParent, target_ * 0.95f, slideSeconds_).Ease(Ease::ExpoIn));
  SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound(MachineSoundNormalType::respin),
                               "UI");
  co_await Finished(Tween::MoveY(symbolParent, target_, 0.7f).Ease(Ease::ElasticOut));
  co_await Seconds(0.5f);
  reel_->SetActive(true);
  co_await Seconds(0.2f);
  Stop();
}

void ReelFXTypeVuzuriZevazuSymbolShift::OnDisabled() {
  if (reel_) reel_->SetActive(true);
  if (!symbolParent) return;
  Tween::Kill(symbolParent.Get());
  // Setup places the sprites relative to this parent, so it must be back at zero before the next
  // slide.
  symbolParent->SetPosition(Vec2());
}

// --- which reels slide

void VuzuriZevazuSymbolShiftHandler::Show() {
  const MachineFront& machine = PlayedMachine();
  ReelsManager& reels = *ReelsManager::Instance();
  const int rows = machine.numberOfRows;
  auto shift = [&](int reel, int count, bool downwards) {
    auto* effect = reels.reelFX()->GetReelFX<ReelFXTypeVuzuriZevazuSymbolShift>(reel);
    if (!effect) return;
    effect->Setup(reel, rows, count, downwards);
    effect->Play();
  };
  auto isGap = [&](int row) { return reels.GetReel(0)->GetSymbolName(row) != kTopSymbol; };

  if (isGap(0) || isGap(rows - 1)) {
    // A gap at the top is closed by moving up one, a gap at the bottom by moving down one.
    shift(0, 1, !isGap(0));
  } else {
    for (int row = 1; row < rows - 1; ++row) {  // no slide closes a gap in the middle
      if (isGap(row))
        WinBoxes::Instance()->GetWinBoxHighlighter(0, row)->DoSwapAnimation(kTopSymbol);
    }
  }
  // The last reel is replaced whole, whatever it shows.
  shift(machine.numberOfReels - 1, rows, true);
}
