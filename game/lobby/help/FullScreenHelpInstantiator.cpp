/*
 * Shows a help window and supplies it with its book, which is made from a template the first time
 * it is needed and from then on only switched on and off. OnEnabled sets the title and goes
 * through ShowHelp, which loads the book if there is none and then activates window and book
 * together. When a scene has loaded, the old book is destroyed, and a window that is open asks for
 * a new one at once.
 */
#include "game/lobby/help/FullScreenHelpInstantiator.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/LoadTimerSlots.h"
#include "game/app/data/Localization.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(FullScreenHelpContents, Component)
void FullScreenHelpContents::Describe(ClassTable<FullScreenHelpContents>& t) {
  t.Field("viewport", &FullScreenHelpContents::viewport);
}

REGISTER_COMPONENT(FullScreenHelpInstantiator, Component)
void FullScreenHelpInstantiator::Describe(ClassTable<FullScreenHelpInstantiator>& t) {
  t.Call("HideHelp", &FullScreenHelpInstantiator::HideHelp);
}

// The window outlives the machine; its book must not.
void FullScreenHelpInstantiator::OnCreated() {
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    if (helpContents) helpContents->Owner()->DestroyNow();
    if (IsActive()) ShowHelp();
  });
}

void FullScreenHelpInstantiator::OnEnabled() {
  if (const LevelDefinition* level = LevelManager::CurrentLevel()) {
    Get<WindowFrame>()->SetTitle(ToUpper(Localization::Localize(level->levelName, level->Title())));
  }
  ShowHelp();
}

void FullScreenHelpInstantiator::ShowHelp() {
  // A load that has failed is remembered, so that opening the window again neither repeats it nor
  // logs the error once more.
  if (!helpContents && !hasFailed_) LoadHelpContents();
  ShowHelp(true);
}

void FullScreenHelpInstantiator::ShowHelp(bool state) {
  if (!helpContents) return;
  SetActive(state);
  helpContents->SetActive(state);
}

void FullScreenHelpInstantiator::LoadHelpContents() {
  constexpr const char* kContents = "help/HelpContents";
  constexpr const char* kTimer = "Load FullScreenHelp";
  if (helpContents) return;
  LoadTimerSlots::StartTimer(kTimer, false);
  Object* made = Template::Make(kContents, Owner()->Child("Content"));
  helpContents = made ? made->Get<FullScreenHelpContents>() : nullptr;
  // Covers both a template that could not be made and one whose root has no
  // FullScreenHelpContents.
  hasFailed_ = !helpContents;
  if (hasFailed_) Log::Error(Str(kContents, " could not be loaded"));
  LoadTimerSlots::StopTimer(kTimer);
}
