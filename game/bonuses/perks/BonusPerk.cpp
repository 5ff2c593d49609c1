#include "game/bonuses/perks/BonusPerk.h"

#include <utility>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/bonuses/levels/PlayerLevelUpEconomy.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/sales/weekend/VIPComplimentaryPerkWindow.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

FILL_SLOTS {
  BonusSlots::RefreshBonusPerk = &BonusPerk::Refresh;
  VIPComplimentaryPerkWindow::ConfirmGranted = &BonusPerk::ConfirmGranted;
}

Signal<int>& BonusPerk::OnNextBonusPerkLevelChanged() {
  static Signal<int> signal;
  return signal;
}

// By the table that grants them, so that what is announced comes.
void BonusPerk::Refresh() {
  const int level = Player::Instance().level(), seen = std::exchange(_lastPlayerLevel, level);
  const int next =
      PlayerLevelUpEconomy::GetNextLevelOccurrence(level, LevelUpRewardType::FREE_PERK);
  const int announced = std::exchange(_bonusLevel, next);
  if (seen == level || seen == 0) return;
  if (next != announced) OnNextBonusPerkLevelChanged().Emit(next);
  _bonusReadyToCollect = announced == level;
}

int BonusPerk::GetNextBonusPerkLevel() {
  Refresh();
  return _bonusLevel;
}

void BonusPerk::ConfirmGranted() {
  Refresh();
  if (!std::exchange(_bonusReadyToCollect, false)) return;
  ConnectionlessPopupManager::EnableWindow("LimitedTimePerksWindow", 0, true);
}

namespace {

class BonusPerkNextLevel : public Component {
 public:
  static void Describe(ClassTable<BonusPerkNextLevel>& t) {
    t.Field("label", &BonusPerkNextLevel::label).Field("textKey", &BonusPerkNextLevel::textKey);
  }
  Ref<Label> label;
  std::string textKey;  // the text around the level, if any

  void OnEnabled() override {
    RefreshLabel(BonusPerk::GetNextBonusPerkLevel());
    BonusPerk::OnNextBonusPerkLevelChanged().Add(this, [this](int level) { RefreshLabel(level); });
  }
  void OnDisabled() override { BonusPerk::OnNextBonusPerkLevelChanged().Remove(this); }
  void RefreshLabel(int level) {
    if (textKey.empty()) return label->SetText(Str(level));
    const bool waits = !PlayerLevelUpController::putOff.empty();
    label->SetText(Format(Localization::Get(waits ? "perks_lead_put_off" : textKey), {level}));
  }
};
REGISTER_COMPONENT(BonusPerkNextLevel, Component)

class BonusPerkInfoWindow : public Component {
 public:
  static void Describe(ClassTable<BonusPerkInfoWindow>& t) {
    t.Field("lbDescription", &BonusPerkInfoWindow::lbDescription);
  }
  Ref<Label> lbDescription;

  void OnEnabled() override {
    lbDescription->SetText(
        Format(Localization::Get("bonus_perk_desc"), {BonusPerk::GetNextBonusPerkLevel()}));
  }
};
REGISTER_COMPONENT(BonusPerkInfoWindow, Component)

}  // namespace
