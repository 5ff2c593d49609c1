#pragma once
// Ready-made pictures of pay lines, for machines whose paytable names some: built in as
// "paytable_lines/NAME", or a small bundle each. The others' lines are drawn from their rules.
#include <string>

#include "core/Enum.h"
#include "runtime/draw/Picture.h"

NAMED_ENUM(PaytableLineType, t3x3_1Line, t3x3_5Lines, t5x3_1, t5x3_2, t5x3_3, t5x3_10Lines,
           t5x3_25Lines, t5x3_30Lines, t5x3_50Lines, t5x4_50Lines, t144Ways, t144WaysPlus, t243Ways,
           t5x4_4Lines, t5x4_40Lines, t5x3_40Lines, t1024Ways, t5x4_50Lines_NonStandard, t27Ways,
           t5x3_25Lines_NonStandard, t5x4_50Lines_Alt2, t5x3_40Lines_NonStandard, t5x3_25Lines_Alt2)

struct PaytableLineAssetsManager {
  static void LoadPaytableLineAssets();                                 // of the current machine
  static std::string GetPaytableLineTypeName(PaytableLineType type);    // "5x3_25lines"
  static std::string GetPaytableLineTypeHeader(PaytableLineType type);  // "25 LINES"
  static Picture GetPaytableLineTexture(PaytableLineType type);  // in a machine or the adventure
};

struct PaytableLineLoader {
  static void LoadCurrentPaytableLineBundle(const std::string& name);
  static Picture LoadPaytableLineTextureFormBundle(const std::string& name, bool buildAll);
  static void ClearReplacementAtlases();  // the pictures that were taken from bundles
};
