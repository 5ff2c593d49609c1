// Plays machines without a screen and prints what they return. Started by ./sample.
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <exception>
#include <fstream>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Json.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineSampler.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

constexpr std::string_view kUsage =
    "usage: sample MACHINE [--spins N] [--seed S] [--bet B] [--choice C] [--json]\n"
    "       sample --all [--spins N] [--seed S]    what every machine returns\n"
    "       sample MACHINE|--all --returns         writes down what the tests hold them to\n"
    "       sample --list                          the machines\n"
    "MACHINE is a title, a type or a number. The bet is that of one line. A player's choices,\n"
    "such as to buy better spins, are taken in turn; C keeps to one of them, counted from 0.\n";

constexpr int kBetForAll = 20000000;  // wins the pools of every machine

void Print(std::string_view text, std::FILE* out = stdout) {
  std::fwrite(text.data(), 1, text.size(), out);
}

std::string Fixed(double value, int places) {
  char text[40];
  std::snprintf(text, sizeof text, "%.*f", places, value);
  return text;
}

std::string Percent(double share) { return Fixed(share * 100, 2) + " %"; }

std::string Whole(double value) { return FormatNumber(Decimal(value).Round(), "#,##0"); }

std::string Every(std::int64_t spins, std::int64_t times) {
  if (times == 0) return "never";
  return Str("every ", Fixed(static_cast<double>(spins) / static_cast<double>(times), 1), " spins");
}

double Share(const Decimal& win, const SampleStats& stats) {
  return stats.spend.IsZero() ? 0 : win.ToDouble() / stats.spend.ToDouble();
}

std::string NameOf(const SampleOrder& order) { return RulesName(order.type, order.mode); }

// The same order for every machine; each game of the factory is one.
std::vector<SampleOrder> ForEveryMachine(SampleOrder order) {
  std::vector<SampleOrder> orders;
  for (MachineType type : MachineTypes()) {
    const std::size_t modes = HasModes(type) ? NamesOf(FactoryMode{}).Members().size() : 1;
    for (std::size_t mode = 0; mode < modes; ++mode) {
      order.type = type;
      order.mode = static_cast<FactoryMode>(mode);
      orders.push_back(order);
    }
  }
  return orders;
}

bool IsCalled(const SampleOrder& order, std::string_view name) {
  return EqualsIgnoreCase(NameOf(order), name) || EqualsIgnoreCase(EnumName(order.type), name) ||
         Str(static_cast<int>(order.type)) == name;
}

std::unique_ptr<SlotMachine> MachineOf(const SampleOrder& order) {
  auto machine = SlotMachine::CreateMachine(order.type);
  machine->SetFactoryMode(order.mode);
  return machine;
}

// What the machine leaves to the player; none at most.
const Json& ChoicesAt(const SampleOrder& order) {
  return MachineData::Load(NameOf(order))->tables["choices"];
}

// Shows how far it is in a line that is written over, on a terminal only.
std::vector<SampleStats> Sample(const std::string& what, const std::vector<SampleOrder>& orders) {
  if (isatty(STDERR_FILENO) == 0) return SampleMachines(orders);
  std::int64_t spins = 0;
  for (const SampleOrder& order : orders) spins += order.spins;
  std::vector<SampleStats> results = SampleMachines(orders, [&](std::int64_t played) {
    const auto done = static_cast<int>(30 * played / spins);
    Print(Str("\r", what, " [", std::string(done, '='), std::string(30 - done, ' '), "] ",
              Whole(static_cast<double>(played)), " spins"),
          stderr);
    std::fflush(stderr);
  });
  Print("\r\033[K", stderr);
  return results;
}

