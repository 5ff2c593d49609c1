#pragma once
// A player who taps on after a window has closed hits what lies below. For what costs coins:
//
//   void BetPlusButton() { if (IsStrayTap()) return; ...
bool IsStrayTap();
