/*
 * Decides whether an announced version calls for a prompt, and shows the window for it. Init
 * compares the announcement with the installed version and with a hash kept among the player's
 * statistics, then leaves a routine waiting for the machine to come to rest before it calls Show.
 * The same window serves plain messages through Tell. Whether the close button is on also tells
 * the window later if it may be dismissed.
 */
#include "game/services/phone/UpdatePrompt.h"

#include <algorithm>
#include <cstdint>

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Player.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "platform/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(UpdateAppPrompt, Component)
void UpdateAppPrompt::Describe(ClassTable<UpdateAppPrompt>& t) {
  t.Field("closeButton", &UpdateAppPrompt::closeButton);
  t.Call("OnBackKey", &UpdateAppPrompt::OnBackKey);
}

namespace {

// FNV-1a: it is stored with the player, so it must never change.
Decimal HashOfVersion(std::string_view text) {
  std::uint32_t hash = 2166136261;
  // The product wraps at 32 bits, as the hash requires, and unsigned char keeps bytes above 127
  // from turning negative.
  for (unsigned char c : text) hash = (hash ^ c) * 16777619;
  // Stored as signed: 2166136261 would become -2128831035. A change here would make every stored
  // value differ.
  return static_cast<std::int32_t>(hash);
}

void MarkVersionHandled(std::string_view version) {
  Player::Instance().playerStats[UpdatePrompt::deviceVersionCode] = HashOfVersion(version);
  Player::Instance().SaveState(true);
}

// As a whole: 12 doesn't name version 1.
bool NamesVersion(std::string text, std::string_view version) {
  // What is neither digit nor dot becomes a space, and the added spaces let a version match at
  // either end. "force 1.2.3" names 1.2.3 but not 1.2.
  std::ranges::replace_if(text, [](char c) { return !IsDigit(c) && c != '.'; }, ' ');
  return Contains(Str(" ", text, " "), Str(" ", version, " "));
}

// It covers the machine, and a forced update stays: autospin would play on behind it for good.
Routine AskAtRest(std::string storeUrl, bool force) {
  // The address is a parameter by value because Init has long returned when this goes on.
  co_await ComeToRest();
  UpdateAppPrompt::Show(Localization::Localize("new_version_update"), Localization::Localize("OK"),
                        storeUrl, force);
}

}  // namespace

// Takes the first run of digits, and a dot with the digits after it if they follow directly. Text
// without digits gives 0.
float UpdatePrompt::getNumericVersion(std::string_view text) {
  auto first = std::ranges::find_if(text, IsDigit);
  auto last = std::find_if_not(first, text.end(), IsDigit);
  if (last != text.end() && *last == '.') last = std::find_if_not(last + 1, text.end(), IsDigit);
  return ParseFloat(std::string_view(first, last)).value_or(0);
}

void UpdatePrompt::Init(const JsonDictionary& configuration) {
  if (configuration.IsNone()) return;
  std::string versionCode = configuration.getSafeString("android_version_code");
  std::string storeUrl = configuration.getSafeString("android_url");
  // Returns before anything is marked, so the same version with a corrected address can still be
  // asked about. An empty address is allowed.
  if (!storeUrl.empty() && !Url::IsWeb(storeUrl)) {
    // Forced, it would hold the player behind a button that does nothing.
    return Log::WarnOnce("UPDATE PROMPT: no web address: " + storeUrl.substr(0, 80));
  }
  std::string installed = DeviceIdPlugin::GetClientVersion();
  bool skip = Contains(versionCode, "skip"), force = Contains(versionCode, "force");
  bool matches = NamesVersion(versionCode, installed);
  bool older = getNumericVersion(versionCode) < getNumericVersion(installed);

  const auto& stats = Player::Instance().playerStats;
  auto handled = stats.find(deviceVersionCode);
  // A player without the entry isn't asked about the present announcement, even a forced one.
  if (handled == stats.end()) return MarkVersionHandled(versionCode);  // just installed
  // The hash covers the whole text, so "skip 3" and "3" are two announcements.
  if (handled->second == HashOfVersion(versionCode)) return;

  Log::Info(Str("UPDATE PROMPT: versionCode = ", versionCode, ", clientVersion = ", installed));
  Log::Info(Str("UPDATE PROMPT: skip = ", skip, ", force = ", force,
                ", versionMatchesCurrent = ", matches, ", versionLessThanCurrent = ", older));
  // Say "2" is stored, 2 is installed and "3" arrives: it is marked and asked about, and the next
  // answer with "3" returns above. "force 3" isn't marked, so it comes this far each time until 3
  // is installed and matches.
  if (!force) MarkVersionHandled(versionCode);
  if (skip || matches || older) return;
  // Init runs after each answer of the server, so a forced version would otherwise start a second
  // routine while one still waits.
  static RoutineHandle asking;
  ConnectionlessPopupManager* windows = ConnectionlessPopupManager::Instance();
  if (windows && !asking.IsRunning()) asking = windows->Start(AskAtRest(storeUrl, force));
}

void UpdatePrompt::DebugResetPlayerStatsVersion() {
  // Afterwards any announcement whose text isn't exactly the installed version counts as new.
  MarkVersionHandled(DeviceIdPlugin::GetClientVersion());
}

void UpdateAppPrompt::Show(const std::string& message, const std::string& button,
                           const std::string& url, bool hideCloseButton) {
  UpdateAppPrompt* prompt = Instance();
  if (!prompt) return;
  prompt->Url = url;
  prompt->closeButton->SetActive(!hideCloseButton);
  auto* frame = prompt->Get<WindowFrame>();
  frame->SetText(message);
  frame->SetPicture(url.empty() ? "phone/notice" : "phone/update");
  // The button doesn't close the window by itself; updateClicked decides that.
  frame->SetChoices(
      {{.text = button, .work = [prompt] { prompt->updateClicked(); }, .closes = false}});
  if (auto* windows = Scenes::Find<OtherWindowsManager>(); windows && hideCloseButton) {
    // Already open, it has its new text by now. Going on would disable the current window, which
    // may be this one.
    if (prompt->IsActive()) return;
    windows->ClearQueueAndDisableCurrentWindow();
  }
  ConnectionlessPopupManager::EnableWindow<UpdateAppPrompt>(0, true);
}

void UpdateAppPrompt::Tell(std::string_view key) {
  Show(Localization::Localize(key), Localization::Localize("OK"));
}

// A forced one stays, and opens no page by it.
void UpdateAppPrompt::OnBackKey() {
  if (closeButton->IsOn()) SetActive(false);
}

void UpdateAppPrompt::updateClicked() {
  if (!Url.empty()) Device::OpenUrl(Url);
  // Without an address the button closes the window. With one it closes only if there is a close
  // button, so a forced prompt is still there when the player comes back from the page.
  if (Url.empty() || closeButton->IsOn()) SetActive(false);
}
