#pragma once
// What a machine is made of, apart from its rules: read from machines/TITLE/rules.json,
// checked, and kept for the life of the process. The file:
//
//   reels, rows        the size of the window
//   ways               true: pays by ways, else by lines
//   lines              rows on each reel, "11111"; or {"table": "5x3", "count": 25}, the first
//                      lines of a table in lines.json
//   alwaysShowAllWins  the view shows its wins together and never one by one
//   strips             sets of strips, one strip a reel, codes parted by blanks; set 0 is played
//   pays               key: [bets of a line for 2, 3, ... of a kind]
//   paysFrom           1 where the first pay is for a single symbol
//   families           symbol: family; symbols of one family make a line together
//   wilds              "wi" unless given
//   leadingWilds       from how many on they pay as wilds where that is more; never unless given
//   freeSpins          symbols: how many "bo" start them; strips: their set; spins: won by the
//                      fewest symbols, one more, ...; reels: where "bo" is planted; nearMisses;
//                      every, return: how often they come and what they give; info
//   miniGame           symbols, reels, every, return, info, the same for "mg"; prize: true pays an
//                      average mini-game at once, for a machine whose game isn't played
//   features           infos of a third, fourth and fifth feature that staff can force
//   hitRate, return    the share of spins that win, and of bets that comes back
//   bigWins            from which multiples of the bet a win is big, bigger, biggest
//   betMultiplier, scatterMultiplier   unless they follow the lines played
//   jackpot            false: no progressive jackpot symbols
//   anticipation       reel: [reachable pay in bets, spin time, ... up to three pairs]
//   paytable           order of the symbols on the paytable
//   focusPages         what its pages are about: "js" and "wi" know their texts, others give
//                      {"symbol", "text": [key, default], "title": [key, default]}; {0} is the
//                      number of reels. These two unless given
//   linePages          [{"title", "detail", "first", "count"}, or {"ways": 243}]; all lines unless
//                      given
//   weights            name: {item: weight}, or [weight of 0, weight of 1, ...]
//   tables             anything else that the machine's own rules read
//   lobby              left to the catalogue of machines
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "core/Json.h"
#include "game/engine/machine/Grid.h"
#include "game/engine/machine/PayTable.h"
#include "game/engine/machine/RandomSet.h"

struct MachineData {
  struct Feature {
    int symbolsToTrigger = 0;
    Decimal hitrate;  // spins between two triggers
    Decimal rtp;      // its share of the return
    std::string info;
    std::vector<int> reels;  // none: anywhere
  };
  struct Text {
    std::string key, fallback;
  };
  struct FocusPage {
    std::string symbol;
    Text text, title;
  };
  struct LinePage {
    int startLine = 0;
    int maxLineCount = 0;
    int ways = 0;  // above 0: the page of a ways machine
    std::string detail, title;
  };

  // Throws std::runtime_error, which names the file and what is wrong in it.
  static std::shared_ptr<const MachineData> Load(std::string_view name);
  static std::shared_ptr<const MachineData> Read(const Json& file, std::string_view name);

  RandomSet Weights(std::string_view name, bool putBack = true) const;
  const Json& Table(std::string_view name) const;

  std::string name;
  int reels = 0;
  int rows = 0;
  bool ways = false;
  bool alwaysShowAllWins = false;
  std::vector<Line> lines;
  std::vector<Strip> strips;  // set after set
  PayTable pays;
  std::vector<std::pair<Symbol, Symbol>> families;
  std::vector<Symbol> wilds = {"wi"};
  int leadingWilds = 0;
  Feature freeSpins;
  int freeSpinStrips = 0;
  std::vector<int> freeSpinAwards = {10};
  bool freeSpinNearMisses = false;
  Feature miniGame;
  bool miniGamePrize = false;
  std::string feature3, feature4, feature5;
  Decimal hitrate;
  Decimal expectedReturn = 0.95_d;
  Decimal bigWins[3] = {4, 8, 12};
  std::optional<Decimal> betMultiplier, scatterMultiplier;
  bool jackpot = true;
  struct Anticipation {
    int reel = 0;
    Decimal threshold[3];
    float time[3] = {};
  };
  std::vector<Anticipation> anticipation;
  std::vector<std::string> paytable;
  std::vector<FocusPage> focusPages;
  std::vector<LinePage> linePages;
  Json weights;
  Json tables;
};
