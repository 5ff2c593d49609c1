// The rewards of the levels ahead: the list behind the level bar, and the teaser below it.
#include <algorithm>
#include <vector>

#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/PlayerExperienceBar.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

namespace {

class PlayerLevelRewardGroup : public Component {
 public:
  static void Describe(ClassTable<PlayerLevelRewardGroup>& t) {
    using G = PlayerLevelRewardGroup;
    t.Field("NotCompletedGroup", &G::NotCompletedGroup).Field("CompletedGroup", &G::CompletedGroup);
    t.Field("LevelStarSprite", &G::LevelStarSprite).Field("RewardSprite", &G::RewardSprite);
    t.Field("PlayerLevelLabel", &G::PlayerLevelLabel).Field("tickImage", &G::tickImage);
    t.Field("LevelRewardLabel", &G::LevelRewardLabel).Field("multiplyLabel", &G::multiplyLabel);
    t.Field("ProgressSlider", &G::ProgressSlider);
  }
  Ref<Object> NotCompletedGroup, CompletedGroup, tickImage, multiplyLabel;
  Ref<Sprite> LevelStarSprite, RewardSprite;
  Ref<Label> PlayerLevelLabel, LevelRewardLabel;
  Ref<ProgressBar> ProgressSlider;

  void Setup(int level) {
    const LevelUpRewardType kind = PlayerLevelUpEconomy::GetRewardTypeForLevel(level);
    const int reached = Player::Instance().level();
    if (CompletedGroup) CompletedGroup->SetActive(reached >= level);
    if (NotCompletedGroup) NotCompletedGroup->SetActive(reached < level);
    if (tickImage) tickImage->SetActive(level != 1);
    LevelStarSprite->SetPicture(LevelRewardLooks::StarOfLevel(level));
    PlayerLevelLabel->SetText(Str(level));
    LevelRewardLabel->SetText(NameOf(kind));
    RewardSprite->SetPicture(LevelRewardLooks::Icon(kind));
    multiplyLabel->SetActive(kind == LevelUpRewardType::FREE_COINS &&
                             PlayerLevelUpEconomy::AreFreeCoinsDoubled());
    if (!ProgressSlider) return;
    ProgressSlider->SetActive(level == reached + 1);
    ProgressSlider->Jump(std::max(static_cast<float>(PlayerScore::ExperiencePercent()), 0.01f));
  }

 private:
  virtual std::string NameOf(LevelUpRewardType kind) { return LevelRewardLooks::ShortName(kind); }
};
REGISTER_COMPONENT(PlayerLevelRewardGroup, Component)

class PlayerLevelRewardTooltip : public PlayerLevelRewardGroup {
 public:
  static void Describe(ClassTable<PlayerLevelRewardTooltip>& t) {
    t.Call("Hide", &PlayerLevelRewardTooltip::Hide);
  }
  static void Tease(int level) {
    auto* tooltip = Scenes::Find<PlayerLevelRewardTooltip>(Inactive::Include);
    if (!tooltip || tooltip->IsActive()) return;
    tooltip->Setup(level);
    tooltip->SetActive(true);
  }

 private:
  void Hide() { SetActive(false); }
  std::string NameOf(LevelUpRewardType kind) override { return LevelRewardLooks::LongName(kind); }
};
REGISTER_COMPONENT(PlayerLevelRewardTooltip, PlayerLevelRewardGroup)
FILL_SLOTS { LevelBarSlots::ShowNextRewardTeaser = &PlayerLevelRewardTooltip::Tease; }

// The tenth level, which leads to the star jackpot.
class PlayerLevelRewardGroupBig : public PlayerLevelRewardGroup {
 public:
  static void Describe(ClassTable<PlayerLevelRewardGroupBig>& t) {
    using G = PlayerLevelRewardGroupBig;
    t.Field("RewardGroupV1", &G::RewardGroupV1).Field("RewardGroupV2", &G::RewardGroupV2);
    t.Field("parentPopup", &G::parentPopup).Call("OpenStarJackpot", &G::OpenStarJackpot);
  }
  Ref<Object> RewardGroupV1, RewardGroupV2, parentPopup;

  void OnEnabled() override {
    RewardGroupV2->SetActive(PlayerLevelUpController::UseStarJackpot());
    RewardGroupV1->SetActive(!PlayerLevelUpController::UseStarJackpot());
  }
  void OpenStarJackpot() {
    if (!PlayerLevelUpController::UseStarJackpot()) return;
    ConnectionlessPopupManager::EnableWindow("StarJackpotWheelWindow",
                                             OtherWindowsManager::DefaultPriorityIndex, true);
    parentPopup->SetActive(false);
  }
};
REGISTER_COMPONENT(PlayerLevelRewardGroupBig, PlayerLevelRewardGroup)

class PlayerLevelRewardsPopup : public Component {
 public:
  static void Describe(ClassTable<PlayerLevelRewardsPopup>& t) {
    using P = PlayerLevelRewardsPopup;
    t.Field("arrow", &P::arrow).Field("RewardGroups", &P::RewardGroups);
    t.Field("BigRewardGroup", &P::BigRewardGroup).Field("starsGroup", &P::starsGroup);
  }
  Ref<Object> arrow, starsGroup;
  std::vector<Ref<PlayerLevelRewardGroup>> RewardGroups;
  Ref<PlayerLevelRewardGroup> BigRewardGroup;

  void OnEnabled() override {
    int level = Player::Instance().level() / 10 * 10;
    for (PlayerLevelRewardGroup* group : RewardGroups) {
      group->SetActive(level > 0);
      group->Setup(std::max(level++, 1));
    }
    BigRewardGroup->Setup(level);
    starsGroup->SetActive(PlayerLevelUpController::UseStarJackpot());
    PlayerLevelUpController::Instance()->UpdateWedgeData();

    const MachineFront* machine =
        SlotsEngine::IfMade() ? SlotsEngine::IfMade()->machine() : nullptr;
    const bool barIsAside = machine && machine->noCharge();  // there is no bet to choose
    arrow->SetActive(GameLevelLoadLogic::InGame());          // the lobby has its bar elsewhere
    arrow->SetPosition(Vec2{barIsAside ? 200.f : 0.f, arrow->Position().y});
  }
};
REGISTER_COMPONENT(PlayerLevelRewardsPopup, Component)

}  // namespace
