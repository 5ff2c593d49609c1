// What the rest of the machine's screen asks of single symbols, and of the reels as a whole.
#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/Reel2DSymbolsStrip.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/motion/Tween.h"
#include "runtime/widgets/Panel.h"

// --- wins

void ReelsManager::HighlightWinningLines() {
  ReelWinCycler::Instance()->ShowWinnings();
  if (machine().waysPay)
    DoWaysPayWinEffecs();
  else
    Survive([&] { handler_->DoStandardLineWinEffects(); });
  if (!SlotsEngine::Instance()->debug.debugShowAllSymbols) return;
  std::vector<SymbolCoordinates> all;
  for (int reel = 0; reel < machine().numberOfReels; ++reel) {
    for (int row = 0; row < machine().numberOfRows; ++row) all.push_back({reel, row});
  }
  ReelWinCycler::Instance()->AddWinProperty(
      {.reelSymbolPos = all, .colour = {0, 1, 1, 1}, .cyclWithOthers = false});
}

void ReelsManager::DoWaysPayWinEffecs() {
  if (MachineLook::Current().IsAnimated || isFreeSpin()) return;
  if (machine().finalCreditPayout.Sign() <= 0) return;
  blinking_ = Start(BlinkSymbolSets(2));
  WinBoxes::Instance()->Undarken();
}

// One win by ways after the other, round and round until the next spin.
Routine ReelsManager::BlinkSymbolSets(float delay) {
  const std::vector<CellSet> wins = machine().waysWinningSymbols;
  while (std::ranges::any_of(wins, &CellSet::Any)) {
    for (CellSet cells : wins) {
      if (!cells.Any()) continue;
      for (Reel* reel : reels_) {
        for (int row = 0; row < machine().numberOfRows; ++row) {
          if (cells.Has(reel->reelNumber, row)) reel->GetSymbolObject(row)->BlinkSymbol();
        }
      }
      co_await Seconds(delay);
    }
  }
}

void ReelsManager::StopAllBlinks() {
  Stop(blinking_);
  for (Reel* reel : reels_) {
    for (ReelSymbol* symbol : reel->GetSymbolStrip()->getSymbols()) symbol->StopBlinkingSymbols();
  }
}

// What respins have dimmed.
void ReelsManager::RestoreSymbolTints() {
  for (Reel* reel : reels_) {
    for (ReelSymbol* symbol : reel->GetSymbolStrip()->getSymbols()) symbol->RefreshTint();
  }
}

// --- locks

bool ReelsManager::LockSymbols(bool playEffect) {
  int count = 0;
  for (int reel = 0; reel < machine().numberOfReels; ++reel) {
    if (machine().reelsLocked[reel]) continue;
    for (int row = 0; row < machine().numberOfRows; ++row) {
      if (!machine().symbolsLocked.Has(reel, row)) continue;
      WinBoxes::Instance()->LockSymbol(reel, row, true, true, !playEffect);
      ++count;
    }
  }
  bool isMore = count > lockedSymbolsCount_;
  if (isMore) PlayLockedSymbolSound();
  lockedSymbolsCount_ = count;
  return isMore;
}

void ReelsManager::UnlockSymbols() {
  for (int reel = 0; reel < machine().numberOfReels; ++reel) {
    for (int row = 0; row < machine().numberOfRows; ++row) {
      if (!machine().symbolsLocked.Has(reel, row)) {
        WinBoxes::Instance()->LockSymbol(reel, row, false, false, false);
      }
    }
  }
}

void ReelsManager::RefreshLockedTopSymbols() {
  for (int reel = 0; reel < machine().numberOfReels; ++reel) {
    for (int row = 0; row < machine().numberOfRows; ++row) {
      if (!machine().symbolsLocked.Has(reel, row)) continue;
      WinBoxes::Instance()->SwapTopSprite(reel, row, machine().GetSymbol(reel, row).ToText());
    }
  }
}

bool ReelsManager::HasLockedSymbols() const { return machine().symbolsLocked.Any(); }

void ReelsManager::PlayLockedSymbolSound() {
  SlotsSoundManager::PlaySound(
      SlotsSoundManager::GetMachineSound(MachineSoundNormalType::symbolLocked), "UI");
}

// --- single symbols

void ReelsManager::SwapSymbol(int reel, int row, const std::string& symbol, bool animated,
                              AnimatedSwapStyle animatedStyle, bool skipAnimate) {
  if (Reel* column = GetReel(reel)) {
    column->GetSymbolStrip()->SwapSymbol(row, symbol, animated, animatedStyle, skipAnimate);
  }
}

void ReelsManager::ExplodeSymbol(int reel, int row, const std::string& symbol) {
  if (Reel* column = GetReel(reel)) column->GetSymbolStrip()->ExplodeSymbol(row, symbol);
}

ReelSymbol* ReelsManager::GetSymbolObject(int reel, int row) const {
  Reel* column = GetReel(reel);
  return column ? column->GetSymbolObject(row) : nullptr;
}

int ReelsManager::GetPositionOfSymbolInReel(int reel, const std::string& symbolName) const {
  Symbol symbol = Symbol::Parse(symbolName);
  for (int row = 0; row < machine().numberOfRows; ++row) {
    if (machine().GetSymbol(reel, row) == symbol) return row;
  }
  return 0;
}

Vec3 ReelsManager::GetReelAnchorPoint(int reel, Side side) const {
  Reel* column = GetReel(reel);
  return column ? column->GetAnchorPoint(side) : Vec3();
}

void ReelsManager::HighlightNudgeReel(float delay) {
  if (delay > 0)
    CallLater("HighlightNudge", delay);
  else
    HighlightNudge();
}

void ReelsManager::HighlightNudge() {
  Survive([&] { handler_->HighlightNudge(); });
  WinBoxes::Instance()->Undarken();
  for (Reel* reel : reels_) {
    if (machine().reelNudgeSteps[reel->reelNumber] != 0) {
      reelFX_->Play<ReelFXTypeNudge>(reel->reelNumber);
    }
  }
}

void ReelsManager::PlaySymbolFlashingSound() {
  if (flashingSoundPlayed_) return;
  flashingSoundPlayed_ = true;
  SlotsSoundManager::PlaySound(SlotsSoundManager::wins().flashingWinSound, "UI");
  CallLater("ResetFlashingSymbolSound", 0.1f);
}

// --- the reels as a whole

void ReelsManager::Fade(bool state, float duration) {
  float alpha = state ? 1.f : 0.f;
  for (Panel* panel : {reelsBGPanel_.Get(), symbolsPanel_.Get(), borderPanel_.Get()}) {
    if (!panel) continue;
    Tween::Kill(panel);
    Tween fade = Tween::Alpha(panel, alpha, duration);
    if (panel != borderPanel_) continue;
    fade.OnStep(this, [this] {  // for what stands on the border
      NotificationCenter::PostNotification(this, kReelsBorderChangeAlpha, borderPanel_->Alpha());
    });
  }
  // Not switched off: a win that shows would wake without its symbols.
  if (highlightersPanel_) highlightersPanel_->SetAlpha(alpha);
  LinesManager::Instance()->ShowRoot(state);
  WinBoxes::Instance()->ShowDarkener(state);
}
