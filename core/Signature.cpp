#include "core/Signature.h"

#include <glib.h>

#include <map>
#include <random>
#include <utility>

#include "core/Json.h"
#include "core/Text.h"

static const guchar* BytesOf(std::string_view text) {
  return reinterpret_cast<const guchar*>(text.data());
}

static std::string DigestOf(GChecksumType kind, std::string_view bytes) {
  g_autofree char* digits = g_compute_checksum_for_data(kind, BytesOf(bytes), bytes.size());
  return digits;
}

std::string Md5Sum(std::string_view bytes) { return DigestOf(G_CHECKSUM_MD5, bytes); }

std::string HmacSha256(std::string_view key, std::string_view bytes) {
  g_autofree char* digits = g_compute_hmac_for_data(G_CHECKSUM_SHA256, BytesOf(key), key.size(),
                                                    BytesOf(bytes), bytes.size());
  return digits;
}

std::string Sign(std::string_view key, std::string_view head, std::string_view body) {
  const std::string digest = DigestOf(G_CHECKSUM_SHA256, body);
  return Str(digest, " ", HmacSha256(key, Str(digest, " ", head)));
}

bool IsSigned(std::string_view key, std::string_view head, std::string_view signature) {
  const std::size_t blank = signature.find(' ');
  if (blank == signature.npos) return false;
  const std::string right = HmacSha256(key, Str(signature.substr(0, blank), " ", head));
  // Compared by their digests, so that the time it takes tells nothing of the right one.
  return HmacSha256(key, signature.substr(blank + 1)) == HmacSha256(key, right);
}

bool IsSignedBody(std::string_view signature, std::string_view body) {
  return signature.substr(0, signature.find(' ')) == DigestOf(G_CHECKSUM_SHA256, body);
}

std::string RequestHead(std::string_view ticket, std::string_view method,
                        std::string_view address) {
  return Str("request ", ticket, " ", method, " ", address);
}

std::string AnswerHead(std::string_view requestSignature, int status, std::string_view session) {
  return Str("answer ", requestSignature, " ", status, " ", session);
}

SignedRequest::SignedRequest(std::string key, std::string_view session, std::string_view method,
                             std::string_view address, std::string_view body)
    : key(std::move(key)) {
  std::random_device random;
  ticket = Str(session.empty() ? "none" : session, " ", random(), "-", random(), "-", random());
  signature = Sign(this->key, RequestHead(ticket, method, address), body);
}

bool SignedRequest::IsAnsweredBy(int status, std::string_view session,
                                 std::string_view answer) const {
  return IsSigned(key, AnswerHead(signature, status, session), answer);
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
