#pragma once
// What differs between a wide window and an upright one: a record for each, such as a place.
//   <UISavedLayoutSetActive target="#Tall" portrait="true"/>  it is there in the upright one alone
#include "game/ui/layout/SavedLayouts.h"

template <class Record>
class TwoLayouts : public UISavedLayout {
 public:
  explicit TwoLayouts(Record usual = {}) : landscape(usual), portrait(usual) {}
  Record landscape, portrait;

  void Reposition(UISavedLayoutType type) override {
    Apply(type == UISavedLayoutType::Portrait ? portrait : landscape);
  }

 protected:
  virtual void Apply(const Record& record) = 0;
  template <class Self>
  static ClassTable<Self>& DescribeBoth(ClassTable<Self>& t) {
    return t.Field("landscape", &Self::landscape).Field("portrait", &Self::portrait);
  }
};
