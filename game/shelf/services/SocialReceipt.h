#pragma once
// Hears how an invitation by text message or e-mail went, and remembers when the last one was.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class SocialReceipt : public Component {
 public:
  static void Describe(ClassTable<SocialReceipt>& t);
  static SocialReceipt* Instance();

  void inviteResult(const std::string& result);  // {"sms": 2, "email": 1} or {"no_contacts": 1}
  static void EditorInviteResult(int invited);   // the same without an inviter
  Signal<> InviteSucceeded;

  static void SaveTime();
  static DateTime GetLastViralDate();  // 30 days ago if the player has never invited anybody
  static TimeSpan GetTimeSinceLastViral();
  static int GetDaysSinceLastViral() { return GetTimeSinceLastViral().Days(); }
};
