// The staff's rows for the VIP level, on the store's page.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/staff/StaffPage.h"
#include "game/sync/ServerAwards.h"

namespace {
// Levels count from 1 and the table of points from 0, so level 3 reads index 2.
int StartOfVipLevel(int level) { return VipHandler::GetRequiredPointsByIndex(level - 1); }

void HackVipPoints(int points) {
  // The points are set before the notices go out, so that whoever hears them finds the new value.
  Player::Instance().SetVipPoints(points);
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerVIPBar);
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  if (auto* machines = MachineStateManager_03::Instance()) machines->OnCheckMachineButtonStates();
}

// The points within the level are kept.
void AddVipLevels(int levels) {
  if (VipHandler::IsMaxLevel()) return;
  // From level 3 with 40 points gathered in it, +1 gives the start of level 4 plus 40. At the top
  // or past it the result is the bare start of the top level.
  int level = VipHandler::EarnedLevel() + levels, top = VipHandler::GetMaxVIPLevel();
  HackVipPoints(level >= top ? StartOfVipLevel(top)
                             : StartOfVipLevel(level) + VipHandler::GetPointsEarnedThisLevel());
}

void DeductVipLevels(int levels) {
  int level = VipHandler::EarnedLevel();
  // The points within the level are dropped: from level 5, -1 lands on the start of level 4. Level
  // 1 is left alone.
  if (level > 1) HackVipPoints(StartOfVipLevel(level - levels));
}

const StaffOptions vipOptions("DebugOptions_Store", [](StaffPage& page) {
  page.Category("VIP LEVEL");
  page.Value("current", [] { return Str(VipHandler::EarnedLevel()); });
  page.Button("+1", [] { AddVipLevels(1); });
  page.Button("-1", [] { DeductVipLevels(1); });
  page.Button("Reset VIP", [] {
    // Comes before the save, which then holds the reset points.
    HackVipPoints(0);
    Player::Instance().SaveState(true);
    AwardSlots::UpdateStore();
  });
  page.Button("+25", [] { AddVipLevels(25); });
  page.Button("-25", [] { DeductVipLevels(25); });
});
}  // namespace
