/*
 * Puts the debug layer into the app on a company device and removes its own object on any other.
 * Start-up makes the layer, fills the console's system information, then finds the lobby's scroll
 * buttons by tag and subscribes to the events that show or hide them. The sampling runs, the
 * memory filler and the delayed exit are routines started on this component, so they don't depend
 * on the panel being open. The shortcuts at the end work on the console singleton and can be
 * called without an instantiator.
 */
#include "game/debug/DebugConsole_Instantiator.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/debug/console/DebugConsole.h"
#include "game/debug/console/DebugDisplays.h"
#include "game/debug/pickers/DebugLevelSelect.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SampledMachine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Player.h"
#include "game/staff/StaffPage.h"
#include "game/tracking/SdkVersionsTracker.h"
#include "game/ui/controls/TapControl.h"
#include "runtime/app/Loop.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(DebugConsole_Instantiator, Component)
void DebugConsole_Instantiator::Describe(ClassTable<DebugConsole_Instantiator>& t) {
  t.Call(kCarouselReady, &DebugConsole_Instantiator::OnCarouselReady);
}

void DebugConsole_Instantiator::OnStart() {
  if (!CompanyDevices::CompanyDevice()) {
    SetEnabled(false);
    return Owner()->Destroy();
  }
  Owner()->KeepAcrossLoads();
  Template::Make("debug/Layer", Owner());
  UUI_EventsController::SetDragThresholdByDPI(Pointer::ScreenDpi());
  // Uses the console without a null check, so whatever creates the console has to come before this
  // call.
  AddSystemInfo();
  SdkVersionsTracker::Instance()->Init();

  pauseButton = Scenes::FindTag("SRPauseButton");
  if (pauseButton) pauseButton->SetActive(false);
  // A missing button is passed on as null, which SetScrollButtonsActive tolerates. The step is
  // captured by value because the handler runs long after this lambda has returned.
  auto scrolling = [this](const char* tag, int pages) {
    Object* button = Scenes::FindTag(tag);
    if (button) button->Get<Button>()->onClick.Add(this, [this, pages] { ScrollLobby(pages); });
    return button;
  };
  scrollLeftButton = scrolling("SRScrollLeftButton", -1);
  scrollRightButton = scrolling("SRScrollRightButton", 1);
  SetScrollButtonsActive(false);
  NotificationCenter::AddObserver(this, kCarouselReady);
  Scenes::OnLoaded().Add(this, [this](const std::string&) { OnSceneLoaded(); });
}

void DebugConsole_Instantiator::OnFrame() {
  if (Keys::WasPressed("F1")) DebugConsoleShortcuts::ShowDebugPanel();
  if (Keys::WasPressed("F2")) HackMachinesWindow::Open(false);
  if (Keys::WasPressed("F3")) DebugConsoleShortcuts::ToggleAllReelCheats();
}

void DebugConsole_Instantiator::AddSystemInfo() {
  const ApplicationConfig& app = AppConfigs::Get().appConfig;
  const std::pair<const char*, std::string> entries[] = {
      {"Game", app.gameName},
      {"Built", app.BuildTime},
      {"ENV", "PRODUCTION"},
      {"Branch", app.GitBranch},
      {"Client", DeviceIdPlugin::GetClientVersion()},
      {"Bucket", Player::Instance().playerBucket},
      {"DLC Version", Str(LevelManager::Instance()->DLC_Version)},
      {"Github Log", GetGitlog()}};
  DebugConsole* console = DebugConsole::Instance();
  // The console starts a new heading whenever the category changes, so entries of one category
  // have to be added in a row.
  for (const auto& [name, value] : entries) console->AddSystemInfo("App Config", name, value);
  console->AddSystemInfo("Device", "Id", DeviceIdPlugin::GetDeviceId());
  console->AddSystemInfo("Device", "Model", DeviceProperties::DeviceModel());
  console->AddSystemInfo("Device", "System", DeviceProperties::OSVersion());
}

std::string DebugConsole_Instantiator::GetGitlog() {
  // Doubles the line breaks to leave a blank line between entries: "a\nb" becomes "\n\na\n\nb".
  return "\n\n" + Replace(ActivityHelper::getGitHubLog(), "\n", "\n\n");
}

// --- the buttons that scroll the lobby

void DebugConsole_Instantiator::SetScrollButtonsActive(bool active) {
  if (scrollLeftButton) scrollLeftButton->SetActive(active);
  if (scrollRightButton) scrollRightButton->SetActive(active);
}

void DebugConsole_Instantiator::OnCarouselReady() {
  isCarouselReady = true;
  SetScrollButtonsActive(true);
}

void DebugConsole_Instantiator::OnSceneLoaded() {
  // Leaving the lobby clears the flag, and coming back doesn't set it. The buttons therefore stay
  // hidden after a return until the carousel reports ready again, while a load that stays in the
  // lobby keeps them as they were.
  if (!GameLevelLoadLogic::InLobby()) isCarouselReady = false;
  SetScrollButtonsActive(isCarouselReady);
}

