/*
 * One card with three sections, of which SetupUIFromEvent picks one: an event, the offer of
 * another event, or the offer of the membership. For an event the card keeps its own copy, which
 * the later clicks work on. Its spin button enters the machine, or first fetches it in a routine
 * that asks the loader until it is done. A download ends through EndDownload, whether it finishes,
 * the card is hidden or the card is given another machine.
 */
#include "game/leagues/screens/events/LeaguesUIEventGridItem.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/events/LeagueEventTrack.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/flow/InGameLoadLevel.h"
#include "game/player/Game.h"
#include "game/purchases/PurchaseProxy.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUIEventGridItem, Component)

void LeaguesUIEventGridItem::Describe(ClassTable<LeaguesUIEventGridItem>& t) {
  using I = LeaguesUIEventGridItem;
  t.Field("default_section", &I::default_section).Field("buy_section", &I::buy_section);
  t.Field("subscription_section", &I::subscription_section).Field("darken_bg", &I::darken_bg);
  t.Field("buy_price_label", &I::buy_price_label).Field("leaguePointTxt", &I::leaguePointTxt);
  t.Field("dailyCoinTxt", &I::dailyCoinTxt).Field("scenery", &I::scenery);
  t.Field("machine_raw_image", &I::machine_raw_image);
  t.Field("machine_name_text", &I::machine_name_text);
  t.Field("event_stage_text", &I::event_stage_text);
  t.Field("event_stage_object", &I::event_stage_object);
  t.Field("league_points_text", &I::league_points_text);
  t.Field("coin_reward_text", &I::coin_reward_text).Field("check_object", &I::check_object);
  t.Field("spin_button", &I::spin_button);
  t.Field("progress_fill_image_group", &I::progress_fill_image_group);
  t.Field("progress_text_group", &I::progress_text_group);
  t.Field("laurel_object_group", &I::laurel_object_group);
  t.Call("OnEventClicked", &I::OnEventClicked);
  t.Call("OnSpinButtonClicked", &I::OnSpinButtonClicked);
  t.Call("OnAddEventClicked", &I::OnAddEventClicked);
  t.Call("OnSubscriptLeagueProClicked", &I::OnSubscriptLeagueProClicked);
}

// --- what it shows

void LeaguesUIEventGridItem::SetupUIFromEvent(const LeagueEvent* event, bool isBuyRow,
                                              bool isSubscriptionRow) {
  // Cleared first, so that a card showing an offer, or none at all, ignores clicks meant for an
  // event. It is set again once an event with a known machine has been copied.
  hasEvent_ = false;
  // The two offers are settled before the event is looked at, so it may be null for them.
  if (isBuyRow) return ShowBuySection();
  if (isSubscriptionRow) return ShowSubscriptionSection();
  const LevelDefinition* level = event ? LevelManager::getLevelDefinition(event->Machine) : nullptr;
  if (!level) {
    if (event) machine_name_text->SetText("Machine Not Found");
    return SetActive(false);
  }
  SetActive(true);
  // Has to come before the copy below, which overwrites the machine it compares with. An update
  // for the same machine lets its download go on.
  if (downloading && leagueEvent.Machine != event->Machine) EndDownload();
  // Copied, so the clicks don't depend on how long the caller's event lives.
  leagueEvent = *event;
  hasEvent_ = true;
  ShowSection(default_section);
  ShowMachine(*level);
  ShowStages();
}

void LeaguesUIEventGridItem::ShowSection(const Ref<Object>& section) {
  SetActive(true);
  // Turns on the one section and turns off the other two, so a card that changes its role keeps
  // nothing of the former one.
  for (const Ref<Object>& other : {default_section, buy_section, subscription_section}) {
    other->SetActive(other == section);
  }
}

void LeaguesUIEventGridItem::ShowBuySection() {
  ShowSection(buy_section);
  const GuildRef club = LeaguesManager::DAO()->MyGuild();
  // Without a club there is no tier to price by, and the label stays as it was.
  if (!club) return;
  buy_price_label->SetText(
      LeaguesDataController::PriceOf(LeaguesDataController::LeaguesEventsPackages(club->tier)));
}

void LeaguesUIEventGridItem::ShowSubscriptionSection() {
  ShowSection(subscription_section);
  auto fill = [](Label* label, const char* key, const Decimal& value) {
    label->SetText(
        Format(Localization::Localize(key), {FormatNumber(value, Game::numberFormatInt)}));
  };
  // The bonus is a fraction, so 0.25 is shown as 25.
  fill(leaguePointTxt, "lp_benefits_line_league_points",
       LeaguesEconomy::currentProMembershipPass().PointsBonusPercent() * 100);
  fill(dailyCoinTxt, "event_league_upsell_coins",
       LeaguesEconomy::GetCurrentDailyCoinRewardForMembership());
}

