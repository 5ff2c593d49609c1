#pragma once
// Digests, and the signature that the game and its server both work out for a request.
#include <string>
#include <string_view>

class Json;

std::string Md5Sum(std::string_view bytes);  // 32 hexadecimal digits
std::string HmacMd5(std::string_view key, std::string_view bytes);

// By it the server knows the player's own game: the address is what follows the host, the query
// too.
inline constexpr const char* kSignatureHeader = "X-Signature";
std::string SignRequest(std::string_view key, std::string_view method, std::string_view address,
                        std::string_view body);
// The social graph's own form: of the values in the order of their names, and then the key.
// "fields", "hsh" and absent values take no part.
std::string SignatureOf(const Json& parameters, std::string_view key);
