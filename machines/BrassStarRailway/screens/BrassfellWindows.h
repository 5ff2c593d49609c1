#pragma once
// Brass Star Railway. Brassfell's wins pop up in windows of their own, which close by themselves.
// They only show what has been paid.
#include <functional>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Sprite;
class Tweener;

class BrassfellWindow : public Component {
 public:
  static void Describe(ClassTable<BrassfellWindow>& t);

  Ref<Object> content;
  Ref<Tweener> tweenScale, tweenBGColor;
  Ref<Object> CoinParticle;
  std::vector<Ref<Object>> panels;

 protected:
  // Shows that panel alone, and counts its first number up to the amount.
  void Open(int panel, const Decimal& amount, float coinsAfter, float closeAfter);
  virtual void OnClosing() {}

 private:
  Routine Stay(float coinsAfter, float closeAfter);
  RoutineHandle staying_;
};

// What the collect feature, or the free spins, have won in all.
class UIBrassfellWins : public BrassfellWindow {
 public:
  static void Describe(ClassTable<UIBrassfellWins>& t);
  static UIBrassfellWins* Instance();
  enum class WinType { COLLECT, FREE };

  std::vector<Ref<Sprite>> boards;
  void OnOpenWinType(WinType type, const Decimal& amount, std::function<void()> onComplete = {});

 private:
  void OnClosing() override;

  WinType winType_ = WinType::FREE;
  std::function<void()> onCountUpComplete_;
};
