#include "core/Signature.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <map>

#include "core/Json.h"
#include "core/Text.h"

static constexpr std::size_t kDigestBlock = 64;

static std::string RawMd5(std::string_view bytes) {
  constexpr int kTurns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
  std::string padded = std::string(bytes) + '\x80';
  while (padded.size() % kDigestBlock != kDigestBlock - 8) padded += '\0';
  for (int i = 0; i < 8; ++i) padded += static_cast<char>(std::uint64_t{bytes.size()} * 8 >> 8 * i);

  std::array<std::uint32_t, 4> state{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
  for (std::size_t at = 0; at < padded.size(); at += kDigestBlock) {
    std::uint32_t words[16] = {};
    for (std::size_t i = 0; i < kDigestBlock; ++i) {
      words[i / 4] |= std::uint32_t{static_cast<unsigned char>(padded[at + i])} << i % 4 * 8;
    }
    auto [a, b, c, d] = state;
    for (int i = 0; i < 64; ++i) {
      const std::uint32_t mixes[] = {(b & c) | (~b & d), (d & b) | (~d & c), b ^ c ^ d,
                                     c ^ (b | ~d)};
      const int picks[] = {i, 5 * i + 1, 3 * i + 5, 7 * i};
      const auto sine = static_cast<std::uint32_t>(std::abs(std::sin(i + 1.0)) * 0x1p32);
      const std::uint32_t sum = a + mixes[i / 16] + sine + words[picks[i / 16] % 16];
      a = d, d = c, c = b;
      b += std::rotl(sum, kTurns[i / 16][i % 4]);
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
  }
  std::string digest;
  for (int i = 0; i < 16; ++i) digest += static_cast<char>(state[i / 4] >> i % 4 * 8);
  return digest;
}

std::string Md5Sum(std::string_view bytes) {
  std::string digits;
  for (unsigned char byte : RawMd5(bytes)) {
    for (int half : {byte >> 4, byte & 15}) digits += "0123456789abcdef"[half];
  }
  return digits;
}

std::string HmacMd5(std::string_view key, std::string_view bytes) {
  std::string inner = key.size() > kDigestBlock ? RawMd5(key) : std::string(key);
  inner.resize(kDigestBlock);
  std::string outer = inner;
  for (char& byte : inner) byte ^= 0x36;
  for (char& byte : outer) byte ^= 0x5c;
  return Md5Sum(outer + RawMd5(inner.append(bytes)));
}

std::string SignRequest(std::string_view key, std::string_view method, std::string_view address,
                        std::string_view body) {
  return HmacMd5(key, Str(method, " ", address, "\n", body));
}

std::string SignatureOf(const Json& parameters, std::string_view key) {
  std::map<std::string, std::string> sorted;
  for (const auto& [name, value] : parameters.Entries()) {
    if (name != "fields" && name != "hsh") sorted[name] = value.AsText();
  }
  std::string text;
  for (const auto& [name, value] : sorted) text += value;
  return Md5Sum(text.append(key));
}
