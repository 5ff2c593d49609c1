// What the floors below ask of the adventure, and what analytics learn of it.
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/tracking/UserProperties.h"

namespace {

using Adventure = AdventureModeManager;

// Null outside an adventure machine, and also when no challenge is current, so callers test the
// result before they record anything.
AdventureChallenge* RunningChallenge() {
  return Adventure::MachineRunning() ? Adventure::Instance()->currentChallenge() : nullptr;
}

Decimal PercentDone(const AdventureChallenge& challenge) {
  return challenge.GetProgress(LevelManager::currentLevelName()) * 100;
}

// Written when a visit starts and read when its summary is made, because the challenge itself
// knows only its present progress. It is 0 if no challenge was running at the start.
Decimal percentAtStartOfVisit;

void AddAdventureToVisit(Json& summary) {
  summary.Set("Adventure Mode", Adventure::MachineRunning());
  // The flag above is reported for each visit, the details only for one that ends with a challenge
  // running.
  const AdventureChallenge* challenge = RunningChallenge();
  if (!challenge) return;
  summary.Merge(Json::MakeMap({{"Theme", AdventureChallenge::Theme},
                               {"Challenge Type", EnumName(challenge->type)},
                               {"Challenge Sub-Type", challenge->GetChallengeSubTypeForTracking()},
                               {"Challenge Starting Progress", percentAtStartOfVisit},
                               {"Challenge Ending Progress", PercentDone(*challenge)},
                               {"Challenge Complete", challenge->IsCompleted()},
                               {"Fantasy Challenge Level", Adventure::CurrentChallengeId()}}));
  const Decimal spent = challenge->GetTotalSpent(), gains = challenge->GetTotalGains();
  // The ratios describe a whole challenge, so they wait for its completion, and the test for zero
  // guards the division. With 1000 spent, 900 won and a reward of 200 they are 0.9 and 1.1.
  if (!challenge->IsCompleted() || spent.IsZero()) return;
  summary.Set("RTP - By Challenge Level", gains / spent);
  summary.Set("RTP - By Challenge Level + Reward",
              (challenge->RewardAmountChallenge() + gains) / spent);
}

}  // namespace

FILL_SLOTS {
  AdsSlots::IsAdventureMachineRunning = &Adventure::MachineRunning;
  LobbySlots::IsAdventureRunning = &Adventure::MachineRunning;
  LobbySlots::IsAdventureMachine = Adventure::IfThere<&Adventure::IsAdventureMachine>();
  LobbySlots::IsAdventureLocked = Adventure::IfThere<&Adventure::IsMachineLocked>();
  LobbySlots::IsAdventureFinished = [] {
    // A completed journey counts as finished only while the stored challenge count still equals
    // that of the set; when challenges are added, it is open again.
    const Adventure* adventure = Adventure::IfUnlocked();
    return adventure && adventure->AllChallengesCompleted() &&
           !adventure->IsAdventueUpdatedNewLevels();  // which go on
  };
  LobbySlots::OpenAdventureMap = [] {
    if (Adventure* adventure = Adventure::IfUnlocked()) adventure->OpenMapScene();
  };
  LobbySlots::AddFeatureButtons.Add([](Object* row) {
    // The row is wrapped in a Ref because the action registered under this name takes one.
    FD::Execute("AdventureModeManager", AdventureModeConsts::tryAddingSliderButton,
                {Ref<Object>(row)});
  });
  LobbySlots::MachineLaunched.Add([](const std::string& machine) {
    Adventure* adventure = Adventure::Instance();
    // Launching a machine that isn't part of the running adventure ends the run, which also
    // unlocks the features that were locked for it.
    if (adventure && !adventure->EnabledForLevel(machine)) adventure->UnloadChallengeMachine();
  });

  SpinSlots::AddAdventureSpend = [](const Decimal& price) {
    // Looked up anew for each spin, so spending elsewhere is not counted and the totals follow a
    // change of challenge.
    if (AdventureChallenge* challenge = RunningChallenge()) challenge->AddTotalSpent(price);
  };
  SpinSlots::AddAdventureGains = [](const Decimal& payout) {
    if (AdventureChallenge* challenge = RunningChallenge()) challenge->AddTotalGains(payout);
  };

  VisitSlots::Started.Add([] {
    const AdventureChallenge* challenge = RunningChallenge();
    // Resets to 0 without a challenge, or the figure of an earlier visit would remain.
    percentAtStartOfVisit = challenge ? PercentDone(*challenge) : 0;
  });
  VisitSlots::AddToSummary.Add(AddAdventureToVisit);
  PurchaseSlots::DescribeTransaction.Add([](Json& properties, const PurchaseModel&) {
    if (const AdventureChallenge* challenge = RunningChallenge()) {
      properties.Set("Challenge Sub-Type", challenge->GetChallengeSubTypeForTracking());
    }
  });
  UserProperties::Collect.Add([](Json& user) {
    const Adventure* adventure = Adventure::IfUnlocked();
    // CurrentChallengeId falls back to 1 while the adventure is locked; leaving here keeps that
    // substitute out of the user's properties.
    if (!adventure) return;
    user.Set("Fantasy Challenge Level", Adventure::CurrentChallengeId());
    user.Set("Total Adventure Free Credits", Adventure::TotalAdventureFreeCredits());
    user.Set("Adventure Mode Unlocked", !adventure->IsAdventureModeLocked());
  });
}
