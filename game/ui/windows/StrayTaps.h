#pragma once
// A player who taps along hits what has just come under his finger.
//
// What lies below a window that has closed, and costs coins, asks for this:
//
//   void BetPlusButton() { if (IsStrayTap()) return; ...
bool IsStrayTap();

// Whatever leads to a payment, or to the store, has <NoStrayTaps/>, as ui/BuyButton and
// frames/Offer do: it takes no tap just after a window has closed, nor in the first moment of one
// that comes unasked. Free offers wait as well, as their buttons lead away from the reels. A tap
// that is refused reaches nobody.
class Object;
bool LeadsToPayment(const Object* button);
bool IsTapRefused(const Object* button);
void RefuseStrayTaps(Object* button, bool on);  // where a button sells only at times
