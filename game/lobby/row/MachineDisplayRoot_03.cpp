/*
 * Keeps one machine's state and shows it on a poster that is made only when needed.
 * updateButtonDisplay is the way in for a change of state: it stores the state, switches the
 * poster's elements by name, then passes the state to the MachineDisplay widgets below. State and
 * download progress are kept here even without a poster, so Poster can make one late and bring it
 * up to date with Refresh. ShowPosterIfNear decides each late frame whether the poster is made,
 * shown or hidden.
 */
#include "game/lobby/row/MachineDisplayRoot_03.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "core/Text.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(MachineDisplayRoot_03, Component)
void MachineDisplayRoot_03::Describe(ClassTable<MachineDisplayRoot_03>& t) {
  t.Field("posterTemplate", &MachineDisplayRoot_03::posterTemplate)
      .Call("updateButtonDisplay", &MachineDisplayRoot_03::Refresh)
      .Call("MarkToDestroy", &MachineDisplayRoot_03::MarkToDestroy);
}

// The names must match the objects below "Elements" exactly, since updateButtonDisplay switches
// off whatever isn't listed. The views point at literals, so they stay valid after the return.
static std::vector<std::string_view> ElementsOf(MachineButtonState state) {
  constexpr std::string_view kInfo = "b_infoButton", kStars = "b_bigWinCollection";
  switch (state) {
    using enum MachineButtonState;
    case uninitialized:
    case limitedTimeEventUnavailable:
      return {};
    case limitedTimeEventAvailable:
    case limitedTimeEventLocked:
      return {"b_limitedTimeEvent"};
    case leagueEventActive:
      return {"t_leagueEventUI", kStars, kInfo};
    case leagueExclusiveHighlighted:
      return {"t_leagueExclusiveIcon", "b_leagueExclusiveBanner"};
    case leagueExclusiveNormal:
      return {"t_leagueExclusiveIcon", kStars, kInfo};
    case newmachine:
      return {"t_newMachineLabel", kStars, kInfo};
    case comingSoon:
      return {"t_comingSoonLabel"};
    case lockedLevel:
      return {"c_leftLockSquare", "c_popOutYellowBanner", kStars, kInfo};
    case lockedVipLevel:
      return {"c_vipLeftLockSquare", kStars, kInfo};
    case vipAvailable:
      return {"c_vipBadge", "c_popOutYellowBanner", kStars, kInfo};
    case availableWMachineLevel:
      return {kInfo};
    case vipLocked:
    case vipLevelAvailable:
    case available:
      return {kStars, kInfo};
    case adventureUnlocked:
      return {"c_adventureMode", kStars, kInfo};
    case adventureLocked:
      return {"c_adventureMode", "c_adventureModeLock"};
  }
  return {};
}

std::vector<std::string_view> MachineDisplayRoot_03::ElementsToShow() const {
  // A running download overrides the state: nothing but its two elements is shown.
  if (downloading) return {"b_commingSoonDownloading", "c_downloadProgress"};
  std::vector<std::string_view> shown = ElementsOf(currentState);
  if (awaitingDownload) {
    // The highlighted league machine has no info button to replace, so its banner gives way to the
    // stars and the download button. For an available machine, the info button simply becomes the
    // download button. A state with neither, such as comingSoon, gets no download button.
    if (std::erase(shown, "b_leagueExclusiveBanner")) {
      shown.insert(shown.end(), {"b_bigWinCollection", "b_downloadButton"});
    }
    std::ranges::replace(shown, "b_infoButton", "b_downloadButton");
  }
  if (LobbySlots::HasLeagueEvent(machineName) || !LobbySlots::ShowLeagueIcon()) {
    std::erase(shown, "t_leagueExclusiveIcon");
  }
  return shown;
}

void MachineDisplayRoot_03::SetMachineName(const std::string& name) {
  machineName = name;
  Owner()->SetName("MachineDisplayRoot_" + name);
}

