#include "game/machines/factory/BlazingFeatures.h"

#include <algorithm>
#include <stdexcept>

#include "game/machines/factory/ZovozidAruzideSlotMachine.h"

bool BlazingFeature::IsCued() const { return machine.LinesThatTrigger(type()) > 0; }

bool BlazingFeature::Chance(int percent) const {
  return RandomSet::singleInRange(0, 99) < percent || machine.IsFeatureForced();
}

void BlazingFeature::QueueRespins(int count) {
  machine.InsertToken(SpinType::RESPIN, machine.spinBetLevel, count);
  if (machine.sampling) machine.sample.Count(EnumName(type()));
}

bool BlazingFeature::HasRunOut(SpinType spins) const {
  return featureState == State::Running && machine.NextToken() != spins;
}

// --- Respin2x3x4xFeature

void Respin2x3x4xFeature::Prep() {
  if (featureState == State::Triggered) featureState = State::Idle;
}

void Respin2x3x4xFeature::Detect() {
  if (featureState != State::Idle) return;
  for (int row = 0; row < machine.numberOfRows; ++row) {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (machine.SymbolAt(reel, row).trigger != type()) continue;
      static constexpr int kMultipliers[] = {2, 3, 4, 8};
      const int multiplier = kMultipliers[RandomSet::singleInRange(0, 3)];
      featureMult =
          &*std::ranges::find(machine.blazingSymbols, multiplier, &BlazingSymbol::multiplier);
      featureReel = reel;
      featureRow = row;
      featureState = State::Triggered;
      // The row is yet to be paid: no ruby may take a place in it.
      for (int i = 0; i < machine.numberOfReels; ++i) machine.slotWinningSymbols.Add(i, row);
      return;
    }
  }
}

void Respin2x3x4xFeature::Actuate() {
  if (featureState != State::Triggered) return;
  machine.SetSymbol(featureReel, featureRow, featureMult->symbol);
  machine.slotWinningSymbols.Clear();
  machine.Tally();
  const int respins = std::max(5 - featureMult->multiplier, 0);
  machine.reelsLocked[featureReel] = respins > 0;
  QueueRespins(respins);
  featureState = State::Running;
}

void Respin2x3x4xFeature::FinalizePayout() {
  if (!HasRunOut(SpinType::RESPIN)) return;
  featureState = State::Idle;
  machine.reelsLocked[featureReel] = false;
}

namespace {

// A win may be played again, up to three times: every reel goes back by one full turn.
class RewindFeature : public BlazingFeature {
 public:
  using BlazingFeature::BlazingFeature;
  BlazingFeatureType type() const override { return BlazingFeatureType::Rewind; }
  bool IsCued() const override { return machine.HasWinningRule(); }

  void Actuate() override {
    if (featureState != State::Idle || !IsCued() || !Chance(16)) return;
    featureState = State::Running;
    QueueRespins(RandomSet::singleInRange(1, 3));
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      machine.reelNudgeSteps[reel] = -static_cast<int>(machine.reelsData[reel].size());
    }
  }

  void FinalizePayout() override {
    if (!HasRunOut(SpinType::RESPIN)) return;
    featureState = State::Idle;
    machine.reelNudgeSteps = {};
  }
};

// Seven free spins on strips of their own, in which a wild fills its reel for three spins.
class LibertyFreespinsFeature : public BlazingFeature {
 public:
  using BlazingFeature::BlazingFeature;
  BlazingFeatureType type() const override { return BlazingFeatureType::LibertyFreespins; }

  void Prep() override {
    if (featureState == State::Running) machine.currentReelData = 1;
    machine.isAnyReelExpanding = false;
    machine.reelsExpanding = {};
    machine.freespinsGained = 0;
  }

  void Actuate() override {
    if (featureState == State::Running) return HoldWilds();
    if (machine.spinType == SpinType::FREESPIN || !IsCued()) return;
    machine.freespinFeatureTriggered = true;
    machine.freespinsGained = 7;
    featureState = State::Running;
  }

  void FinalizePayout() override {
    if (featureState != State::Running) return;
    machine.freespinRetryCount = 1;  // they are never offered a second time
    if (!HasRunOut(SpinType::FREESPIN)) return;
    featureState = State::Idle;
    machine.reelsLocked = {};
    reelLockTurns = {};
  }

