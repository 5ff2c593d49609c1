/*
 * Builds a staff page whose switches read and write the public fields of the live CompsManager, so
 * nothing is copied or saved here. A static object hands the page's recipe to StaffOptions under
 * the name DebugOptions_Comps.
 */
#include <algorithm>

#include "game/bonuses/comps/CompsManager.h"
#include "game/staff/StaffPage.h"

namespace {

const std::vector<std::string> kCompsJackpots{"Mini", "Minor", "Major", "Grand"};
// An index from 0 to 3 into kCompsJackpots. It is remembered while forcing is off, so the switch
// can later start with the type already chosen.
int currentJackpotType = 0;

void AddCompsSwitch(StaffPage& page, const char* label, bool CompsManager::* flag) {
  page.Toggle(label, [=] { return Comps().*flag; }, [=](bool on) { Comps().*flag = on; });
}

// A button that flips it, and below that what it is.
void AddCompsFlip(StaffPage& page, const std::string& label, bool CompsManager::* flag, int sort) {
  page.Button(label, [=] { Comps().*flag = !(Comps().*flag); }).Sort(sort);
  page.Value(label + "?", [=] { return Comps().*flag ? "YES" : "NO"; }).Sort(sort + 1);
}

const StaffOptions compsOptions("DebugOptions_Comps", [](StaffPage& page) {
  page.Title("Comps").ListedUnder("QA Hacks", 27);
  // The getters and setters below go through Comps(), which dereferences the instance.
  page.OnlyIf([] { return CompsManager::Instance() != nullptr; });
  page.Category("COMPS");
  AddCompsSwitch(page, "Jackpot After 2 Drinks", &CompsManager::testingJackpot);
  AddCompsSwitch(page, "Fast Spin CD", &CompsManager::shortDrinkCD);
  page.Toggle(
      "Force Jacktpot Type", [] { return Comps().forceJackpotType != -1; },
      [](bool on) { Comps().forceJackpotType = on ? currentJackpotType : -1; });
  page.Choice(
      "JackpotType", kCompsJackpots, [] { return kCompsJackpots[currentJackpotType]; },
      [](const std::string& name) {
        // The position in the list is the tier, so "Major" gives 2.
        currentJackpotType =
            static_cast<int>(std::ranges::find(kCompsJackpots, name) - kCompsJackpots.begin());
        // With -1 nothing is forced, and choosing a type alone must not start it.
        if (Comps().forceJackpotType != -1) Comps().forceJackpotType = currentJackpotType;
      });
  AddCompsSwitch(page, "InfiniteRespin", &CompsManager::infiniteRespinEnabled);
  AddCompsFlip(page, "StartDrinkNow", &CompsManager::showNeedADrinkNow, -2);
  AddCompsFlip(page, "ForceGetDrink", &CompsManager::forceGetDrink, -4);
});

}  // namespace
