// Three Suitcase Airport. Three suitcases beside the reels hold the free spins of the chosen bet.
// Stickers land on the reels and fly to them, and a wheel chooses which one is opened.
#include <algorithm>
#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "machines/ThreeSuitcaseAirport/ProgressiveFreeSpinsSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

namespace {

using Airport = ProgressiveFreeSpinsSlotMachine;

// Read anew at each use, so no reference outlasts the machine being played.
const Airport& PlayedAirport() { return dynamic_cast<Airport&>(PlayedMachine()); }

// Shows the free spins that each suitcase holds at the present bet, with its stickers, and flies
// landed stickers into them. The counts live in the machine; Show only reads them. The vectors are
// indexed by kind, in the order Mini, Major, Mega.
class ProgressiveFreeSpinsSuitcases : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<ProgressiveFreeSpinsSuitcases>& t) {
    using Self = ProgressiveFreeSpinsSuitcases;
    t.Field("suitcases", &Self::suitcases).Field("stickers", &Self::stickers);
    t.Call(kFreeTimeEnded, &Self::ShowAll);
  }
  std::vector<Ref<Object>> suitcases, stickers;  // by kind

  static constexpr float kSlap = 0.25f, kSticks = 0.45f, kFlight = 0.55f;

  // Slaps the sticker onto its cell, lets it stick for a moment, flies it to the suitcase of its
  // kind and refreshes that suitcase on arrival. The caller awaits all of it. There is one sticker
  // object per kind, used again each time.
  Routine Collect(Airport::Sticker landed) {
    Object* sticker = stickers.at(landed.type);
    Object* suitcase = suitcases.at(landed.type);
    // A sticker may lie below a short reel and is then drawn on the last visible row: row 5 on a
    // reel of 4 rows becomes row 3.
    const int row = std::min(landed.row, PlayedAirport().ReelHeight(landed.reel) - 1);
    // A tween left over from an earlier flight would pull against the new position and scale.
    Tween::Kill(sticker);
    sticker->SetWorldPosition(
        SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, landed.reel, row + 1));
    sticker->SetScale(2.6f);
    sticker->SetActive(true);
    co_await Finished(Tween::Scale(sticker, 1, kSlap).Ease(Ease::QuadIn));
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("sticker"));
    co_await Seconds(kSticks);
    co_await Finished(
        Tween::MoveInWorld(sticker, suitcase->WorldPosition(), kFlight).Ease(Ease::BackIn));
    sticker->SetActive(false);
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("packed"));
    suitcase->GetBelow<Particles>()->Play();
    // Not awaited, so the new number appears while the suitcase is still shaking.
    Tween::PunchScale(suitcase, {0.18f, 0.18f, 0}, 0.5f, 5);
    Show(landed.type);
  }

 private:
  void Init() override {
    ShowAll();
    NotificationCenter::AddObserver(this, kFreeTimeEnded);
  }
  // Stickers are counted per bet level, so every number may change with the bet.
  void OnBetSelectionChange(const Notification&) override { ShowAll(); }
  void OnSpinStarted(const Notification&) override {
    // Free spins are left out, because the machine has emptied the count of the kind being played
    // and a refresh would show the lower number.
    if (PlayedAirport().spinType == SpinType::NORMAL) ShowAll();
  }

  // The one that is being played keeps the number that it held.
  void OnFreeSpinsStart(const Notification&) override {
    Light(PlayedAirport().currentFreeSpinType());
  }
  void OnFreeSpinsEnd(const Notification&) override {
    Light(Airport::None);
    ShowAll();
  }

  // None puts out every light and brings all suitcases back to full strength. Any other kind is
  // lit, and the rest fade to 0.3.
  void Light(Airport::FreeSpinType played) {
    for (Airport::FreeSpinType kind : Airport::kKinds) {
      suitcases.at(kind)->FindBelow("Light")->SetActive(kind == played);
      Tween::Alpha(suitcases[kind].Get(), played == Airport::None || kind == played ? 1 : 0.3f,
                   0.3f);
    }
  }

  void ShowAll() {
    for (auto kind : Airport::kKinds) Show(kind);
  }

  void Show(Airport::FreeSpinType kind) {
    // FREE TIME has a bet of its own.
    const bool isFreeTime = FreeTimeBonusSlots::IsRunning() || FreeTimeBonusSlots::IsPaused();
    const Decimal betLevel =
        isFreeTime ? PlayedAirport().spinBetLevel : PlayedAirport().host().betLevelSelection();
    // The count is the kind's own spins plus its stickers, while the places light up for the
    // stickers alone.
    Object* suitcase = suitcases.at(kind);
    suitcase->FindBelow("Count")->Get<Label>()->SetText(
        Str(PlayedAirport().GetFreespinCount(kind, betLevel)));
    const int stuck = PlayedAirport().StickersAt(kind, betLevel);
    // Runs until a place is not found, so the places must be numbered from 0 without a gap. With
    // five places and seven stickers all five are on, and only the number tells of the other two.
    for (int i = 0; Object* place = suitcase->FindBelow(Str("Stuck", i)); ++i) {
      place->SetActive(i < stuck);
    }
  }
};

