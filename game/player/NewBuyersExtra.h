#pragma once
// The 200% that a new buyer gets on top. They wait for the first purchase that can pay them: the
// vault, spins of a wheel and some other offers can't.

namespace NewBuyersExtra {
bool IsDue();
// With each purchase, before it counts, and with those that were made on another device.
void Settle(bool isPaid);
}  // namespace NewBuyersExtra
