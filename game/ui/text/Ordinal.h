#pragma once
// Ranks as they are read: 1st, 2nd, 3rd, 11th. The component writes the suffix beside a number.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class Ordinal : public Component {
 public:
  static void Describe(ClassTable<Ordinal>& t);
  static std::string AddOrdinal(int num);        // "st"
  static std::string GetOrdinalFormat(int num);  // "1,021st"

  Ref<Label> ordinalLabel;
  void SetOrdinalString(int num);
};
