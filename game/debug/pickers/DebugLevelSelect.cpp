/*
 * Lists the machines in a searchable window and loads the one that is picked. The grid makes one
 * row per machine, a few each frame, and shows or hides rows as the search text changes. A click
 * on a row first fetches missing art; once the art is here, a click tells the grid to cover the
 * window and, after a short delay, closes it and loads the game scene. Rows find their grid and
 * window by looking upwards, so they work only beneath both. The name of the chosen machine is
 * shared by all rows.
 */
#include "game/debug/pickers/DebugLevelSelect.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/staff/StaffPage.h"
#include "game/ui/colours/HSBColor.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

// --- the window

REGISTER_COMPONENT(DebugSearchWindow, Component)
REGISTER_COMPONENT(HackMachinesWindow, DebugSearchWindow)
REGISTER_COMPONENT(DebugMachineSamplerWindow, DebugSearchWindow)
void DebugSearchWindow::Describe(ClassTable<DebugSearchWindow>& t) {
  t.Field("searchInput", &DebugSearchWindow::searchInput);
  t.Call("FocusSearch", &DebugSearchWindow::FocusSearch).Call("Close", &DebugSearchWindow::Close);
}

void DebugSearchWindow::OnFrame() {
  // Reading the request also clears it, so the field takes the focus once and not on every frame.
  if (std::exchange(focusSearchNow, false)) searchInput->Focus();
}

void HackMachinesWindow::Open(bool doQueue) {
  StaffSlots::HidePanel();
  ConnectionlessPopupManager::EnableWindow<HackMachinesWindow>(
      OtherWindowsManager::DefaultPriorityIndex, doQueue);
}

void DebugMachineSamplerWindow::Open() {
  if (!GameLevelLoadLogic::InLobby()) {
    return StaffSlots::DisplayMessage("Only available in the Main Menu / Lobby scene", 3);
  }
  auto* windows = dynamic_cast<OtherWindowsManager*>(AbstractWindowsManager::Instance());
  // The window now showing is hidden before the sampler opens. The staff panel is hidden last, so
  // a refusal above leaves it open.
  if (windows && windows->CurrentActiveWindow()) windows->CurrentActiveWindow()->SetActive(false);
  ConnectionlessPopupManager::EnableWindow<DebugMachineSamplerWindow>(
      OtherWindowsManager::DefaultPriorityIndex, false);
  StaffSlots::HidePanel();
}

// --- one machine

REGISTER_COMPONENT(DebugLevelSelectButton, Component)
void DebugLevelSelectButton::Describe(ClassTable<DebugLevelSelectButton>& t) {
  using B = DebugLevelSelectButton;
  t.Field("nameLabel", &B::nameLabel_).Field("reelSetLabel", &B::reelSetLabel_);
  t.Field("miniGameLabel", &B::miniGameLabel_).Field("miniGameBackground", &B::miniGameBackground_);
  t.Field("highlight", &B::highlight_).Field("lock", &B::lock_);
  t.Field("needsDownload", &B::needsDownload_).Field("downloading", &B::downloading_);
  t.Call("OnClick", &B::OnClick).Call("ButtonClicked", &B::ButtonClicked);
  t.Call("OnHover", &B::OnHover).Call("OnPress", &B::OnPress);
}