void DebugConsole_Instantiator::ScrollLobby(int pages) {
  auto* row = MachineButtonSliderController::Instance();
  // The sign alone counts: -1 pages left, 0 or more pages right, and a larger number goes no
  // further.
  if (row) pages < 0 ? row->PageLeft() : row->PageRight();
}

// --- long runs

static constexpr float kUntilPanelIsGone = 0.2f;
static constexpr const char* kSamplerIsBusy = "A spin or another sample run is under way";

void DebugConsole_Instantiator::StartRunSamples(int samplesToRun) {
  Start(RunSamples(samplesToRun));
}

Routine DebugConsole_Instantiator::RunSamples(int samplesToRun) {
  co_await Seconds(kUntilPanelIsGone);
  SlotsEngine* engine = SlotsEngine::Instance();
  // Read before the request, because afterwards a run that this call started looks the same as one
  // that was already going.
  const bool wasSampling = engine->machine()->sampling;
  engine->SampleSpins(samplesToRun, false, false);
  // Not sampling before and sampling after means that the request was taken. Any other pair is
  // reported as busy, in the place where the results would otherwise be read.
  if (wasSampling || !engine->machine()->sampling) {
    SampledMachine::Of(*engine->machine()).samplingResults = kSamplerIsBusy;
  }
}

void DebugConsole_Instantiator::StartRunVolitility(int spinsPerSample, int samplesToRun) {
  Start(RunVolatility(spinsPerSample, samplesToRun));
}

Routine DebugConsole_Instantiator::RunVolatility(int spinsPerSample, int samplesToRun) {
  co_await Seconds(kUntilPanelIsGone);
  SlotsEngine* engine = SlotsEngine::Instance();
  const bool wasSampling = engine->machine()->sampling;
  engine->SampleVolatility(spinsPerSample, samplesToRun);
  // The same test as in RunSamples, but the refusal goes to the screen and no results are touched.
  if (wasSampling || !engine->machine()->sampling) {
    DebugMessageDisplay::DisplayMessage(kSamplerIsBusy, 3);
  }
}

void DebugConsole_Instantiator::StartBloatTheMemory() { Start(BloatTheMemory()); }

Routine DebugConsole_Instantiator::BloatTheMemory() {
  constexpr std::size_t kMostPictures = 1024, kPixels = 512 * 512;
  constexpr std::uint32_t kWhite = 0xffffffff;  // zeros might never be given real memory
  // One picture is 512 * 512 * 4 bytes, a megabyte, and the member keeps it from being freed.
  // Starting this twice fills faster but can't pass the limit, since both routines test the same
  // vector and don't suspend between the test and the addition.
  while (wastedMemory.size() < kMostPictures) {
    wastedMemory.emplace_back(kPixels, kWhite);
    co_await Seconds(0.5f);
  }
}

void DebugConsole_Instantiator::StartExitApp(int waitSeconds) {
  DebugMessageDisplay::DisplayMessage(
      Str("Player Reset. Game will exit in ", waitSeconds, " seconds..."), 4);
  Start(ExitApp(waitSeconds));
}

Routine DebugConsole_Instantiator::ExitApp(int waitSeconds) {
  // Zero is counted too, so 3 logs 3, 2, 1, 0 with a second after each, about four in all. A
  // negative wait quits at once.
  for (int left = waitSeconds; left >= 0; --left) {
    Log::Warning(Str("Exiting App in ", left));
    co_await RealSeconds(1);
  }
  Loop::Quit();
}

// --- DebugConsoleShortcuts

void DebugConsoleShortcuts::AddDebug() {
  if (DebugConsole_Instantiator::Instance()) return;
  // The new component still goes through OnStart, so on a device that isn't the company's it
  // removes itself again.
  Object::Make("DebugConsole Instantiator (Added Manually)")->Add<DebugConsole_Instantiator>();
}

void DebugConsoleShortcuts::ShowDebugPanel() {
  if (DebugConsole* console = DebugConsole::Instance()) console->TogglePanel();
}

void DebugConsoleShortcuts::ToggleAllReelCheats() {
  DebugConsole* console = DebugConsole::Instance();
  if (!console) return;
  // Pins that were cleared by hand don't cost a press of the key.
  if (pinnedCheats != PinnedCheats::None && console->HasPinnedOptions()) {
    // The pins go and the console returns to its main page, so that the next opening doesn't land
    // on the reel cheats.
    console->ClearPinnedOptions();
    pinnedCheats = PinnedCheats::None;
    return console->ShowPage(StaffPage::kMain);
  }
  Log::Info("Pinning All Reel Cheats");
  // The page must be shown first, because PinAllOptions searches the page that is current. Neither
  // call opens the drawer, so with the console shut just the pinned rows appear.
  console->ShowPage("DebugOptions_ReelCheats");
  console->PinAllOptions("Reel Results");
  pinnedCheats = PinnedCheats::AllReelCheats;
}