class ProgressiveFreeSpinsReelsHandler : public MachineReelsHandler {
  using Suitcases = ProgressiveFreeSpinsSuitcases;

  Routine PostspinAnimsBeforTallySymbols() override {
    Ref<Suitcases> suitcases = Scenes::Find<Suitcases>();
    // Awaited one by one, so the stickers fly in turn. Empty slots, and a scene without suitcases,
    // cost no time.
    for (const Airport::Sticker& sticker : PlayedAirport().freeSpinStickers) {
      if (suitcases && sticker.type != Airport::None) co_await suitcases->Collect(sticker);
    }
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    // Spins won again during free spins do not set this flag in every game, so the wheel follows
    // the flag and not the number of spins.
    if (!machine.freespinFeatureTriggered) co_return;
    FreeSpinUI& freeSpins = *FreeSpinUI::Instance();
    freeSpins.pickedPrizeThisSpin = true;
    co_await Seconds(0.8f);
    ControlBars::HideAndLock();
    co_await TurnWheel(Template::Make("machines/ThreeSuitcaseAirport/Selector", freeSpins.Owner()));
  }

  // Writes the spins on the wedges, turns the wheel to the position that the machine has rolled,
  // and removes it after a fade. Nothing is drawn by chance here.
  static Routine TurnWheel(Ref<Object> selector) {
    const Airport& airport = PlayedAirport();
    // Wedges are numbered from 0 in the order of SelectorWheel, as wheelPosition is, so labels,
    // wheel and result agree only while that order is kept. Kinds with several wedges show the
    // same number on each.
    for (int wedge = 0; Airport::FreeSpinType kind : Airport::SelectorWheel) {
      // The numbers include the stickers, so they must be read before SetFinalPayout empties the
      // winning kind.
      selector->FindBelow(Str("Spins", wedge++))
          ->Get<Label>()
          ->SetText(Str(airport.GetFreespinCount(kind, airport.spinBetLevel)));
    }
    co_await Seconds(1);
    Object* chosen = selector->FindBelow("Chosen");
    auto* wheel = selector->GetBelow<SpinnableWheel>();
    // "Chosen" is both the highlight and the signal for the wait below. It has to be inactive in
    // the template, or the wait would end before the wheel stops.
    wheel->onSpinComplete.Add(chosen, [chosen] { chosen->SetActive(true); });
    wheel->Spin(airport.wheelPosition, static_cast<int>(Airport::SelectorWheel.size()));
    co_await Until([chosen] { return chosen->IsActive(); });
    co_await Seconds(1.6f);
    co_await Finished(Tween::Alpha(selector.Get(), 0, 0.25f));
    selector->Destroy();
  }
};

}  // namespace

REGISTER_COMPONENT(ProgressiveFreeSpinsSuitcases, BaseMachineAnimationEffects)
REGISTER_REELS_HANDLER(ProgressiveFreeSpins, ProgressiveFreeSpinsReelsHandler)
