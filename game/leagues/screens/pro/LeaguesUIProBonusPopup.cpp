// The daily coins of a pro member, with the VIP's extra. They are paid when the server has
// confirmed them; then the window counts down to the next ones.
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/home/Contributing.h"
#include "game/leagues/screens/pro/ProEmblem.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

namespace {

class LeaguesUIProBonusPopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<LeaguesUIProBonusPopup>& t) {
    using P = LeaguesUIProBonusPopup;
    t.Field("emblem", &P::emblem).Field("todaysReward", &P::todaysReward);
    t.Field("vipBonusDesc", &P::vipBonusDesc).Field("vipBonusAmount", &P::vipBonusAmount);
    t.Field("FooterText", &P::FooterText).Field("CollectButton", &P::CollectButton);
    t.Field("closeButton", &P::closeButton).Field("celebration", &P::celebration);
    t.Field("coinStartPos", &P::coinStartPos).Field("coinEndPos", &P::coinEndPos);
    t.Call("OnClick_CollectButton", &P::OnClick_CollectButton).Call("OnBackKey", &P::OnBackKey);
    t.Call(kNothingToCollectError, &P::Close);
  }
  Ref<ProEmblem> emblem;
  Ref<Label> todaysReward, vipBonusDesc, vipBonusAmount, FooterText;
  Ref<Button> CollectButton;
  Ref<Object> closeButton, celebration;  // the latter once the coins are paid
  Ref<Object> coinStartPos, coinEndPos;

  void OnCreated() override {
    framesToSkip = 10;
    NotificationCenter::AddObserver(this, kNothingToCollectError);
  }

  void OnEnabled() override {
    if (!LeaguesManager::DAO() || !Me().isProMembershipActive) {
      Log::Warning("Pro Bonus Collect Popup attempting to display when not pro member");
      return Close();
    }
    emblem->Show(LeaguesManager::isUsingLeaguesproSubscription() ? 0 : Me().proMembershipLevel);
    ShowSums();
    FooterText->SetText(
        Format(Localization::Localize("leagues_bonus_footer"),
               {FormatNumber(LeaguesEconomy::currentProMembershipPass().PointsBonusPercent() * 100,
                             "#,##0")}));
    celebration->SetActive(false);
    displayingCollectState = false;
    UpdateLogic();
  }

  void UpdateLogic() override {
    if (Me().hasCollectedProRewardToday) {
      displayingCollectState = false;
      CollectButton->SetText(Contributing::ClockText(
          std::max(LeaguesManager::DAO()->GetProTimeUntilCollect(), TimeSpan())));
      CollectButton->SetUsable(false);
      closeButton->SetActive(true);
    } else if (!displayingCollectState && !waitingForCollectResponse) {
      if (!Me().isProMembershipActive) return Close();  // the countdown was the pass's last
      displayingCollectState = true;
      ShowSums();  // it may be the next day, with or without a boost
      CollectButton->SetText(Localization::Localize("COLLECT"));
      CollectButton->SetUsable(true);
      closeButton->SetActive(false);
      CoinsEffectsManager::Instance()->ShowBank(coinEndPos, false);
    }
  }

  void OnClick_CollectButton() {
    if (waitingForCollectResponse) return;
    waitingForCollectResponse = true;
    CollectButton->SetUsable(false);
    closeButton->SetActive(true);  // the coins come, whether the player waits for them or not
    LeaguesManager::DAO()->CollectProMembership(
        [self = Ref<LeaguesUIProBonusPopup>(this)](bool collected) {
          if (self) self->Answer(collected);
        });
  }

  void OnDisabled() override {
    if (!Frame::IsQuitting()) CoinsEffectsManager::Instance()->HideBank();
  }

 private:
  static const GuildMember& Me() { return *LeaguesManager::DAO()->MyProfile(); }
  void Close() { SetActive(false); }

  void ShowSums() {
    const Decimal reward = LeaguesEconomy::GetCurrentDailyCoinRewardForMembership();
    const Decimal total = LeaguesDataController::DailyProReward();
    todaysReward->SetText(FormatNumber(reward, "#,##0"));
    vipBonusAmount->SetText(FormatNumber(total - reward, "#,##0"));
    // Of the two sums, as a boost may have ended since the total was shown.
    const Decimal percent = reward > 0 ? ((total - reward) * 100 / reward).Round() : 0;
    vipBonusDesc->SetText(Format(Localization::Localize("vip_bonus") + ": +{0}%", {percent}));
    Get<WindowFrame>()->SetAmount(total);
  }

  void Answer(bool collected) {
    waitingForCollectResponse = false;
    if (!IsActive()) return;
    if (collected) {
      celebration->SetActive(true);
      CoinsEffectsManager::Instance()->PlayEffect(coinStartPos, coinEndPos, false, 2.5f);
    } else {
      CollectButton->SetUsable(true);  // to try again
    }
  }

  void OnBackKey() {
    if (closeButton->IsOn()) return Get<WindowFrame>()->Dismiss();
    if (CollectButton->IsUsable()) OnClick_CollectButton();
  }

  bool waitingForCollectResponse = false;
  bool displayingCollectState = false;  // set up once, as the purse slides in with it
};
REGISTER_COMPONENT(LeaguesUIProBonusPopup, FrameSkipper)

}  // namespace

FILL_SLOTS {
  LeaguesScreenSlots::ShowProBonus = [] {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesUIProBonusPopup>(128);
  };
}
