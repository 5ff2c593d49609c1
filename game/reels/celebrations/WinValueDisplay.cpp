/*
 * Routes an amount or a text to one of the two win labels bound in the scene. Both update methods
 * ask GetAppropriateLabel for the target and do nothing when it is not set.
 */
#include "game/reels/celebrations/WinValueDisplay.h"

#include "game/reels/celebrations/LastWinLabel.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(WinValueDisplay, Component)

void WinValueDisplay::Describe(ClassTable<WinValueDisplay>& t) {
  t.Field("mainWinLabel", &WinValueDisplay::mainWinLabel_);
  t.Field("incrementWinLabel", &WinValueDisplay::incrementWinLabel_);
}

void WinValueDisplay::Show(WinLabelType labelType, const Decimal& val, const std::string& prefix,
                           const Decimal& seen) {
  if (auto* display = Instance()) display->UpdateWinLabel(labelType, val, prefix, "", seen);
}

// Only SECONDARY picks the second label; any other value falls to the main one. The result is null
// when that label is not bound, so callers test it before use.
LastWinLabel* WinValueDisplay::GetAppropriateLabel(WinLabelType labelType) const {
  return labelType == WinLabelType::SECONDARY ? incrementWinLabel_ : mainWinLabel_;
}

void WinValueDisplay::UpdateWinLabel(WinLabelType labelType, const Decimal& val,
                                     const std::string& prefix, const std::string& suffix,
                                     const Decimal& seen) {
  if (auto* label = GetAppropriateLabel(labelType)) label->UpdateLastWin(val, prefix, suffix, seen);
}

void WinValueDisplay::UpdateWinLabelText(WinLabelType labelType, const std::string& text,
                                         Align align) {
  if (auto* label = GetAppropriateLabel(labelType)) label->UpdateLastWinText(text, align, false);
}
