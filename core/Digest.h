#pragma once
// The signature of a request, as the game makes it and the server checks it.
#include <string>
#include <string_view>

class Json;

// Of a map's values in the order of their keys, and then the key that both sides may share.
// "fields", "hsh" and absent values take no part.
std::string SignatureOf(const Json& parameters, std::string_view signingKey);
