#include "game/ui/hud/BonusCreditCheckOffManager.h"

#include "core/Text.h"
#include "game/ui/coins/GeneralCoinStack.h"
#include "runtime/Preferences.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(BonusCreditCheckOffItem, Component)
REGISTER_COMPONENT(BonusCreditCheckOffManager, Component)

static constexpr const char* kCurrentBonusLevel = "BonusCollect_CurrentBonusLevel";

void BonusCreditCheckOffItem::Describe(ClassTable<BonusCreditCheckOffItem>& t) {
  t.Field("checkedSprite", &BonusCreditCheckOffItem::checkedSprite);
  t.Field("readySprite", &BonusCreditCheckOffItem::readySprite);
  t.Field("particles", &BonusCreditCheckOffItem::particles);
}

void BonusCreditCheckOffItem::SetChecked() {
  Tween::Alpha(checkedSprite, 1, 0.15f);
  if (particles) particles->Play();
  SetReady(false);
}

void BonusCreditCheckOffItem::SetUnchecked() {
  Tween::Alpha(checkedSprite, 0, 0.15f);
  SetReady(false);
}

void BonusCreditCheckOffItem::SetReady(bool ready) { readySprite->SetActive(ready); }

void BonusCreditCheckOffItem::SetColor(Colour colour) {
  if (particles) particles->startColour = colour;
  for (Widget* mark : {checkedSprite.Get(), readySprite.Get()}) {
    colour.a = mark->Alpha();
    mark->colour = colour;
  }
}

void BonusCreditCheckOffManager::Describe(ClassTable<BonusCreditCheckOffManager>& t) {
  t.Field("checkItems", &BonusCreditCheckOffManager::checkItems);
  t.Field("checkItemColors", &BonusCreditCheckOffManager::checkItemColors);
  t.Field("coinStacks", &BonusCreditCheckOffManager::coinStacks);
  t.Field("bonusCreditsLabel", &BonusCreditCheckOffManager::bonusCreditsLabel);
  t.Field("bonusCreditsTextMega", &BonusCreditCheckOffManager::bonusCreditsTextMega);
  t.Field("bonusCreditsTextNormal", &BonusCreditCheckOffManager::bonusCreditsTextNormal);
  t.Call("CollectAndCheckOff", &BonusCreditCheckOffManager::CollectAndCheckOff);
  t.Call("ReadyNextItem", &BonusCreditCheckOffManager::ReadyNextItem);
}

void BonusCreditCheckOffManager::OnCreated() {
  CurrentBonusLevel = Preferences::GetInt(kCurrentBonusLevel);
}

void BonusCreditCheckOffManager::RefreshCheckboxes() {
  for (int i = 0; i < Count(); ++i) {
    if (i < static_cast<int>(checkItemColors.size())) checkItems[i]->SetColor(checkItemColors[i]);
    checkItems[i]->SetCheckState(i < CurrentBonusLevel);
  }
  UpdateText();
}

void BonusCreditCheckOffManager::CollectAndCheckOff() {
  if (++CurrentBonusLevel > Count()) {
    CurrentBonusLevel = 0;
    RefreshCheckboxes();
  } else {
    checkItems[CurrentBonusLevel - 1]->SetChecked();
    UpdateText();
  }
  Preferences::Set(kCurrentBonusLevel, CurrentBonusLevel);
}

void BonusCreditCheckOffManager::ReadyNextItem() {
  if (CurrentBonusLevel < Count())
    checkItems[CurrentBonusLevel]->SetReady(true);
  else
    CurrentBonusLevel = 0;
  for (GeneralCoinStack* stack : coinStacks) stack->Init();
}

void BonusCreditCheckOffManager::UpdateText() {
  if (!bonusCreditsLabel) return;
  bonusCreditsLabel->SetText(IsMega()
                                 ? bonusCreditsTextMega
                                 : Format(bonusCreditsTextNormal, {Count() - CurrentBonusLevel}));
}
