#include "game/lobby/row/MachineDisplayRoot_03.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <vector>

#include "core/Text.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(MachineDisplayRoot_03, Component)
void MachineDisplayRoot_03::Describe(ClassTable<MachineDisplayRoot_03>& t) {
  t.Field("elements", &MachineDisplayRoot_03::elements)
      .Field("downloadBar", &MachineDisplayRoot_03::downloadBar)
      .Field("downloadLabel", &MachineDisplayRoot_03::downloadLabel)
      .Call("updateButtonDisplay", &MachineDisplayRoot_03::updateButtonDisplay);
}

REGISTER_COMPONENT(MachineDisplay, Component)

static std::vector<std::string_view> ElementsOf(MachineButtonState state) {
  switch (state) {
    using enum MachineButtonState;
    case uninitialized:
    case limitedTimeEventUnavailable:
      return {};
    case limitedTimeEventAvailable:
    case limitedTimeEventLocked:
      return {"b_limitedTimeEvent"};
    case leagueEventActive:
      return {"t_leagueEventUI", "b_infoButton"};
    case leagueExclusiveHighlighted:
      return {"t_leagueExclusiveIcon", "b_leagueExclusiveBanner"};
    case leagueExclusiveNormal:
      return {"t_leagueExclusiveIcon", "b_infoButton"};
    case newmachine:
      return {"t_newMachineLabel", "b_infoButton"};
    case comingSoon:
      return {"t_comingSoonLabel"};
    case lockedLevel:
      return {"c_leftLockSquare", "c_popOutYellowBanner", "b_infoButton"};
    case lockedVipLevel:
      return {"c_vipLeftLockSquare", "b_infoButton"};
    case vipAvailable:
      return {"c_vipBadge", "c_popOutYellowBanner", "b_infoButton"};
    case vipLocked:
    case vipLevelAvailable:
    case availableWMachineLevel:
    case available:
      return {"b_infoButton"};
    case adventureUnlocked:
      return {"c_adventureMode", "b_infoButton"};
    case adventureLocked:
      return {"c_adventureMode", "c_adventureModeLock"};
  }
  return {};
}

void MachineDisplayRoot_03::SetMachineName(const std::string& name) {
  machineName = name;
  Owner()->SetName("MachineDisplayRoot_" + name);
}

const LevelDefinition* MachineDisplayRoot_03::Level() const {
  return LevelManager::getLevelDefinition(machineName);
}

void MachineDisplayRoot_03::updateButtonDisplay(MachineButtonState state) {
  currentState = state;
  std::vector<std::string_view> shown = ElementsOf(state);
  if (awaitingDownload) {
    std::ranges::replace(shown, "b_infoButton", "b_downloadButton");
    std::ranges::replace(shown, "b_leagueExclusiveBanner", "b_downloadButton");
  }
  if (downloading) shown = {"c_downloadProgress"};
  for (Object* element : elements->Children()) {
    element->SetActive(std::ranges::find(shown, element->Name()) != shown.end());
  }
  for (MachineDisplay* display : Owner()->GetAllBelow<MachineDisplay>(Inactive::Include)) {
    display->onUpdate(state);
  }
}

void MachineDisplayRoot_03::SetDownloadProgress(float progress) {
  if (downloadBar) downloadBar->SetValue(progress);
  if (downloadLabel) downloadLabel->SetText(Str(std::lround(progress * 100), "%"));
}

const LevelDefinition* MachineDisplay::Level() const {
  const MachineDisplayRoot_03* root = Root();
  return root ? root->Level() : nullptr;
}
