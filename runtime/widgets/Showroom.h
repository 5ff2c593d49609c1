#pragma once
// Brings the scene "Sample" to life, the showroom of all widgets.
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;
class ListView;
class ProgressBar;

class Showroom : public Component {
 public:
  static void Describe(ClassTable<Showroom>& t);

  Ref<ListView> list;
  Ref<ProgressBar> xp;
  Ref<Label> balance;
  Ref<Object> coin;  // where coins fly to

  void Collect();  // coins fly into the purse
  void TakeVolume();

  void OnStart() override;

 private:
  void FillList();
  void Earn();
  void GainExperience();
  long coins_ = 10000000;
};
