/*
 * Keeps in the preferences whether the player has recommended the game and how often they
 * declined, and beside these the moment of the last prompt. The static functions read and write
 * these values without needing a window. The two handlers, which Describe offers by name, record
 * the outcome and then switch the window off.
 */
#include "game/shelf/windows/RatingsFlow.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/logs/D.h"
#include "game/app/time/GameClock.h"
#include "game/storage/DaysAndMoments.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(RatingsFlow, Component)
void RatingsFlow::Describe(ClassTable<RatingsFlow>& t) {
  t.Field("s", &RatingsFlow::s);
  t.Call("ClickedGooglePlusOne", &RatingsFlow::ClickedGooglePlusOne);
  t.Call("CanceledGooglePlusOne", &RatingsFlow::CanceledGooglePlusOne);
}

bool RatingsFlow::HasPlusOned() { return Preferences::GetInt("google_has_plusOned") > 0; }

void RatingsFlow::SetHasPlusOned(bool has) {
  Preferences::Set("google_has_plusOned", has ? 1 : 0);
  Preferences::Save();
  Log::Warning(Str("set HasPlusOned to ", has));
}

static constexpr StoredMoment kLastPrompt("plusOne_last_prompted");

DateTime RatingsFlow::LastPromptedPlusOne() {
  // With no moment stored, the answer is fifteen days before now, worked out anew at each call and
  // not saved.
  return kLastPrompt.Exists() ? kLastPrompt.Get() : GameClock::UtcNow() - TimeSpan::Days(15);
}

void RatingsFlow::SetLastPromptedPlusOne(DateTime utc) { kLastPrompt.Set(utc); }

void RatingsFlow::PromptPlusOne() { SetLastPromptedPlusOne(GameClock::UtcNow()); }

int RatingsFlow::TimesCanceledPlusOne() { return Preferences::GetInt("plusOne_times_canceled"); }

void RatingsFlow::SetTimesCanceledPlusOne(int times) {
  Preferences::Set("plusOne_times_canceled", times);
  Preferences::Save();
}

void RatingsFlow::ClickedGooglePlusOne(const std::string& message) {
  Log::Warning("PLUS ONE CLICKED! - " + message);
  SetHasPlusOned(true);
  SetActive(false);
}

void RatingsFlow::CanceledGooglePlusOne(const std::string& message) {
  // A missing plugin is no refusal by the player, so it is logged as an error and the count stays.
  if (message == "Plugin Not Found") {
    D::LogClientError("CanceledGooglePlusOne() aborted GooglePlusOne with message: " + message);
  } else {
    // Saved first and read back for the log, which therefore shows the new count: 3 after 2.
    SetTimesCanceledPlusOne(TimesCanceledPlusOne() + 1);
    Log::Warning(Str("TIMES CANCELED PLUSONE: ", TimesCanceledPlusOne(), " - ", message));
  }
  SetActive(false);
}
