#include "game/engine/machine/SampleStats.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

void SampleStats::Part::Add(const Part& other) {
  spins += other.spins;
  hits += other.hits;
  priTrigs += other.priTrigs;
  secTrigs += other.secTrigs;
  win += other.win;
  secWin += other.secWin;
}

void SampleStats::Reset() { *this = SampleStats(); }

void SampleStats::Add(const SampleStats& other) {
  spend += other.spend;
  mg.Add(other.mg);
  mgRespins.Add(other.mgRespins);
  fg.Add(other.fg);
  fgRespins.Add(other.fgRespins);
  for (const Note& note : other.notes) Count(note.name, note.win, note.times);
  rounds += other.rounds;
  for (int i = 0; i < kBuckets; ++i) buckets[i] += other.buckets[i];
  biggestWin = std::max(biggestWin, other.biggestWin);
  squares += other.squares;
  std::ranges::transform(symbols, other.symbols, symbols.begin(), std::plus<>());
  fullLines += other.fullLines;
}

void SampleStats::Count(std::string_view name, const Decimal& win, std::int64_t times) {
  auto note = std::ranges::lower_bound(notes, name, std::less<>(), &Note::name);
  if (note == notes.end() || note->name != name) note = notes.insert(note, {std::string(name)});
  note->times += times;
  note->win += win;
}

void SampleStats::LogRound(const Decimal& price, const Decimal& win, bool ends) {
  if (!price.IsZero()) {
    ++rounds;
    roundSpend = price;
  }
  roundWin += win;
  if (!ends || roundWin.Sign() <= 0 || roundSpend.Sign() <= 0) return;
  const double bets = roundWin.ToDouble() / roundSpend.ToDouble();
  biggestWin = std::max(biggestWin, bets);
  squares += bets * bets;
  ++buckets[bets >= 20 ? kBuckets - 1 : static_cast<int>(bets * 2)];
  roundWin = 0;
}

Decimal SampleStats::TotalWin() const {
  Decimal total;
  for (const Part* part : {&mg, &mgRespins, &fg, &fgRespins}) total += part->win + part->secWin;
  return total;
}

double SampleStats::Return() const {
  return spend.IsZero() ? 0 : TotalWin().ToDouble() / spend.ToDouble();
}

double SampleStats::ReturnError() const {
  if (rounds < 2) return 0;
  const double count = static_cast<double>(rounds);
  const double mean = Return();
  return std::sqrt(std::max(squares / count - mean * mean, 0.0) / count);
}

double SampleStats::HitRate() const {
  const std::int64_t won = std::accumulate(buckets.begin(), buckets.end(), std::int64_t{0});
  return rounds == 0 ? 0 : static_cast<double>(won) / static_cast<double>(rounds);
}
