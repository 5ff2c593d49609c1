/*
 * Holds two separate vocabularies: an enum for the code that grants rewards, and plain strings for
 * the data of packages and coupons.
 */
#pragma once
// What handlers, packages and awards of the server grant.
#include "core/Enum.h"

NAMED_ENUM(Consumable, credits, powerups, keys, eggs, powerspins, coupons, bundles, special,
           subscription, sale, special_ticket_01, special_ticket_02)

// How packages and coupons name their kinds.
namespace PackageKinds {
// These strings can't be derived from the enum's names: powerspins is "powerspin" here, coupons
// "coupon" and subscription "sub".
inline constexpr const char* CREDITS = "credits";
inline constexpr const char* POWERUPS = "powerups";
inline constexpr const char* KEYS = "keys";
inline constexpr const char* EGGS = "eggs";
inline constexpr const char* POWERSPINS = "powerspin";
inline constexpr const char* COUPONS = "coupon";
inline constexpr const char* BUNDLES = "bundle";
inline constexpr const char* SPECIAL = "special";
inline constexpr const char* SUBSCRIPTION = "sub";
inline constexpr const char* SALE = "sale";
inline constexpr const char* COUPON_FIRST_TIME = "first_time";
inline constexpr const char* COUPON_BOGO = "bogo";
inline constexpr const char* COUPON_DISCOUNT = "discount";
inline constexpr const char* COUPON_BONUS = "bonus";
// The same text as SPECIAL, so the string alone doesn't tell a package's kind from a coupon's.
inline constexpr const char* COUPON_SPECIAL = "special";
}  // namespace PackageKinds
