#include "game/ui/hints/RandomMessage.h"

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

constinit Slot<std::string(float)> RandomMessageSetting::LocalPriceReaching{
    [](float price) { return Format("${0:0.00}", {price}); }};

void RandomMessageSetting::InitMessages() {
  bool hasAds = FeatureLocker::FeatureCanBeShown(FeatureNames::ADS) &&
                FeatureLocker::FeatureCanBeShown(FeatureNames::REMOVE_ADS);
  bool hasContests = CanopexGames::currentGame != CanopexGames::GameNames::Hollowmere;
  bool hasJackpot =
      hasContests && FeatureLocker::IsFeatureUnlocked(FeatureNames::BYOC_TOURNEY_JACKPOT);
  const Message leagues{"hint_leagues",
                        "Are you a Competitor? Join a Club or create your own Club to compete in "
                        "Leagues! And Earn more Coins!"};

  const struct {
    Message message;
    bool applies = true;
  } standard[] = {
      {{"tired_of_ads2", "Are YOU tired of ads? Make any purchase to remove ads forever!"}, hasAds},
      {{"hint_ratings2", "Your 5-Star rating helps us make the best game possible. Thank you!"}},
      {{"hint_bonus_wheel", "Your FREE Bonus Wheel spin is available every {0} hours.",
        Str(Economy::getPeriodicIntervalSeconds() / 3600)}},
      {{"hint_daily_goals", "Complete your Daily Goals to earn free #currency."}, hasContests},
      {{"hint_vault", "Increase the size of your Vault by spinning and making purchases."}},
      {{"hint_multiplier_wheel2",
        "You can Multiply Big Wins into Gigantic Wins with a Spin on the Multiplier Wheel"}},
      {{"hint_vip_login_bonus2",
        "Increase your VIP status to get more coins toward your Login Bonus."}},
      {{"hint_vip_purchases2",
        "Increase your VIP status to get more FREE bonus coins with your purchases."}},
      {{"hint_free_scratch_card2",
        "TIP: You can get a FREE Scratch Card with any {0}+ store purchase",
        LocalPriceReaching(AppConfigs::Get().storeConfig.ScratchCardPriceThreshold)}},
      {{"hint_tournaments2", "You can win FREE coins by placing in Tournaments"}, hasContests},
      {{"hint_tournament_jackpot",
        "Win the Tournament Jackpot by placing in {0} consecutive Tournaments.", "3"},
       hasJackpot},
      {{"hint_perks2", "You get a Free Perk when you purchase sales and offers!"}},
      {{"hint_notifications2", "Turn on your Notifications and never miss Free #currency."}},
      {{"hint_support_help2",
        "Do you need help? Contact Support via the Options menu in the Lobby."}},
      {{"hint_support_feedback2",
        "Do you have feedback? Tell us what you think by contacting support. Thank you!"}},
      {{"hold_down_spin_autospin", "Hold down the Spin Button to turn on Auto-Spin."}},
      {leagues},
      {{"hint_jackpot_bet",
        "You never want to miss a Jackpot! Make sure you place a qualifying bet."}},
      {{"hint_level_up", "Win secret gifts and special perks when YOU level up!"}},
      {{"hint_three_hour_power",
        "Save yourself an hour! Collect your bonus in 3 hours instead of 4 hours with 3 hour "
        "power!"}},
  };
  Messages.clear();
  for (const auto& hint : standard) {
    if (hint.applies) Messages.push_back(hint.message);
  }

  LeaguesMessages = {
      leagues,
      {"hint_leagues_2", "Increase your Club's Level by contributing Coins."},
      {"hint_leagues_3", "Complete Club Events to earn Coins and League Points for your Club!"},
      {"hint_leagues_4",
       "Finished all your Club Events? Buy more Club Events to get a leg up on the competition."},
      {"hint_leagues_5", "Play Slots with others by joining a Club."},
      {"hint_leagues_6", "Club Members earn many FREE Coin rewards. Join a Club today!"},
      {"hint_leagues_7", "Create a Club and be the Leader!"},
      {"hint_leagues_8", "The top 2 Clubs in your group get promoted to the next League Tier"},
      {"hint_leagues_9", "Earn League Points to ensure your Club doesn't get demoted this season!"},
      {"hint_leagues_10",
       "The Gildmoor League is a weekly competition to see which Clubs are the best."},
  };
}

std::string RandomMessageSetting::GetRandomLocalizedMessage(bool excludePreviousChosen,
                                                            MessagesSet currentSet) {
  if (Messages.empty()) InitMessages();
  const auto& set = currentSet == MessagesSet::Standard ? Messages : LeaguesMessages;
  int newChosen;
  do {
    newChosen = Random::Looks().Next(static_cast<int>(set.size()));
  } while (excludePreviousChosen && newChosen == prevChosen);
  prevChosen = newChosen;

  const Message& message = set[newChosen];
  std::string text = Localization::Localize(message.key, message.defaultText);
  return message.xtraParam.empty() ? text : Format(text, {message.xtraParam});
}

namespace {

class RandomMessage : public Component {
 public:
  static void Describe(ClassTable<RandomMessage>& t) {
    t.Field("label", &RandomMessage::label).Field("secondsToCycle", &RandomMessage::secondsToCycle);
    t.Field("set", &RandomMessage::set);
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
    CancelCalls();
    if (!label) return;
    label->SetText(RandomMessageSetting::GetRandomLocalizedMessage(true, set));
    if (secondsToCycle > 0) CallLater("UpdateLabel", secondsToCycle);
  }
};
REGISTER_COMPONENT(RandomMessage, Component)

}  // namespace
