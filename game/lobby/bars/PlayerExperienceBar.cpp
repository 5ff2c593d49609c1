#include "game/lobby/bars/PlayerExperienceBar.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(PlayerExperienceBar, Component)
void PlayerExperienceBar::Describe(ClassTable<PlayerExperienceBar>& t) {
  t.Field("levelLabel", &PlayerExperienceBar::levelLabel)
      .Field("expLabel", &PlayerExperienceBar::expLabel)
      .Field("expSlider", &PlayerExperienceBar::expSlider)
      .Field("nextLevelLabel", &PlayerExperienceBar::nextLevelLabel)
      .Call("OnDataReady", &PlayerExperienceBar::Refresh)
      .Call("OnLocalize", &PlayerExperienceBar::Refresh)
      .Call("Refresh", &PlayerExperienceBar::Refresh);
}

void PlayerExperienceBar::OnCreated() {
  NotificationCenter::AddObserver(this, "OnDataReady");
  NotificationCenter::AddObserver(this, "OnLocalize");
  PlayerScore::ExperienceChanged().Add(this, [this](PlayerScore::ExperienceChange change) {
    if (change.newLevel && expSlider) expSlider->Jump(0);
    CallLater("Refresh", change.delay);
  });
}

void PlayerExperienceBar::Refresh() {
  const Player& player = Player::Instance();
  double part = PlayerScore::ExperiencePercent();
  if (levelLabel) {
    levelLabel->SetText(Format(Localization::Localize("level_n", "LEVEL {0}"), {player.level()}));
  }
  if (expSlider) expSlider->SetValue(static_cast<float>(part));
  if (expLabel) expLabel->SetText(Str(static_cast<int>(part * 100), "%"));
  if (nextLevelLabel) nextLevelLabel->SetText(FormatNumber(Economy::xpNeeded, "n0"));
}
