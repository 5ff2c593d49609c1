// The challenge's rows among the reel cheats, and its trace.
#include "game/goals/larkholm/LarkholmChallengeController.h"
#include "game/goals/larkholm/LarkholmChallengeUIManager.h"
#include "game/staff/HudRow.h"

namespace {

// Outside a machine a button does nothing, and a value is empty.
template <class Work>
auto WithChallenge(Work work) {
  // The controller is looked up at every press and every read, not once when the rows are built,
  // so the rows stay valid while machines open and close.
  return [work] {
    auto* challenge = LarkholmChallengeController::Instance();
    using Result = decltype(work(*challenge));
    // For a button Result is void, and Result() is then a valid void expression, so one template
    // serves actions and values alike.
    return challenge ? work(*challenge) : Result();
  };
}

const StaffOptions larkholmRows("DebugOptions_ReelCheats", [](StaffPage& page) {
  page.Category("Larkholm Challenge");
  page.Button("Start Now", WithChallenge([](auto& it) { it.DebugLarkholmChallenge(); }));
  page.Button("Complete Current Tier", WithChallenge([](auto& it) {
                it.DebugCompleteCurrentTier();
                LarkholmChallengeUIManager::Instance()->SetProgressFromHack();
              }));
  page.Value("Current version", WithChallenge([](auto& it) { return it.CurrentVersion(); }));
  page.Value("Trigger Amount", WithChallenge([](auto& it) { return it.TriggerAmount(); }));
  page.Value("Last Triggered (V28)",
             WithChallenge([](auto& it) { return it.LastTriggered().ToText(); }));
  page.Value("Has Lapsed Enough Days (V28)", WithChallenge([](auto& it) {
               // The explicit string fixes the type that WithChallenge deduces: Result() is then
               // an empty string, where a bare literal would make it a null character pointer.
               return std::string(it.HasLapsedEnoughDays() ? "True" : "False");
             }));
});

const StaffOptions larkholmTrace("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Category("Debug HUDs");
  AddHud(page, "Trace Larkholm", WithChallenge([](auto& it) { return it.DebugTraceLarkholm(); }))
      .Sort(51);
});

}  // namespace
