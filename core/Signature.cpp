#include "core/Signature.h"

#include <glib.h>

#include <map>

#include "core/Json.h"
#include "core/Text.h"

static const guchar* BytesOf(std::string_view text) {
  return reinterpret_cast<const guchar*>(text.data());
}

std::string Md5Sum(std::string_view bytes) {
  g_autofree char* digits =
      g_compute_checksum_for_data(G_CHECKSUM_MD5, BytesOf(bytes), bytes.size());
  return digits;
}

std::string HmacMd5(std::string_view key, std::string_view bytes) {
  g_autofree char* digits = g_compute_hmac_for_data(G_CHECKSUM_MD5, BytesOf(key), key.size(),
                                                    BytesOf(bytes), bytes.size());
  return digits;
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
