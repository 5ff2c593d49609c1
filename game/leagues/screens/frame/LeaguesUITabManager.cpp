#include "game/leagues/screens/frame/LeaguesUITabManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUITab, Component)
REGISTER_COMPONENT(LeaguesUITabManager, Component)

void LeaguesUITab::Describe(ClassTable<LeaguesUITab>& t) {
  using T = LeaguesUITab;
  t.Field("tabButton", &T::tabButton).Field("tabLabel", &T::tabLabel);
  t.Field("tabContents", &T::tabContents);
  t.Field("labelEnabledColor", &T::labelEnabledColor);
  t.Field("labelDisabledColor", &T::labelDisabledColor);
  t.Field("chosenPicture", &T::chosenPicture, "picture");
  t.Field("otherPicture", &T::otherPicture, "picture");
}

void LeaguesUITab::OnCreated() {
  if (!tabButton) tabButton = Get<Button>();
  Object* label = Owner()->Child("Label");
  if (!tabLabel && label) tabLabel = label->Get<Label>();
}

void LeaguesUITab::Show(bool chosen) {
  if (tabButton) tabButton->SetEnabled(!chosen);  // dimmed it would look forbidden, not chosen
  if (tabLabel) {
    tabLabel->colour = chosen ? labelDisabledColor : labelEnabledColor;
    tabLabel->SetOutlineAlpha(chosen ? 1 : 0);
  }
  auto* sprite = Get<Sprite>();
  if (const std::string& picture = chosen ? chosenPicture : otherPicture;
      sprite && !picture.empty()) {
    sprite->SetPicture(picture);
  }
  if (tabContents) tabContents->SetActive(chosen);
}

void LeaguesUITabManager::Describe(ClassTable<LeaguesUITabManager>& t) {
  using M = LeaguesUITabManager;
  t.Field("tabs", &M::tabs).Field("SiblingTabManager", &M::SiblingTabManager);
  t.Call("EnableTab", static_cast<void (M::*)(int)>(&M::EnableTab));
}

void LeaguesUITabManager::OnCreated() {
  for (int i = 0; i < std::ssize(tabs); ++i) {
    auto* button = tabs[i] ? tabs[i]->Get<Button>() : nullptr;
    if (button) button->onClick.Add(this, [this, i] { EnableTab(i); });
  }
}

void LeaguesUITabManager::EnableTab(LeaguesUITab* tab) {
  auto found = std::ranges::find(tabs, tab, &Ref<LeaguesUITab>::Get);
  EnableTab(found == tabs.end() ? 0 : static_cast<int>(found - tabs.begin()));
}

void LeaguesUITabManager::EnableTab(int index) {
  if (index < 0 || index >= std::ssize(tabs)) {
    return Log::Error(
        Str(index, " tabIndex would be out of range for ", Name(), ". Not enabling tab."));
  }
  Choose(index);
  if (SiblingTabManager) SiblingTabManager->EnableTabFromSibling(index);
  OnTabEnabled.Emit(index);
}

void LeaguesUITabManager::EnableTabFromSibling(int index) { Choose(index); }

// The others first, so that two tabs may share their contents.
void LeaguesUITabManager::Choose(int index) {
  chosen_ = index < std::ssize(tabs) ? index : -1;
  int place = 0;
  for (int i = 0; i < std::ssize(tabs); ++i) {
    if (!tabs[i] || i == chosen_) continue;
    tabs[i]->DisableTab();
    tabs[i]->Owner()->SetIndex(place++);
  }
  if (chosen_ < 0 || !tabs[chosen_]) return;
  Art::ShowLateBriefly();  // its page may bring pictures that nobody has drawn yet
  tabs[chosen_]->EnableTab();
  tabs[chosen_]->Owner()->SetIndex(static_cast<int>(Owner()->Children().size()) - 1);
}
