#pragma once
// A letter to the staff in the player's mail program, with what they need to find the account.
#include <string>

namespace EmailSupport {
std::string Compose(const std::string& subjectDetail, const std::string& body);  // "mailto:..."
void OpenEmail(const std::string& subjectDetail, const std::string& body);
}  // namespace EmailSupport
