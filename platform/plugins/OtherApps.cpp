/*
 * Plays the part of other apps with a text file of package names, the web browser, the clipboard
 * and the mail program. IsInstalled and SetInstalled read the file anew at each call, so edits
 * made by hand count at once.
 */
#include "platform/plugins/OtherApps.h"

#include <algorithm>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/app/AppLife.h"
#include "runtime/input/Clipboard.h"

namespace {

std::string InstalledAppsFile() { return Device::ConfigFolder() + "/installed_apps.txt"; }

std::vector<std::string> InstalledPackages() {
  std::vector<std::string> packages;
  std::string text = LocalFile::Read(InstalledAppsFile()).value_or("");
  for (std::string_view line : Split(text, '\n')) {
    if (!Trim(line).empty()) packages.emplace_back(Trim(line));
  }
  return packages;
}

}  // namespace

bool OtherApps::IsInstalled(const std::string& package) {
  return std::ranges::count(InstalledPackages(), package) > 0;
}

void OtherApps::SetInstalled(const std::string& package, bool installed) {
  std::vector<std::string> packages = InstalledPackages();
  // Removing the name first keeps a package from being listed twice.
  std::erase(packages, package);
  if (installed) packages.push_back(package);
  LocalFile::Write(InstalledAppsFile(), Join(packages, "\n") + "\n");
}

void OtherApps::Open(const std::string& package, const std::string& page) {
  Log::Info(Str("Opening the app ", package));
  if (Url::IsWeb(page)) return void(Device::OpenUrl(page));
  // The app is marked as installed while the game is paused, so whatever reacts to the return
  // already finds it in the list.
  AppLife::SetPaused(AppLife::Reason::Covered, true);
  SetInstalled(package, true);
  AppLife::SetPaused(AppLife::Reason::Covered, false);
}

void OtherApps::Share(const std::string& text, const std::string& link) {
  // Trimming drops the joining space when the text or the link is empty.
  Clipboard::Write(std::string(Trim(Str(text, " ", link))));
}

void OtherApps::Mail(const std::string& subject, const std::string& body) {
  Clipboard::Write(body);
  Device::SendEmail("", subject, body);
}
