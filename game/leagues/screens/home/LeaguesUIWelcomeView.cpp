#include "game/leagues/screens/home/LeaguesUIWelcomeView.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/home/Contributing.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/text/Ordinal.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(LeaguesUIWelcomeView, FrameSkipper)
REGISTER_COMPONENT(LeaguesUILPScoreCard, Component)

void LeaguesUIWelcomeView::Describe(ClassTable<LeaguesUIWelcomeView>& t) {
  using V = LeaguesUIWelcomeView;
  t.Field("myRankText", &V::myRankText).Field("leaguePointsText", &V::leaguePointsText);
  t.Field("leagueProInactiveGroup", &V::leagueProInactiveGroup);
  t.Field("leagueProActiveGroup", &V::leagueProActiveGroup);
  t.Field("leagueProTimerText", &V::leagueProTimerText);
  t.Field("leagueproInfoText", &V::leagueproInfoText);
  t.Field("leagueProActiveInfoText", &V::leagueProActiveInfoText);
  t.Field("leagueProActiveButton", &V::leagueProActiveButton);
  t.Field("eventProgressSlider", &V::eventProgressSlider);
  t.Field("eventProgressPercentText", &V::eventProgressPercentText);
  t.Call(kMyGuildUpdate, &V::UpdateUI).Call(kMyProfileUpdate, &V::UpdateUI);
  t.Call(kLeagueEventUpdate, &V::UpdateUI);
  t.Call("OnLeaguePointsClicked", &V::OnLeaguePointsClicked);
  t.Call("OnLeagueProClicked", &V::OnLeagueProClicked);
  t.Call("OnLeagueProActiveClicked", &V::OnLeagueProActiveClicked);
}

void LeaguesUIWelcomeView::OnCreated() {
  NotificationCenter::AddObserver(this, {kMyGuildUpdate, kMyProfileUpdate, kLeagueEventUpdate});
}

Decimal LeaguesUIWelcomeView::EventCompletion() {
  Decimal progress, needed;
  for (const LeagueEvent& event : LeaguesManager::EVENTS_API()->CurrentEvents) {
    if (!event.Current) continue;
    const Decimal whole = LeaguesEconomy::GetReqForEvent(LeagueEvent::kStages - 1, event.Level);
    progress += std::min(event.GetCoins(), whole);
    needed += whole;
  }
  return needed.IsZero() ? 0 : progress / needed;
}

void LeaguesUIWelcomeView::UpdateUI() {
  LeaguesDataController* data = LeaguesManager::DAO();
  const GuildRef club = data ? data->MyGuild() : nullptr;
  if (!club) return Log::Warning("LeaguesUIWelcomeView: not ready, null profile or guild");
  const GuildMember& me = *data->MyProfile();
  leaguePointsText->SetText(
      Format(Localization::Localize("league_pts_colon_x_upper"),
             {MetricSystem::Abbreviate(LeaguesEconomy::GetLeaguePointsForMember(me, false), 3, true,
                                       true, 1000, true)}));
  const int rank = club->GetRankInGuildById(me.Id());
  myRankText->SetText(
      Format("{0:#,##0}<size=40%>{1}\n{2}</size>",
             {rank, Ordinal::AddOrdinal(rank), Localization::Localize("in_club_upper")}));
  const Decimal done = EventCompletion();
  eventProgressSlider->SetValue(static_cast<float>(done.ToDouble()));
  eventProgressPercentText->SetText(Format("{0:#,##0}%", {done * 100}));
  ShowPro();
}

void LeaguesUIWelcomeView::ShowPro() {
  const bool isPro = LeaguesManager::DAO()->MyProfile()->isProMembershipActive;
  leagueProActiveGroup->SetActive(isPro);
  leagueProInactiveGroup->SetActive(!isPro);
  if (isPro) {
    leagueProActiveInfoText->SetText(
        Format(Localization::Localize("get_league_pro_info_2"),
               {FormatNumber(LeaguesEconomy::GetCurrentDailyCoinRewardForMembership(), "#,##0"),
                FormatNumber(LeaguesEconomy::currentProMembershipPass().PointsBonusPercent() * 100,
                             "#,##0")}));
    UpdateLogic();
  } else if (LeaguesManager::isUsingLeaguesproSubscription()) {
    leagueproInfoText->SetText(Localization::Localize("get_league_pro_info_updated"));
  } else {
    leagueproInfoText->SetText(Localization::Localize("get_league_pro_info"));
  }
}

void LeaguesUIWelcomeView::UpdateLogic() {
  LeaguesDataController* data = LeaguesManager::DAO();
  if (!data || !data->MyProfile()->isProMembershipActive) return;
  const TimeSpan left = data->GetProTimeUntilCollect();
  const bool isReady = left < TimeSpan();
  leagueProTimerText->SetText(Format(Localization::Localize("next_daily_coins_x_upper"),
                                     {Contributing::ClockText(isReady ? TimeSpan() : left)}));
  leagueProActiveButton->SetUsable(isReady || LeaguesManager::isUsingLeaguesproSubscription());
}

void LeaguesUIWelcomeView::OnLeaguePointsClicked() {
  CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesUILPScoreCard>(128);
}

void LeaguesUIWelcomeView::OnLeagueProClicked() {
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Leagues_Home_League_Pro;
  LeaguesManager::OfferProMembership();
}

void LeaguesUIWelcomeView::OnLeagueProActiveClicked() {
  if (LeaguesManager::isUsingLeaguesproSubscription() &&
      LeaguesManager::DAO()->GetProTimeUntilCollect() >= TimeSpan()) {
    LeaguesScreenSlots::ShowActiveSubscription();
  } else {
    LeaguesScreenSlots::ShowProBonus();
  }
}

// --- the score card

void LeaguesUILPScoreCard::Describe(ClassTable<LeaguesUILPScoreCard>& t) {
  using C = LeaguesUILPScoreCard;
  t.Field("earnedPointsAmountText", &C::earnedPointsAmountText);
  t.Field("proBonusPercentText", &C::proBonusPercentText);
  t.Field("proBonusAmountText", &C::proBonusAmountText);
  t.Field("totalAmountText", &C::totalAmountText);
  t.Field("GetProButtonObject", &C::GetProButtonObject).Field("alreadyPro", &C::alreadyPro);
  t.Call("OnClick_GetProButton", &C::OnClick_GetProButton);
}

void LeaguesUILPScoreCard::OnEnabled() {
  if (!LeaguesManager::DAO()) return;
  const GuildMember& me = *LeaguesManager::DAO()->MyProfile();
  const Decimal earned = LeaguesEconomy::GetLeaguePointsForMember(me, true);
  const Decimal total = LeaguesEconomy::GetLeaguePointsForMember(me, false);
  const Decimal bonus = me.isProMembershipActive
                            ? LeaguesEconomy::currentProMembershipPass().PointsBonusPercent()
                            : Decimal();
  earnedPointsAmountText->SetText(FormatNumber(earned, "#,##0"));
  proBonusAmountText->SetText(FormatNumber(total - earned, "#,##0"));
  totalAmountText->SetText(FormatNumber(total, "#,##0"));
  proBonusPercentText->SetText(Format(Localization::Localize("league_pro_bonus_percent"),
                                      {FormatNumber(bonus * 100, "#,##0")}));
  GetProButtonObject->SetActive(!me.isProMembershipActive);
  alreadyPro->SetActive(me.isProMembershipActive);
}

void LeaguesUILPScoreCard::OnClick_GetProButton() {
  SetActive(false);
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Leagues_ProMembership_Score_Card;
  LeaguesManager::OfferProMembership();
}
