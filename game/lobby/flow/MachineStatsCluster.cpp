/*
 * Fills the curtain's page about one machine with pictures, localized texts, its lines and the
 * jackpot mark. Show is the entry: it resets the page to the loading state, with hints and the
 * logo in its place. The other setup methods then change single parts, so they have to follow it.
 * The page keeps only a pointer to the definition, which must outlive its use here.
 */
#include "game/lobby/flow/MachineStatsCluster.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/machine/MachineFront.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/flow/MachineToRead.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/ui/layout/MountPoints.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MachineStatsCluster, Component)
void MachineStatsCluster::Describe(ClassTable<MachineStatsCluster>& t) {
  using Cluster = MachineStatsCluster;
  t.Field("hero", &Cluster::hero).Field("logo", &Cluster::logo).Field("title", &Cluster::title);
  t.Field("tweenedLogo", &Cluster::tweenedLogo);
  t.Field("lines", &Cluster::lines).Field("hint", &Cluster::hint);
  t.Field("machineLogoRoot", &Cluster::machineLogoRoot);
  t.Field("logoTweenToTransform", &Cluster::logoTweenToTransform);
  t.Field("jackpotObject", &Cluster::jackpotObject);
  t.Field("exitButton", &Cluster::exitButton).Field("playButton", &Cluster::playButton);
  t.Field("loadingGraphic", &Cluster::loadingGraphic);
  t.Field("HintSection", &Cluster::HintSection);
  t.Field("ReleaseEventSection", &Cluster::ReleaseEventSection);
  t.Call("ExitOnClick", &Cluster::ExitOnClick);
}

// Builds the machine's rules just to read the header of the first paytable entry; without rules or
// entries the text stays blank.
static std::string LinesOf(const LevelDefinition& machine) {
  const auto rules = MachineToRead(machine);
  return rules && !rules->paytableLineInfo.empty() ? rules->paytableLineInfo.front().header : "";
}

void MachineStatsCluster::Show(const LevelDefinition& machine) {
  SetActive(false);  // its guests fill themselves when they are shown
  // Set before the page is switched on below, because guests ask for it at that moment.
  machine_ = &machine;
  // A guest must find its place even if that is switched off, or it stays in the page's middle.
  for (auto* place : Owner()->GetAllBelow<UIMountPoint>(Inactive::Include)) {
    place->cacheMountPoint();
  }
  // A picture that isn't there becomes an empty name, and an empty logo is what brings up the
  // written title.
  auto ifThere = [](std::string name) { return LevelAtlasLoader::HasPicture(name) ? name : ""; };
  hero->SetPicture(ifThere(machine.Picture("hero")));
  logo->SetPicture(ifThere(machine.gameLogo));
  title->SetActive(logo->Picture().empty());
  title->SetText(ToUpper(Localization::Localize(machine.levelName, machine.Title())));
  lines->SetText(LinesOf(machine));
  hint->SetText(Localization::Localize(machine.levelName + "_hint", machine.hint));
  jackpotObject->SetActive(machine.progressiveJackPot);
  SetupForMachineToMachine();
  SetupHintUI(true);
  ShowExitButton(false);
  SetActive(true);
}

// Call it after Show, which sets the logo's picture that is copied here and would end a flight
// already begun.
void MachineStatsCluster::SetupForTweenedLogo(const Sprite& onPoster) {
  constexpr float kFlight = 0.4f;
  Object* flying = tweenedLogo->Owner();
  machineLogoRoot->SetActive(false);
  tweenedLogo->SetPicture(logo->Picture());
  flying->SetActive(true);
  flying->SetWorldPosition(onPoster.Owner()->WorldPosition());
  // Starts at the poster's size: a logo 150 wide there and 300 here gives 0.5, which grows to 1
  // during the flight.
  flying->SetScale(onPoster.size.x / tweenedLogo->size.x);
  Tween::Scale(flying, 1, kFlight);
  Tween::MoveInWorld(flying, logoTweenToTransform->WorldPosition(), kFlight);
}

void MachineStatsCluster::SetupForMachineToMachine() {
  // A flight left from an earlier call must not go on moving the logo.
  Tween::Kill(tweenedLogo->Owner());
  tweenedLogo->SetActive(false);
  machineLogoRoot->SetActive(true);
}

// Showing one section hides the other, but hiding one doesn't bring the other back.
void MachineStatsCluster::SetupHintUI(bool show) {
  HintSection->SetActive(show);
  if (show) ReleaseEventSection->SetActive(false);
}

void MachineStatsCluster::SetupReleaseEventUI(bool show) {
  ReleaseEventSection->SetActive(show);
  if (show) HintSection->SetActive(false);
}

void MachineStatsCluster::ShowExitButton(bool show) {
  exitButton->SetActive(show);
  playButton->SetActive(show);
  loadingGraphic->SetActive(!show);
}

void MachineStatsCluster::ExitOnClick() { TransitionUI::Instance()->DeactivateAllTransitions(); }
