// Pinwheel Kite Hill. The four jackpots of the bet, and its boost: a kite that climbs its string
// with every spin that brings no wheel, while the pinwheels on the cabinet turn faster.
#include <cmath>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "machines/PinwheelKiteHill/BoostedBonusSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

// Follows the machine's records rather than keeping its own count: ShowBoost reads the spins since
// the bonus and sets label, bows and kite from them. It keeps the last boost in boost_, which
// OnFrame turns into speed and the end of a spin compares with the new one.
class BoostedBonusTopUI : public JackpotTable {
 public:
  static void Describe(ClassTable<BoostedBonusTopUI>& t) {
    using UI = BoostedBonusTopUI;
    t.Field("kite", &UI::kite).Field("climb", &UI::climb).Field("gust", &UI::gust);
    t.Field("boostLabel", &UI::boostLabel).Field("bows", &UI::bows);
    t.Field("pinwheels", &UI::pinwheels);
  }

  Ref<Object> kite;
  float climb = 0;  // how high it rises in all
  Ref<Particles> gust;
  Ref<Label> boostLabel;
  std::vector<Ref<Object>> bows, pinwheels;  // a bow for each boost, from below

  void Init() override {
    JackpotTable::Init();
    ShowBoost();
  }
  void OnSpinStarted(const Notification&) override {
    HideHighlights();
    UpdateUI();
  }
  void OnBetSelectionChange(const Notification&) override {
    HideHighlights();
    UpdateUI();
    // Also brings boost_ to the new bet's level, so that the next spin isn't compared with the old
    // bet's.
    ShowBoost();
  }
  void OnSlotsEngine_SpinEnded(const Notification&) override {
    if (const Machine& rules = Rules(); rules.minigameFeatureTriggered) {
      GroupOf(static_cast<int>(rules.jackpotWheelWedges[rules.jackpotWheelRolledIndex]))->Win(true);
    }
    // Kept before ShowBoost overwrites it. Going from 29 to 30 spins lifts the boost from 2 to 3
    // and is celebrated; a fall back to 0 passes quietly.
    const int before = boost_;
    ShowBoost();
    if (boost_ <= before) return;
    gust->Play();
    Sound::Play("rewards/charged");
    Tween::PunchScale(boostLabel->Owner(), {0.6f, 0.6f, 0}, 0.6f, 4);
  }
  void OnSpinEnded(const Notification&) override { UpdateUI(); }

  void OnFrame() override {
    constexpr float kBreeze = 40, kPerBoost = 70;  // degrees a second
    // Scaled by the frame's time, so the speed doesn't hang on the frame rate. At boost 3 it is 40
    // + 210 = 250 degrees a second.
    const float turn = (kBreeze + kPerBoost * static_cast<float>(boost_)) * Time::Delta();
    for (Object* pinwheel : pinwheels)
      pinwheel->SetTurn(std::fmod(pinwheel->Turn().z - turn, 360.f));
  }

 private:
  using Machine = BoostedBonusSlotMachine;
  // The cast is to a reference, so it throws if another machine is being played.
  static Machine& Rules() { return dynamic_cast<Machine&>(PlayedMachine()); }

  Decimal MinJackpotBet() const override { return 0; }
  // The pool number is cast straight to Jackpot, so the table's groups must stand in that order.
  // In free time the spin's bet counts, otherwise the selected one.
  Decimal GetJackpotValue(int pool, bool isFreeTime) const override {
    const auto jackpot = static_cast<Machine::Jackpot>(pool);
    return isFreeTime ? Rules().GetJackpotWinnings(jackpot)
                      : Rules().GetJackpotValueForCurrentBet(jackpot);
  }

  // With 35 spins the boost is 3, the lowest three bows show and the kite goes to 35 / 70, half of
  // its climb. The machine stops counting at 70, so it can't rise beyond the whole climb.
  void ShowBoost() {
    const int spins = Rules().GetSpinsSinceBonus(Rules().host().betLevelSelection());
    boost_ = spins / Machine::kSpinsPerBoost;
    boostLabel->SetText(Str("+", boost_));
    for (int i = 0; i < std::ssize(bows); ++i) bows[i]->SetActive(i < boost_);
    const float risen =
        static_cast<float>(spins) / (Machine::kSpinsPerBoost * Machine::kMostBoosts);
    // Ends a move still under way, which would otherwise pull the kite to its old height.
    Tween::Kill(kite.Get());
    Tween::MoveY(kite, climb * risen, 0.6f).Ease(Ease::SineInOut);
  }

  int boost_ = 0;
};
REGISTER_COMPONENT(BoostedBonusTopUI, JackpotTable)
