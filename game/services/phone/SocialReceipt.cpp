/*
 * Handles the outcome of an invitation: it tells listeners through InviteSucceeded, credits the
 * challenge and stores the time, from which the age of the last invitation is worked out. Instance
 * finds the component in the scene or makes one.
 */
#include "game/services/phone/SocialReceipt.h"

#include "core/Log.h"
#include "game/app/time/TMRDateTime.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/services/phone/UpdatePrompt.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(SocialReceipt, Component)
void SocialReceipt::Describe(ClassTable<SocialReceipt>& t) {
  t.Call("inviteResult", &SocialReceipt::inviteResult);
}

static constexpr const char* viralsSentKey = "date_virals_sent";
static void TellNoContacts() { UpdateAppPrompt::Tell("no_contacts"); }

SocialReceipt* SocialReceipt::Instance() {
  auto* found = Scenes::Find<SocialReceipt>();
  return found ? found : Object::Make("SocialReceipt (non-incentivized)")->Add<SocialReceipt>();
}

void SocialReceipt::inviteResult(const std::string& text) {
  Json result = Json::Parse(text);
  if (result.Has("no_contacts")) {
    TellNoContacts();
    // Listeners are told here too, but no time is stored, as nothing was sent.
    return InviteSucceeded.Emit();
  }
  // A missing count becomes -1 and ends in the warning. Two zeros are valid: they signal and store
  // the time, but don't count for the challenge.
  int sms = result["sms"].AsInt(-1), email = result["email"].AsInt(-1);
  if (sms < 0 || email < 0) return Log::Warning("SocialReceipt: an invitation without its counts");
  if (sms > 0 || email > 0) ChallengeTracker::FacebookAction();
  InviteSucceeded.Emit();
  SaveTime();
}

void SocialReceipt::EditorInviteResult(int invited) {
  if (invited < 1) TellNoContacts();
  Instance()->InviteSucceeded.Emit();
  SaveTime();
}

void SocialReceipt::SaveTime() {
  Preferences::Set(viralsSentKey, TMRDateTime::Serialize(SystemClock::UtcNow()));
  Preferences::Save();
}

DateTime SocialReceipt::GetLastViralDate() {
  // With nothing stored, the last invitation counts as 30 days old.
  if (!Preferences::Has(viralsSentKey)) return SystemClock::UtcNow() - TimeSpan::Days(30);
  return TMRDateTime::Parse(Preferences::GetText(viralsSentKey), DateTime());
}

TimeSpan SocialReceipt::GetTimeSinceLastViral() {
  // Read before the clock below: the other way round, the 30-day default could come out a moment
  // short.
  DateTime last = GetLastViralDate();
  return SystemClock::UtcNow() - last;
}
