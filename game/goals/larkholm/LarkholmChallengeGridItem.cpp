#include "game/goals/larkholm/LarkholmChallengeGridItem.h"

#include <algorithm>

#include "core/Text.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LarkholmChallengeGridItem, Component)
void LarkholmChallengeGridItem::Describe(ClassTable<LarkholmChallengeGridItem>& t) {
  using Self = LarkholmChallengeGridItem;
  t.Field("indexLabel", &Self::indexLabel).Field("amountLabel", &Self::amountLabel);
  t.Field("multiplierLabel", &Self::multiplierLabel).Field("darkenColor", &Self::darkenColor);
  t.Field("objectsShownOnComplete", &Self::objectsShownOnComplete);
  t.Field("objectsNotShownOnComplete", &Self::objectsNotShownOnComplete);
  t.Field("spritesToDarken", &Self::spritesToDarken);
  t.Field("spritesAlphaNotComplete", &Self::spritesAlphaNotComplete);
  t.Field("labelsAlphaNotComplete", &Self::labelsAlphaNotComplete);
  t.Field("darkenIndexLabel", &Self::darkenIndexLabel);
  t.Field("darkenInProgress", &Self::darkenInProgress);
}

void LarkholmChallengeGridItem::SetIndex(int index) { indexLabel->SetText(Str(index)); }

void LarkholmChallengeGridItem::SetAmount(const Decimal& amount) {
  amountLabel->SetText(MetricSystem::Abbreviate(amount, 3, true, false));
  savedAmountLabelColor = amount < 1000 ? Colour() : MetricSystem::GetMetricColor(amount);
  amountLabel->colour = savedAmountLabelColor;
}

void LarkholmChallengeGridItem::SetMultiplier(int multiplier) {
  if (!multiplierLabel) return;
  multiplierLabel->SetText(Str(multiplier));
  multiplierLabel->Owner()->Parent()->SetActive(multiplier > 1);
}

void LarkholmChallengeGridItem::SetUI(Completion state) {
  const bool complete = state == Completion::Completed;
  for (Object* part : objectsShownOnComplete) part->SetActive(complete);
  for (Object* part : objectsNotShownOnComplete) part->SetActive(!complete);
  DarkenObjects(state == Completion::InProgress ? darkenInProgress : !complete);
  const float alpha = complete ? 1 : 0.4f;
  for (Sprite* sprite : spritesAlphaNotComplete) sprite->colour = {1, 1, 1, alpha};
  for (Label* label : labelsAlphaNotComplete) label->SetAlpha(alpha);
}

void LarkholmChallengeGridItem::DarkenObjects(bool darken) {
  const Colour tint = darken ? darkenColor : Colour();
  for (Sprite* sprite : spritesToDarken) sprite->colour = tint;
  if (darkenIndexLabel) indexLabel->colour = tint;
  auto dimmed = [&](float part) { return darken ? std::max(part - 0.2f, 0.0f) : part; };
  const Colour saved = savedAmountLabelColor;
  amountLabel->colour = {dimmed(saved.r), dimmed(saved.g), dimmed(saved.b), saved.a};
}
