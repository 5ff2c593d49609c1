/*
 * Ties the fields of club events and their rewards to the JSON names they are read and written by,
 * and folds rewards of several stages into one.
 */
#include "game/leagues/model/LeagueEvent.h"

#include <algorithm>

const LeagueEvent::Keys& LeagueEvent::KeyedFields() {
  using E = LeagueEvent;
  static const Keys keys{
      {&E::Id, "id"},           {&E::Current, "current"}, {&E::CoinsMultiplier, "coins"},
      {&E::Machine, "machine"}, {&E::Paid, "paid"},       {&E::Stage, "stage"},
      {&E::Level, "level"},     {&E::Mvps, "mvps"}};
  return keys;
}

const LeagueEventReward::Keys& LeagueEventReward::KeyedFields() {
  using R = LeagueEventReward;
  static const Keys keys{{&R::machine, "machine"},
                         {&R::amount, "coins_multiple"},
                         {&R::stage, "stage"},
                         {&R::date, "date"},
                         {&R::player, "player"}};
  return keys;
}

void LeagueEventReward::Combine(const LeagueEventReward& other) {
  // A startStage of -1 means nothing was combined yet, so the range starts as the reward's own
  // stage. Stage 2 joined by stage 3 covers 2 to 3 with both amounts; a second 3 adds nothing.
  if (startStage == -1) startStage = stage;
  if (other.stage >= startStage && other.stage <= stage) return;
  startStage = std::min(startStage, other.stage);
  stage = std::max(stage, other.stage);
  amount = (GetAmount() + other.GetAmount()).ToText();
}
