#include "game/engine/machine/MachineData.h"

#include <algorithm>
#include <initializer_list>
#include <map>
#include <mutex>

#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "runtime/Resources.h"

namespace {

Json ReadFile(const std::string& path) {
  const std::optional<std::string> text = Resources::ReadText(path);
  if (!text) throw std::runtime_error(Str("can't read ", path));
  std::string error;
  Json json = Json::Parse(*text, &error);
  if (json.IsNone()) throw std::runtime_error(Str(path, ": ", error));
  return json;
}

class Reader {
 public:
  Reader(const Json& file, std::string_view name) : file_(file) { data_.name = name; }

  MachineData Read() {
    CheckKeys(file_, "machine",
              {"reels",
               "rows",
               "ways",
               "lines",
               "alwaysShowAllWins",
               "strips",
               "pays",
               "paysFrom",
               "families",
               "wilds",
               "leadingWilds",
               "freeSpins",
               "miniGame",
               "features",
               "hitRate",
               "return",
               "bigWins",
               "betMultiplier",
               "scatterMultiplier",
               "jackpot",
               "anticipation",
               "paytable",
               "focusPages",
               "linePages",
               "weights",
               "tables",
               "lobby"});
    data_.reels = file_["reels"].AsInt();
    data_.rows = file_["rows"].AsInt();
    Check(data_.reels >= 1 && data_.reels <= kMaxReels, "reels are 1 to ", kMaxReels);
    Check(data_.rows >= 1 && data_.rows <= kMaxRows, "rows are 1 to ", kMaxRows);
    data_.ways = file_["ways"].AsBool();
    data_.alwaysShowAllWins = file_["alwaysShowAllWins"].AsBool();
    ReadLines();
    ReadStrips();
    ReadSymbols();
    ReadFeatures();
    ReadPrices();
    ReadPages();
    data_.weights = file_["weights"];
    data_.tables = file_["tables"];
    return std::move(data_);
  }

 private:
  template <class... Pieces>
  void Check(bool good, const Pieces&... pieces) const {
    if (!good) throw std::runtime_error(Str("machine ", data_.name, ": ", pieces...));
  }

  // A misspelled key would be a silent default.
  void CheckKeys(const Json& map, std::string_view what,
                 std::initializer_list<std::string_view> known) const {
    for (const auto& [key, value] : map.Entries()) {
      Check(std::ranges::find(known, key) != known.end(), "unknown key ", key, " in ", what);
    }
  }

  Symbol ReadSymbol(std::string_view code, std::string_view where) const {
    const Symbol symbol = Symbol::Parse(code);
    Check(static_cast<bool>(symbol), "bad symbol \"", code, "\" in ", where);
    return symbol;
  }

  void ReadLines() {
    const Json* lines = &file_["lines"];
    Json table;
    std::size_t count = lines->Size();
    if (lines->IsMap()) {
      table = ReadFile("reels/lines.json")[(*lines)["table"].AsText()];
      count = static_cast<std::size_t>((*lines)["count"].AsInt());
      Check(count <= table.Size(), "only ", table.Size(), " lines in that table");
      lines = &table;
    }
    for (std::size_t i = 0; i < count; ++i) {
      const std::string rows = (*lines)[i].AsText();
      Check(rows.size() == static_cast<std::size_t>(data_.reels), "line ", rows, " has ",
            rows.size(), " reels");
      Line line{};
      for (std::size_t reel = 0; reel < rows.size(); ++reel) {
        line[reel] = static_cast<std::int8_t>(rows[reel] - '0');
        Check(line[reel] >= 0 && line[reel] < data_.rows, "line ", rows, " leaves the window");
      }
      data_.lines.push_back(line);
    }
    // A ways machine has room for a win from each row of its first reel.
    for (int row = static_cast<int>(count); data_.ways && row < data_.rows; ++row) {
      Line line{};
      line.fill(static_cast<std::int8_t>(row));
      data_.lines.push_back(line);
    }
  }

