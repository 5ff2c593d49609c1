/*
 * Shows named lines of text, each a clone of a hidden label and placed beside it in a table. The
 * base class keeps the lines and the timing: OnFrame waits for tickInterval, calls Refresh and
 * then arranges the table. The derived panels override Refresh and hand names and texts to
 * UpdateInfo. A line's object name is the key by which it is found again, so no separate list is
 * kept. A staff option at the end chooses which panel is on.
 */
#include "game/debug/huds/DebugInfoPanel.h"

#include <algorithm>

#include "core/Text.h"
#include "game/debug/huds/GameFacts.h"
#include "game/debug/huds/MachineFacts.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/view/ReelsManager.h"
#include "game/services/ads/AdsInfo.h"
#include "game/services/prompts/ReviewPromptManager.h"
#include "game/staff/StaffPage.h"
#include "game/ui/cameras/CameraManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/TableLayout.h"

REGISTER_COMPONENT(DebugInfoPanel, Component)
void DebugInfoPanel::Describe(ClassTable<DebugInfoPanel>& t) {
  t.Field("label", &DebugInfoPanel::label).Field("tickInterval", &DebugInfoPanel::tickInterval);
}

// --- lines

Object* DebugInfoPanel::Line(const std::string& name) const {
  // The hidden label is among these children too, so no line may bear the name of its object.
  const auto& lines = label->Owner()->Parent()->Children();
  const auto line = std::ranges::find(lines, name, &Object::Name);
  return line == lines.end() ? nullptr : *line;
}

// This and UpdateInfo call each other: a name that exists ends the call here, and one that is
// missing sends UpdateInfo here. The clone must therefore be named before UpdateInfo is called, or
// the two would never stop.
void DebugInfoPanel::AddInfo(const std::string& name, const std::string& text, bool showName) {
  if (Line(name)) return;
  Object* line = Template::Clone(label->Owner(), label->Owner()->Parent());
  line->SetName(name);
  // The label it was cloned from is switched off, so the clone has to be switched on.
  line->SetActive(true);
  UpdateInfo(name, text, showName);
}

void DebugInfoPanel::UpdateInfo(const std::string& name, const std::string& text, bool showName) {
  Object* line = Line(name);
  if (!line) return AddInfo(name, text, showName);
  line->Get<Label>()->SetText(showName ? Str("[44ffff]", name, " : [-]", text) : text);
}

void DebugInfoPanel::RemoveInfo(const std::string& name) {
  // Destroyed at once, so that Line no longer finds it and the same name can be added again
  // straight away.
  if (Object* line = Line(name)) line->DestroyNow();
}

void DebugInfoPanel::Clear() {
  // A copy, because destroying a line changes the parent's own list. The label stays, as later
  // lines are cloned from it.
  const std::vector<Object*> lines = label->Owner()->Parent()->Children();
  for (Object* line : lines) {
    if (line != label->Owner()) line->DestroyNow();
  }
}

// --- what it shows

void DebugInfoPanel::OnCreated() {
  label->SetActive(false);
  // Starts full, so the first frame already refreshes instead of leaving the panel empty for one
  // interval.
  accumulatedTime = tickInterval;
}

void DebugInfoPanel::OnFrame() {
  accumulatedTime += Time::kStep;
  if (accumulatedTime < tickInterval) return;
  // What went beyond the interval is dropped, so tickInterval is the least time between two
  // refreshes, not an exact rate.
  accumulatedTime = 0;
  Refresh();
  // Comes after Refresh, which may have added or removed lines.
  label->Owner()->Parent()->Get<TableLayout>()->Arrange();
}

void DebugInfoPanel::Refresh() {
  UpdateInfo("Screen Size", AdsInfo::ScreenInfo());
  // The text carries its own caption, so the name serves only as the key.
  UpdateInfo("Time Since Start", Format("Time Since Start: {0:0.00}", {Time::RealNow()}), false);
  UpdateInfo("Video Ad Info", AdsInfo::VideoAdInfo(), false);
  UpdateInfo("Ads Info", AdsInfo::AdInfo());
}

namespace {

class DebugSlotsEngine : public DebugInfoPanel {
 public:
  static void Describe(ClassTable<DebugSlotsEngine>&) {}