const LevelDefinition* MachineDisplayRoot_03::Level() const {
  return LevelManager::getLevelDefinition(machineName);
}

void MachineDisplayRoot_03::updateButtonDisplay(MachineButtonState state, bool soft) {
  currentState = state;
  if (const Object* elements = poster_ ? poster_->Child("Elements") : nullptr) {
    std::vector<std::string_view> shown = ElementsToShow();
    // The elements are switched before the widgets hear of the state, because some look at whether
    // they are on: MachineSprite sets its picture only then.
    for (Object* element : elements->Children()) {
      element->SetActive(std::ranges::find(shown, element->Name()) != shown.end());
    }
    UpdateDownloadProgress();
  }
  // Inactive widgets are included, so one that has hidden itself can show itself again. A soft
  // update spares them the loading.
  for (MachineDisplay* display : Owner()->GetAllBelow<MachineDisplay>(Inactive::Include)) {
    soft ? display->softUpdate(state) : display->onUpdate(state);
  }
}

void MachineDisplayRoot_03::SetDownloadProgress(float progress) {
  // Kept even while the bar is hidden; updateButtonDisplay writes it out once the group is
  // switched on.
  downloadProgress_ = progress;
  UpdateDownloadProgress();
}

void MachineDisplayRoot_03::UpdateDownloadProgress() {
  const Object* group = poster_ ? poster_->Child("Elements/c_downloadProgress") : nullptr;
  if (!group || !group->IsOn()) return;
  group->GetBelow<ProgressBar>(Inactive::Include)->SetValue(downloadProgress_);
  // The progress runs from 0 to 1, so 0.456 reads as 46%.
  group->GetBelow<Label>(Inactive::Include)
      ->SetText(Str(std::lround(downloadProgress_ * 100), "%"));
}

// --- the poster

Object* MachineDisplayRoot_03::Poster() {
  if (poster_) return poster_;
  poster_ = Template::Make(posterTemplate, Owner());
  // poster_ has to be set by now, since Refresh finds the elements through it.
  Refresh();
  return poster_;
}

void MachineDisplayRoot_03::ShowPosterIfNear() {
  constexpr float kReach = 200;  // from its middle, with its shadow
  // Measures from the window's edge, taking the view as centred on x = 0. In a window 1000 wide at
  // scale 1, a machine at 650 is 150 beyond the edge and counts as near; at 720 it is 220 beyond
  // and doesn't.
  float beyond = std::abs(Owner()->WorldPosition().x) - SceneView::Visible().width / 2;
  bool isNear = beyond < kReach * Owner()->WorldScale().x;
  // A far machine without a poster gets none; one that has a poster keeps it, only switched off.
  if (!isNear && !poster_) return;
  if (Object* poster = Poster(); poster && poster->IsOn() != isNear) poster->SetActive(isNear);
}

void MachineDisplayRoot_03::MarkToDestroy() { Start(Shrink()); }

Routine MachineDisplayRoot_03::Shrink() {
  constexpr float kStep = 0.05f, kGone = 0.01f;
  // From a scale of 1 this takes 20 frames. Stopping at kGone instead of 0 keeps float remainders
  // from adding another. The machine leaves the lobby's list only after the last step, so it stays
  // in the row while it shrinks.
  for (float scale = Owner()->Scale().x; scale > kGone; scale -= kStep) {
    Owner()->SetScale(Vec3(scale, scale, Owner()->Scale().z));
    co_await NextFrame();
  }
  if (auto* lobby = MachineStateManager_03::Instance()) lobby->RemoveMachine(machineName);
}

// --- MachineDisplay

REGISTER_COMPONENT(MachineDisplay, Component)

std::string MachineDisplay::machineName() const {
  const MachineDisplayRoot_03* root = machineRoot();
  // Without a root above, the name is empty, so callers of Level must be ready for a machine that
  // isn't found.
  return root ? root->machineName : "";
}

const LevelDefinition* MachineDisplay::Level() const {
  return LevelManager::getLevelDefinition(machineName());
}
