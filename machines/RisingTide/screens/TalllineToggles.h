#pragma once
// Rising Tide. How the bottom bar makes room for tall reels: the win fades where it stands, the
// button moves.
#include "game/ui/behaviours/StatusBars.h"

// Always fades the whole way, and not at all when it is there already.
class ToggleStatusBarAlphaTallline : public ToggleStatusBarAlpha {
 public:
  void OnCreated() override;
  void Toggle(bool direction) override;

 private:
  Ref<Panel> panel;
};

// Moves just as the common bars do.
class ToggleStatusBarPositionTallline : public ToggleStatusBarPosition {};

// Puts them in place of the common toggles, in the scene that these reels stand in.
void UseTalllineToggles(Object& reels);
