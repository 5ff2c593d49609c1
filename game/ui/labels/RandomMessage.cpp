/*
 * Picks a random hint, localizes it and shows it on a label, once or in a cycle. The two lists of
 * hints are built together at the first request and then shared by all labels, as is the memory of
 * the last pick. RandomMessage asks for a hint whenever it is enabled and, with secondsToCycle
 * above 0, calls itself again after that time.
 */
#include "game/ui/labels/RandomMessage.h"

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/player/Economy.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// What the slot does until it is given another function: it shows the price itself, so 4.9 becomes
// "$4.90".
constinit Slot<std::string(float)> RandomMessageSetting::LocalPriceReaching{
    [](float price) { return Format("${0:0.00}", {price}); }};

// What is unlocked is looked up here and not at each pick, so a feature that opens later changes
// the hints only when this is called again.
void RandomMessageSetting::InitMessages() {
  bool hasAds = FeatureLocker::FeatureCanBeShown(FeatureNames::ADS) &&
                FeatureLocker::FeatureCanBeShown(FeatureNames::REMOVE_ADS);
  bool hasContests = CanopexGames::currentGame != CanopexGames::GameNames::Hollowmere;
  // The jackpot hint depends on the contests as well, so a game without contests never shows it.
  bool hasJackpot =
      hasContests && FeatureLocker::IsFeatureUnlocked(FeatureNames::BYOC_TOURNEY_JACKPOT);
  const Message leagues{"hint_leagues"};

  // Each hint stands beside its condition; those without one always apply. The bonus wheel's
  // interval is told in hours: 10800 seconds become 3.
  const struct {
    Message message;
    bool applies = true;
  } standard[] = {
      {{"tired_of_ads2"}, hasAds},
      {{"hint_ratings2"}},
      {{"hint_bonus_wheel", Str(Economy::getPeriodicIntervalSeconds() / 3600)}},
      {{"hint_daily_goals"}, hasContests},
      {{"hint_vault"}},
      {{"hint_multiplier_wheel2"}},
      {{"hint_vip_login_bonus2"}},
      {{"hint_vip_purchases2"}},
      {{"hint_free_scratch_card2",
        LocalPriceReaching(AppConfigs::Get().storeConfig.ScratchCardPriceThreshold)}},
      {{"hint_tournaments2"}, hasContests},
      {{"hint_tournament_jackpot", "3"}, hasJackpot},
      {{"hint_perks2"}},
      {{"hint_notifications2"}},
      {{"hint_support_help2"}},
      {{"hint_support_feedback2"}},
      {{"hold_down_spin_autospin"}},
      {leagues},
      {{"hint_jackpot_bet"}},
      {{"hint_level_up"}},
      {{"hint_three_hour_power"}},
  };
  // Makes a repeated call rebuild the list instead of doubling it.
  Messages.clear();
  for (const auto& hint : standard) {
    if (hint.applies) Messages.push_back(hint.message);
  }

  LeaguesMessages = {
      leagues,
      {"hint_leagues_2"},
      {"hint_leagues_3"},
      {"hint_leagues_4"},
      {"hint_leagues_5"},
      {"hint_leagues_6"},
      {"hint_leagues_7"},
      {"hint_leagues_8"},
      {"hint_leagues_9"},
      {"hint_leagues_10"},
  };
}

std::string RandomMessageSetting::GetRandomLocalizedMessage(bool excludePreviousChosen,
                                                            MessagesSet currentSet) {
  // Testing one list is enough, since InitMessages fills both.
  if (Messages.empty()) InitMessages();
  const auto& set = currentSet == MessagesSet::Standard ? Messages : LeaguesMessages;
  int newChosen;
  // Draws until the place differs from the last one. Both lists must therefore keep at least two
  // hints: a single one, once chosen, would be drawn forever.
  do {
    newChosen = Random::Looks().Next(static_cast<int>(set.size()));
  } while (excludePreviousChosen && newChosen == prevChosen);
  // Only the place is remembered, not its list. After place 3 of the standard hints, place 3 of
  // the leagues is passed over too, if the caller excludes the previous one.
  prevChosen = newChosen;

  const Message& message = set[newChosen];
  std::string text = Localization::Localize(message.key);
  // A hint without a parameter skips Format and is shown just as it was localized.
  return message.xtraParam.empty() ? text : Format(text, {message.xtraParam});
}

namespace {

class RandomMessage : public Component {
 public:
  static void Describe(ClassTable<RandomMessage>& t) {
    t.Field("label", &RandomMessage::label).Field("secondsToCycle", &RandomMessage::secondsToCycle);
    t.Field("set", &RandomMessage::set);
    // CallLater uses the same name, so the two strings must stay alike.
    t.Call("UpdateLabel", &RandomMessage::UpdateLabel);
  }
  Ref<Label> label;          // the one beside it, unless told otherwise
  float secondsToCycle = 0;  // 0: the first one stays
  MessagesSet set = MessagesSet::Standard;

  void OnCreated() override {
    if (!label) label = Get<Label>();
    if (!label) Log::Error("RandomMesage requires UILabel");
  }
  void OnEnabled() override { UpdateLabel(); }
  void OnDisabled() override { CancelCalls(); }

  void UpdateLabel() {
    // UpdateLabel can also be called from outside. Without this the pending call would stay, and
    // two cycles would run side by side.
    CancelCalls();
    if (!label) return;
    label->SetText(RandomMessageSetting::GetRandomLocalizedMessage(true, set));
    if (secondsToCycle > 0) CallLater("UpdateLabel", secondsToCycle);
  }
};
REGISTER_COMPONENT(RandomMessage, Component)

}  // namespace
