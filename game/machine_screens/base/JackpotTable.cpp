#include "game/machine_screens/base/JackpotTable.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"
#include "game/player/Game.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(JackpotPayoutGroup, Component)
REGISTER_COMPONENT(JackpotTable, BaseMachineAnimationEffects)

namespace {
Colour DimmedIf(bool dark, float to = 0.5f) { return dark ? Colour{to, to, to, 1} : Colour(); }
}  // namespace

// --- a row

void JackpotPayoutGroup::Describe(ClassTable<JackpotPayoutGroup>& t) {
  using Self = JackpotPayoutGroup;
  t.Field("pool", &Self::pool).Field("symbol", &Self::symbol);
  t.Field("multiplierLabel", &Self::multiplierLabel).Field("payoutLabel", &Self::payoutLabel);
  t.Field("bgDarkener", &Self::bgDarkener).Field("highlighter", &Self::highlighter);
}

void JackpotPayoutGroup::SetupUI(const std::string& count, const std::string& payout) {
  if (multiplierLabel->Key().empty()) multiplierLabel->SetText(count);  // else it has a name
  payoutLabel->SetText(payout);
}

std::string JackpotPayoutGroup::GetMultiplier() const { return multiplierLabel->Text(); }
std::string JackpotPayoutGroup::GetPayout() const { return payoutLabel->Text(); }

void JackpotPayoutGroup::SetDarkener(bool dark) {
  if (!bgDarkener || !symbol) return;
  bgDarkener->SetActive(dark);
  symbol->colour = DimmedIf(dark);
  if (dark) Win(false);
}

void JackpotPayoutGroup::Win(bool lit) {
  if (highlighter) highlighter->SetActive(lit);
}

// --- the table

void JackpotTable::Describe(ClassTable<JackpotTable>& t) {
  t.Field("countText", &JackpotTable::countText).Field("logo", &JackpotTable::logo);
  t.Field("logotDarkener", &JackpotTable::logotDarkener);
  t.Field("minBetLabel", &JackpotTable::minBetLabel);
}

LocalJackpotSlotMachine& JackpotTable::PoolsMachine() {
  return dynamic_cast<LocalJackpotSlotMachine&>(PlayedMachine());
}

Decimal JackpotTable::MinJackpotBet() const { return PoolsMachine().MinJackpotBet(); }

Decimal JackpotTable::GetJackpotValue(int pool, bool isFreeTime) const {
  return PoolsMachine().GetJackpotValue(pool, isFreeTime);
}

void JackpotTable::Init() {
  for (auto* group : Owner()->GetAllBelow<JackpotPayoutGroup>()) payoutItems.emplace_back(group);
  UpdateUI();
}

void JackpotTable::OnEnabled() {
  if (!payoutItems.empty()) UpdateUI();
}

JackpotPayoutGroup* JackpotTable::GroupOf(int pool) const {
  const auto found =
      std::ranges::find(payoutItems, pool, [](const auto& group) { return group->pool; });
  return found == payoutItems.end() ? nullptr : found->Get();
}

void JackpotTable::UpdateUI() {
  const MachineFront& machine = PlayedMachine();
  const bool isFreeTime = FreeTimeBonusSlots::IsRunning() || FreeTimeBonusSlots::IsPaused();
  const Decimal bet =
      isFreeTime ? machine.PlayPriceForBetLevel(machine.spinBetLevel) : machine.currentPlayPrice();
  betIsEligible_ = bet >= MinJackpotBet();

  if (logotDarkener) logotDarkener->SetActive(!betIsEligible_);
  if (logo) logo->colour = DimmedIf(!betIsEligible_, 0.78f);  // still to be read
  if (minBetLabel) {
    minBetLabel->SetText(Format(Localization::Get("pools_min_bet"),
                                {MetricSystem::Abbreviate(MinJackpotBet(), 3, true, false)}));
  }
  for (JackpotPayoutGroup* group : payoutItems) {
    group->SetDarkener(!betIsEligible_);
    group->SetupUI(countText.empty() ? group->GetMultiplier() : Format(countText, {group->pool}),
                   FormatNumber(GetJackpotValue(group->pool, isFreeTime), Game::numberFormatInt));
  }
}

void JackpotTable::HideHighlights() {
  for (JackpotPayoutGroup* group : payoutItems) group->Win(false);
}
