#pragma once
// Tells of every gain and price, with its reason, right after the balance has moved. Added up, they
// must come to the balance:
//
//   CreditsMoved().Add(this, [this](const Decimal& amount, auto& source) { sum_ += amount; });
#include <string>

#include "core/Decimal.h"
#include "runtime/scene/Signal.h"

Signal<const Decimal&, const std::string&>& CreditsMoved();
