#pragma once
// What differs in the sales of the game's variants and editions (assets/sales/editions.json).
#include <string_view>

#include "core/Json.h"

// The edition's value, else the variant's, else the default.
const Json& SaleRule(std::string_view name);
