/*
 * Puts a column over each reel when an overlay is created, and keeps the columns up to date while
 * it is used. The fixed stops are loaded from the engine's debug switches at each Play and written
 * back only by ApplyOptionsAndClose. The grids are read again at each Play, choice and spin
 * notice. The spin's overlay sets its text in every late frame.
 */
#include "game/debug/reels/ReelOverlays.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/debug/reels/ReelColumns.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(DebugReelOverlay, ReelFXType)
void DebugReelOverlay::Describe(ClassTable<DebugReelOverlay>& t) {
  t.Field("columnTemplate", &DebugReelOverlay::columnTemplate);
  t.Field("displayRoot", &DebugReelOverlay::displayRoot);
  // Close is bound to Stop alone, so closing the fixed stops this way leaves the debug switches as
  // they were.
  t.Call("Close", &DebugReelOverlay::Stop);
}

void DebugReelOverlay::OnCreated() {
  for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
    auto* column = Template::Make(columnTemplate, displayRoot)->Get<DebugReelColumn>();
    column->Owner()->SetName(Str(column->Name(), " ", reel));
    // Init is virtual, so each kind of column builds its own cells here. The template must
    // therefore hold a DebugReelColumn or a class derived from it.
    column->Init(reel);
    column->PrepAnchor(reel, 0);
  }
}

// --- fixed stops

REGISTER_COMPONENT(ReelFXTypeDebugFixedLine, DebugReelOverlay)
void ReelFXTypeDebugFixedLine::Describe(ClassTable<ReelFXTypeDebugFixedLine>& t) {
  using F = ReelFXTypeDebugFixedLine;
  t.Field("useFixedLine", &F::useFixedLine).Field("symbol", &F::symbol);
  t.Call("ApplyOptionsAndClose", &F::ApplyOptionsAndClose).Call("LineUp", &F::LineUp);
}

void ReelFXTypeDebugFixedLine::OnCreated() {
  DebugReelOverlay::OnCreated();
  for (auto* column : Columns<DebugFixedLineReel>()) {
    column->checkBox()->onChange.Add(this, [this, column] {
      // Ticking a reel also turns the main switch on. Unticking one leaves the switch alone, as
      // other reels may still be fixed.
      if (column->IsChecked()) useFixedLine->SetChecked(true);
    });
  }
}

void ReelFXTypeDebugFixedLine::Play() {
  ReelFXType::Play();
  if (auto* controls = GameControlUI::Instance()) controls->HideAllControls();
  LoadOptions();
}

void ReelFXTypeDebugFixedLine::OnDisabled() {
  DebugReelOverlay::OnDisabled();
  // Play hid the controls; they come back here, however the overlay came to be disabled.
  if (auto* controls = GameControlUI::Instance()) controls->ShowAllControls();
}

// At each opening, since free spins may play on other strips.
void ReelFXTypeDebugFixedLine::LoadOptions() {
  const MachineFront& machine = PlayedMachine();
  const DebugSwitches& debug = SlotsEngine::Instance()->debug;
  for (int reel = 0; auto* column : Columns<DebugFixedLineReel>()) {
    // The strips lie in one flat list, set after set. With 5 reels, reel 3 of set 2 is at 2 * 5 +
    // 3 = 13.
    const auto& strip = machine.reelsData[machine.currentReelData * machine.numberOfReels + reel];
    // A negative or missing entry means that the reel is left to chance. Its column then starts
    // unticked at the machine's present stop.
    int forced = reel < std::ssize(debug.debugReelStops) ? debug.debugReelStops[reel] : -1;
    column->ShowStrip({strip.begin(), strip.end()}, forced >= 0 ? forced : machine.stops[reel],
                      forced >= 0);
    ++reel;
  }
  // This comes after the columns, since a tick there can turn the switch on through the listener
  // from OnCreated.
  useFixedLine->SetChecked(debug.debugForceFixed);
}

void ReelFXTypeDebugFixedLine::LineUp() {
  Symbol chosen = Symbol::Parse(symbol->GetSymbol());
  for (auto* column : Columns<DebugFixedLineReel>()) column->CentreOn(chosen);
}

void ReelFXTypeDebugFixedLine::ApplyOptionsAndClose() {
  DebugSwitches& debug = SlotsEngine::Instance()->debug;
  debug.debugForceFixed = useFixedLine->IsChecked();
  debug.debugReelStops.clear();
  for (auto* column : Columns<DebugFixedLineReel>()) {
    // Unticked reels get -1 to hold their place, because LoadOptions finds a reel's entry by its
    // index. Stops 12 and 7 on the outer of three reels are stored as 12, -1, 7.
    debug.debugReelStops.push_back(column->IsChecked() ? column->GetCurrentReelStop() : -1);
  }
  Stop();
}

// --- grids

REGISTER_COMPONENT(ReelFXTypeDebugReelArrays, DebugReelOverlay)
void ReelFXTypeDebugReelArrays::Describe(ClassTable<ReelFXTypeDebugReelArrays>& t) {
  using A = ReelFXTypeDebugReelArrays;
  t.Field("arrayName", &A::arrayName).Call("SelectNext", &A::SelectNext);
  // The calls bear the notices' names, since AddObserver is given a name but no function.
  t.Call(kSpinStarted, &A::RefreshArrayDisplay).Call(kSpinEnded, &A::RefreshArrayDisplay);
}

void ReelFXTypeDebugReelArrays::OnCreated() {
  DebugReelOverlay::OnCreated();
  // The list is taken once, for the machine played at creation; only the cells are read afresh
  // later.
  arrays_ = StaffGrid::Of(PlayedMachine());
  NotificationCenter::AddObserver(this, kSpinStarted);
  NotificationCenter::AddObserver(this, kSpinEnded);
}

void ReelFXTypeDebugReelArrays::Play() {
  ReelFXType::Play();
  RefreshArrayDisplay();
}

void ReelFXTypeDebugReelArrays::SelectNext() {
  // After the last grid comes the first again.
  selection_ = (selection_ + 1) % arrays_.size();
  RefreshArrayDisplay();
}

void ReelFXTypeDebugReelArrays::RefreshArrayDisplay() {
  const StaffGrid& array = arrays_[selection_];
  arrayName->SetText(array.name);
  const std::optional<StaffGrid::Cells> grid = array.read(PlayedMachine());
  for (auto* column : Columns<DebugReelArrayDisplay>())
    std::visit([column](const auto& cells) { column->SetTextArray(cells); }, *grid);
}

// --- the spin

REGISTER_COMPONENT(ReelFXTypeDebugReelsManager, DebugReelOverlay)
void ReelFXTypeDebugReelsManager::Describe(ClassTable<ReelFXTypeDebugReelsManager>& t) {
  t.Field("reelsManagerInfoLabel", &ReelFXTypeDebugReelsManager::reelsManagerInfoLabel);
}

void ReelFXTypeDebugReelsManager::OnLateFrame() {
  reelsManagerInfoLabel->SetText(ReelsManager::Instance()->GetDebugText());
}