 private:
  void HoldWilds() {
    bool allLocked = true;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (!machine.reelsLocked[reel] && machine.HasSymbolInReel("wi", reel)) Expand(reel);
      if (reelLockTurns[reel] > 0 && --reelLockTurns[reel] == 0) machine.reelsLocked[reel] = false;
      allLocked &= machine.reelsLocked[reel];
    }
    if (allLocked) machine.reelsLocked = {};  // something must be left to spin
    if (machine.isAnyReelExpanding) machine.Tally();
  }

  void Expand(int reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      if (machine.slotResults[reel][row] == "wi") machine.rowToExpandFrom[reel] = row;
      machine.SetSymbol(reel, row, "wi");
    }
    machine.reelsLocked[reel] = machine.reelsExpanding[reel] = machine.isAnyReelExpanding = true;
    reelLockTurns[reel] = 3;
  }

  PerReel<int> reelLockTurns{};
};

// Some wins bring a respin, and that may bring the next.
class SimpleRespinFeature : public BlazingFeature {
 public:
  using BlazingFeature::BlazingFeature;
  BlazingFeatureType type() const override { return BlazingFeatureType::SimpleRespin; }

  void Actuate() override {
    for (int lines = machine.LinesThatTrigger(type()); lines > 0; --lines) QueueRespins(1);
  }
};

// A blank on the middle row may move its reel by one stop, up or down.
class ChanceNudgeFeature : public BlazingFeature {
 public:
  using BlazingFeature::BlazingFeature;
  BlazingFeatureType type() const override { return BlazingFeatureType::ChanceNudge; }

  bool IsCued() const override {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (MayNudge(reel)) return true;
    }
    return false;
  }

  void Actuate() override {
    if (featureState == State::Triggered) {
      featureState = State::Idle;
      machine.nudging = false;
      machine.reelNudgeSteps = {};
      machine.reelsLocked = {};
      return;
    }
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (!MayNudge(reel) || !Chance(15)) continue;
      machine.nudging = true;
      machine.reelNudgeSteps[reel] = RandomSet::singleInRange(0, 1) == 0 ? -1 : 1;
    }
    if (!machine.nudging) return;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      machine.reelsLocked[reel] = machine.reelNudgeSteps[reel] == 0;
    }
    QueueRespins(1);
    featureState = State::Triggered;
  }

 private:
  bool MayNudge(int reel) const { return machine.SymbolAt(reel, 1).trigger == type(); }
};

// A line that lacks only its multiplier has the last reel spun once more.
class SecondChanceFeature : public BlazingFeature {
 public:
  using BlazingFeature::BlazingFeature;
  BlazingFeatureType type() const override { return BlazingFeatureType::SecondChance; }

  void Actuate() override {
    if (featureState == State::Triggered) {
      featureState = State::Idle;
      machine.reelsLocked = {};
    } else if (IsCued()) {
      featureState = State::Triggered;
      std::fill_n(machine.reelsLocked.begin(), machine.numberOfReels - 1, true);
      QueueRespins(1);
    }
  }
};

}  // namespace

Held<BlazingFeature> BlazingFeature::Make(BlazingFeatureType type,
                                          ZovozidAruzideSlotMachine& machine) {
  switch (type) {
    case BlazingFeatureType::Respin2x3x4x:
      return std::make_unique<Respin2x3x4xFeature>(machine);
    case BlazingFeatureType::LibertyFreespins:
      return std::make_unique<LibertyFreespinsFeature>(machine);
    case BlazingFeatureType::SimpleRespin:
      return std::make_unique<SimpleRespinFeature>(machine);
    case BlazingFeatureType::ChanceNudge:
      return std::make_unique<ChanceNudgeFeature>(machine);
    case BlazingFeatureType::SecondChance:
      return std::make_unique<SecondChanceFeature>(machine);
    case BlazingFeatureType::Rewind:
      return std::make_unique<RewindFeature>(machine);
    case BlazingFeatureType::None:
      break;
  }
  throw std::invalid_argument("a game of the factory names a feature that there isn't");
}
