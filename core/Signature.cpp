#include "core/Signature.h"

#include <glib.h>

#include <map>

#include "core/Json.h"
#include "core/Text.h"

std::string Md5Sum(std::string_view bytes) {
  g_autofree char* digits = g_compute_checksum_for_data(
      G_CHECKSUM_MD5, reinterpret_cast<const guchar*>(bytes.data()), bytes.size());
  return digits;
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
