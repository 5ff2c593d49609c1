#pragma once
// Digests, and how the social graph's requests are signed.
#include <string>
#include <string_view>

class Json;

std::string Md5Sum(std::string_view bytes);  // 32 hexadecimal digits

// Of the values in the order of their names, and then the key.
// "fields", "hsh" and absent values take no part.
std::string SignatureOf(const Json& parameters, std::string_view key);
