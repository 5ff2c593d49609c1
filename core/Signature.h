#pragma once
// Digests, and the signature that the game and its server both work out for a request.
#include <string>
#include <string_view>

class Json;

std::string Md5Sum(std::string_view bytes);  // 32 hexadecimal digits
std::string HmacMd5(std::string_view key, std::string_view bytes);

// Covers the verb, the path and every parameter but "hsh", which carries it. A number and its text
// sign alike, since a query has only texts.
std::string SignRequest(std::string_view key, std::string_view method, std::string_view path,
                        const Json& parameters);
// The social graph's older form: of the values in the order of their names, and then the key.
// "fields", "hsh" and absent values take no part.
std::string SignatureOf(const Json& parameters, std::string_view key);
