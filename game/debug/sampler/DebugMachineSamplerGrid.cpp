/*
 * Lists the catalogue's machines and plays a chosen number of spins on the ticked ones, one at a
 * time. Each mode has its own set of entries, and every row points into the set of the mode on
 * show, so entries have to be listed before rows are made. A run loads a machine into the shared
 * SlotsEngine, waits for its sampler, copies the findings into the row's entry, then may send and
 * does save them. IsSampling() guards the controls: it holds while a row is being sampled, and
 * through the gaps between rows of a longer run.
 */
#include "game/debug/sampler/DebugMachineSamplerGrid.h"

#include <set>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/debug/console/DebugDisplays.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SampledMachine.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "runtime/app/Loop.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(DebugMachineSamplerGrid, Component)
void DebugMachineSamplerGrid::Describe(ClassTable<DebugMachineSamplerGrid>& t) {
  using G = DebugMachineSamplerGrid;
  t.Field("details", &G::details).Field("sampleCountLabel", &G::sampleCountLabel);
  t.Field("modeLabel", &G::modeLabel).Field("sampleAll", &G::sampleAll);
  t.Field("cancel", &G::cancel).Field("selectAll", &G::selectAll);
  t.Field("sendToServer", &G::sendToServer).Field("quitWhenDone", &G::quitWhenDone);
  t.Field("close", &G::close).Field("searchInput", &G::searchInput);
  t.Call("SampleAllMachines", &G::SampleAllMachines).Call("CancelSampling", &G::CancelSampling);
  t.Call("ClearAll", &G::ClearAll).Call("SelectAllMachines", &G::SelectAllMachines);
  t.Call("SelectNextDataGroup", &G::SelectNextDataGroup);
  t.Call("SelectPreviousDataGroup", &G::SelectPreviousDataGroup);
  t.Call("IncreaseNumberOfSamples", &G::IncreaseNumberOfSamples);
  t.Call("DecreaseNumberOfSamples", &G::DecreaseNumberOfSamples);
  t.Call("FilterList", &G::FilterList).Call("QuitGame", &G::QuitGame);
}

// --- the list

static void ShowLobby(bool state) {
  // Does nothing without a lobby camera or outside the lobby, so showing and hiding the grid is
  // harmless in other scenes.
  LobbyCameraManager* lobby = LobbyCameraManager::Instance();
  if (lobby && GameLevelLoadLogic::InLobby()) lobby->SetCameraActive(state);
}

void DebugMachineSamplerGrid::OnEnabled() { ShowLobby(false); }

void DebugMachineSamplerGrid::OnStart() {
  ListMachines();
  details->SetActive(false);
  ShowState();
  ShowNumberOfSamples();
  sendToServer->SetText(sendToServer->Text() + " (production)");
  modeLabel->SetText(GetRNGMode());
  Start(AddRows());
}

// Resets the run's state here instead of waiting for the routines to reach their own ends;
// otherwise IsSampling() could stay true and block the controls when the grid shows again.
void DebugMachineSamplerGrid::OnDisabled() {
  ShowLobby(true);
  if (!IsSampling()) return;
  CancelSampling();
  isSamplingAll = false;
  EndRow();
}

// Several machines of the catalogue may share their rules, which are sampled once.
void DebugMachineSamplerGrid::ListMachines() {
  std::set<std::string> machinesAdded;
  for (const LevelDefinition* level : LevelManager::Instance()->AllMachines()) {
    // The mode is left open here, as it plays no part in telling machines apart; the same entry is
    // then stored once for each mode.
    DebugMachineSamplerData data{level->machineType, level->factoryMode};
    if (!machinesAdded.insert(data.machineName()).second) continue;
    for (DataGroup& group : dataGroups) {
      // Must be set before Load(), because saveKey() is built from it and each mode has its own
      // stored record.
      data.rngMode = group.name;
      group.samplerData.emplace_back(data).Load();
    }
  }
}

// Makes six rows a frame so that a long catalogue doesn't hold up one frame. Rows keep pointers to
// the entries, so samplerData must not grow or be reordered once this has begun.
Routine DebugMachineSamplerGrid::AddRows() {
  constexpr std::size_t kRowsAFrame = 6;
  for (DebugMachineSamplerData& data : dataGroups[currentDataGroup].samplerData) {
    Object* row = Template::Make("debug/SamplerRow", Owner());
    row->SetName(row->Name() + FormatNumber(buttons.size() + 1, "000"));
    buttons.emplace_back(row->Get<DebugMachineSamplerButton>())->Setup(&data, this);
    if (buttons.size() % kRowsAFrame != 0) continue;
    // Filters and arranges what exists so far, so that the list is usable while the rest is being
    // made; the call after the loop covers a last batch of fewer than six.
    FilterList();
    co_await NextFrame();
  }
  FilterList();
}

