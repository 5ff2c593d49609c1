#include "game/bonuses/perks/BonusPerk.h"

#include <utility>

#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/perks/BonusPerkAwardWindow.h"
#include "game/player/Economy.h"
#include "game/player/Neighbours.h"
#include "game/player/Player.h"
#include "game/sales/weekend/VIPComplimentaryPerkWindow.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

FILL_SLOTS {
  BonusSlots::RefreshBonusPerk = &BonusPerk::Refresh;
  VIPComplimentaryPerkWindow::ConfirmGranted = &BonusPerk::ConfirmGranted;
}

// Beyond its end the list goes on at the pace of its last step.
static int BonusPerkLevelAbove(int playerLevel) {
  int last = 0, lastBonusRate = 1;
  for (const Json& entry : Resources::ReadJson("bonuses/perks.json")["bonusLevels"].Items()) {
    const int level = entry.AsInt() + Economy::HasSecretBonusAtLevel(entry.AsInt());
    if (level > playerLevel) return level;
    lastBonusRate = level - std::exchange(last, level);
  }
  return last + ((playerLevel - last) / lastBonusRate + 1) * lastBonusRate;
}

Signal<int>& BonusPerk::OnNextBonusPerkLevelChanged() {
  static Signal<int> signal;
  return signal;
}

void BonusPerk::Init() {
  _inited = true;
  _lastPlayerLevel = Player::Instance().level();
  UpdatePlayerLevel();
}

void BonusPerk::Refresh() { _inited ? UpdatePlayerLevel() : Init(); }

void BonusPerk::UpdatePlayerLevel() {
  const int level = Player::Instance().level();
  const int announced = std::exchange(_bonusLevel, BonusPerkLevelAbove(level));
  if (std::exchange(_lastPlayerLevel, level) == level) return;
  if (_bonusLevel != announced) OnNextBonusPerkLevelChanged().Emit(_bonusLevel);
  _bonusReadyToCollect = announced == level;
}

int BonusPerk::GetNextBonusPerkLevel() {
  if (!_inited) Init();
  return _bonusLevel;
}

void BonusPerk::ConfirmGranted() {
  if (!_inited) Init();
  if (!std::exchange(_bonusReadyToCollect, false)) return;
  Refresh();
  ConnectionlessPopupManager::EnableWindow("LimitedTimePerksWindow", 0, true);
}

void BonusPerk::CheckBonusPerkReward() {
  const bool isSandmire = GlobalGameNames::currentGame == GlobalGameNames::GameNames::Sandmire;
  if (_bonusReadyToCollect && !isSandmire) BonusPerkAwardWindow::Offer(Player::Instance().level());
}

namespace {

class BonusPerkNextLevel : public Component {
 public:
  static void Describe(ClassTable<BonusPerkNextLevel>& t) {
    t.Field("label", &BonusPerkNextLevel::label);
  }
  Ref<Label> label;

  void OnEnabled() override {
    RefreshLabel(BonusPerk::GetNextBonusPerkLevel());
    BonusPerk::OnNextBonusPerkLevelChanged().Add(this, [this](int level) { RefreshLabel(level); });
  }
  void OnDisabled() override { BonusPerk::OnNextBonusPerkLevelChanged().Remove(this); }
  void RefreshLabel(int level) { label->SetText(Str(level)); }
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
