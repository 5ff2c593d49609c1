#include "game/lobby/help/FullScreenHelpInstantiator.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FullScreenHelpInstantiator, Component)
void FullScreenHelpInstantiator::Describe(ClassTable<FullScreenHelpInstantiator>& t) {
  t.Field("title", &FullScreenHelpInstantiator::title)
      .Field("pages", &FullScreenHelpInstantiator::pages)
      .Call("ShowPage", &FullScreenHelpInstantiator::ShowPage)
      .Call("Close", &FullScreenHelpInstantiator::Close);
}

void FullScreenHelpInstantiator::OnEnabled() {
  const LevelDefinition* level = LevelManager::CurrentLevel();
  if (title && level) {
    title->SetText(ToUpper(Localization::Localize(level->levelName, level->Title())));
  }
}

void FullScreenHelpInstantiator::ShowPage(int index) {
  for (std::size_t i = 0; i < pages.size(); ++i) {
    if (pages[i]) pages[i]->SetActive(static_cast<int>(i) == index);
  }
}
