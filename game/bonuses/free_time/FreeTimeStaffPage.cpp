/*
 * Registers a staff page whose buttons each call one of the bonus manager's staff methods, with a
 * line that tells when the next free time is due.
 */
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/staff/StaffPage.h"

static const StaffOptions freeTimeOptions("DebugOptions_FreeTime", [](StaffPage& page) {
  using Manager = FreeTimeBonusManager;
  page.Title("Free Time").ListedUnder("QA Hacks", 25);
  // The instance is tested first. The actions below dereference it unchecked and count on this
  // condition.
  page.OnlyIf([] { return Manager::Instance() && Manager::FeatureCanBeShown(); },
              "FreeTime is not available here ¯\\_(ツ)_/¯");
  page.Category("Free Time");
  page.Button("Set Free Time Ready", [] { Manager::Instance()->SetFreeTimeReady(); }).Sort(1);
  page.Button("Set Free Time Locked", [] { Manager::Instance()->SetFreeTimeReadyLocked(); })
      .Sort(2);
  page.Button("Set Retrigger Almost Finish",
              [] { Manager::Instance()->SetRetriggerAlmostFinish(); })
      .Sort(3);
  page.Button("Push Free Time Notification (1 min)",
              [] { Manager::Instance()->SetFreeTimeNotification(); })
      .Sort(3);
  page.Value("Free Time Notification Info",
             [] {
               // Read anew at each call, from the track of the current mode; the moment is kept in
               // UTC.
               return "Next Free Time Notification: " +
                      Manager::Instance()->NextAvailable().ToText("M/d/yyyy h:mm:ss tt");
             })
      .Sort(4);
});
