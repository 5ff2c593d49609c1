#include "game/leagues/screens/pro/ProEmblem.h"

#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ProEmblem, Component)

void ProEmblem::Describe(ClassTable<ProEmblem>& t) {
  t.Field("ProLevelBG", &ProEmblem::ProLevelBG);
  t.Field("ProLevelBGSpries", &ProEmblem::ProLevelBGSpries);
  t.Field("TopTierLaurels", &ProEmblem::TopTierLaurels);
}

void ProEmblem::Show(int level) {
  level = std::clamp(level, 0, kTopLevel);
  ProLevelBG->SetPicture(ProLevelBGSpries[level]);
  for (Object* laurel : TopTierLaurels) laurel->SetActive(level == kTopLevel);
}
