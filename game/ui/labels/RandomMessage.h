#pragma once
// Hints for the player who waits. A label shows them by <RandomMessage secondsToCycle="5"/>, those
// on clubs with set="Leagues".
#include <string>
#include <vector>

#include "core/Enum.h"
#include "core/Slot.h"

NAMED_ENUM(MessagesSet, Standard = 1, Leagues = 2)

class RandomMessageSetting {
 public:
  struct Message {
    std::string key;
    std::string xtraParam = {};  // fills {0}
  };

  static std::string GetRandomLocalizedMessage(bool excludePreviousChosen, MessagesSet currentSet);
  static void InitMessages();  // by what is open to the player now; done at the first use

  // In the player's money: the store's first package of credits that costs at least this.
  static Slot<std::string(float price)> LocalPriceReaching;

 private:
  static inline std::vector<Message> Messages, LeaguesMessages;
  static inline int prevChosen = -1;  // a place, in whichever set
};
