#include "game/bonuses/multiplier/MultiplierWheelWedge.h"

#include <algorithm>

#include "core/Text.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MultiplierWheelWedge, Component)
void MultiplierWheelWedge::Describe(ClassTable<MultiplierWheelWedge>& t) {
  using W = MultiplierWheelWedge;
  t.Field("multiplierLabel", &W::multiplierLabel).Field("xLabel", &W::xLabel);
  t.Field("wedgeSprite", &W::wedgeSprite).Field("goldenWedgeSprite", &W::goldenWedgeSprite);
  t.Field("tickSprite", &W::tickSprite).Field("normalWedgeSprites", &W::normalWedgeSprites);
  t.Field("goldenWedgeSprites", &W::goldenWedgeSprites);
  t.Field("normalStyle", &W::normalStyle).Field("goldenStyle", &W::goldenStyle);
}

void MultiplierWheelWedge::SetWedge(const Decimal& multiplier, bool golden) {
  StopAll();
  Tween::Kill(Owner());
  Owner()->SetScale(1);
  golden ? void(Start(PlayGoldenWedgeAnimation(multiplier))) : SetMultiplier(multiplier, false);
}

void MultiplierWheelWedge::SetMultiplier(const Decimal& multiplier, bool golden) {
  const auto known = golden ? std::vector<Decimal>{2, 3, 4, 5} : std::vector{1.25_d, 1.6_d};
  const auto place = (std::ranges::find(known, multiplier) - known.begin()) % std::ssize(known);
  wedgeSprite->SetPicture((golden ? goldenWedgeSprites : normalWedgeSprites).at(place));
  multiplierLabel->SetText(FormatNumber(known[place], "0.##"));
  for (Label* label : {multiplierLabel.Get(), xLabel.Get()})
    label->SetStyle(golden ? goldenStyle : normalStyle);
  goldenWedgeSprite->SetActive(false);
  tickSprite->SetActive(false);
}

Routine MultiplierWheelWedge::PlayGoldenWedgeAnimation(Decimal multiplier) {
  constexpr float ANIM_DURATION = 2;
  Tween::Scale(Owner(), 0.f, ANIM_DURATION * 0.25f);
  co_await Seconds(ANIM_DURATION * 0.25f);
  SetMultiplier(multiplier, true);
  co_await Seconds(ANIM_DURATION * 0.1f);
  Tween::Scale(Owner(), 1.f, ANIM_DURATION * 0.65f);
}

void MultiplierWheelWedge::SetComplete() {
  goldenWedgeSprite->SetActive(true);
  tickSprite->SetActive(true);
}
