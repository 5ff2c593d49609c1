#pragma once
// The developers' log. Client errors are always written; the rest only in a build with USE_D, and
// only for filters on the allow-list.
#include <string>
#include <string_view>
#include <vector>

#include "core/Text.h"

namespace DFilters {
inline constexpr const char* ALL = "all";
inline constexpr const char* DEFAULT = "default";
inline constexpr const char* UI = "UI & User Control";
inline constexpr const char* APP = "General APP";
inline constexpr const char* DATA = "Data / Save & Load";
inline constexpr const char* LOCALIZATION = "Localization & Language";
inline constexpr const char* SCENE = "Scene Management";
inline constexpr const char* COMMUNICATION = "External Communication";
// Features that belong to none of these.
inline constexpr const char* AD_WRAPPER = "AD_WRAPPER";
inline constexpr const char* FEATURE_LOCKER = "FEATURE_LOCKER";
inline constexpr const char* BONUS_SPINS = "BONUS_SPINS";
inline constexpr const char* PURCHASE = "PURCHASE";
}  // namespace DFilters

namespace D {
inline std::vector<std::string> typeList;  // the allow-list

#ifdef USE_D
inline constexpr bool kFilteredLogs = true;
#else
inline constexpr bool kFilteredLogs = false;
#endif

void LogClientError(std::string_view message, std::string_view filter = DFilters::DEFAULT,
                    std::string_view items = {});
bool allow(std::string_view filter);
void LogOut(std::string_view text, std::string_view visualType = "log");  // "warn", "error"

template <class... Items>
void Log(std::string_view developer, std::string_view filter, std::string_view visualType,
         const Items&... items) {
  if constexpr (kFilteredLogs) {
    if (allow(filter)) LogOut(Str(filter, " : ", developer, " : ", items...), visualType);
  }
}

template <class... Items>
void LogB(std::string_view developer, std::string_view filter, std::string_view visualType,
          bool show, const Items&... items) {
  if (show) Log(developer, filter, visualType, items...);
}
template <class... Items>
void LogS(const Items&... items) {
  Log("NA", DFilters::DEFAULT, "log", items...);
}
inline void LogF(std::string_view developer, std::string_view filter, std::string_view visualType,
                 std::string_view formatString, std::initializer_list<FormatValue> items) {
  if constexpr (kFilteredLogs) Log(developer, filter, visualType, Format(formatString, items));
}

// For a text that is costly to make: asked for only when it will be written.
template <class Text>
void LogC(Text text, std::string_view developer, std::string_view filter,
          std::string_view visualType) {
  if constexpr (kFilteredLogs) {
    if (allow(filter)) LogOut(Str(filter, " : ", developer, " : ", text()), visualType);
  }
}
}  // namespace D

// Switches for further diagnostics of single areas.
namespace Logger {
inline bool Leagues, GameEvents, Machines, Profile, Store, Enabled;
}
