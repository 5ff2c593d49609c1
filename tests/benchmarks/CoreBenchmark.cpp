#include <benchmark/benchmark.h>

#include <vector>

#include "core/Decimal.h"
#include "core/Random.h"
#include "core/Text.h"

namespace {

// Amounts as the game has them: credits and bets without places, prices with two.
std::vector<Decimal> Amounts(int places, int seed = 1) {
  Random random(seed);
  std::vector<Decimal> amounts(1024);
  for (Decimal& amount : amounts) {
    amount = Decimal::FromParts(random.Bits() + 1ull, 0, random.Next(4) == 0, places);
  }
  return amounts;
}

void Sum(benchmark::State& state) {
  auto amounts = Amounts(static_cast<int>(state.range(0)));
  for (auto _ : state) {
    Decimal sum;
    for (const Decimal& amount : amounts) sum += amount;
    benchmark::DoNotOptimize(sum);
  }
  state.SetItemsProcessed(state.iterations() * 1024);
}
BENCHMARK(Sum)->Arg(0)->Arg(2);

// Calls use(a, b) for pairs of amounts with the scales of the arguments.
template <class Use>
void Pairs(benchmark::State& state, Use use) {
  auto left = Amounts(static_cast<int>(state.range(0)));
  auto right = Amounts(static_cast<int>(state.range(1)), 2);
  for (auto _ : state) {
    for (std::size_t i = 0; i < left.size(); ++i) benchmark::DoNotOptimize(use(left[i], right[i]));
  }
  state.SetItemsProcessed(state.iterations() * 1024);
}
void Add(benchmark::State& state) {
  Pairs(state, [](const Decimal& a, const Decimal& b) { return a + b; });
}
void Multiply(benchmark::State& state) {
  Pairs(state, [](const Decimal& a, const Decimal& b) { return a * b; });
}
void Compare(benchmark::State& state) {
  Pairs(state, [](const Decimal& a, const Decimal& b) { return a < b; });
}
void Equal(benchmark::State& state) {
  Pairs(state, [](const Decimal& a, const Decimal& b) { return a == b; });
}
void Divide(benchmark::State& state) {
  Pairs(state, [](const Decimal& a, const Decimal& b) { return a / b; });
}
BENCHMARK(Add)->Args({0, 0})->Args({2, 0})->Args({2, 28});
BENCHMARK(Multiply)->Args({0, 0})->Args({2, 2})->Args({2, 28});
BENCHMARK(Compare)->Args({0, 0})->Args({2, 0});
BENCHMARK(Equal)->Args({0, 0});
BENCHMARK(Divide)->Args({0, 0});

void DivideByTen(benchmark::State& state) {
  auto amounts = Amounts(0);
  for (auto _ : state) {
    for (const Decimal& amount : amounts) benchmark::DoNotOptimize(amount / 10);
  }
  state.SetItemsProcessed(state.iterations() * 1024);
}
BENCHMARK(DivideByTen);

void RoundHalves(benchmark::State& state) {
  auto amounts = Amounts(2);
  for (auto _ : state) {
    for (const Decimal& amount : amounts) benchmark::DoNotOptimize(amount.Round());
  }
  state.SetItemsProcessed(state.iterations() * 1024);
}
BENCHMARK(RoundHalves);

void FromFloat(benchmark::State& state) {
  float value = 0.05f;
  for (auto _ : state) {
    benchmark::DoNotOptimize(value);
    benchmark::DoNotOptimize(Decimal(value));
  }
}
BENCHMARK(FromFloat);

void WriteGrouped(benchmark::State& state) {
  Decimal value = 1234567890;
  for (auto _ : state) benchmark::DoNotOptimize(FormatNumber(value, "#,##0"));
}
BENCHMARK(WriteGrouped);

void ReadAmount(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Decimal::Parse("1234567.50"));
}
BENCHMARK(ReadAmount);

void DrawSymbol(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Random::Rules().Next(37));
}
BENCHMARK(DrawSymbol);

}  // namespace