// The row keeps the pointer to the definition, which must therefore outlive it. The order matters:
// the search text is built from the reel set label, and the badge is hidden or shown by its final
// text, so both labels have to be filled first.
void DebugLevelSelectButton::Setup(LevelDefinition* definition, bool unavailable) {
  constexpr Colour kBlack{0, 0, 0, 1}, kRed{1, 0, 0, 1};
  constexpr Colour kBehindText{0.56f, 0.56f, 0.56f, 1};  // the machines' colours are bright ones
  const LevelDefinition& level = *(levelDef = definition);
  bool isFactory = HasModes(level.machineType);
  nameLabel_->SetText(level.Title());
  reelSetLabel_->SetText(isFactory ? EnumName(level.factoryMode) : EnumName(level.machineType));
  // Lower-cased once here, because Matches compares as is and expects its argument in lower case
  // too. A search can hit the title, the level name or the reel set.
  searchableString = ToLower(Str(level.Title(), " ", level.levelName, " ", reelSetLabel_->Text()));

  miniGameLabel_->SetText(level.miniGame == MiniGameKind::None ? "" : EnumName(level.miniGame));
  // Needs both a machine that is not available and a release date still ahead. The date then
  // replaces the mini game's name, in red on black. One whose date has passed gets no date, but is
  // still locked if the caller says it is unavailable.
  bool isUnreleased = !level.IsAvailableRightNow() && level.releaseDateTime > GameClock::UtcNow();
  if (isUnreleased) {
    miniGameLabel_->SetText(level.releaseDate);
    miniGameLabel_->colour = kRed;
    miniGameBackground_->colour = kBlack;
  }
  miniGameBackground_->SetActive(!miniGameLabel_->Text().empty());
  lock_->SetActive(isUnreleased || unavailable);
  // The resting colour is kept in colour_ for hovering and pressing to start from. Scaling darkens
  // the machine's own colour: a channel of 1 becomes 0.56.
  Get<Sprite>()->colour = colour_ = unavailable ? kBlack : level.buttons * kBehindText;
  ShowMarks();
}

bool DebugLevelSelectButton::Matches(std::string_view lowerCase) const {
  return Contains(searchableString, lowerCase);
}

bool DebugLevelSelectButton::NeedsDownload() const { return !LevelManager::IsArtHere(*levelDef); }

void DebugLevelSelectButton::ShowMarks() {
  highlight_->SetActive(levelDef == LevelManager::CurrentLevel());
  // The two download marks exclude each other: once a download has begun, the second takes over
  // from the first.
  needsDownload_->SetActive(NeedsDownload() && !isDownloading);
  downloading_->SetActive(isDownloading);
}

void DebugLevelSelectButton::OnHover(bool hovered) {
  // Always computed from the resting colour and not from the current one, so repeated hovering
  // does not brighten the row further and further.
  Get<Sprite>()->colour = hovered ? HSBColor::ChangeHSB(colour_, 0, 1, 1.2f) : colour_;
}

void DebugLevelSelectButton::OnPress(bool pressed) {
  Get<Sprite>()->colour = pressed ? HSBColor::ChangeHSB(colour_, 0, 0.8f, 1.5f) : colour_;
}

// The window outlasts scenes, and with them the machine that is played.
void DebugLevelSelectButton::OnEnabled() {
  // A row can be enabled before Setup has given it a definition, and ShowMarks would then read
  // through null.
  if (!levelDef) return;
  OnHover(false);
  ShowMarks();
}

void DebugLevelSelectButton::OnFrame() {
  // The end of a download is noticed by asking each frame whether the art is here; rows that are
  // not downloading leave at the first test.
  if (!isDownloading || NeedsDownload()) return;
  isDownloading = false;
  ShowMarks();
}

void DebugLevelSelectButton::OnClick() {
  if (NeedsDownload()) {
    // The exchange lets the first click start the download and makes further clicks during it
    // harmless. No click on this path loads the machine; that takes another one after the art has
    // arrived.
    if (!std::exchange(isDownloading, true)) MachineLoader::LoadMachineBundle(levelDef->levelName);
    return ShowMarks();
  }
  // A second click, or a click on another row, must not start a load once a transition is under
  // way.
  if (LevelManager::Instance()->transitionStarted) return;
  CallLater("ButtonClicked", 0.3f);
  // Must be set before LevelSelected, which shows this name on the cover.
  nextLevelToLoad = levelDef->levelName;
  Owner()->GetAbove<DebugLevelSelectGrid>()->LevelSelected();
  if (GameLevelLoadLogic::InLobby()) TransitionUI::ShowTransitionInfo(nextLevelToLoad);
}

void DebugLevelSelectButton::ButtonClicked() {
  Owner()->GetAbove<HackMachinesWindow>()->Close();
  std::string scene = GameLevelLoadLogic::LoadedLevel();
  // If the level is refused, nothing is loaded, although the window has already been closed. The
  // cover shown by LevelSelected is taken off when the grid is next enabled.
  if (!LevelManager::Instance()->SetCurrentLevel(levelDef, true)) return;
  // From the lobby or a game, the scene is built from the configured name: "Abc" gives "Abc_Game".
  // From anywhere else the scene already loaded is loaded again, now with the new current level.
  if (GameLevelLoadLogic::InLobby() || GameLevelLoadLogic::InGame()) {
    scene = AppConfigs::Get().appConfig.gamePathName + "_Game";
  }
  TMRWrapper::LoadLevel(scene);
  NotificationCenter::PostNotification(nullptr, kLevelLoadingSoon, std::nullopt);
}

