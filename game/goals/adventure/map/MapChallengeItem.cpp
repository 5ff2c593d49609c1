/*
 * Shows one challenge of the journey as a button, or the closing sign when given none. Loading
 * sets what stays fixed, such as number and logo; the status is applied separately, so it can be
 * refreshed alone when the player moves on. A press is answered according to that status.
 */
#include "game/goals/adventure/map/MapChallengeItem.h"

#include "core/Text.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/ui/effects/shake.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MapChallengeItem, Component)

void MapChallengeItem::Describe(ClassTable<MapChallengeItem>& t) {
  using Item = MapChallengeItem;
  t.Field("taskItem", &Item::taskItem).Field("rewardItem", &Item::rewardItem);
  t.Field("bossItem", &Item::bossItem).Field("machineItem", &Item::machineItem);
  t.Field("toBeContinuedItem", &Item::toBeContinuedItem);
  t.Field("levelBannerStuff", &Item::levelBannerStuff);
  t.Field("levelBannerDarkenedOverlay", &Item::levelBannerDarkenedOverlay);
  t.Field("challengeLabel", &Item::challengeLabel);
  t.Field("darkenedChallengeLabel", &Item::darkenedChallengeLabel);
  t.Field("machineTexture", &Item::machineTexture).Call("OnClickItem", &Item::OnClickItem);
}

void MapChallengeItem::LoadChallenge(const AdventureChallengeDefinition* definition) {
  // A copy, so the button doesn't depend on the journey's list staying in place. Grids reuse their
  // buttons, so banner and sign are both set on every load.
  challenge = definition ? std::optional(*definition) : std::nullopt;
  levelBannerStuff->SetActive(definition);
  toBeContinuedItem->SetActive(!definition);
  challengeLabel->SetText(Str(challengeId()));
  darkenedChallengeLabel->SetText(Str(challengeId()));
  if (definition && definition->type == AdventureType::NEW_MACHINE &&
      !definition->machines.empty()) {
    const LevelDefinition* level = LevelManager::getLevelDefinition(definition->machines[0].name);
    machineTexture->SetPicture(level ? level->gameLogo : "");
  }
  Get<shake>()->setInitialValues();
  UpdateStatus();
}

void MapChallengeItem::UpdateStatus() {
  const std::pair<AdventureType, Object*> looks[] = {{AdventureType::TASK, taskItem},
                                                     {AdventureType::REWARD, rewardItem},
                                                     {AdventureType::BOSS, bossItem},
                                                     {AdventureType::NEW_MACHINE, machineItem}};
  // Must come before the return below: a reused button that now shows the sign would otherwise
  // keep its last challenge's look.
  for (auto [type, look] : looks) look->SetActive(challenge && challenge->type == type);
  if (!challenge) return;
  const AdventureStatus status = challenge->status();
  for (auto [type, look] : looks) {
    // The status's number is the child's index, so the children and AdventureStatus must keep the
    // same order.
    for (int i = 0; i < 3; ++i) look->Children()[i]->SetActive(AdventureStatus(i) == status);
  }
  levelBannerDarkenedOverlay->SetActive(status == AdventureStatus::COMPLETED);
}

// A completed challenge ignores the press. A locked one doesn't start again while it is still
// shaking.
void MapChallengeItem::OnClickItem() {
  if (!challenge) return;
  if (challenge->status() == AdventureStatus::CURRENT && onClickChallenge) {
    onClickChallenge(challengeId());
  } else if (challenge->status() == AdventureStatus::LOCKED && !Get<shake>()->isShaking) {
    Get<shake>()->ShakeNow();
    Sound::Play("ui/error");
  }
}
