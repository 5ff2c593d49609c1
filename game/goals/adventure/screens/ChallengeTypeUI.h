#pragma once
// Tells a machine's goal in a picture and words. `challengeGroup` has a child for each type of
// goal, named after it, with a sprite and a label "Goal_n".
#include "game/goals/adventure/AdventureChallenge.h"
#include "runtime/scene/Component.h"

class ChallengeTypeUI : public Component {
 public:
  static void Describe(ClassTable<ChallengeTypeUI>& t);
  Ref<Object> challengeGroup;

  void Show(const AdventureChallenge::AdventureMachine& task);

 private:
  Object* ChallengeGO(std::string_view goalType);  // shows that one alone
};

// One of the journey's three companions, by chance, in place of the one that stood there.
void ShowAdventureCharacter(Object* parent);
