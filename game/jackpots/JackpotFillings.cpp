// What the shared jackpots answer to the floors below.
#include "game/engine/controller/SpinSlots.h"
#include "game/jackpots/JackpotLevels.h"
#include "game/jackpots/JackpotPanels.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/tracking/TrackingComponent.h"

// Slots set with = hold one answer, while those with Add keep what others have put in.
FILL_SLOTS {
  using Pool = ProgressiveJackpot;
  using Engine = ProgressiveJackpotSlots;
  Engine::IsInitialized = &Pool::IsInitialized;
  Engine::IsAvailableForTotalBet = &Pool::IsAvailableForTotalBet;
  Engine::Claim = [](JackpotTier tier) { return Pool::Of(tier).ClaimJackpot(); };
  Engine::PoolValue = [](JackpotPool pool) {
    // An empty answer means that the pools aren't ready, which a caller can tell from a pool worth
    // 0.
    return Pool::IsInitialized() ? std::optional(Pool::Of(pool).TotalValue()) : std::nullopt;
  };
  Engine::ClaimPool = [](JackpotPool pool) {
    // Before the pools are ready nothing is claimed, and the caller learns it from the empty
    // answer.
    return Pool::IsInitialized() ? std::optional(Pool::Of(pool).ClaimJackpot()) : std::nullopt;
  };

  ControlSlots::ShowJackpots.Add(&UIJackpot::ShowAll);
  PosterSlots::ShowJackpot = [](Object* uiJackPot, Object* potLevelUI) {
    if (!Pool::IsInitialized()) return;
    // A poster may have just one of the two, so each is tested by itself.
    if (uiJackPot) uiJackPot->Get<UIJackpot>()->Init();
    if (potLevelUI) potLevelUI->Get<JackPotLevelsUIController>()->refreshUI();
  };
  PosterSlots::ResetJackpotTotal = [](Object* panel) { panel->Get<UIJackpot>()->ResetTotal(); };

  VisitSlots::AddToSummary.Add([](Json& summary) {
    // The count is fetched when a summary is put together, not when the slots are filled.
    summary.Set("Jackpot UI Click Gamescene ", Pool::GetJackpotUIClickGamesceneAndRest());
  });
  TrackingComponent::AddToSessionEnd.Add([](Json& sessionEnd) {
    sessionEnd.Set("Jackpot UI Click Lobby", Pool::GetJackpotUIClickLobbyAndRest());
  });
}
