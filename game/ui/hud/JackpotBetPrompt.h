#pragma once
// Offers the bets that lead to the progressive jackpot, above the machine's bet button. Nothing to
// offer: it doesn't show.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;

class JackpotBetPrompt : public Component {
 public:
  static void Describe(ClassTable<JackpotBetPrompt>& t);

  Ref<Object> betControls;           // the panel that is moved there
  std::vector<Ref<Button>> buttons;  // in the order of the bets

  void OnCreated() override;
  void OnEnabled() override;
  void ExitOnClick() { SetActive(false); }

 private:
  bool SetUpBets();
  void MoveToBetButton();
};
