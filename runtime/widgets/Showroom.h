#pragma once
// Brings the scene "Sample" to life, the showroom of all widgets. Every template in sample/pages is
// a page of it, made when it is turned to, so it may use whatever components the program has:
//   still --scene Sample --page Frames --steps 60 --save frames.png
#include <string>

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
  Ref<Label> title;
  Ref<Object> firstPage;

  void Turn(int pages);
  void ShowPage(const std::string& name);  // one that there isn't: the first
  void Collect();                          // coins fly into the purse
  void TakeVolume();

  void OnStart() override;

 private:
  void FillList();
  void Earn();
  void GainExperience();
  Ref<Object> page_;
  std::string pageName_, firstTitle_;
  long coins_ = 10000000;
};
