// Plays machines without a screen and prints what they return. Started by ./sample.
#include <unistd.h>

#include <cstdio>
#include <exception>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Json.h"
#include "core/Text.h"
#include "game/engine/machine/MachineSampler.h"
#include "game/engine/machine/RulesName.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

constexpr std::string_view kUsage =
    "usage: sample MACHINE [--spins N] [--seed S] [--bet B] [--json]\n"
    "       sample all [...]      every machine in a table\n"
    "       sample --list         the machines\n"
    "MACHINE is a name or a number. The bet is that of one line.\n";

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
  for (MachineType type : SlotMachine::Types()) {
    const FactoryMode last =
        type == MachineType::ZovozidAruzide ? FactoryMode::RaruzivEzizi : FactoryMode{};
    for (int mode = 0; mode <= static_cast<int>(last); ++mode) {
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

// A line that is written over, on a terminal only.
SampleResult Play(const SampleOrder& order) {
  const bool terminal = isatty(STDERR_FILENO) != 0;
  if (!terminal) return SampleMachine(order);
  const SampleResult result = SampleMachine(order, [&](std::int64_t played) {
    const auto done = static_cast<int>(30 * played / std::max<std::int64_t>(order.spins, 1));
    Print(Str("\r", NameOf(order), " [", std::string(done, '='), std::string(30 - done, ' '), "] ",
              Whole(static_cast<double>(played)), " spins"),
          stderr);
    std::fflush(stderr);
  });
  Print("\r\033[K", stderr);
  return result;
}

Json ToJson(const SampleOrder& order, const SampleResult& result, double expected) {
  const SampleStats& s = result.stats;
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
      {"seconds", result.seconds},
      {"spins_per_second", static_cast<double>(order.spins) / result.seconds},
  });
  if (notes.Size() > 0) json.Set("notes", std::move(notes));
  return json;
}

std::string ToText(const SampleOrder& order, const SampleResult& result, double expected) {
  const SampleStats& s = result.stats;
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
  add("speed",
      Str(Whole(static_cast<double>(order.spins) / result.seconds), " spins a second, ",
          Whole(static_cast<double>(order.spins)), " in ", Fixed(result.seconds, 2), " s"));
  return text;
}

std::string ToRow(const SampleOrder& order, const SampleResult& result, double expected) {
  const SampleStats& s = result.stats;
  char row[200];
  std::snprintf(row, sizeof row, "%3d  %-22s %8.2f %% %6.2f %8.2f %% %8.2f %% %10.1f %10s\n",
                static_cast<int>(order.type), NameOf(order).c_str(), s.Return() * 100,
                s.ReturnError() * 100, expected * 100, s.HitRate() * 100, s.biggestWin,
                Whole(static_cast<double>(order.spins) / result.seconds).c_str());
  return row;
}

int Run(const std::vector<std::string>& args) {
  SampleOrder order;
  std::string machine;
  bool json = false;
  for (std::size_t i = 0; i < args.size(); ++i) {
    const std::string& arg = args[i];
    if (arg == "--list") {
      for (const SampleOrder& each : ForEveryMachine(order)) {
        Print(Str(static_cast<int>(each.type), "\t", NameOf(each), "\n"));
      }
      return 0;
    }
    if (arg == "--help" || arg == "-h") return Print(kUsage), 0;
    if (arg == "--json") {
      json = true;
      continue;
    }
    if (!arg.starts_with("--")) {
      if (!machine.empty()) return Print(kUsage, stderr), 2;
      machine = arg;
      continue;
    }
    const std::optional<Decimal> value =
        i + 1 < args.size() ? Decimal::Parse(args[++i]) : std::nullopt;
    if (!value || value->Sign() < 0 || (arg != "--seed" && value->IsZero())) {
      return Print(Str("sample: ", arg, " needs a number\n"), stderr), 2;
    }
    if (arg == "--spins") {
      order.spins = std::max<std::int64_t>(value->ToInt64(), 1);
    } else if (arg == "--seed") {
      order.seed = static_cast<std::uint64_t>(value->ToInt64());
    } else if (arg == "--bet") {
      order.bet = *value;
    } else {
      return Print(Str("sample: no option ", arg, "\n", kUsage), stderr), 2;
    }
  }

  std::vector<SampleOrder> orders = ForEveryMachine(order);
  const bool all = machine == "all";
  std::erase_if(orders, [&](const SampleOrder& each) { return !all && !IsCalled(each, machine); });
  if (orders.empty()) {
    return Print(machine.empty() ? std::string(kUsage)
                                 : Str("sample: no machine ", machine, "; see --list\n"),
                 stderr),
           2;
  }

  if (all && !json) {
    Print(
        "     machine                  return    +/-   expected   hit rate    biggest     "
        "spins/s\n");
  }
  Json list = Json::MakeList();
  for (const SampleOrder& each : orders) {
    const auto rules = SlotMachine::CreateMachine(each.type);
    rules->SetFactoryMode(each.mode);
    const double expected = rules->expectedRTP().ToDouble();
    const SampleResult result = Play(each);
    if (json) {
      list.Add(ToJson(each, result, expected));
    } else {
      Print(all ? ToRow(each, result, expected) : ToText(each, result, expected));
      std::fflush(stdout);
    }
  }
  if (json) Print((orders.size() > 1 ? list : list[0]).WritePretty() + "\n");
  return 0;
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