// Hides rows but leaves them in the list, so rows that don't match the search are still reached by
// select all, clear and the sampling of ticked rows.
void DebugMachineSamplerGrid::FilterList() {
  const std::string words = ToLower(searchInput->Text());
  for (DebugMachineSamplerButton* row : buttons) row->SetActive(row->Matches(words));
  Get<GridLayout>()->Arrange();
  Owner()->GetAbove<ScrollView>()->Measure();
}

void DebugMachineSamplerGrid::Refresh() {
  std::vector<DebugMachineSamplerData>& data = dataGroups[currentDataGroup].samplerData;
  // Ties row i to entry i of the current mode. This works because ListMachines() adds each machine
  // to all groups in one go, which keeps their order the same. The count comes from the rows, as
  // there may be fewer of them than entries while AddRows() is at work.
  for (std::size_t i = 0; i < buttons.size(); ++i) buttons[i]->Refresh(&data[i]);
  // Comes after the rows, because the details read their entry through the row.
  if (details->IsActive()) details->Refresh();
}

// --- the controls

void DebugMachineSamplerGrid::ClearAll() {
  if (IsSampling()) return Log::Error("Sampling in progress, cannot clear all");
  for (DebugMachineSamplerButton* row : buttons) {
    if (row->IsChecked()) row->Clear();
  }
}

void DebugMachineSamplerGrid::SelectAllMachines() {
  if (IsSampling()) return;
  for (DebugMachineSamplerButton* row : buttons) row->Select(selectAll->IsChecked());
}

void DebugMachineSamplerGrid::SelectDataGroup(int steps) {
  if (IsSampling()) return;
  // Going back is two steps forward, which keeps the index from turning negative: from 0 it goes
  // to 2, and from 1 to 3 % 3 = 0.
  currentDataGroup = (currentDataGroup + steps) % static_cast<int>(dataGroups.size());
  modeLabel->SetText(GetRNGMode());
  Refresh();
}

void DebugMachineSamplerGrid::IncreaseNumberOfSamples() {
  // Halving and doubling from 1,000,000 gives four choices: 125,000, 250,000, 500,000 and
  // 1,000,000. The two limits stop at the ends of that row.
  if (IsSampling() || numberOfSamples > 999999) return;
  numberOfSamples *= 2;
  ShowNumberOfSamples();
}

void DebugMachineSamplerGrid::DecreaseNumberOfSamples() {
  if (IsSampling() || numberOfSamples <= 125000) return;
  numberOfSamples /= 2;
  ShowNumberOfSamples();
}

void DebugMachineSamplerGrid::ShowNumberOfSamples() {
  sampleCountLabel->SetText(FormatNumber(numberOfSamples, "#,##0"));
  // Hidden only at 125,000, the smallest choice. doSendToServer() asks whether the box shows as
  // well as whether it is ticked, so a tick left on a hidden box sends nothing.
  sendToServer->SetActive(numberOfSamples >= 250000);
}

std::string DebugMachineSamplerGrid::SamplesToRun() const {
  return Format("{0:#,##0} samples", {numberOfSamples});
}

void DebugMachineSamplerGrid::ShowState() {
  cancel->SetActive(IsSampling());
  sampleAll->SetActive(!IsSampling());
  close->SetUsable(!IsSampling());
}

void DebugMachineSamplerGrid::QuitGame() { Loop::Quit(); }

// --- runs

void DebugMachineSamplerGrid::SampleAllMachines() {
  // The same call starts and stops: during a run it cancels, whether that run was for one row or
  // for all ticked ones.
  if (IsSampling()) return CancelSampling();
  isCancelled = false;
  Start(SampleTicked());
}

void DebugMachineSamplerGrid::RunSampler(DebugMachineSamplerButton* row) {
  if (IsSampling() || !row->IsChecked()) return;
  isCancelled = false;
  Start(Sample(row));
}

// Two flags are needed: isCancelled keeps the routines here from starting more spins or rows, and
// cancelSampler tells the engine about the spins under way.
void DebugMachineSamplerGrid::CancelSampling() {
  isCancelled = true;
  SlotsEngine::Instance()->cancelSampler = true;
}

Routine DebugMachineSamplerGrid::SampleTicked() {
  // Keeps IsSampling() true between two rows, when EndRow() has already let go of the sampled one.
  isSamplingAll = true;
  // Ticks are read as the loop arrives at each row, not gathered beforehand, so a tick changed
  // during the run counts for rows still to come.
  for (std::size_t i = 0; i < buttons.size() && !isCancelled; ++i) {
    if (buttons[i]->IsChecked()) co_await Sample(buttons[i]);
  }
  isSamplingAll = false;
  // EndRow() showed the state while isSamplingAll was still set, so the controls have to be
  // updated once more after it is cleared.
  ShowState();
  // A cancelled run never quits the game. A run that finds no ticked row counts as complete and
  // does quit if the box is ticked.
  if (isCancelled || !quitWhenDone->IsChecked()) co_return;
  DebugMessageDisplay::DisplayMessage("All sampling complete, auto-quitting game soon...", 10);
  CallLater("QuitGame", 10);
}

