#include "core/Url.h"

#include <glib.h>

#include <algorithm>

#include "core/Text.h"

std::string Url::Encode(std::string_view text) {
  g_autofree char* encoded =
      g_uri_escape_bytes(reinterpret_cast<const guint8*>(text.data()), text.size(), nullptr);
  return encoded;
}

std::string Url::Decode(std::string_view text) {
  std::string decoded;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '%' && i + 2 < text.size() && g_ascii_isxdigit(text[i + 1]) &&
        g_ascii_isxdigit(text[i + 2])) {
      decoded += char(g_ascii_xdigit_value(text[i + 1]) * 16 + g_ascii_xdigit_value(text[i + 2]));
      i += 2;
    } else {
      decoded += text[i] == '+' ? ' ' : text[i];
    }
  }
  return decoded;
}

std::optional<Url::Parts> Url::Split(const std::string& url) {
  if (Contains(url, std::string_view("\0", 1))) return std::nullopt;
  g_autoptr(GUri) uri = g_uri_parse(url.c_str(), G_URI_FLAGS_ENCODED, nullptr);
  if (!uri) return std::nullopt;
  std::string path = g_uri_get_path(uri);
  const char* query = g_uri_get_query(uri);
  return Parts{.scheme = g_uri_get_scheme(uri),
               .host = Str(g_uri_get_host(uri)),
               .path = path.empty() ? "/" : path,
               .query = query ? Str("?", query) : ""};
}

bool Url::IsWeb(const std::string& url) {
  std::optional<Parts> parts = Split(url);
  return parts && (parts->scheme == "http" || parts->scheme == "https") && !parts->host.empty() &&
         std::ranges::none_of(url, [](unsigned char c) { return c <= ' '; });
}

std::string Base64::Encode(std::string_view bytes) {
  g_autofree char* text =
      g_base64_encode(reinterpret_cast<const guchar*>(bytes.data()), bytes.size());
  return text;
}

std::optional<std::string> Base64::Decode(std::string_view text) {
  std::string bytes(text);
  std::erase_if(bytes, [](char c) { return g_ascii_isspace(c); });
  if (bytes.empty()) return bytes;
  // The library passes over whatever it can't read.
  auto padding = std::ranges::find_if_not(
      bytes, [](char c) { return g_ascii_isalnum(c) || c == '+' || c == '/'; });
  std::string_view rest(padding, bytes.end());
  if (bytes.size() % 4 != 0 || !std::string_view("==").starts_with(rest)) return std::nullopt;
  gsize size = 0;
  g_base64_decode_inplace(bytes.data(), &size);
  bytes.resize(size);
  return bytes;
}
