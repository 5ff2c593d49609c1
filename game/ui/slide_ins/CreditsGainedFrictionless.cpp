/*
 * Pays out gathered coins through a strip that waits for its turn among the windows. Show puts the
 * amount aside and queues the strip; being enabled puts a copy of the balance in place, unrolls
 * the strip and starts the count. The coins are paid when it closes or is switched off, or by the
 * next Show if its turn never came. The shared amount is zero once paid, which keeps a second way
 * out from paying again.
 */
#include "game/ui/slide_ins/CreditsGainedFrictionless.h"

#include "game/player/UnpaidPrize.h"
#include "game/tracking/Events.h"
#include "game/ui/layout/UIAnchor.h"
#include "game/ui/slide_ins/StatViewReplicator.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

static constexpr UnpaidPrize kTapCoins{Events::TAP_CREDITS};

REGISTER_COMPONENT(CreditsGainedFrictionless, CountingSlideIn)

void CreditsGainedFrictionless::Describe(ClassTable<CreditsGainedFrictionless>& t) {
  using Self = CreditsGainedFrictionless;
  t.Field("descriptionLabel", &Self::descriptionLabel);
  t.Field("downTweenScale", &Self::downTweenScale);
  t.Field("statViewReplicator", &Self::statViewReplicator);
  t.Field("anchorToStatViewDuplicate", &Self::anchorToStatViewDuplicate);
}

CreditsGainedFrictionless* CreditsGainedFrictionless::Instance() {
  return ConnectionlessPopupManager::GetWindow<CreditsGainedFrictionless>();
}

// Read here, before an unrolling can change it, so that a replay ends at the template's size.
void CreditsGainedFrictionless::OnCreated() { cacheLocalScale = downTweenScale->Owner()->Scale(); }

void CreditsGainedFrictionless::Show(const std::string& text, const Decimal& credits,
                                     int priority) {
  // If the strip is showing, this already pays through OnDisabled, and the next line finds zero.
  SetActive(false);
  if (rewardAmount > 0) RewardPlayer();  // of one before, whose turn never came
  SetUp(text, credits);
  ConnectionlessPopupManager::EnableWindow<CreditsGainedFrictionless>(priority, true);
}

void CreditsGainedFrictionless::SetUp(const std::string& text, const Decimal& credits) {
  Replay(tweenAlpha);
  rewardAmount = credits;
  kTapCoins.Note(credits);
  descriptionLabel->SetText(text);
  ShowAmount(credits);
}

void CreditsGainedFrictionless::OnEnabled() {
  statViewReplicator->SetStatViewActive(true, true);
  // In a scene without a balance there is no copy, and the anchor keeps the target it had.
  if (Object* balance = statViewReplicator->StatViewDuplicateObject) {
    anchorToStatViewDuplicate->transformObject = balance;
  }
  PlayCompleteAnimation();
}

void CreditsGainedFrictionless::PlayCompleteAnimation() {
  downTweenScale->to = cacheLocalScale;
  Replay(downTweenScale);
  Replay(glow);
  StartCountUp();
}

void CreditsGainedFrictionless::RewardAndClose() {
  RewardPlayer();
  SetActive(false);
}

void CreditsGainedFrictionless::RewardPlayer() {
  rewardAmount = 0;
  kTapCoins.Pay();
}
