#pragma once
// One line of a machine's paytable: the symbols, and what two, three ... of them pay. An entry is a
// symbol ("05"), or several symbols and the key of their pay, "10:09:a7", with ":ANY" for any mix;
// ":ANY2" shows the third pay of the key alone.
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

class Label;
class SlotMachine;
class Sprite;

struct PaytableEntry {
  std::vector<std::string> symbols;
  std::string key;
  bool any = false;
  int paytableIndex = -1;
  static PaytableEntry Parse(const std::string& text, const SlotMachine& machine);
  // The texts of both columns, highest first.
  struct Pays {
    std::string counts, prizes;
  };
  Pays PaysOf(const SlotMachine& machine, int multiplier) const;
};

class PaytableSpriteCluster : public Component {
 public:
  static void Describe(ClassTable<PaytableSpriteCluster>& t);
  std::vector<Ref<Sprite>> reelSymbols;
  Ref<Label> count, prize;
  Ref<Object> anyText;

  void Init(const std::string& entry, int multiplier);
};
