// The star jackpot's window, the popup that shows where a new star went, and their parts.
#include <algorithm>
#include <optional>
#include <vector>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/bonuses/stars/StarJackpotSpinWheel.h"
#include "game/player/Player.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

const PlayerLevelStarData& HeldStars() {
  return PlayerLevelUpController::Instance()->LevelStarData();
}

// Explains it all; its template is all that there is to it.
class PlayerLevelInfoPopup : public Component {
 public:
  static void Describe(ClassTable<PlayerLevelInfoPopup>&) {}
  static void Show() { ConnectionlessPopupManager::EnableWindow("PlayerLevelInfoPopup", 0, false); }
};
REGISTER_COMPONENT(PlayerLevelInfoPopup, Component)

// The ten stars of the player's run of levels, those held alight, and the time that they last.
class PlayerLevelStarIndicatorGroup : public FrameSkipper {
 public:
  static void Describe(ClassTable<PlayerLevelStarIndicatorGroup>& t) {
    using G = PlayerLevelStarIndicatorGroup;
    t.Field("starsGroup", &G::starsGroup).Field("timerLabel", &G::timerLabel);
    t.Field("colorOn", &G::colorOn).Field("colorOff", &G::colorOff);
  }
  Ref<Object> starsGroup;  // holds the ten sprites
  Ref<Label> timerLabel;
  Colour colorOn{1, 1, 1, 1}, colorOff{0.34f, 0.34f, 0.34f, 1};

  void OnEnabled() override { UpdateLogic(); }
  void UpdateLogic() override {
    const PlayerLevelStarData& stars = HeldStars();
    const TimeSpan left = std::max(stars.GetTimeSpanRemaining(), TimeSpan());
    starsGroup->SetPosition(Vec2{stars.timerStarted ? -400.f : -263.f, starsGroup->Position().y});
    timerLabel->SetActive(stars.timerStarted);
    timerLabel->SetText(Format("{0:#0}:{1:00}:{2:00}",
                               {left.Days() * 24 + left.Hours(), left.Minutes(), left.Seconds()}));
    int level = (Player::Instance().level() - 1) / 10 * 10;
    for (Object* star : starsGroup->Children()) {
      auto* sprite = star->Get<Sprite>();
      sprite->SetPicture(LevelRewardLooks::StarOfLevel(++level));
      sprite->colour = std::ranges::count(stars.collectedStars, level) > 0 ? colorOn : colorOff;
    }
  }
};
REGISTER_COMPONENT(PlayerLevelStarIndicatorGroup, FrameSkipper)

// A lamp with what one kind of star is worth.
class StarJackpotInfoToggle : public Component {
 public:
  static void Describe(ClassTable<StarJackpotInfoToggle>& t) {
    using T = StarJackpotInfoToggle;
    t.Field("starJackpotType", &T::starJackpotType).Field("shadowSprite", &T::shadowSprite);
    t.Field("coinAmountLabel", &T::coinAmountLabel);
  }
  StarRewardType starJackpotType{};
  Ref<Label> coinAmountLabel;
  Ref<Object> shadowSprite;

  void OnEnabled() override {
    coinAmountLabel->SetText(
        LevelRewardLooks::Amount(PlayerLevelUpEconomy::GetStarJackpotReward(starJackpotType)));
  }
  void ToggleLight(bool on) { shadowSprite->SetActive(!on); }
};
REGISTER_COMPONENT(StarJackpotInfoToggle, Component)

class StarJackpotInfoToggleGroup : public Component {
 public:
  static void Describe(ClassTable<StarJackpotInfoToggleGroup>& t) {
    t.Field("togglesGroup", &StarJackpotInfoToggleGroup::togglesGroup);
  }
  std::vector<Ref<StarJackpotInfoToggle>> togglesGroup;

  void SetOn() {
    for (StarJackpotInfoToggle* lamp : togglesGroup) lamp->ToggleLight(true);
  }
  void SetReward(const PlayerLevelStarData::Wedge& won) {
    for (StarJackpotInfoToggle* lamp : togglesGroup) {
      lamp->ToggleLight(won.isStarReward && lamp->starJackpotType == won.starType);
    }
  }
};
REGISTER_COMPONENT(StarJackpotInfoToggleGroup, Component)

