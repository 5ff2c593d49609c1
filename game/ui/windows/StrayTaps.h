#pragma once
// A player who taps along hits what has just come under his finger.
//
// What lies below a window that has closed, and costs coins, asks for this:
//
//   void BetPlusButton() { if (IsStrayTap()) return; ...
bool IsStrayTap();

// And whatever leads to a payment, the store too, has the component NoStrayTaps, as ui/BuyButton
// and frames/Offer do: <NoStrayTaps/>. In a window that comes unasked it takes no tap for its first
// moment. A tap that is refused reaches nobody.
class Object;
bool IsTapRefused(const Object* button);
void RefuseStrayTaps(Object* button, bool on);  // where a button sells only at times