// --- the list

REGISTER_COMPONENT(DebugLevelSelectGrid, Component)
void DebugLevelSelectGrid::Describe(ClassTable<DebugLevelSelectGrid>& t) {
  using G = DebugLevelSelectGrid;
  t.Field("searchInput", &G::searchInput).Field("cancelSearchButton", &G::cancelSearchButton);
  t.Field("fullFadeScreenPanel", &G::fullFadeScreenPanel);
  t.Field("debugNextLevelLabel", &G::debugNextLevelLabel);
  t.Call("RefreshFromSearch", &G::RefreshFromSearch).Call("OnCancelSearch", &G::OnCancelSearch);
}

void DebugLevelSelectGrid::OnEnabled() {
  fullFadeScreenPanel->SetActive(false);
  Start(Build());  // again, in case the window was closed in the middle of it
}

// Spreads the making of rows over frames: with 20 new machines it pauses after 6, 12 and 18. The
// visible levels are copied, as the list is held across those pauses. Each pause first applies the
// search, so new rows obey what has been typed meanwhile.
Routine DebugLevelSelectGrid::Build() {
  constexpr std::size_t kRowsAFrame = 6;
  co_await NextFrame();
  const LevelManager::Levels listed = LevelManager::Instance()->VisibleLevels();
  for (LevelDefinition* level : listed) {
    // AddLevel refuses duplicates as well, but this test also skips the pause. Reopening with 12
    // rows would otherwise wait a frame for each level already listed, since 12 % 6 is 0 every
    // time.
    if (levelsAdded.contains(level->levelName)) continue;
    AddLevel(level, false);
    if (buttons.size() % kRowsAFrame != 0) continue;
    RefreshFromSearch();
    co_await NextFrame();
  }
  // Has to come after the visible ones: those are refused here as already added, and only the rest
  // become black, locked rows.
  for (LevelDefinition* level : LevelManager::Instance()->AllMachines()) AddLevel(level, true);
  RefreshFromSearch();
}

void DebugLevelSelectGrid::AddLevel(LevelDefinition* definition, bool unavailable) {
  if (!levelsAdded.insert(definition->levelName).second) return;
  Object* row = Template::Make("debug/MachineRow", Owner());
  // Numbered from the count before this row is added, so the first is 000 and the eighth 007. The
  // padding keeps names in order of making when sorted as text, up to 999.
  row->SetName(row->Name() + FormatNumber(buttons.size(), "000"));
  buttons.emplace_back(row->Get<DebugLevelSelectButton>())->Setup(definition, unavailable);
}

void DebugLevelSelectGrid::FilterList(std::string_view search) {
  while (search.ends_with('|')) search.remove_suffix(1);
  // The field's hint counts as no search. An empty search is contained in every row's text, so all
  // rows show and the cancel button goes away.
  std::string words = EqualsIgnoreCase(search, searchInput->hint) ? "" : ToLower(search);
  cancelSearchButton->SetActive(!words.empty());
  for (DebugLevelSelectButton* button : buttons) button->SetActive(button->Matches(words));
  // Arranged after the rows are switched, and measured after that, so the scrolling length fits
  // the rows that remain.
  Get<GridLayout>()->Arrange();
  Owner()->GetAbove<ScrollView>()->Measure();
}

void DebugLevelSelectGrid::RefreshFromSearch() { FilterList(searchInput->Text()); }

void DebugLevelSelectGrid::OnCancelSearch() {
  searchInput->SetText("");
  searchInput->Focus();
  RefreshFromSearch();
}

void DebugLevelSelectGrid::LevelSelected() {
  debugNextLevelLabel->SetText(DebugLevelSelectButton::nextLevelToLoad);
  fullFadeScreenPanel->SetActive(true);
}
