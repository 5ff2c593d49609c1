/*
 * Takes the outcome of an invitation as JSON text, tells listeners through a signal and stores the
 * moment under one key. The questions about the last invitation are answered from that stored
 * moment, so they need no instance and hold across runs of the game.
 */
#include "game/shelf/services/SocialReceipt.h"

#include "core/Log.h"
#include "game/app/time/GameClock.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/services/phone/UpdatePrompt.h"
#include "game/storage/DaysAndMoments.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(SocialReceipt, Component)
void SocialReceipt::Describe(ClassTable<SocialReceipt>& t) {
  t.Call("inviteResult", &SocialReceipt::inviteResult);
}

static constexpr StoredMoment kLastInvitation("date_virals_sent");
static void TellNoContacts() { UpdateAppPrompt::Tell("no_contacts"); }

SocialReceipt* SocialReceipt::Instance() {
  // One placed in a scene is preferred; otherwise an object is made to carry it.
  auto* found = Scenes::Find<SocialReceipt>();
  return found ? found : Object::Make("SocialReceipt (non-incentivized)")->Add<SocialReceipt>();
}

void SocialReceipt::inviteResult(const std::string& text) {
  Json result = Json::Parse(text);
  if (result.Has("no_contacts")) {
    TellNoContacts();
    return InviteSucceeded.Emit();
  }
  // A count that is missing reads as -1 and ends in the warning. {"sms": 2, "email": 1} counts for
  // the challenge; two zeros don't, but they still raise the signal and store the time.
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

void SocialReceipt::SaveTime() { kLastInvitation.SetNow(); }

DateTime SocialReceipt::GetLastViralDate() {
  // With nothing stored, the time since the last invitation comes out at about 30 days.
  return kLastInvitation.Exists() ? kLastInvitation.Get()
                                  : GameClock::UtcNow() - TimeSpan::Days(30);
}

TimeSpan SocialReceipt::GetTimeSinceLastViral() { return GameClock::UtcNow() - GetLastViralDate(); }
