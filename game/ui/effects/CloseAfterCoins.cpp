#include "game/ui/effects/CloseAfterCoins.h"

#include "game/ui/effects/CoinsEffectsManager.h"

static Routine CloseOnceLanded(Component* window) {
  co_await Until([] { return !CoinsEffectsManager::Instance()->IsFlying(); });
  window->SetActive(false);
}

// A routine ends with the showing in which it began.
RoutineHandle CloseAfterCoins(Component* window) { return window->Start(CloseOnceLanded(window)); }