  void ReadStrips() {
    for (const Json& set : file_["strips"].Items()) {
      Check(set.Size() == static_cast<std::size_t>(data_.reels), "a set of strips has ", set.Size(),
            " strips for ", data_.reels, " reels");
      for (const Json& text : set.Items()) {
        Strip strip;
        const std::string codes = text.AsText();
        for (std::string_view code : Split(codes, ' ')) strip.push_back(ReadSymbol(code, "strips"));
        data_.strips.push_back(std::move(strip));
      }
    }
  }

  void ReadSymbols() {
    if (file_.Has("paysFrom")) data_.pays.firstCount = file_["paysFrom"].AsInt();
    Check(data_.pays.firstCount == 1 || data_.pays.firstCount == 2, "paysFrom is 1 or 2");
    for (const auto& [key, pays] : file_["pays"].Entries()) {
      std::vector<int> row;
      for (const Json& pay : pays.Items()) row.push_back(pay.AsInt());
      Check(!row.empty(), "no pays for ", key);
      data_.pays.Set(key, std::move(row));
    }
    for (const auto& [symbol, family] : file_["families"].Entries()) {
      data_.families.emplace_back(ReadSymbol(symbol, "families"),
                                  ReadSymbol(family.AsText(), "families"));
    }
    if (file_.Has("wilds")) data_.wilds.clear();
    for (const Json& wild : file_["wilds"].Items()) {
      data_.wilds.push_back(ReadSymbol(wild.AsText(), "wilds"));
    }
    data_.leadingWilds = file_["leadingWilds"].AsInt();

    // "pays": {} says that its own rules know what pays.
    if (file_.Has("pays") && data_.pays.Entries().empty()) return;
    for (const Strip& strip : data_.strips) {
      for (Symbol symbol : strip) {
        if (!symbol.IsNumber() && std::ranges::find(data_.wilds, symbol) == data_.wilds.end()) {
          continue;
        }
        const PayTable::Entry* entry = data_.pays.Find(symbol.ToText());
        Check(entry != nullptr, symbol, " stands on a strip and has no pays");
        Check(data_.lines.empty() || static_cast<int>(entry->pays.size()) >= data_.reels - 1,
              "too few pays for ", symbol);
      }
    }
  }

  MachineData::Feature ReadFeature(const Json& json) {
    MachineData::Feature feature;
    feature.symbolsToTrigger = json["symbols"].AsInt();
    feature.hitrate = json["every"].AsDecimal();
    feature.rtp = json["return"].AsDecimal();
    feature.info = json["info"].AsText();
    for (const Json& reel : json["reels"].Items()) {
      feature.reels.push_back(reel.AsInt());
      Check(reel.AsInt() >= 0 && reel.AsInt() < data_.reels, "no reel ", reel.AsInt());
    }
    return feature;
  }

  void ReadFeatures() {
    const Json& freeSpins = file_["freeSpins"];
    CheckKeys(freeSpins, "freeSpins",
              {"symbols", "every", "return", "info", "reels", "strips", "spins", "nearMisses"});
    data_.freeSpins = ReadFeature(freeSpins);
    data_.freeSpinStrips = freeSpins["strips"].AsInt();
    Check(data_.strips.empty() ||
              data_.freeSpinStrips * data_.reels < static_cast<int>(data_.strips.size()),
          "no set of strips for free spins");
    if (freeSpins["spins"].Size() > 0) data_.freeSpinAwards.clear();
    for (const Json& spins : freeSpins["spins"].Items()) {
      data_.freeSpinAwards.push_back(spins.AsInt());
    }
    data_.freeSpinNearMisses = freeSpins["nearMisses"].AsBool();

    const Json& miniGame = file_["miniGame"];
    CheckKeys(miniGame, "miniGame", {"symbols", "every", "return", "info", "reels", "prize"});
    data_.miniGame = ReadFeature(miniGame);
    data_.miniGamePrize = miniGame["prize"].AsBool();

    data_.feature3 = file_["features"][0].AsText();
    data_.feature4 = file_["features"][1].AsText();
    data_.feature5 = file_["features"][2].AsText();

    for (const auto& [reel, pairs] : file_["anticipation"].Entries()) {
      MachineData::Anticipation anticipation;
      anticipation.reel = ParseInt(reel).value_or(-1);
      Check(anticipation.reel >= 0 && anticipation.reel < data_.reels, "no reel ", reel);
      Check(pairs.Size() % 2 == 0 && pairs.Size() <= 6, "anticipation takes up to three pairs");
      for (int i = 0; i < static_cast<int>(pairs.Size()) / 2; ++i) {
        anticipation.threshold[i] = pairs[2 * i].AsDecimal();
        anticipation.time[i] = pairs[2 * i + 1].AsFloat();
      }
      data_.anticipation.push_back(anticipation);
    }
  }