class StarJackpotLevelLabel : public Component {
 public:
  static void Describe(ClassTable<StarJackpotLevelLabel>& t) {
    t.Field("levelLabel", &StarJackpotLevelLabel::levelLabel);
  }
  Ref<Label> levelLabel;

  void OnEnabled() override { levelLabel->SetText(Str(Player::Instance().level() / 10 * 10 + 10)); }
};
REGISTER_COMPONENT(StarJackpotLevelLabel, Component)

class StarJackpotRewardBanner : public Component {
 public:
  static void Describe(ClassTable<StarJackpotRewardBanner>& t) {
    using B = StarJackpotRewardBanner;
    t.Field("rewardLights", &B::rewardLights).Field("titleLabel", &B::titleLabel);
    t.Field("amountLabel", &B::amountLabel).Field("picture", &B::picture);
  }
  Ref<LightEffects> rewardLights;
  Ref<Label> titleLabel, amountLabel;
  Ref<Sprite> picture;

  void SetupReward(const PlayerLevelStarData::Wedge& won) {
    amountLabel->SetText(LevelRewardLooks::Amount(won.amount));
    titleLabel->SetText(won.isStarReward ? LevelRewardLooks::JackpotName(won.starType)
                                         : Localization::Localize("reward_upper"));
    picture->SetPicture(won.isStarReward ? LevelRewardLooks::Star(won.starType) : "frames/coins");
    rewardLights->SetLightAnimation();
  }
};
REGISTER_COMPONENT(StarJackpotRewardBanner, Component)

// Shows whichever state the star jackpot is in, also when that changes while it is open.
class StarJackpotWheelWindow : public Component {
 public:
  static void Describe(ClassTable<StarJackpotWheelWindow>& t) {
    using W = StarJackpotWheelWindow;
    t.Field("spinWheel", &W::spinWheel).Field("infoToggleGroup", &W::infoToggleGroup);
    t.Field("wheelGroup", &W::wheelGroup).Field("rewardGroup", &W::rewardGroup);
    t.Field("levelStarGroup", &W::levelStarGroup).Field("bannerGroup", &W::bannerGroup);
    t.Field("closeButton", &W::closeButton).Field("spinButton", &W::spinButton);
    t.Field("collectButton", &W::collectButton).Field("collectParticles", &W::collectParticles);
    t.Field("winSound_small", &W::winSound_small, "sound");
    t.Field("winSound_big", &W::winSound_big, "sound");
    t.Call("OnSpinClicked", &W::OnSpinClicked).Call("OnCollectClicked", &W::OnCollectClicked);
    t.Call("OnInfoClicked", &W::OnInfoClicked).Call("OnBackKey", &W::OnBackKey);
  }
  Ref<StarJackpotSpinWheel> spinWheel;
  Ref<StarJackpotInfoToggleGroup> infoToggleGroup;
  Ref<StarJackpotRewardBanner> bannerGroup;
  Ref<Object> wheelGroup, rewardGroup, levelStarGroup;
  Ref<Button> closeButton, spinButton, collectButton;
  Ref<Particles> collectParticles;
  std::string winSound_small, winSound_big;

  void OnEnabled() override {
    state.reset();
    collectingReward = false;
  }
  void OnLateFrame() override {
    const PlayerLevelStarData& stars = HeldStars();
    const STATE now = stars.rewardReady     ? COLLECT_REWARD
                      : stars.spinAvailable ? SPIN_AVAILABLE
                                            : WHEEL_LOCKED;
    if (!collectingReward && state != now) Show(now);
  }

 private:
  enum STATE { WHEEL_LOCKED, SPIN_AVAILABLE, COLLECT_REWARD };

