#include "game/presentation/freespins/FreeSpinStatusBar.h"

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FreeSpinStatusBar, Component)
REGISTER_COMPONENT(FreeSpinMachineStatusBar, Component)

void FreeSpinStatusBar::Describe(ClassTable<FreeSpinStatusBar>& t) {
  t.Field("spinsRemainingLabel", &FreeSpinStatusBar::spinsRemainingLabel);
  t.Field("moreSpinsRemainingLabel", &FreeSpinStatusBar::moreSpinsRemainingLabel);
  t.Field("spinsTotalWonLabel", &FreeSpinStatusBar::spinsTotalWonLabel);
  t.Field("spinHUDTween", &FreeSpinStatusBar::spinHUDTween);
  t.Field("freeSpin2XLabel", &FreeSpinStatusBar::freeSpin2XLabel);
  t.Field("freeSpin3XLabel", &FreeSpinStatusBar::freeSpin3XLabel);
  t.Field("freeSpinCoinDestination", &FreeSpinStatusBar::freeSpinCoinDestination);
  t.Field("UXContainer", &FreeSpinStatusBar::UXContainer);
  t.Call("ShowSpinsRemaining", &FreeSpinStatusBar::ShowSpinsRemaining);
}

void FreeSpinStatusBar::OnEnabled() {
  if (initialized) return;
  initialized = true;
  const std::string path = MachineFolder(LevelManager::currentLevelName()) + "/StatusBar";
  if (!Template::Exists(path)) return;
  Object* made = Template::Make(path, UXContainer ? UXContainer.Get() : Owner());
  if (!made) return;
  if (auto* own = made->Get<FreeSpinMachineStatusBar>()) own->RegisterLabels(this);
  made->SetActive(true);
}

void FreeSpinStatusBar::SetSpinsRemainingLabel(int spins) {
  spins_ = spins;
  const ReelsManager* reels = ReelsManager::Instance();
  const auto* handler = reels ? reels->currentmachineReelsHandler() : nullptr;
  const float delay = handler ? handler->BringsFreeSpinsAfter() : 0;
  if (IsActive() && delay > 0) {
    CallLater("ShowSpinsRemaining", delay);
  } else {
    ShowSpinsRemaining();
  }
}

void FreeSpinStatusBar::ShowSpinsRemaining() {
  std::string text = Str(spins_);
  if (spinsRemainingLabel) {
    if (IsActive() && spinsRemainingLabel->Text() != text) {
      Object* number = spinsRemainingLabel->Owner();
      Tween::Complete(number);
      Tween::PunchScale(number, {0.35f, 0.35f, 0}, 0.4f, 4, 0.5f);
    }
    spinsRemainingLabel->SetText(text);
  }
  for (Label* label : moreSpinsRemainingLabel) {
    if (label) label->SetText(text);
  }
}

void FreeSpinStatusBar::SetTotalWinLabel(const Decimal& totalWin) {
  for (CountUpLabel* label : spinsTotalWonLabel) {
    if (label) label->SetText(totalWin);
  }
}

void FreeSpinStatusBar::RegisterSpinsRemainingLabel(Label* label) {
  if (label) moreSpinsRemainingLabel.emplace_back(label);
}
void FreeSpinStatusBar::RegisterTotalWonLabel(CountUpLabel* label) {
  if (label) spinsTotalWonLabel.emplace_back(label);
}

void FreeSpinMachineStatusBar::Describe(ClassTable<FreeSpinMachineStatusBar>& t) {
  t.Field("freespinsLabels", &FreeSpinMachineStatusBar::freespinsLabels);
  t.Field("amountLabels", &FreeSpinMachineStatusBar::amountLabels);
}

void FreeSpinMachineStatusBar::RegisterLabels(FreeSpinStatusBar* bar) const {
  for (Label* label : freespinsLabels) bar->RegisterSpinsRemainingLabel(label);
  for (CountUpLabel* label : amountLabels) bar->RegisterTotalWonLabel(label);
}