Json ToJson(const SampleOrder& order, const SampleStats& s, double seconds, double expected) {
  const auto perSpin = [&](std::int64_t times) {
    return static_cast<double>(times) / static_cast<double>(std::max<std::int64_t>(s.mg.spins, 1));
  };
  Json notes = Json::MakeMap();
  for (const SampleStats::Note& note : s.notes) {
    notes.Set(note.name,
              Json::MakeMap({{"rate", perSpin(note.times)}, {"return", Share(note.win, s)}}));
  }
  Json json = Json::MakeMap({
      {"machine", NameOf(order)},
      {"number", static_cast<int>(order.type)},
      {"return", s.Return()},
      {"return_error", s.ReturnError()},
      {"expected_return", expected},
      {"hit_rate", s.HitRate()},
      {"free_spin_rate", perSpin(s.mg.priTrigs + s.mgRespins.priTrigs)},
      {"free_spin_return", Share(s.fg.win + s.fg.secWin, s)},
      {"feature_rate", perSpin(s.mg.secTrigs)},
      {"feature_return", Share(s.mg.secWin, s)},
      {"biggest_win", s.biggestWin},
      {"spins", static_cast<long long>(order.spins)},
      {"seconds", seconds},
      {"spins_per_second", static_cast<double>(order.spins) / seconds},
  });
  if (notes.Size() > 0) json.Set("notes", std::move(notes));
  return json;
}

std::string ToText(const SampleOrder& order, const SampleStats& s, double seconds,
                   double expected) {
  std::string text = Str(NameOf(order), " (", static_cast<int>(order.type), ")\n");
  auto add = [&](std::string_view label, std::string_view value) {
    const std::size_t blanks = label.size() < 22 ? 22 - label.size() : 1;
    text += Str("  ", label, std::string(blanks, ' '), value, "\n");
  };
  auto addPart = [&](std::string_view label, std::int64_t times, const Decimal& win) {
    add(label, win.IsZero() ? Every(s.mg.spins, times)
                            : Str(Every(s.mg.spins, times), ", ", Percent(Share(win, s))));
  };
  add("return", Str(Percent(s.Return()), " +/- ", Fixed(s.ReturnError() * 100, 2), ", expected ",
                    Percent(expected)));
  add("hit rate", Percent(s.HitRate()));
  addPart("free spins", s.mg.priTrigs + s.mgRespins.priTrigs, s.fg.win + s.fg.secWin);
  addPart("feature", s.mg.secTrigs, s.mg.secWin);
  if (s.mgRespins.spins > 0) {
    addPart("respins", s.mgRespins.spins, s.mgRespins.win + s.mgRespins.secWin);
  }
  for (const SampleStats::Note& note : s.notes) addPart(note.name, note.times, note.win);
  add("biggest win", Str(Whole(s.biggestWin), " bets"));
  add("speed", Str(Whole(static_cast<double>(order.spins) / seconds), " spins a second, ",
                   Whole(static_cast<double>(order.spins)), " in ", Fixed(seconds, 2), " s"));
  return text;
}

// What comes back to a player who keeps to one of his choices.
struct Row {
  std::string name, title, choice;
  double measured, error, stated;

  Row(const SampleOrder& order, const SampleStats& stats)
      : name(NameOf(order)),
        title(MachineTitle(name)),
        measured(stats.Return()),
        error(stats.ReturnError()) {
    const auto rules = MachineOf(order);
    stated = rules->expectedRTP().ToDouble();
    if (order.choice >= 0) choice = ChoicesAt(order)[order.choice].AsText();
  }

  std::string Text() const {
    char text[200];
    std::snprintf(text, sizeof text, "%-26s %-20s %7.2f %% %6.2f %8.2f %% %+8.2f   %s\n",
                  title.c_str(), name.c_str(), measured * 100, error * 100, stated * 100,
                  (measured - stated) * 100, choice.c_str());
    return text;
  }
};

// Each machine by its best choice, the highest return first. Fails if one gives more than it takes.
int ShowAll(const SampleOrder& wish) {
  std::vector<SampleOrder> orders;
  for (SampleOrder order : ForEveryMachine(wish)) {
    order.bet = kBetForAll;
    const int choices = static_cast<int>(ChoicesAt(order).Size());
    order.spins = std::max<std::int64_t>(order.spins / std::max(choices, 1), 1);
    order.choice = choices > 0 ? 0 : -1;
    do orders.push_back(order);
    while (++order.choice < choices);
  }
  const std::vector<SampleStats> results = Sample("all machines", orders);
  std::vector<Row> rows;
  for (std::size_t i = 0; i < orders.size(); ++i) {
    const Row row(orders[i], results[i]);
    if (rows.empty() || rows.back().name != row.name) {
      rows.push_back(row);
    } else if (row.measured > rows.back().measured) {
      rows.back() = row;
    }
  }
  std::ranges::stable_sort(rows, std::greater<>(), &Row::measured);
  Print("title                      type                  measured    +/-     stated  differs\n");
  for (const Row& row : rows) Print(row.Text());
  const auto generous =
      std::ranges::count_if(rows, [](const Row& row) { return row.measured > 1; });
  if (generous == 0) return 0;
  return Print(Str("sample: ", generous, " return more than was paid\n"), stderr), 1;
}

