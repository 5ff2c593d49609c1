#pragma once
// The vault in the lobby's top menu. It shakes at each contribution, says by how much the vault's
// worth has grown, and counts the hours of its last day.
#include "core/Decimal.h"
#include "game/app/bus/Notification.h"
#include "game/lobby/bars/TopMenu.h"

class Label;
class Particles;
class shake;

class TheVaultButton : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<TheVaultButton>& t);
  enum class TooltipType { NONE, LEFT_TIME, BADGE_PRICE };

  void UpdateLogic();
  void ShowToolTip(TooltipType type);

  Ref<Object> vaultExclamationIcon, tooltipGroup, tooltipCash, tooltipReset;
  Ref<Label> tooltipValueLabel, tooltipTimeLabel;
  Ref<shake> shakeComponent;
  Ref<Particles> particlesHighlight;
  bool showTooltips = true;

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void IncreaseVaultPrize(const Notification& notice);
  void OnStoreClose();
  void Celebrate();
  void HideToolTip() { tooltipGroup->SetActive(false); }

  Decimal knownPrize_;  // as it was when the button last spoke of it
  int lastNotifiedHours_ = 0;
  TooltipType currentTooltip = TooltipType::NONE;
  bool showOnStoreClose = false;
};
