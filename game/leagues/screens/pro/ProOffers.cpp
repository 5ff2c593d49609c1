// What sells League Pro: the promotion, which also offers to renew it, and then the choice of a
// pass; or, in the editions that have one, the weekly subscription with its trial.
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/gifts/BenefitsWindow.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/pro/ProEmblem.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/SettingsWindow.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

constexpr int kPriority = 128;
constexpr int kPasses = ProEmblem::kTopLevel + 1;

// Until the leagues' server has said what the passes give, there is nothing to offer.
bool KnowsThePasses(const std::function<void()>& tapped) {
  if (LeaguesManager::DAO() && std::ssize(LeaguesEconomy::Numbers().proMemberships) >= kPasses) {
    return true;
  }
  if (auto* leagues = LeaguesManager::Instance()) leagues->TellOffline(leagues, tapped);
  return false;
}

std::string Percent(const ProMembershipPass& pass) {
  return FormatNumber(pass.PointsBonusPercent() * 100, "#,##0");
}

std::string Amount(const Decimal& credits) { return FormatNumber(credits, "#,##0"); }

// --- the passes

class ProChoice : public Component {
 public:
  static void Describe(ClassTable<ProChoice>& t) {
    t.Field("bonus", &ProChoice::bonus).Field("coins", &ProChoice::coins);
    t.Field("price", &ProChoice::price).Field("chosen", &ProChoice::chosen);
  }
  Ref<Label> bonus, coins, price;
  Ref<Object> chosen;

  void Show(int level) {
    bonus->SetText("+" + Percent(LeaguesEconomy::Numbers().proMemberships[level]) + "%");
    coins->SetText(Amount(LeaguesEconomy::GetDailyCoinRewardForMembershipLevel(level)));
    price->SetText(
        LeaguesDataController::PriceOf(LeaguesDataController::LeaguesProMembershipPackages(level)));
  }
};
REGISTER_COMPONENT(ProChoice, Component)

class LeaguesUIProMembershipPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIProMembershipPopup>& t) {
    using P = LeaguesUIProMembershipPopup;
    t.Field("choices", &P::choices).Field("currentChoiceIndex", &P::currentChoiceIndex);
    t.Field("emblem", &P::emblem).Field("infoText", &P::infoText);
    t.Call("OnToggleChoice", &P::OnToggleChoice).Call("OnPress_BuyNow", &P::OnPress_BuyNow);
    t.Call("OnClick_FAQ", &P::OnClick_FAQ).Call("OnClick_Benefits", &P::OnClick_Benefits);
    t.Call(kLocalize, &P::OnLocalize);
  }
  static void Open() {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesUIProMembershipPopup>(kPriority);
  }

  std::vector<Ref<ProChoice>> choices;  // by level
  int currentChoiceIndex = 0;
  Ref<ProEmblem> emblem;
  Ref<Label> infoText;

  void OnEnabled() override {
    if (!KnowsThePasses(Open)) return SetActive(false);
    OnLocalize();
    for (int level = 0; level < kPasses; ++level) choices[level]->Show(level);
    OnToggleChoice(currentChoiceIndex);
  }

 private:
  void OnLocalize() {
    infoText->SetText(Format(Localization::Localize("daily_coin_reward_days"),
                             {LeaguesEconomy::Numbers().proMembershipDaysLength}));
  }
  void OnToggleChoice(int level) {
    currentChoiceIndex = level;
    emblem->Show(level);
    for (int i = 0; i < kPasses; ++i) choices[i]->chosen->SetActive(i == level);
  }
  void OnPress_BuyNow() {
    SetActive(false);
    LeaguesManager::DAO()->BuyProMembership(currentChoiceIndex);
  }
  void OnClick_FAQ() { HelpshiftPlugin::Instance()->ShowFAQs(); }
  void OnClick_Benefits() {
    SetActive(false);
    auto* benefits = ConnectionlessPopupManager::EnableWindow<BenefitsWindow>(kPriority, true);
    if (!benefits) return Open();
    benefits->onCloseAction = [benefits] {
      benefits->onCloseAction = {};  // others open it too
      Open();
    };
  }
};
REGISTER_COMPONENT(LeaguesUIProMembershipPopup, Component)

// --- the promotion

class LeaguesUIProPromoPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIProPromoPopup>& t) {
    using P = LeaguesUIProPromoPopup;
    t.Field("promoObject", &P::promoObject).Field("renewObject", &P::renewObject);
    t.Field("promoText", &P::promoText);
    t.Call("OnClick_BuyButton", &P::OnClick_BuyButton).Call("OnClosed", &P::OnClosed);
    t.Call(kLocalize, &P::OnLocalize);
  }
  Ref<Object> promoObject, renewObject;
  Ref<Label> promoText;

  void Setup(bool isRenewal) {
    showingRenew =
        isRenewal && LeaguesManager::DAO()->MyProfile()->proMembershipExpireTimestamp != 0;
    promoObject->SetActive(!showingRenew);
    renewObject->SetActive(showingRenew);
    OnLocalize();
  }

 private:
  void OnLocalize() {
    const auto& passes = LeaguesEconomy::Numbers().proMemberships;
    if (std::ssize(passes) < kPasses) return;
    promoText->SetText(Format(Localization::Localize("league_pro_promo_info"),
                              {Percent(passes[0]), Percent(passes[1]), Percent(passes[2])}));
  }
  void OnClick_BuyButton() {
    SetActive(false);
    if (!showingRenew) return LeaguesUIProMembershipPopup::Open();
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Leagues_ProMembership_Renew;
    LeaguesDataController& data = *LeaguesManager::DAO();
    data.BuyProMembership(data.MyProfile()->proMembershipLevel);
  }
  void OnClosed() {
    if (showingRenew) LeaguesDataController::SetPref_HasSeenProRenewal(true);
  }

  bool showingRenew = false;
};
REGISTER_COMPONENT(LeaguesUIProPromoPopup, Component)

