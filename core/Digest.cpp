/*
 * Hashes the values of a request with MD5: a std::map sorts them by key, and they are joined
 * without their names or any separator.
 */
#include "core/Digest.h"

#include <glib.h>

#include <map>

#include "core/Json.h"

static std::string Md5Digits(std::string_view text) {
  gchar* digits = g_compute_checksum_for_data(
      G_CHECKSUM_MD5, reinterpret_cast<const guchar*>(text.data()), text.size());
  std::string sum = digits;
  // GLib allocated the digits, so they are freed once copied.
  g_free(digits);
  return sum;
}

std::string SignatureOf(const Json& parameters, std::string_view signingKey) {
  std::map<std::string, std::string> sorted;
  for (const auto& [key, value] : parameters.Entries()) {
    if (key != "fields" && key != "hsh") sorted[key] = value.AsText();
  }
  std::string text;
  for (const auto& [key, value] : sorted) text += value;
  return Md5Digits(text.append(signingKey));
}