// Takes the row as a Ref by value, so the routine has its own copy across its waits. From here
// until EndRow() sampledRow marks the run.
Routine DebugMachineSamplerGrid::Sample(Ref<DebugMachineSamplerButton> row) {
  SlotsEngine* engine = SlotsEngine::Instance();
  const double started = Time::RealNow();
  sampledRow = row;
  row->ShowSampling(true);
  ShowState();
  engine->SetMachine(row->Data().machineType, row->Data().factoryMode);
  auto isLoaded = [engine] { return !engine->IsLoadingMachine(); };
  co_await Until(isLoaded);

  MachineFront* machine = engine->machine();
  SampledMachine::Of(*machine).samplingResults = Str("Running ", numberOfSamples, " samples");
  auto onSamplingUpdate = [engine, row] { row->ShowProgress(engine->samplerProgress); };
  // The run may have been cancelled while the machine was loading; then no spins are started.
  if (!isCancelled) {
    engine->SampleSpins(numberOfSamples, currentDataGroup == 1, currentDataGroup == 2,
                        onSamplingUpdate);
  }
  // If no sampling is under way, nothing is stored and the row simply ends.
  if (machine->sampling) {
    // Asks the engine for its machine at each look instead of using the pointer from before the
    // wait, since the machine may have been replaced by then.
    auto isOver = [engine] { return !engine->machine()->sampling; };
    co_await Until(isOver);
    // The old pointer is only compared, not followed. If another machine has taken its place, the
    // results aren't written to this row.
    if (engine->machine() == machine) OnSampleComplete(*row, started);
    // Resets only after OnSampleComplete() has copied the texts out.
    SampledMachine::Of(*engine->machine()).ResetSampling();
  }
  EndRow();
}

// Also runs from OnDisabled(), when there may be no sampled row, hence the check.
void DebugMachineSamplerGrid::EndRow() {
  if (sampledRow) sampledRow->ShowSampling(false);
  sampledRow = nullptr;
  ShowState();
}

void DebugMachineSamplerGrid::OnSampleComplete(DebugMachineSamplerButton& row, double started) {
  MachineFront& machine = *SlotsEngine::Instance()->machine();
  const SampledMachine& sampled = SampledMachine::Of(machine);
  const ApplicationConfig& app = AppConfigs::Get().appConfig;
  DebugMachineSamplerData& data = row.Data();
  data.samplingResults = sampled.samplingResults;
  data.rtpResult = sampled.samplingResultRTP;
  data.numberOfSamples = SamplesToRun();
  data.lastSampleDate = GameClock::Now().ToText("yyyy-MM-dd");
  data.appVersion = DeviceIdPlugin::GetClientVersion();
  // Left empty when the configuration has no build time, so that no branch appears with empty
  // brackets.
  data.buildInfo = app.BuildTime.empty() ? "" : Str(app.GitBranch, " (", app.BuildTime, ")");
  data.expectedRTP = machine.expectedRTP();
  data.expectedRTPDeviation = machine.expectedRTPDeviation();
  const double now = Time::RealNow();
  Log::Info(Format("Sampler Time Taken:{0:0.00000} seconds (Start Time: {1}) current Time: {2}",
                   {now - started, started, now}));
  // What a cancelled run found is still saved on the device, but it isn't sent to the server.
  if (doSendToServer() && !isCancelled) Send(data);
  data.Save();
}

bool DebugMachineSamplerGrid::doSendToServer() const {
  return sendToServer->IsActive() && sendToServer->IsChecked();
}

void DebugMachineSamplerGrid::Send(const DebugMachineSamplerData& data) {
  const std::string machine = EnumName(data.machineType);
  const std::string news = Str("Sending ", machine, " to server (", data.numberOfSamples, ")");
  Log::Info(news);
  DebugMessageDisplay::DisplayMessage(news, 3);
  // The answer arrives later, so the callback holds its own copy of the machine's name and doesn't
  // touch the entry. Without success in the answer nothing more is shown.
  JsonApiRequester::Instance().DoPut(
      "/api/machine_math_stats", Json::MakeMap({{"math", data.Encode()}}),
      [machine](const std::string&, const JsonDictionary& answer) {
        if (!answer.getBool("success")) return;
        DebugMessageDisplay::DisplayMessage(Str("Send ", machine, " Request Completed! "), 3);
      },
      {.owner = this});
}