  void Show(STATE view) {
    state = view;
    wheelGroup->SetActive(view != COLLECT_REWARD);
    rewardGroup->SetActive(view == COLLECT_REWARD);
    levelStarGroup->SetActive(view == WHEEL_LOCKED);
    closeButton->SetActive(view == WHEEL_LOCKED);
    spinButton->SetActive(view == SPIN_AVAILABLE);
    spinButton->SetUsable(true);
    collectButton->SetUsable(true);
    if (view != COLLECT_REWARD) {
      infoToggleGroup->SetOn();
      return spinWheel->Reset();
    }
    const PlayerLevelStarData::Wedge won = *HeldStars().wheelRewardToCollect;
    infoToggleGroup->SetReward(won);
    bannerGroup->SetupReward(won);
    Sound::Play(won.isStarReward ? winSound_big : winSound_small, {.delay = 0.3f});
  }

  void OnSpinClicked() {
    spinButton->SetUsable(false);
    spinWheel->Spin(PlayerLevelUpController::Instance()->SpinWheel());
  }
  void OnCollectClicked() { Start(Collect()); }
  void OnInfoClicked() { PlayerLevelInfoPopup::Show(); }

  // An earned spin is not left behind, where the next level would take its stars.
  void OnBackKey() {
    if (state == SPIN_AVAILABLE) return spinButton->Click();
    if (state == COLLECT_REWARD && !collectingReward) return collectButton->Click();
    SetActive(false);
  }

  Routine Collect() {
    collectingReward = true;
    collectButton->SetUsable(false);
    PlayerLevelUpController::Instance()->CollectStarJackpotReward();
    collectParticles->Play();
    CoinsEffectsManager::Instance()->PlayEffect(collectButton->Owner(), nullptr, true, 2.5f);
    co_await Seconds(3.5f);
    SetActive(false);
  }

  std::optional<STATE> state;
  bool collectingReward = false;
};
REGISTER_COMPONENT(StarJackpotWheelWindow, Component)

// The wheel at rest on the wedge that the newest star takes, which then drops into it.
class NewStarJackpotSlicePopup : public Component {
 public:
  static void Describe(ClassTable<NewStarJackpotSlicePopup>& t) {
    using P = NewStarJackpotSlicePopup;
    t.Field("spinWheel", &P::spinWheel).Field("newWedge", &P::newWedge);
    t.Field("glowObject", &P::glowObject).Field("buttonGroup", &P::buttonGroup);
    t.Field("preDelay", &P::preDelay).Field("blinkDelay", &P::blinkDelay);
    t.Call("OnInfoClicked", &P::OnInfoClicked);
  }
  Ref<StarJackpotSpinWheel> spinWheel;
  Ref<StarJackpotWheelWedge> newWedge;
  Ref<Object> glowObject, buttonGroup;
  float preDelay = 0.6f, blinkDelay = 0.5f;

  void OnEnabled() override { Start(Reveal()); }

 private:
  void OnInfoClicked() { PlayerLevelInfoPopup::Show(); }

  Routine Reveal() {
    newWedge->SetActive(false);
    glowObject->SetActive(false);
    buttonGroup->SetActive(false);
    spinWheel->Reset();
    const std::vector<int> levels = HeldStars().collectedStars;
    const int newest = static_cast<int>(levels.size()) - 1;
    const int targetIndex = HeldStars().WedgeOfStar(newest);
    spinWheel->RestOn(targetIndex);
    if (targetIndex >= 0) {
      spinWheel->Wedge(targetIndex)
          ->SetCoinWedge(PlayerLevelUpEconomy::GetJackpotCoinByOrdinal(newest));
      co_await Seconds(preDelay);
      newWedge->SetStarWedge(PlayerLevelUpEconomy::GetStarRewardTypeForLevel(levels.back()));
      newWedge->SetActive(true);
      glowObject->SetActive(true);
      Sound::Play("rewards/star");
    }
    buttonGroup->SetActive(true);
    co_await Seconds(blinkDelay);
    spinWheel->lightEffects->SetLightAnimation();
  }
};
REGISTER_COMPONENT(NewStarJackpotSlicePopup, Component)

}  // namespace
