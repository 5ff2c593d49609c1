#include <cstdio>
#include <cstdlib>
#include <string>

#include "core/Text.h"
#include "game/start/Troubles.h"
#include "platform/Device.h"
#include "platform/plugins/DesktopNotices.h"
#include "platform/plugins/LinkInbox.h"
#include "platform/plugins/ScreenLock.h"
#include "runtime/Cache.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/app/Loop.h"
#include "runtime/scene/Scenes.h"

namespace {

constexpr char kTitle[] = "Skarnholt", kFirstScene[] = "Generic_Bootstrap";

int Fail(const std::string& why) {
  std::fprintf(stderr, "%s\n", why.c_str());
  return 1;
}

// A player who started the game from a menu sees no terminal.
int FailInAWindow(const std::string& why) {
  Fail(why);
  Troubles::ShowInsteadOfTheGame(why);
  Loop::Run(kTitle);
  return 1;
}

// Opened again at once, the game must not say that it is open. Returning from main would wait for
// workers that still draw pictures, which nobody will see.
[[noreturn]] void Leave(int result) {
  Device::LeaveDataFolder();
  Cache::Close();
  std::fflush(nullptr);
  std::_Exit(result);
}

}  // namespace

int main(int argc, char** argv) {
  bool hasLink = argc == 3 && std::string_view(argv[1]) == "--link";
  if (argc > 1 && !hasLink) {
    return Fail(Str("Unknown argument: ", argv[1], "\nUsage: ./play [--link ADDRESS]"));
  }
  if (!Scenes::Exists(kFirstScene)) {
    return Fail(Str("The game's files are missing: looked in ", Resources::Root()));
  }
  if (hasLink && !LinkInbox::Put(argv[2])) {
    return Fail("That isn't a link for this game, or the game's data folder can't be written to.");
  }
  // The copy that runs already finds the link by itself.
  if (!Device::ClaimDataFolder()) return hasLink ? 0 : FailInAWindow(Troubles::SecondCopy());
  Preferences::Trouble trouble = Preferences::Open(Device::DataFolder() + "/preferences.db");
  if (trouble != Preferences::Trouble::None) return FailInAWindow(Troubles::CannotSave(trouble));
  Device::Id();  // a save from before the id had its file gets one

  DesktopNotices::Connect();
  ScreenLock::Watch();
  Scenes::Load(kFirstScene);
  int result = Loop::Run(kTitle);
  trouble = Preferences::Close();
  Leave(trouble == Preferences::Trouble::None ? result : Fail(Troubles::CannotSave(trouble)));
}