int WriteReturns(std::vector<SampleOrder> orders) {
  for (SampleOrder& order : orders) {
    order = {.type = order.type, .mode = order.mode, .spins = kSpinsOfReturns};
  }
  const std::vector<SampleStats> results = Sample("returns", orders);
  for (std::size_t i = 0; i < orders.size(); ++i) {
    const std::string name = NameOf(orders[i]), returns = ReturnsOf(results[i]);
    Print(Str(name, ": ", returns, "\n"));
    std::ofstream(ReturnsFile(name)) << returns << "\n";
  }
  return 0;
}

int ShowOne(const SampleOrder& order, bool asJson) {
  const auto start = std::chrono::steady_clock::now();
  const SampleStats stats = Sample(NameOf(order), {order}).front();
  const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
  const double stated = MachineOf(order)->expectedRTP().ToDouble();
  Print(asJson ? ToJson(order, stats, time.count(), stated).WritePretty() + "\n"
               : ToText(order, stats, time.count(), stated));
  return 0;
}

int Run(const std::vector<std::string>& args) {
  SampleOrder order;
  std::string machine;
  bool all = false, json = false, returns = false;
  for (std::size_t i = 0; i < args.size(); ++i) {
    const std::string& arg = args[i];
    if (arg == "--list") {
      for (const SampleOrder& each : ForEveryMachine(order)) {
        const std::string name = NameOf(each);
        Print(Str(static_cast<int>(each.type), "\t", name, "\t", MachineTitle(name), "\n"));
      }
      return 0;
    }
    if (arg == "--help" || arg == "-h") return Print(kUsage), 0;
    if (arg == "--all" || arg == "--json" || arg == "--returns") {
      (arg == "--all" ? all : arg == "--json" ? json : returns) = true;
      continue;
    }
    if (!arg.starts_with("--")) {
      if (!machine.empty()) return Print(kUsage, stderr), 2;
      machine = MachineCalled(arg);
      continue;
    }
    const std::optional<Decimal> value =
        i + 1 < args.size() ? Decimal::Parse(args[++i]) : std::nullopt;
    const bool mayBeZero = arg == "--seed" || arg == "--choice";
    if (!value || value->Sign() < 0 || (!mayBeZero && value->IsZero())) {
      return Print(Str("sample: ", arg, " needs a number\n"), stderr), 2;
    }
    if (arg == "--spins") {
      order.spins = std::max<std::int64_t>(value->ToInt64(), 1);
    } else if (arg == "--seed") {
      order.seed = static_cast<std::uint64_t>(value->ToInt64());
    } else if (arg == "--bet") {
      order.bet = *value;
    } else if (arg == "--choice") {
      order.choice = value->ToInt();
    } else {
      return Print(Str("sample: no option ", arg, "\n", kUsage), stderr), 2;
    }
  }
  if (all == !machine.empty()) return Print(kUsage, stderr), 2;
  if (all) return returns ? WriteReturns(ForEveryMachine(order)) : ShowAll(order);

  for (const SampleOrder& each : ForEveryMachine(order)) {
    if (!IsCalled(each, machine)) continue;
    if (returns) return WriteReturns({each});
    const int choices = static_cast<int>(ChoicesAt(each).Size());
    if (order.choice < choices || order.choice < 0) return ShowOne(each, json);
    return Print(Str("sample: ", machine, " has ", choices, " choices\n"), stderr), 2;
  }
  return Print(Str("sample: no machine ", machine, "; see --list\n"), stderr), 2;
}

}  // namespace

int main(int argc, char** argv) {
  try {
    return Run({argv + 1, argv + argc});
  } catch (const std::exception& error) {
    Print(Str("sample: ", error.what(), "\n"), stderr);
    return 1;
  }
}
