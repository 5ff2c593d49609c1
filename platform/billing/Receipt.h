#pragma once
// How the stand-in store signs a receipt, and the local server checks it. It shows damage and
// mix-ups; as no money moves, it needn't keep out a forger.
#include <cstdint>
#include <string>
#include <string_view>

inline std::string SealOfReceipt(std::string_view receipt) {
  std::uint64_t hash = 14695981039346656037u;
  for (unsigned char c : receipt) hash = (hash ^ c) * 1099511628211u;
  return std::to_string(hash);
}

inline constexpr int kSubscriptionDays = 7;  // it doesn't renew by itself
