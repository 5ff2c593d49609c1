#include "game/start/Troubles.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "platform/Device.h"
#include "runtime/SaveFile.h"
#include "runtime/app/Loop.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"

namespace {

std::string whyNoGame;

class TroubleScreen : public Component {
 public:
  static void Describe(ClassTable<TroubleScreen>& t);
  void OnCreated() override {
    message->SetText(whyNoGame);
    CallLater("Quit", seconds);  // a script that started the game is not left waiting
  }
  void Quit() { Loop::Quit(); }

 private:
  Ref<Label> message;
  float seconds = 15;
};
REGISTER_COMPONENT(TroubleScreen, Component)
void TroubleScreen::Describe(ClassTable<TroubleScreen>& t) {
  t.Field("message", &TroubleScreen::message).Field("seconds", &TroubleScreen::seconds);
  t.Call("Quit", &TroubleScreen::Quit);
}

class SaveTroublePopup : public Component {
 public:
  void OnEnabled() override {
    Get<WindowFrame>()->SetTitle(title);
    Get<WindowFrame>()->SetText(text);
  }
  std::string title, text;
};
REGISTER_COMPONENT(SaveTroublePopup, Component)

// Tells the player once for each spell of trouble; a lock that passes at once is not worth a word.
class SaveWatch : public Component {
 public:
  void OnCreated() override {
    Owner()->KeepAcrossLoads();
    Start(Watch());
  }

 private:
  static bool Saves() { return Preferences::LastTrouble() == Preferences::Trouble::None; }
  static bool IsLoading() { return Scenes::Find<MainSceneLoaderWindow>() != nullptr; }
  static bool Tell(const char* title, const std::string& text) {
    auto* popup = ConnectionlessPopupManager::GetWindow<SaveTroublePopup>();
    if (!popup) return false;
    popup->title = Localization::Localize(title);
    popup->text = text;
    ConnectionlessPopupManager::EnableWindow<SaveTroublePopup>(128, true);
    return true;
  }

  Routine Watch() {
    while (true) {
      co_await Until(
          [] { return (!Saves() || SaveFile::isOfLastStart || SaveFile::isLost) && !IsLoading(); });
      co_await Seconds(3);
      if (IsLoading()) continue;
      if (SaveFile::isOfLastStart) {
        SaveFile::isOfLastStart =
            !Tell("trouble_damaged", Localization::Localize("trouble_last_start"));
      } else if (SaveFile::isLost) {
        SaveFile::isLost = !Tell("trouble_damaged", Str(Localization::Localize("trouble_lost"),
                                                        "\n", Device::DataFolder()));
      } else if (!Saves() &&
                 Tell("trouble_title", Str(Troubles::CannotSave(Preferences::LastTrouble()), "\n",
                                           Localization::Localize("trouble_goes_on")))) {
        co_await Until(Saves);
      }
    }
  }
};
REGISTER_COMPONENT(SaveWatch, Component)

}  // namespace

std::string Troubles::SecondCopy() { return Localization::Localize("trouble_second_copy"); }

std::string Troubles::CannotSave(Preferences::Trouble trouble) {
  auto cause = [&] {
    using enum Preferences::Trouble;
    switch (trouble) {
      case DiskFull:
        return Localization::Localize("trouble_full");
      case Locked:
        return Localization::Localize("trouble_locked");
      case ReadOnly:
        return Localization::Localize("trouble_read_only");
      default:
        return Localization::Localize("trouble_other");
    }
  };
  return Str(cause(), "\n", Device::DataFolder());
}

void Troubles::ShowInsteadOfTheGame(const std::string& why) {
  whyNoGame = why;
  Scenes::Load("Trouble");
}
