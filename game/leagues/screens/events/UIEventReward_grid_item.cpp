/*
 * Fills one row with a reward's date, machine, tier and worth in credits.
 */
#include "game/leagues/screens/events/UIEventReward_grid_item.h"

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(UIEventReward_grid_item, Component)

void UIEventReward_grid_item::Describe(ClassTable<UIEventReward_grid_item>& t) {
  using Item = UIEventReward_grid_item;
  t.Field("dateTxt", &Item::dateTxt).Field("machineNameTxt", &Item::machineNameTxt);
  t.Field("tierTxt", &Item::tierTxt).Field("awardAmountTxt", &Item::awardAmountTxt);
}

void UIEventReward_grid_item::SetUpRewardItem(const LeagueEventReward& reward) {
  // A date of 0 means that none is known, and the present time stands in for it. Others are Unix
  // times, turned into local time.
  dateTxt->SetText(ConvertTime(
      reward.date != 0 ? SystemClock::ToLocal(DateTime::FromUnix(reward.date.ToDouble()))
                       : GameClock::Now()));
  // A machine that the catalogue doesn't know still gets a row, with a fixed text as its name.
  const LevelDefinition* level = LevelManager::getLevelDefinition(reward.machine);
  machineNameTxt->SetText(level ? level->Title() : "Machine Not Found");
  tierTxt->SetText(GetTier(reward.stage));
  awardAmountTxt->SetText(FormatNumber(
      LeaguesEconomy::GetCreditsForCoinsMultiplier(reward.GetAmount()), Game::numberFormatInt));
}

std::string UIEventReward_grid_item::ConvertTime(DateTime time) {
  // Nothing is padded: 5 March 2009 becomes "3/5/9".
  return Str(time.Month(), "/", time.Day(), "/", time.Year() - 2000);
}

std::string UIEventReward_grid_item::GetTier(int stage) {
  // Repeating the letter gives I, II and III for 1 to 3. It would be wrong from 4 on, so other
  // stages give an empty text.
  return stage >= 1 && stage <= 3 ? std::string(stage, 'I') : "";
}