  void ReadPrices() {
    data_.hitrate = file_["hitRate"].AsDecimal();
    data_.expectedReturn = file_["return"].AsDecimal(data_.expectedReturn);
    for (int i = 0; i < 3; ++i) {
      data_.bigWins[i] = file_["bigWins"][i].AsDecimal(data_.bigWins[i]);
    }
    if (file_.Has("betMultiplier")) data_.betMultiplier = file_["betMultiplier"].AsDecimal();
    if (file_.Has("scatterMultiplier")) {
      data_.scatterMultiplier = file_["scatterMultiplier"].AsDecimal();
    }
    data_.jackpot = file_["jackpot"].AsBool(true);
  }

  void ReadPages() {
    for (const Json& symbol : file_["paytable"].Items()) data_.paytable.push_back(symbol.AsText());
    if (data_.paytable.empty()) {
      data_.paytable = {"10", "09", "08", "07", "06", "05", "04", "03", "02"};
    }
    if (file_.Has("focusPages")) {
      for (const Json& page : file_["focusPages"].Items())
        data_.focusPages.push_back(ReadPage(page));
    } else {
      data_.focusPages = {ReadPage("js"), ReadPage("wi")};
    }
    for (const Json& page : file_["linePages"].Items()) {
      CheckKeys(page, "linePages", {"title", "detail", "first", "count", "ways"});
      data_.linePages.push_back({page["first"].AsInt(), page["count"].AsInt(), page["ways"].AsInt(),
                                 page["detail"].AsText(), page["title"].AsText()});
    }
  }

  MachineData::FocusPage ReadPage(const Json& page) const {
    auto text = [](const Json& pair) {
      return MachineData::Text{pair[0].AsText(), pair[1].AsText()};
    };
    if (page.IsMap()) {
      CheckKeys(page, "focusPages", {"symbol", "text", "title"});
      return {page["symbol"].AsText(), text(page["text"]), text(page["title"])};
    }
    const std::string symbol = page.AsText();
    if (symbol == "js") {
      return {symbol, {"reel_symbol_jp_info_v2"}, {"jackpot"}};
    }
    Check(symbol == "wi", "no text for the page of ", symbol);
    return {symbol, {"wild_symbol_definition_except_jackpot"}, {"WILD"}};
  }

  const Json& file_;
  MachineData data_;
};

}  // namespace

std::shared_ptr<const MachineData> MachineData::Read(const Json& file, std::string_view name) {
  return std::make_shared<MachineData>(Reader(file, name).Read());
}

std::shared_ptr<const MachineData> MachineData::Load(std::string_view name) {
  static std::mutex mutex;  // the sampler makes machines on all cores
  static std::map<std::string, std::shared_ptr<const MachineData>, std::less<>> loaded;
  std::lock_guard lock(mutex);
  auto found = loaded.find(name);
  if (found == loaded.end()) {
    found = loaded.emplace(name, Read(ReadFile(MachineFolder(name) + "/rules.json"), name)).first;
  }
  return found->second;
}

RandomSet MachineData::Weights(std::string_view set, bool putBack) const {
  const Json& items = weights[set];
  if (items.IsNone()) throw std::runtime_error(Str("machine ", name, ": no weights ", set));
  RandomSet result(putBack);
  for (const auto& [item, weight] : items.Entries()) {
    result.add(ParseInt(item).value_or(0), weight.AsInt());
  }
  int index = 0;
  for (const Json& weight : items.Items()) result.add(index++, weight.AsInt());
  return result;
}

const Json& MachineData::Table(std::string_view table) const {
  const Json& found = tables[table];
  if (found.IsNone()) throw std::runtime_error(Str("machine ", name, ": no table ", table));
  return found;
}
