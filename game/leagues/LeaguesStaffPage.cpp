// The staff's page on the leagues, and the trace of what was contributed.
#include "core/Text.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesTracker.h"
#include "game/staff/HudRow.h"

namespace {

constexpr int kChatMessages = 100;  // a press

// The last result of SpamChat, which the "Chat Spam Progress" value shows.
std::string spamDescription = "< description here >";

// Sends one batch of numbered messages to the club's chat. The numbers run on between presses: the
// first press sends 0 to 99, the second 100 to 199, so none repeats while the game runs.
void SpamChat() {
  static int timesClicked = 0;
  LeaguesDataController* data = LeaguesManager::DAO();
  if (!LeaguesManager::Instance()) {
    spamDescription = "Error: No LeaguesManager found.";
  } else if (!data) {
    spamDescription = "Error: No LeaguesDataController found.";
  } else if (!data->MyGuild()) {
    spamDescription = "Error: Must be in a club to spam club chat.";
  } else {
    // The count goes up only after the three checks, so a refused press uses up no numbers.
    const int first = timesClicked++ * kChatMessages;
    for (int i = first; i < first + kChatMessages; ++i) {
      data->SendChatMessage(Format("(PlayerID:{0}) spam {1:#,##0}", {data->MyId, i}));
    }
    // The total includes this press, as the count has already gone up: 200 after the second.
    spamDescription =
        Format("Success! You have spammed {0:#,##0} times!", {timesClicked * kChatMessages});
  }
}

const StaffOptions leaguesPage("DebugOptions_Leagues", [](StaffPage& page) {
  page.Title("Leagues Hacks").ListedUnder("QA Hacks", 6);
  page.Category("Info");
  page.Value("Leagues Entry Point",
             []() -> std::string {
               // Without a manager the value is empty.
               return LeaguesManager::Instance() ? EnumName(LeaguesManager::EntryPoint) : "";
             })
      .Sort(11);
  page.Category("Chat Hacks");
  page.Button("Spam Chat", SpamChat).Sort(11);
  page.Value("Chat Spam Progress", [] { return spamDescription; }).Sort(11);
});

const StaffOptions leagueResets("DebugOptions_Resets", [](StaffPage& page) {
  page.Category("Resets");
  page.Button("Reset Pro Membership Award", [] {
    // The controller can be missing, and then the press does nothing.
    if (LeaguesManager::DAO()) LeaguesManager::DAO()->ResetMembership("pro_reward");
  });
});

const StaffOptions leaguesTrace("DebugOptions_DebugHUDs", [](StaffPage& page) {
  // Asked for by the HUD; it gives no text until there is a manager.
  auto trace = [] {
    return LeaguesManager::Instance() ? TraceText(LeaguesTracker::DebugLogicLogs) : "";
  };
  page.Category("Debug HUDs");
  AddHud(page, "Leagues Trace HUD", trace).Sort(52);
});

}  // namespace
