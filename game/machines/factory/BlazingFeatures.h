#pragma once
// The bonus rules that a game of the factory plugs in. Each is a small state machine that the
// machine calls at fixed points of a spin, and works by its grid, locks, nudges and tokens alone.
#include <string>

#include "core/Held.h"
#include "game/machines/factory/BlazingRules.h"

class ZovozidAruzideSlotMachine;
enum class SpinType;

class BlazingFeature {
 public:
  static Held<BlazingFeature> Make(BlazingFeatureType type, ZovozidAruzideSlotMachine& machine);
  explicit BlazingFeature(ZovozidAruzideSlotMachine& m) : machine(m) {}
  BlazingFeature(const BlazingFeature&) = default;
  BlazingFeature& operator=(const BlazingFeature& other) {  // of the same machine
    featureState = other.featureState;
    return *this;
  }
  virtual ~BlazingFeature() = default;

  virtual BlazingFeatureType type() const = 0;
  std::string ToString() const { return EnumName(type()) + "Feature"; }
  virtual Decimal rtpContribMult() const { return 0; }

  // --- in every draw, of which a spin may have many
  virtual void Prep() {}
  virtual void Detect() {}  // the grid is drawn
  virtual void Tally() {}   // the lines are paid
  // The grid is one that may start it.
  virtual bool IsCued() const;

  // --- once a spin
  virtual void Actuate() {}  // the reels have stopped
  virtual void FinalizePayout() {}

  enum class State { Idle, Triggered, Running };
  State featureState = State::Idle;

 protected:
  bool Chance(int percent) const;  // always, where staff force it
  void QueueRespins(int count);
  // Its spins are played. Bonus spins that wait behind them are none of its own.
  bool HasRunOut(SpinType spins) const;

  ZovozidAruzideSlotMachine& machine;
};

// A trigger symbol turns into a multiplier, which stays for respins: the smaller, the more.
class Respin2x3x4xFeature : public BlazingFeature {
 public:
  using BlazingFeature::BlazingFeature;
  BlazingFeatureType type() const override { return BlazingFeatureType::Respin2x3x4x; }
  Decimal rtpContribMult() const override { return 1.87869_d; }
  void Prep() override;
  void Detect() override;
  bool IsCued() const override { return featureState == State::Triggered; }
  void Actuate() override;
  void FinalizePayout() override;

  int featureReel = 0, featureRow = 0;
  const BlazingSymbol* featureMult = nullptr;
};
