#pragma once
// One entry of a machine's paytable: its symbols, and what two, three ... of them pay. An entry's
// text is a symbol ("05"), or several symbols and the key of their pay ("10:09:a7"), with ":ANY"
// for any mix; ":ANY2" shows the third pay of the key alone. "-1" leaves a place empty.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

NAMED_ENUM(E_PAYOUT_ORDER, ASCENDING, DESCENDING)

class PaytableSprite : public Component {
 public:
  static void Describe(ClassTable<PaytableSprite>& t);
  E_PAYOUT_ORDER payoutOrder = E_PAYOUT_ORDER::DESCENDING;
  std::vector<Ref<Sprite>> reelSymbols;
  bool findChildSymbolSprites = false;  // all sprites below it are those
  Ref<Label> prizeJackpot;
  bool initalizeOnStart = true, reInitializeOnEnable = false, setSymbols = true;
  std::string symbolName;  // the entry's text; after Init the key of its pay
  int paytableIndex = -1;
  bool isMixed = false;                  // the entry names several symbols
  std::string countString, prizeString;  // two columns

  virtual void Init(std::string entry, const Decimal& multiplier);
  void SetPayoutData(const Decimal& multiplier);
  static std::vector<std::string> SymbolPayoutParsed(const std::string& entry);
  virtual std::string GetSpriteNameFromRank(const std::string& part) const;  // "highest"

  void OnCreated() override;
  void OnStart() override;
  void OnEnabled() override;

 protected:
  struct Pay {
    std::string count, prize;
  };
  // Those above 0, in the order in which they are shown; the first is for `offset` symbols.
  std::vector<Pay> ListPays(const std::vector<int>& pays, const Decimal& multiplier,
                            int offset) const;
  void SetColumns(const std::vector<Pay>& pays);

  virtual void OnAnyFlagSet(bool /*any*/) {}
  virtual void SetUpSprites(const std::vector<std::string>& parts);
  virtual void SetSymbolData(const Decimal& multiplier);
  virtual void SetSymbolDataJP() { SetColumns({}); }
};

// With a label for each column.
class PaytableSpriteCluster : public PaytableSprite {
 public:
  static void Describe(ClassTable<PaytableSpriteCluster>& t);
  Ref<Label> count, prize;
  Ref<Object> anyText;

 protected:
  void OnAnyFlagSet(bool any) override;
  void SetSymbolData(const Decimal& multiplier) override;
  void SetSymbolDataJP() override;
  void WriteColumns();
};

// The pays of a feature, by how many of its symbols were gathered; the last is "that or more".
class PaytableSpriteClusterFeatureData : public PaytableSpriteCluster {
 protected:
  void SetSymbolData(const Decimal& multiplier) override;
};
