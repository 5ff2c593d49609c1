#pragma once
// The machine's win labels: the main one, and a second for what a spin adds to a running total.
// Whoever shows a win on the bar goes through here:
//
//   WinValueDisplay::Show(WinLabelType::PRIMARY, payout);
//   WinValueDisplay::ShowCounted(total);      it stands there at once: a window has counted it up
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/draw/Canvas.h"

class LastWinLabel;

NAMED_ENUM(WinLabelType, PRIMARY, SECONDARY)

class WinValueDisplay : public SceneSingleton<WinValueDisplay> {
 public:
  static void Describe(ClassTable<WinValueDisplay>& t);

  // Nothing on a screen that has none.
  static void Show(WinLabelType labelType, const Decimal& val, const std::string& prefix = "",
                   const Decimal& seen = 0);  // up to which a window has just counted it
  static void ShowCounted(const Decimal& val) { Show(WinLabelType::PRIMARY, val, "", val); }
  void UpdateWinLabel(WinLabelType labelType, const Decimal& val, const std::string& prefix,
                      const std::string& suffix, const Decimal& seen = 0);
  void UpdateWinLabelText(WinLabelType labelType, const std::string& text,
                          Align align = Align::Right);
  LastWinLabel* GetAppropriateLabel(WinLabelType labelType) const;

 private:
  Ref<LastWinLabel> mainWinLabel_, incrementWinLabel_;
};
