#pragma once
// How a plug-in answers late: it names an object and one of its operations, from any thread, and
// the call arrives at the start of the next frame.
//
//   PluginMessages::Send(PluginMessages::kCallbacks, "OnAdxReferral", "spring_campaign");
#include <string>

namespace PluginMessages {
inline constexpr const char* kCallbacks = "NativeCallbacks";  // there from the start on
void Send(std::string object, std::string handler, std::string text = {});
}  // namespace PluginMessages