// --- the subscription

class LeaguesUIProSubscriptionPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIProSubscriptionPopup>& t) {
    using P = LeaguesUIProSubscriptionPopup;
    t.Field("leaguePointTxt", &P::leaguePointTxt).Field("dailyCoinTxt", &P::dailyCoinTxt);
    t.Field("logo", &P::logo).Field("freeTrialUI", &P::freeTrialUI);
    t.Field("subscriptionUI", &P::subscriptionUI).Field("freeTrialTitle", &P::freeTrialTitle);
    t.Field("freeTrialFootNoteTxt", &P::freeTrialFootNoteTxt);
    t.Field("buyTrialButtonTxt", &P::buyTrialButtonTxt).Field("buyButtonTxt", &P::buyButtonTxt);
    t.Field("showingRenew", &P::showingRenew);
    t.Call("OnClick_BuyButton", &P::OnClick_BuyButton).Call("OnClick_FAQ", &P::OnClick_FAQ);
    t.Call("OnPrivacyPolicyClick", &P::OnPrivacyPolicyClick);
    t.Call("OnTermsOfServiceClick", &P::OnTermsOfServiceClick);
    t.Call(kLocalize, &P::OnLocalize).Call("OnClosed", &P::OnClosed);
  }
  Ref<Label> leaguePointTxt, dailyCoinTxt;
  Ref<Object> logo, freeTrialUI, subscriptionUI;
  Ref<Label> freeTrialTitle, freeTrialFootNoteTxt, buyTrialButtonTxt, buyButtonTxt;
  bool showingRenew = false;  // then the renewal counts as seen

  void Setup(bool isTrial) {
    OnLocalize();
    logo->SetScale(isTrial ? 0.75f : 0.9f);
    freeTrialUI->SetActive(isTrial);
    subscriptionUI->SetActive(!isTrial);
  }

 private:
  void OnLocalize() {
    const std::string price =
        LeaguesDataController::PriceOf(LeaguesDataController::LeaguesProSubscriptionPackage());
    leaguePointTxt->SetText(Format(Localization::Localize("lp_benefits_line_league_points"),
                                   {Percent(LeaguesEconomy::currentProMembershipPass())}));
    dailyCoinTxt->SetText(
        Format(Localization::Localize("lp_benefits_line_coins"),
               {Amount(LeaguesEconomy::GetCurrentDailyCoinRewardForMembership())}));
    freeTrialTitle->SetText(Format(Localization::Localize("lp_free_trial_subtitle_upper"),
                                   {LeaguesProSubscription::TrialDays}));
    freeTrialFootNoteTxt->SetText(Format(Localization::Localize("lp_free_trial_footer"), {price}));
    for (Label* button : {buyTrialButtonTxt.Get(), buyButtonTxt.Get()}) {
      button->SetText(Format(Localization::Localize("price_per_week_upper_1"), {price}));
    }
  }
  void OnClick_BuyButton(bool isTrial) {
    SetActive(false);
    LeaguesProSubscription::Subscribe(isTrial);
  }
  void OnClick_FAQ() { HelpshiftPlugin::Instance()->ShowFAQs(); }
  void OnPrivacyPolicyClick() { SettingsWindow::OpenWebsite(SettingsWindow::PrivacyPolicy()); }
  void OnTermsOfServiceClick() {
    SettingsWindow::OpenWebsite(AppConfigs::Get().gameConfig.termsOfServiceUrl);
  }
  void OnClosed() {
    if (showingRenew) LeaguesDataController::SetPref_HasSeenProRenewal(true);
  }
};
REGISTER_COMPONENT(LeaguesUIProSubscriptionPopup, Component)

// What a subscriber has while the next coins are still to come.
class LeaguesUIProActiveSubscriptionInfoPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIProActiveSubscriptionInfoPopup>& t) {
    t.Field("infoTwo", &LeaguesUIProActiveSubscriptionInfoPopup::infoTwo);
    t.Call(kLocalize, &LeaguesUIProActiveSubscriptionInfoPopup::UpdateText);
  }
  Ref<Label> infoTwo;

  void OnEnabled() override { UpdateText(); }

 private:
  void UpdateText() {
    infoTwo->SetText(Format(Localization::Localize("active_sub_info_2"),
                            {Amount(LeaguesEconomy::GetCurrentDailyCoinRewardForMembership()),
                             Percent(LeaguesEconomy::currentProMembershipPass())}));
  }
};
REGISTER_COMPONENT(LeaguesUIProActiveSubscriptionInfoPopup, Component)

// Set up before it is shown.
template <class Window>
void Offer(bool mode) {
  if (!KnowsThePasses([mode] { Offer<Window>(mode); })) return;
  auto* windows = CanvasWindowManager::Instance();
  if (auto* window = windows->GetWindow<Window>()) {
    window->Setup(mode);
    windows->ShowCanvasMonolith<Window>(kPriority);
  }
}

}  // namespace

FILL_SLOTS {
  LeaguesScreenSlots::ShowProPromo = Offer<LeaguesUIProPromoPopup>;
  LeaguesScreenSlots::ShowSubscription = Offer<LeaguesUIProSubscriptionPopup>;
  LeaguesScreenSlots::ShowActiveSubscription = [] {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesUIProActiveSubscriptionInfoPopup>(
        kPriority);
  };
}
