#include "game/ui/hud/CurrencyStatView.h"

#include "core/EnumTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/AtRest.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/behaviours/StatusBars.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(CurrencyStatView, Component)

void CurrencyStatView::Describe(ClassTable<CurrencyStatView>& t) {
  t.Field("currency", &CurrencyStatView::currency);
  t.Field("width", &CurrencyStatView::width).Field("height", &CurrencyStatView::height);
  t.Field("labelWidthOffset", &CurrencyStatView::labelWidthOffset);
  t.Field("showMoreButton", &CurrencyStatView::showMoreButton);
  t.Field("moreIsPlus", &CurrencyStatView::moreIsPlus);
  t.Field("adjustLabelWidth", &CurrencyStatView::adjustLabelWidth);
  t.Field("updateByMessage", &CurrencyStatView::updateByMessage);
  t.Field("coinsFlyPos", &CurrencyStatView::coinsFlyPos);
  t.Field("moreButton", &CurrencyStatView::moreButton).Field("trough", &CurrencyStatView::trough);
  t.Field("currencySprite", &CurrencyStatView::currencySprite);
  t.Field("tickLabel", &CurrencyStatView::tickLabel);
  t.Field("particleFlash", &CurrencyStatView::particleFlash);
  t.Field("highlights", &CurrencyStatView::highlights);
  t.Call("ForceUpdate", &CurrencyStatView::ForceUpdate);
  t.Call("HoldDisplayValue", &CurrencyStatView::HoldDisplayValue);
  t.Call("OpenStore", &CurrencyStatView::OpenStore);
  t.Call(kUpdatePlayerStats, &CurrencyStatView::UpdatePlayerStats);
  t.Call(kServerDataReceived, &CurrencyStatView::OnServerDataReceived);
  t.Call(kHideBottomStatusBar, &CurrencyStatView::OnHideBottomStatusBar);
  t.Call(kShowBottomStatusBar, &CurrencyStatView::OnShowBottomStatusBar);
}

namespace {

std::vector<CurrencyStatView*> CountingBalances() {
  std::vector<CurrencyStatView*> balances = Scenes::FindAll<CurrencyStatView>();
  std::erase_if(balances, [](auto* balance) { return balance->GetTickTimeLeft() <= 0; });
  return balances;
}

FILL_SLOTS {
  AtRestSlots::IsWinNew.Add([] { return !CountingBalances().empty(); });
}

}  // namespace

void CurrencyStatView::FinishCounting() {
  for (CurrencyStatView* balance : CountingBalances()) balance->ForceUpdate();
}

void CurrencyStatView::OnCreated() {
  NotificationCenter::AddObserver(
      this, {kUpdatePlayerStats, kServerDataReceived, kHideBottomStatusBar, kShowBottomStatusBar});
  if (tickLabel) tickLabel->onTickUp.Add(this, [this] { PlayAllLigts(); });
  if (moreButton) moreButton->onClick.Add(this, [this] { OpenStore(); });
  UpdateCurrency();
  UpdateMoreButton();
  UpdateTrough();
}

// What has changed while it was out of sight ticks up when it comes back.
void CurrencyStatView::OnEnabled() {
  hidItself_ = false;  // whoever hides it next decides when it shows
  if (!held_) RefreshLabel(resume ? TickOptions::TickUpOnly : TickOptions::Instant);
}

Decimal CurrencyStatView::Amount() const {
  const Player& player = Player::Instance();
  switch (currency) {
    case VariableSpriteType::credits:
      return player.credits();
    case VariableSpriteType::keys:
      return player.properties.keys;
    case VariableSpriteType::powerups:
      return player.properties.GetPowerupTotalQuantity();
    case VariableSpriteType::eggs:
      return static_cast<int>(player.properties.eggs.size());
    default:
      return 0;
  }
}

void CurrencyStatView::RefreshLabel(TickOptions tickOptions) {
  bool sold = HudSlots::IsSold(currency);
  if (!sold && Owner()->IsOn()) {
    hidItself_ = true;
    SetActive(false);
  } else if (sold && hidItself_) {
    hidItself_ = false;
    SetActive(true);
  }
  if (currency >= VariableSpriteType::flat) {
    Log::Warning(Str("currency not implmented for display: ", EnumName(currency)));
  } else if (tickLabel) {
    tickLabel->TickTo(Amount(), Game::numberFormatInt, tickOptions);
  }
}

void CurrencyStatView::ForceValue(const Decimal& forcedValue) {
  if (tickLabel) tickLabel->TickTo(forcedValue, Game::numberFormatInt, TickOptions::Instant);
}

void CurrencyStatView::HoldDisplayValue(bool held) {
  held_ = held;
  if (!held && updateByMessage) RefreshLabel(TickOptions::TickUpOnly);
}

// Behind the curtain nobody sees it count, and what greets the player would cover the rest.
void CurrencyStatView::UpdatePlayerStats() {
  if (!updateByMessage || held_) return;
  RefreshLabel(WindowSlots::IsCurtainDown() ? TickOptions::Instant : TickOptions::TickUpOnly);
}

// --- its looks

Routine CurrencyStatView::DeferredShowStats() {
  co_await Seconds(0.2f);
  for (Object* child : Owner()->Children()) child->SetActive(true);
}

void CurrencyStatView::UpdateCurrency() {
  if (!currencySprite) return;
  using enum VariableSpriteType;
  static constexpr EnumTable<VariableSpriteType, const char*> kIcons{
      {credits, "ui/coin"},      {keys, "hud/key"}, {eggs, "hud/egg"},
      {powerups, "hud/powerup"}, {flat, "ui/coin"}, {face, "ui/coin"}};
  currencySprite->SetPicture(kIcons[currency]);
}

void CurrencyStatView::UpdateMoreButton() {
  // Without a store there is nowhere to go.
  if (moreButton) moreButton->SetActive(showMoreButton && HudSlots::ShowBuyWindow.IsFilled());
}

void CurrencyStatView::UpdateTrough() {
  if (!trough) return;
  trough->size = {width, height};
  if (!adjustLabelWidth || !tickLabel) return;
  bool hasButton = moreButton && moreButton->Owner()->IsOn();
  tickLabel->Get<Label>()->size.x = static_cast<float>(
      labelWidthOffset + static_cast<int>(width * 0.9f) - (hasButton ? MORE_BUTTON_WIDTH() : 0));
}

void CurrencyStatView::PlayAllLigts() {
  if (bottomUIHidden) return;
  PlayHighlights();
  PlayParticleFlash();
}

void CurrencyStatView::PlayHighlights() {
  for (const auto& light : highlights) {
    if (!light) continue;
    if (light->Progress() >= 1)
      light->Restart(true);
    else
      light->PlayForward();
  }
}

void CurrencyStatView::PlayParticleFlash() {
  if (particleFlash) particleFlash->Emit(2);
}

void CurrencyStatView::StopAllLights() {
  if (particleFlash) particleFlash->Stop();
  for (const auto& light : highlights) {
    if (light) light->Reset();
  }
}

void CurrencyStatView::OnHideBottomStatusBar() {
  StopAllLights();
  bottomUIHidden = true;
}
