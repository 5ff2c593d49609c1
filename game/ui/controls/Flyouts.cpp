// Small menus that fold out of a button.
#include <algorithm>

#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/QuitConfirmPopup.h"
#include "game/ui/windows/SettingsWindow.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

// The menu closes at a click on one of its items, at a press on anything else, and by the back key.
class OptionsFlyoutManager : public Component {
 public:
  static void Describe(ClassTable<OptionsFlyoutManager>& t) {
    using Self = OptionsFlyoutManager;
    t.Field("FlyOutItems", &Self::FlyOutItems).Field("FlyoutMenu", &Self::FlyoutMenu);
    t.Field("closeFlyoutOnClick", &Self::closeFlyoutOnClick);
    t.Field("ButtonBoxColliders", &Self::ButtonBoxColliders);
    t.Call("OnBackKey", &Self::OnBackKey);
  }
  std::vector<Ref<Object>> FlyOutItems;
  std::vector<int> closeFlyoutOnClick;          // 1 or 0 for each; 1 for the rest
  std::vector<Ref<Object>> ButtonBoxColliders;  // use FlyOutItems instead
  Ref<Object> FlyoutMenu;

  bool IsMatch(const Object* object) const {
    // Compares the objects themselves, so a press on a child of an item, if that has a widget of
    // its own, counts as a press elsewhere. Null never matches.
    return object && std::ranges::count(FlyOutItems, object, &Ref<Object>::Get) > 0;
  }
  void ProcessInput() {
    Widget* pressed = Pointer::Pressed();
    // A press on an item leaves the menu open, since closing it here would take the button away
    // before its click could reach OnFlyoutButtonPressed. A press on no widget closes it.
    if (!IsMatch(pressed ? pressed->Owner() : nullptr)) FlyoutMenu->SetActive(false);
  }
  void OnBackKey() { FlyoutMenu->SetActive(false); }
  void OnFlyoutButtonPressed(std::size_t item) {
    // With flags {1, 0} and three items, item 1 leaves the menu open, while 0 closes it by its
    // flag and 2 because it has none.
    if (item >= closeFlyoutOnClick.size() || closeFlyoutOnClick[item]) FlyoutMenu->SetActive(false);
  }

  void OnCreated() override {
    // ButtonBoxColliders takes over only when it is the longer list. The flags were counted along
    // FlyOutItems, so they are dropped and a click on any item then closes the menu.
    if (FlyOutItems.size() < ButtonBoxColliders.size()) {
      FlyOutItems = ButtonBoxColliders;
      closeFlyoutOnClick.clear();
    }
    for (std::size_t i = 0; i < FlyOutItems.size(); ++i) {
      Button* button = FlyOutItems[i] ? FlyOutItems[i]->Get<Button>() : nullptr;
      // The handler keeps the item's place in the list, which picks its flag; skipped entries
      // don't shift the others.
      if (button) button->onClick.Add(this, [this, i] { OnFlyoutButtonPressed(i); });
    }
  }
  void OnFrame() override {
    if (Pointer::IsDown()) ProcessInput();
  }
};
REGISTER_COMPONENT(OptionsFlyoutManager, Component)

class ProfileOptionsPopup : public Component {
 public:
  static void Describe(ClassTable<ProfileOptionsPopup>& t) {
    using Self = ProfileOptionsPopup;
    t.Field("optionsWindow", &Self::optionsWindow);
    t.Call("OnOptionsMenuButtonClick", &Self::OnOptionsMenuButtonClick);
    t.Call("OnSettingsClick", &Self::OnSettingsClick).Call("OnExitClick", &Self::OnExitClick);
    t.Call("OnQuitGamePressed", &Self::OnQuitGamePressed);
  }
  Ref<Object> optionsWindow;

  void OnOptionsMenuButtonClick() {
    if (!optionsWindow) return;
    if (optionsWindow->IsOn())
      optionsWindow->SetActive(false);
    else
      WindowStack::Open(optionsWindow, WindowStack::Through::Nothing);
  }
  void OnSettingsClick() {
    // This is a toggle: called from the open menu it closes that, but it would open one that is
    // off.
    OnOptionsMenuButtonClick();
    ConnectionlessPopupManager::EnableWindow<SettingsWindow>(128, true);
  }
  void OnExitClick() {
    OnOptionsMenuButtonClick();
    OnQuitGamePressed();
  }
  void OnQuitGamePressed() { ConnectionlessPopupManager::EnableWindow<QuitConfirmPopup>(1, true); }
};
REGISTER_COMPONENT(ProfileOptionsPopup, Component)
