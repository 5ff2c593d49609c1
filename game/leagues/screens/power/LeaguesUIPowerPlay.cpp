// The power play in the club's screens: what it gives, and its start, its extension or its clock.
// The tab that leads here is there while power play is.
#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "game/leagues/screens/home/LeaguesUIHasGuildContainer.h"
#include "game/ui/text/TimeTool.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

std::string Multiplied(const char* key) {
  return Format(Localization::Localize(key), {LeaguesManager::Instance()->PowerPlay.multiplier});
}

class LeaguesUIPowerPlay : public FrameSkipper {
 public:
  static void Describe(ClassTable<LeaguesUIPowerPlay>& t) {
    using P = LeaguesUIPowerPlay;
    t.Field("multiplier", &P::multiplier).Field("powerPlaySubTitle", &P::powerPlaySubTitle);
    t.Field("powerPlayTooltip", &P::powerPlayTooltip);
    t.Field("powerPlayCountDownTitle", &P::powerPlayCountDownTitle);
    t.Field("powerFreePlayStartBtn", &P::powerFreePlayStartBtn);
    t.Field("powerFreePlayVideoStartBtn", &P::powerFreePlayVideoStartBtn);
    t.Field("powerExtensionPlayStartBtn", &P::powerExtensionPlayStartBtn);
    t.Field("powerPlayCountdownTimer", &P::powerPlayCountdownTimer);
    t.Field("powerPlayCountdownTimerTxt", &P::powerPlayCountdownTimerTxt);
    t.Field("whileRunning", &P::whileRunning);
    t.Call("OnPowerFreePlayStart", &P::OnPowerFreePlayStart);
    t.Call("OnPowerFreePlayVideoStart", &P::OnPowerFreePlayVideoStart);
    t.Call("OnPowerExtensionPlayStart", &P::OnPowerExtensionPlayStart);
    t.Call(kPowerPlayStarted, &P::UpdatePowerPlayUI);
    t.Call(kPowerPlayfinish, &P::UpdatePowerPlayUI).Call(kLocalize, &P::OnLocalize);
  }
  Ref<Label> multiplier, powerPlaySubTitle, powerPlayTooltip, powerPlayCountDownTitle;
  Ref<Object> powerFreePlayStartBtn, powerFreePlayVideoStartBtn, powerExtensionPlayStartBtn;
  Ref<Object> powerPlayCountdownTimer, whileRunning;  // the latter are its fireworks
  Ref<Label> powerPlayCountdownTimerTxt;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kPowerPlayStarted);
    NotificationCenter::AddObserver(this, kPowerPlayfinish);
  }
  void OnEnabled() override {
    OnLocalize();
    UpdatePowerPlayUI();
  }

  void UpdateLogic() override {
    LeaguesPowerPlay* play = Play();
    if (!play) return;
    const int left = play->SecondsLeft();
    powerPlayCountdownTimerTxt->SetText(
        TimeTool::FormatTimeRemainingFlexible(TimeSpan::Seconds(left)));
    // Only a used one can come back with the new day.
    if (left == 0 && play->IsFreeFinished() && play->CheckAndUpdateStatus()) UpdatePowerPlayUI();
  }

 private:
  static LeaguesPowerPlay* Play() {
    LeaguesManager* leagues = LeaguesManager::Instance();
    return leagues && leagues->PowerPlay.enabled ? &leagues->PowerPlay : nullptr;
  }

  void UpdatePowerPlayUI() {
    const LeaguesPowerPlay* play = Play();
    if (!play || !IsActive()) return;
    const bool runs = play->SecondsLeft() > 0, isFree = play->state == LeaguesPowerPlayState::FREE;
    const bool hasFree = !runs && isFree && !play->freeActivated;
    const bool canExtend = !runs && !isFree && !play->extensionActivated;
    powerFreePlayStartBtn->SetActive(hasFree && !play->hasVideo);
    powerFreePlayVideoStartBtn->SetActive(hasFree && play->hasVideo);
    powerExtensionPlayStartBtn->SetActive(canExtend);
    powerPlayCountdownTimer->SetActive(!hasFree && !canExtend);
    whileRunning->SetActive(runs);
    UpdateLogic();
  }

  void OnLocalize() {
    if (!Play()) return;
    multiplier->SetText(Str(Play()->multiplier, "X"));
    powerPlaySubTitle->SetText(Multiplied("2X_league_points_upper"));
    powerPlayTooltip->SetText(Multiplied("league_power_play_flyout_text"));
    powerPlayCountDownTitle->SetText(Multiplied("earning_2x_league_points_upper"));
  }

  void OnPowerFreePlayStart() {
    if (Play()) Play()->FreePowerPlayActive();
  }
  void OnPowerFreePlayVideoStart() { VideoSlots::Of(VideoAdType::freePowerPlay).Offer(true); }
  void OnPowerExtensionPlayStart() {
    LeaguesPowerPlay::OfferExtension(TrackerPurchasePoints::Sale_Club);
  }
};
REGISTER_COMPONENT(LeaguesUIPowerPlay, FrameSkipper)

// Beside the LeaguesUIHasGuildContainer whose tabs they are.
class LeaguesUIPowerPlayTabs : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIPowerPlayTabs>& t) {
    t.Field("powerPlayTabs", &LeaguesUIPowerPlayTabs::powerPlayTabs);
    t.Call(kLeaguesDataUpdate, &LeaguesUIPowerPlayTabs::Refresh);
  }
  std::vector<Ref<LeaguesUITab>> powerPlayTabs;  // one a row

  void OnCreated() override { NotificationCenter::AddObserver(this, kLeaguesDataUpdate); }
  void OnEnabled() override { Refresh(); }

 private:
  void Refresh() {
    LeaguesManager* leagues = LeaguesManager::Instance();
    if (!leagues) return;
    leagues->UpdatePowerplayEnabled();
    const bool isOn = leagues->PowerPlay.enabled;
    for (LeaguesUITab* tab : powerPlayTabs) {
      if (!isOn && tab->tabContents->IsOn())
        Get<LeaguesUIHasGuildContainer>()->ResetContainerTabs();
      tab->SetActive(isOn);
    }
  }
};
REGISTER_COMPONENT(LeaguesUIPowerPlayTabs, Component)

// In a machine with a club event, while today's free power play is still to be had.
class LeaguesFreePowerPlayAvailablePopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesFreePowerPlayAvailablePopup>& t) {
    using P = LeaguesFreePowerPlayAvailablePopup;
    t.Field("multiplier", &P::multiplier).Field("description", &P::description);
    t.Call("OnStartClicked", &P::OnStartClicked).Call(kLocalize, &P::OnLocalize);
  }
  Ref<Label> multiplier, description;

  void OnEnabled() override { OnLocalize(); }

 private:
  void OnLocalize() {
    if (!LeaguesManager::Instance()) return;
    const LeaguesPowerPlay& play = LeaguesManager::Instance()->PowerPlay;
    multiplier->SetText(Str(play.multiplier, "X"));
    description->SetText(
        Format(Localization::Localize("free_power_play_popup_info"), {play.multiplier, play.free}));
  }
  void OnStartClicked() {
    SetActive(false);
    LeaguesManager::Instance()->PowerPlay.FreePowerPlayActive();
  }
};
REGISTER_COMPONENT(LeaguesFreePowerPlayAvailablePopup, Component)

}  // namespace

FILL_SLOTS {
  LeaguesScreenSlots::ShowFreePowerPlayOffer = [] {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesFreePowerPlayAvailablePopup>(128);
  };
}
