#pragma once

// Both are off in all tests, unless they switch them on.
void CountForHousePrize(bool count);
void OfferLarkholm(bool offer);