void LeaguesUIEventGridItem::ShowMachine(const LevelDefinition& level) {
  const bool isHere = LevelManager::IsArtHere(level);
  // The name stands in for the logo and is blank once the logo is here.
  machine_name_text->SetText(isHere ? "" : ToUpper(level.Title()));
  machine_raw_image->SetPicture(isHere ? level.gameLogo : "");
  scenery->SetPicture(isHere ? level.Picture("background-poster") : "");
}

void LeaguesUIEventGridItem::ShowStages() {
  const LeagueEvent& event = leagueEvent;
  const bool isComplete = event.IsComplete();
  darken_bg->SetActive(isComplete);
  check_object->SetActive(isComplete);
  event_stage_object->SetActive(!isComplete);
  spin_button->SetActive(!isComplete);
  const std::string complete = Localization::Localize("complete_upper");
  // Stages count from 0, and repeating the letter gives the Roman numeral: stage 0 is "I", stage 2
  // is "III". This holds for three stages; a fourth would need another way.
  event_stage_text->SetText(isComplete ? "" : std::string(event.Stage + 1, 'I'));
  league_points_text->SetText(
      isComplete ? complete
                 : FormatNumber(LeaguesEconomy::GetPointRewardForEvent(event.Stage, event.Level),
                                Game::numberFormatInt));
  coin_reward_text->SetText(
      isComplete ? complete
                 : FormatNumber(LeaguesEconomy::GetCoinRewardForEvent(event.Stage, event.Level),
                                Game::numberFormatInt));
  ShowSpinButton();
  // Each of the three groups needs at least kStages entries, as they are indexed without a check.
  for (int stage = 0; stage < LeagueEvent::kStages; ++stage) {
    const float progress = LeagueEventTrack::ProgressOf(event, stage);
    // A stage half done fills half its picture and reads "50%"; the laurel waits for the full 1.
    progress_fill_image_group[stage]->amount = progress;
    progress_text_group[stage]->SetText(Format("{0:#,##0}%", {progress * 100}));
    laurel_object_group[stage]->SetActive(progress >= 1);
  }
}

// --- what it does

void LeaguesUIEventGridItem::OnEventClicked() {
  auto* screen = LeaguesUIMainManager::Instance();
  // Hands over the address of the card's own copy, which the next setup overwrites.
  if (hasEvent_ && screen) screen->ShowLeagueEventDetails(&leagueEvent);
}

void LeaguesUIEventGridItem::OnSpinButtonClicked() {
  if (!hasEvent_ || downloading) return;
  const LevelDefinition* level = LevelManager::getLevelDefinition(leagueEvent.Machine);
  if (level && LevelManager::IsArtHere(*level)) {
    return InGameLoadLevel::LoadNewMachineFromMachine(leagueEvent.Machine);
  }
  // A machine that is neither here nor on the list for download gets no answer to the click.
  if (LevelManager::Instance()->MachinesToDownload().contains(leagueEvent.Machine)) {
    Start(FetchMachine(leagueEvent.Machine));
  }
}

// Ends with the row's being hidden, as every routine does.
Routine LeaguesUIEventGridItem::FetchMachine(std::string machine) {
  downloading = true;
  ShowSpinButton();
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->ToggleLoadingPopup(true);
  MachineLoader::LoadMachineBundle(machine);
  // Waits before it first asks, so the loader has half a second before its state counts.
  do {
    co_await Seconds(0.5f);
  } while (downloading && MachineLoader::IsLoading(machine));
  // If the flag was cleared during the wait, EndDownload has already run, and the player must not
  // be pulled into a machine no longer waited for.
  if (!downloading) co_return;
  EndDownload();
  // After a failed load the player stays here, with the button usable again.
  if (MachineLoader::MachineLoaded(machine)) InGameLoadLevel::LoadNewMachineFromMachine(machine);
}

void LeaguesUIEventGridItem::EndDownload() {
  auto* screen = LeaguesUIMainManager::Instance();
  // The popup is closed only by a card that was downloading, so a second call leaves it alone.
  if (std::exchange(downloading, false) && screen) screen->ToggleLoadingPopup(false);
  ShowSpinButton();
}

void LeaguesUIEventGridItem::ShowSpinButton() {
  spin_button->SetUsable(!downloading);
  spin_button->SetText(downloading ? Localization::Localize("loading_upper")
                                   : Localization::Localize("go_spin_upper"));
}

void LeaguesUIEventGridItem::OnDisabled() {
  // Hiding the card ends the routine in its wait, so its own call of EndDownload is never reached.
  // Without this one the loading popup would stay open and the button unusable.
  if (downloading) EndDownload();
}

void LeaguesUIEventGridItem::OnAddEventClicked() {
  // Set before the purchase begins, so that it is in place when the purchase is tracked.
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Leagues_Add_Event_Button;
  LeaguesManager::DAO()->BuyEvent();
}

void LeaguesUIEventGridItem::OnSubscriptLeagueProClicked() {
  // The trial is for those who have never subscribed; a former subscriber gets the plain offer.
  LeaguesProSubscription::hasEverSubscribed() ? LeaguesProSubscription::ShowBuyPro()
                                              : LeaguesProSubscription::ShowTrial();
}
