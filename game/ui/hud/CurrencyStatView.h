#pragma once
// A balance on a bar: an icon, the number, and the way to the store. It follows the player's
// balance (kUpdatePlayerStats): a gain ticks up and glitters, a price is gone at once. A screen
// with an animation of its own holds the number meanwhile:
//
//   view->HoldDisplayValue(true);  ... the reward flies ...  view->HoldDisplayValue(false);
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/hud/TickUpLabel.h"

class Button;
class Particles;
class Sprite;
class TweenAlpha;

class CurrencyStatView : public Component {
 public:
  static void Describe(ClassTable<CurrencyStatView>& t);

  VariableSpriteType currency = VariableSpriteType::credits;
  float width = 400, height = 69;  // of the trough
  int labelWidthOffset = 0;
  bool showMoreButton = true;
  bool moreIsPlus = false;  // the narrow kind
  bool adjustLabelWidth = true;
  bool updateByMessage = true;
  Ref<Object> coinsFlyPos;  // where other screens let their coins fly

  // Its parts.
  Ref<Button> moreButton;
  Ref<Sprite> trough, currencySprite;
  Ref<TickUpLabel> tickLabel;
  Ref<Particles> particleFlash;
  std::vector<Ref<TweenAlpha>> highlights;

  void RefreshLabel(TickOptions tickOptions);
  void ForceUpdate() { RefreshLabel(TickOptions::Instant); }
  void ForceValue(const Decimal& forcedValue);
  void HoldDisplayValue(bool held);  // letting go ticks to the balance
  void SetHoldDisplayValue(bool held) { held_ = held; }
  bool IsHeld() const { return held_; }
  TickUpLabel* tickUpLabel() const { return tickLabel; }
  float GetTickTimeLeft() const { return tickLabel ? tickLabel->GetCountUpTimeLeft() : 0; }
  static void FinishCounting();  // all of them, for a player who has seen enough
  int MORE_BUTTON_WIDTH() const { return moreIsPlus ? 45 : 108; }

  void UpdateCurrency();
  void UpdateTrough();
  void UpdateMoreButton();
  void StopAllLights();
  void PlayAllLigts();  // while the number rises
  void PlayHighlights();
  void PlayParticleFlash();
  Routine DeferredShowStats();
  void OpenStore() { HudSlots::ShowBuyWindow(currency); }

  void UpdatePlayerStats();
  void OnServerDataReceived() { UpdatePlayerStats(); }
  void OnHideBottomStatusBar();
  void OnShowBottomStatusBar() { bottomUIHidden = false; }
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override { resume = true; }

 private:
  Decimal Amount() const;

  bool held_ = false, bottomUIHidden = false, resume = false;
  bool hidItself_ = false;  // since the store doesn't sell the currency
};