 private:
  // Needs a SlotsEngine to exist. While that has no machine, the lines keep what they showed last.
  void Refresh() override {
    const SlotsEngine& engine = *SlotsEngine::Instance();
    if (!engine.machine()) return;
    const MachineFront& machine = *engine.machine();
    auto number = [](const Decimal& value, const char* pattern) {
      return FormatNumber(value, pattern);
    };
    auto has = [&](SlotsEngineState state) { return Str(engine.HasState(state)); };
    UpdateInfo("lastResults", MachineFacts::LastSlotResults(machine), false);
    UpdateInfo("machine.spinType", EnumName(machine.spinType));
    UpdateInfo("machine.NextToken", EnumName(machine.NextToken()));
    UpdateInfo("machine.type", EnumName(machine.type));
    UpdateInfo("machine.price", number(engine.machinePrice(), "#,##0"));
    UpdateInfo("machine.lineLevelSelection", Str(machine.lineLevelSelection));
    UpdateInfo("machine.betLevelSelection", Str(SlotsEngine::betLevelSelection));
    UpdateInfo("machine.currentPlayPrice", Str(machine.currentPlayPrice()));
    UpdateInfo("freespin FeatureTriggered", Str(machine.freespinFeatureTriggered));
    UpdateInfo("freespin HitCreditValue", number(machine.freespinHitCreditValue, "n1"));
    // Without a free spin screen these two lines are left alone: absent if never added, otherwise
    // with their last text.
    if (const FreeSpinUI* screen = FreeSpinUI::Instance()) {
      UpdateInfo("freespin IsChoosingPrize", Str(screen->isChoosingPrize));
      UpdateInfo("freespinUI.status", EnumName(screen->status()));
    }
    UpdateInfo("BigWin Factors: ", MachineFacts::BigWinFactors(machine));
    const ReelsManager* reels = ReelsManager::Instance();
    // Without a ReelsManager the number is asked for as outside free spins.
    UpdateInfo("BigWin: ", Str(machine.bigWin ? "Yes" : "No", " (#",
                               machine.GetBigWinNumber(reels && reels->isFreeSpin()), ")\n"));
    UpdateInfo("slotsEngine OVERLAY: ", has(SlotsEngineState::OVERLAY));
    UpdateInfo("slotsEngine AUTOSPIN: ", has(SlotsEngineState::AUTOSPIN));
    UpdateInfo("Ze SlotEngine Overlays: ",
               engine.GetOverlayCount() > 0 ? MachineFacts::Overlays() : "none \n");
    const std::string stars = MachineFacts::LockedStars(machine);
    // Present only while something is locked; an empty text takes the line away.
    UpdateIf(!stars.empty(), "locked:\n", stars);
    UpdateIf(machine.creditWinningsMult > 1,
             "machine.creditWinningsMult: ", Str(machine.creditWinningsMult, "x\n"));
    UpdateInfo("slotsEngine RESPIN: ", has(SlotsEngineState::RESPIN));
    UpdateInfo("slotsEngine REDEEMING: ", has(SlotsEngineState::REDEEMING));
    UpdateInfo("slotsEngine SPINNING: ", has(SlotsEngineState::SPINNING));
    UpdateInfo("Spin Attempts: ", Str(engine.spinAttempts()));
  }
  // For lines that come and go: when creditWinningsMult falls from 3 to 1, its line is removed.
  // Removing a line that isn't there does nothing.
  void UpdateIf(bool applies, const std::string& name, const std::string& text) {
    applies ? UpdateInfo(name, text) : RemoveInfo(name);
  }
};
REGISTER_COMPONENT(DebugSlotsEngine, DebugInfoPanel)

class DebugCameraEvents : public DebugInfoPanel {
 public:
  static void Describe(ClassTable<DebugCameraEvents>&) {}

 private:
  void Refresh() override { UpdateInfo("events", CameraManager::DebugCamEventsString, false); }
};
REGISTER_COMPONENT(DebugCameraEvents, DebugInfoPanel)

class DebugLastHit : public DebugInfoPanel {
 public:
  static void Describe(ClassTable<DebugLastHit>&) {}

 private:
  void Refresh() override { UpdateInfo("LastHit:", GameFacts::LastHit()); }
};
REGISTER_COMPONENT(DebugLastHit, DebugInfoPanel)

class DebugRateRecommendPanel : public DebugInfoPanel {
 public:
  static void Describe(ClassTable<DebugRateRecommendPanel>&) {}

 private:
  // Only the first line holds live values; the other two are fixed texts.
  void Refresh() override {
    UpdateInfo("rate",
               Str("Rate: Available = Unlocked:", ReviewPromptManager::IsUnlocked(),
                   ", HasRated: ", ReviewPromptManager::HasRatedApp()),
               false);
    UpdateInfo("recommend", "Recommend: Unsupported", false);
    UpdateInfo("goggles", "Google+1: Unsupported", false);
  }
};
REGISTER_COMPONENT(DebugRateRecommendPanel, DebugInfoPanel)

const StaffOptions panelOptions("DebugOptions_DebugHUDs", [](StaffPage& page) {
  // Looked up at each call, so no pointer to a panel is kept from one scene to the next. The scene
  // must have an object with this tag.
  auto panels = [] { return Scenes::FindTag("InfoPanels")->Children(); };
  // Names the first panel that is on, should there be several.
  auto shown = [panels]() -> std::string {
    for (const Object* panel : panels()) {
      if (panel->IsOn()) return panel->Name();
    }
    return "None";
  };
  auto show = [panels](const std::string& name) {
    // Switches on the panel of that name and the others off. "None" turns them all off as long as
    // no panel is called that.
    for (Object* panel : panels()) panel->SetActive(panel->Name() == name);
  };
  page.Category("Info Panel");
  // Apart from "None", these must match the names of the panel objects, by which show and shown
  // go.
  page.Choice("Info Panel", {"None", "Machine", "Cameras", "LastHit", "Rating", "ScreenAndAds"},
              shown, show);
});

}  // namespace
