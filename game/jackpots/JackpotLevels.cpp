/*
 * Shows how far a player's jackpots have grown, as a marker display and as a window that compares
 * two neighbouring levels. The window keeps just the index of the right side; opening and stepping
 * go through ShowStep, which clamps it and repaints both sides. RefreshSelection hands each
 * display its level explicitly, while a display refreshed without one asks Game for the player's
 * own.
 */
#include "game/jackpots/JackpotLevels.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/jackpots/JackpotHelp.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/player/Game.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(JackPotLevelsUIController, Component)
REGISTER_COMPONENT(JackpotLevelingPopUp, Component)

void JackPotLevelsUIController::Describe(ClassTable<JackPotLevelsUIController>& t) {
  using Display = JackPotLevelsUIController;
  t.Field("starLevels", &Display::starLevels).Field("moneyLevels", &Display::moneyLevels);
  t.Field("jewelLevels", &Display::jewelLevels).Field("pot", &Display::pot);
  t.Field("levelColors", &Display::levelColors);
  t.Field("refreshOnEnable", &Display::refreshOnEnable);
}

void JackPotLevelsUIController::OnEnabled() {
  if (refreshOnEnable) refreshUI();
}

void JackPotLevelsUIController::refreshUI(int setTolevel) {
  constexpr int kGroup = 5;
  int level = setTolevel < 0 ? Game::CurrentJackpotLevelIndex() : setTolevel;
  // previousLevel_ starts at -1, so the first level from 0 up is drawn, and a repeated one is
  // skipped.
  if (std::exchange(previousLevel_, level) == level) return;
  for (const auto* markers : {&starLevels, &moneyLevels, &jewelLevels}) {
    // Level 7 lights marker 2 in each list, but a list of only two markers stops at its last, 1.
    // An empty list has last at -1 and skips the loop.
    int last = static_cast<int>(markers->size()) - 1, shown = std::min(level % kGroup, last);
    for (int i = 0; i <= last; ++i) {
      if (Object* marker = (*markers)[i]) marker->SetActive(i == shown);
    }
  }
  // Level 7 falls in group 1. A group beyond the colours leaves the pot as it is.
  std::size_t group = level / kGroup;
  if (pot && group < levelColors.size()) pot->colour = levelColors[group];
}

// --- the window

void JackpotLevelingPopUp::Describe(ClassTable<JackpotLevelingPopUp>& t) {
  using Self = JackpotLevelingPopUp;
  t.Field("personalPot", &Self::personalPot).Field("otherPot", &Self::otherPot);
  t.Field("percentages", &Self::percentages).Field("frames", &Self::frames);
  t.Field("tokens", &Self::tokens).Field("badges", &Self::badges);
  t.Field("vipLabels", &Self::vipLabels).Field("coinLabels", &Self::coinLabels);
  t.Field("checkMarks", &Self::checkMarks);
  t.Call("StepUp", &Self::StepUp).Call("StepDown", &Self::StepDown);
  t.Call("OnClickInfoButton", &Self::OnClickInfoButton);
}

void JackpotLevelingPopUp::Open() {
  ConnectionlessPopupManager::EnableWindow<JackpotLevelingPopUp>(128, true);
}

void JackpotLevelingPopUp::OnEnabled() {
  // Puts the player's level on the left. At the top level the clamp in ShowStep moves it to the
  // right instead.
  ShowStep(Game::CurrentJackpotLevelIndex() + 1);
  if (GameLevelLoadLogic::InLobby()) ProgressiveJackpot::JackpotClickInLobby();
  if (GameLevelLoadLogic::InGame()) ProgressiveJackpot::JackpotClickInGameScene();
}

void JackpotLevelingPopUp::OnClickInfoButton() {
  JackpotDisplayBook::Open();
  SetActive(false);
}

void JackpotLevelingPopUp::ShowStep(int index) {
  // The lower bound of 1 leaves room for a left side: with 10 levels the right runs from 1 to 9
  // and the left from 0 to 8. The table needs at least two levels, or the bounds cross.
  stepIndex_ = std::clamp(index, 1, static_cast<int>(Game::jackpotLevels().size()) - 1);
  RefreshSelection(1, stepIndex_);
  RefreshSelection(0, stepIndex_ - 1);
}

void JackpotLevelingPopUp::RefreshSelection(int side, int index) {
  const Game::JackpotLevelInfo& level = Game::jackpotLevels()[index];
  for (JackPotLevelsUIController* pot : side == 0 ? personalPot : otherPot) pot->refreshUI(index);
  frames[side]->SetSprite(Game::CurrentJackpotLevelIndex() >= index ? "PurpleButton"
                                                                    : "BrownButton");
  percentages[side]->SetText(Str("+", level.multiplier, "%"));
  badges[side]->SetActive(level.vipLevelReq > 0);
  tokens[side]->SetActive(level.vipLevelReq <= 0);
  vipLabels[side]->SetText(Str(level.vipLevelReq));
  // A pack of 2000 credits at 150 percent asks for a balance of 3000.
  Decimal balance = Game::base199CreditPackSize() * level.creditBalanceReqPackPercent / 100;
  coinLabels[side]->SetText(MetricSystem::Abbreviate(balance));
  coinLabels[side]->Owner()->Parent()->SetActive(balance > 0);  // some levels ask only for a VIP
  checkMarks[side]->SetActive(Game::isJackpotLevelIndexSatisfied(index));
}
