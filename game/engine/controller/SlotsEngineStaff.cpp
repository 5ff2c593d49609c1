// What the staff do with the engine: they force draws, and play a machine for nothing to learn what
// it gives back.
#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Economy.h"
#include "runtime/app/Loop.h"

void SlotsEngine::SetDebugOverrides() {
  struct Switch {
    bool on;
    void (*act)(SlotMachine&);
  };
  bool acted = false;
  for (const Switch& one : std::initializer_list<Switch>{
           {debug.debugForceMinigame, [](SlotMachine& m) { m.AddMinigameScatter(); }},
           {debug.debugForceFreespin, [](SlotMachine& m) { m.AddFreespinScatter(); }},
           {debug.debugForceFeature3, [](SlotMachine& m) { m.AddFeature3(); }},
           {debug.debugForceFeature4, [](SlotMachine& m) { m.AddFeature4(); }},
           {debug.debugForceFeature5, [](SlotMachine& m) { m.AddFeature5(); }},
           {debug.debugForceScatter, [](SlotMachine& m) { m.AddScatter(); }}}) {
    if (one.on) one.act(*machine_);
    acted |= one.on;
  }
  if (debug.debugForceWildCount > 0) machine_->SetWildCount(debug.debugForceWildCount);
  if (debug.debugShowAllSymbols) ShowAllSymbols();
  if (acted || debug.debugForceWildCount > 0 || debug.debugShowAllSymbols) {
    machine_->RetallyAfterMod();
  }
}

// Every symbol once, row by row; the second and the first fill what is left.
void SlotsEngine::ShowAllSymbols() {
  std::vector<Symbol> symbols = machine_->allSymbols;
  if (Economy::rubySymbolsPerSpinPercent == 0) std::erase(symbols, SlotMachine::SYMBOL_XP);
  std::sort(symbols.begin(), symbols.end(),
            [](Symbol a, Symbol b) { return a.ToText() < b.ToText(); });
  if (symbols.size() < 2) return;
  for (int row = 0, n = 0; row < machine_->numberOfRows; ++row) {
    for (int reel = 0; reel < machine_->numberOfReels; ++reel, ++n) {
      bool listed = n < static_cast<int>(symbols.size());
      machine_->SetSymbol(reel, row, symbols[listed ? n : n % 2 == 0]);
    }
  }
}

// A spin of the player's is neither disturbed nor paid what a sample wins.
static bool BeginSampling(SlotsEngine& engine) {
  SlotMachine& machine = *engine.rules();
  auto isWon = [](const SpinToken& token) {
    return token.spinType == SpinType::FREESPIN || token.spinType == SpinType::RESPIN;
  };
  if (machine.sampling || Has(engine.state(), ~SlotsEngineState::OVERLAY) ||
      std::ranges::any_of(machine.tokens, isWon)) {
    return false;
  }
  engine.cancelSampler = false;
  engine.samplerProgress = 0;
  machine.sampling = true;
  machine.ResetSampling();
  engine.SetState(SlotsEngineState::SPINNING);
  return true;
}

// Until all are played, the run is cancelled, or another machine is set; then `report` is left out.
static Routine PlaySamples(SlotsEngine& engine, std::int64_t count,
                           std::function<void(std::int64_t played)> onSpin,
                           std::function<void()> onUpdate, std::function<void()> report) {
  const Loop::FullPace pace;  // a night's run goes on while the window is minimised
  const std::int64_t spinsAFrame = std::max<std::int64_t>(count / 10000, 100);
  const MachineFront* sampled = engine.machine();
  auto isCurrent = [&engine, sampled] { return engine.machine() == sampled; };
  const std::vector<SpinToken> waiting = std::exchange(engine.machine()->tokens, {});
  for (std::int64_t played = 1; played <= count && !engine.cancelSampler && isCurrent(); ++played) {
    engine.rules()->SampleRound(SlotsEngine::betLevelSelection);
    if (onSpin) onSpin(played);
    if ((count - played) % spinsAFrame != 0) continue;
    engine.samplerProgress = static_cast<float>(played) / static_cast<float>(count);
    if (onUpdate) onUpdate();
    co_await NextFrame();
  }

  SlotMachine& machine = *engine.rules();
  for (const SpinToken& token : waiting) {
    if (isCurrent() || token.spinType == SpinType::BONUS) machine.tokens.push_back(token);
  }
  if (!isCurrent()) co_return;
  report();
  machine.sampling = machine.sampleWithFTUX = machine.sampleWithNegRNG = false;
  engine.ClearState(SlotsEngineState::SPINNING);
}

void SlotsEngine::SampleSpins(int count, bool sampleFTUX, bool sampleNegRNG,
                              std::function<void()> onUpdate, std::function<void()> onComplete) {
  if (!BeginSampling(*this)) return;
  machine_->OpenSamplingFile();
  machine_->sampleWithFTUX = sampleFTUX;
  machine_->sampleWithNegRNG = sampleNegRNG;
  Start(Sample(count, std::move(onUpdate), std::move(onComplete)));
}

Routine SlotsEngine::Sample(int count, std::function<void()> onUpdate,
                            std::function<void()> onComplete) {
  std::function<void()> report = [this] { machine_->PrintSampling(); };
  co_await PlaySamples(*this, count, nullptr, onUpdate, report);
  if (onComplete) onComplete();
}

void SlotsEngine::SampleVolatility(int spinCount, int numSamples) {
  if (!BeginSampling(*this)) return;
  auto returns = std::make_shared<std::vector<std::string>>();
  auto onSpin = [this, returns, spinCount](std::int64_t played) {
    if (played % spinCount != 0) return;
    returns->push_back(Decimal(machine_->sample.Return() * 100).Round(1).ToText());
    machine_->ResetSampling();
  };
  auto report = [this, returns, spinCount] {
    Log::Warning(Str("+#+#+#  Sampled ", returns->size(), " sets of ", spinCount, " Spins in ",
                     EnumName(machine_->type), " #+#+#+\n[", Join(*returns, ","), "]"));
  };
  Start(PlaySamples(*this, std::int64_t{spinCount} * numSamples, onSpin, nullptr, report));
}
