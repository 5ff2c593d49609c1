#include "game/goals/adventure/screens/ChallengeTypeUI.h"

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/data/SlotsResources.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ChallengeTypeUI, Component)

void ChallengeTypeUI::Describe(ClassTable<ChallengeTypeUI>& t) {
  t.Field("challengeGroup", &ChallengeTypeUI::challengeGroup);
}

void ChallengeTypeUI::Show(const AdventureChallenge::AdventureMachine& task) {
  const std::string type = EnumName(task.goalType);
  Object* goal = ChallengeGO(type);
  if (!goal) return;
  std::string words = Localization::Localize("adventure_goal_" + type);
  if (task.goal == 1) words = Localization::Localize(Str("adventure_goal_", type, "_one"), words);
  const std::string number = FormatNumber(task.goal, Game::numberFormatInt);
  goal->FindBelow("Goal_n")->Get<Label>()->SetText(Format(words, {number}));

  if (task.symbol.empty()) return;
  auto* sprite = goal->GetBelow<Sprite>(Inactive::Include);
  const std::string own = Str(MachineFolder(task.name), "/", task.symbol);
  sprite->SetPicture(LevelAtlasLoader::HasPicture(own) ? own : "machine/" + task.symbol);
  // The symbols of some machines are wider than high.
  const Vec2 natural = sprite->NaturalSize();
  if (natural.y > 0) sprite->size.x = sprite->size.y * natural.x / natural.y;
}

Object* ChallengeTypeUI::ChallengeGO(std::string_view goalType) {
  for (Object* goal : challengeGroup->Children()) goal->SetActive(goal->Name() == goalType);
  return challengeGroup->Child(goalType);
}

void ShowAdventureCharacter(Object* parent) {
  while (!parent->Children().empty()) parent->Children().back()->DestroyNow();
  SlotsResources::MakeTemplate(
      Str("AdventureThemedArt/", AdventureChallenge::Theme, "_char", Random::Looks().Next(1, 4)),
      parent);
}
