/*
 * Turns error lines of the log into stored marks and, on staff devices, into JSON reports. The
 * listener set up in OnEnabled does no more than queue the text in an inbox under a lock, because
 * a line can come from any thread. OnFrame and OnAppQuit empty that inbox through HandleLogged,
 * which drops repeats and whatever exceeds the limit. HandleLog then fills the two static texts,
 * from which Entry builds one record and Report the whole message.
 */
#include "game/services/analytics/ErrorReporter.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <algorithm>
#include <cstdlib>
#include <mutex>
#include <stdexcept>

#include "core/Log.h"
#include "core/Random.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFront.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Player.h"
#include "game/reels/view/ReelsManager.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(ErrorReporter, Component)
void ErrorReporter::Describe(ClassTable<ErrorReporter>& t) {
  t.Field("enableMockErrors", &ErrorReporter::enableMockErrors);
}

namespace {

constexpr std::size_t maxSent = 5;

// A line for each call, from the one that logged outwards, as far as the program exports names.
std::string CallsToTheLog() {
  // Calls beyond the 48 innermost are cut off.
  void* frames[48];
  int count = backtrace(frames, std::size(frames));
  std::string stack;
  for (int i = 0; i < count; ++i) {
    Dl_info found{};
    if (!dladdr(frames[i], &found) || !found.dli_sname) continue;
    // The demangler allocates with malloc, hence std::free. It returns null for a name that isn't
    // a mangled C++ one, such as "main", and the raw name is used then.
    std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(found.dli_sname, nullptr, nullptr, nullptr), &std::free);
    std::string_view method = readable ? readable.get() : found.dli_sname;
    method = method.substr(0, method.find('('));
    // Frames come innermost first, so all that was gathered up to here belongs to the listener and
    // the log itself. Clearing it makes the caller of Log::Error the first line, which OldError
    // relies on to tell places apart.
    if (method == "Log::Error")
      stack.clear();
    else
      stack += Str("(Unknown): ", method, '\n');
  }
  return stack;
}

// Gives the spin state's name, then each kind of queued spin above zero: three free spins add "
// (free_spins: 3)". Without a reels manager the name is empty.
std::string GameState() {
  ReelsManager* reels = ReelsManager::Instance();
  std::string state = reels ? EnumName(reels->GetSpinState()) : "";
  SlotsEngine* engine = Scenes::Find<SlotsEngine>();
  if (!engine || !engine->machine()) return state;
  for (auto [name, type] :
       {std::pair("bonus_spins", SpinType::BONUS), {"free_spins", SpinType::FREESPIN}}) {
    int queued = engine->machine()->GetTokenCount(type);
    if (queued > 0) state += Str(" (", name, ": ", queued, ")");
  }
  return state;
}

// Case 1 logs below error level, so the listener ignores it. The others throw out of OnFrame.
void MakeUpAnError() {
  switch (Random::Looks().Next(4)) {
    case 0:
      throw std::logic_error("A mock error: an object that is none");
    case 1:
      return Log::Info("A mock line, which is no error");
    case 2:
      throw std::invalid_argument("A mock error: a key that is there already");
    default:
      throw std::runtime_error("A mock error: no file " + Device::DataFolder() + "/blahblah.txt");
  }
}

}  // namespace

// Shared by the reporter and its listener, so a line logged late still finds a living inbox.
struct ErrorReporter::Inbox {
  std::mutex lock;
  std::vector<Error> errors;
};

void ErrorReporter::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  Scenes::OnLoaded().Add(this, [this](const std::string&) { sceneLoadedAt_ = Time::Now(); });
}

void ErrorReporter::OnEnabled() {
  // A new inbox and list for each enabling; handled_ stays, so the limit and the check for repeats
  // carry on.
  inbox_ = std::make_shared<Inbox>();
  errorLog_ = Json::MakeList();
  // The lambda holds the inbox and a copy of the staff flag but not this, as it may run on another
  // thread.
  listener_ = Log::Listen([inbox = inbox_, isStaff = CompanyDevices::CompanyDevice()](
                              LogLevel level, std::string_view text) {
    if (level != LogLevel::Error) return;
    std::lock_guard held(inbox->lock);
    // Until the next frame empties the inbox, lines beyond the hundredth are dropped.
    if (inbox->errors.size() < 100)
      inbox->errors.push_back({std::string(text), isStaff ? CallsToTheLog() : ""});
  });
}

void ErrorReporter::OnDisabled() { Log::Unlisten(listener_); }

void ErrorReporter::OnFrame() {
  if (Widget* pressed = Pointer::Pressed()) lastHit_ = pressed->Owner();
  // Must come before the mock error, whose exception leaves this method.
  HandleLogged();
  // Counts 0 to 200 and starts again; HandleLog also resets it, which puts off the next mock
  // error.
  if (++currentFrame_ > 200) currentFrame_ = 0;
  if (enableMockErrors && currentFrame_ == 180) MakeUpAnError();
}

void ErrorReporter::HandleLogged() {
  if (!inbox_) return;
  std::vector<Error> errors;
  {
    // Swapped out under the lock and handled after it, so other threads don't wait for the
    // handling, and an error logged meanwhile can still be queued.
    std::lock_guard held(inbox_->lock);
    errors.swap(inbox_->errors);
  }
  for (const Error& error : errors) {
    if (handled_.size() < maxSent && !OldError(error)) HandleLog(error);
  }
}

// An error is old when an earlier message contains its text and the earlier stack starts with the
// same first line. Off staff devices the stacks are empty, so the text alone decides.
bool ErrorReporter::OldError(const Error& error) const {
  std::string firstLine = error.stack.substr(0, error.stack.find('\n'));
  return std::ranges::any_of(handled_, [&](const Error& old) {
    return Contains(old.message, error.message) && old.stack.starts_with(firstLine);
  });
}

void ErrorReporter::HandleLog(const Error& error) {
  handled_.push_back(error);
  currentFrame_ = 0;
  Preferences::Set("corvane_crashed", 1);
  bool isStaff = CompanyDevices::CompanyDevice();
  // With client version 1.2 a staff device gives "[DEV]1.2_[Engine 24.1]" and then the message.
  // Entry reads both static texts, so they must be set before it is called.
  LastError = Str(isStaff ? "[DEV]" : "", DeviceIdPlugin::GetClientVersion(), "_[Engine 24.1]",
                  error.message);
  LastStackTrace = error.stack;
  if (!isStaff) return;
  errorLog_.Add(Entry());
  // Sends the whole list, so while a first report is unanswered the second holds both entries.
  JsonApiRequester::Instance().DoPost(
      "/api/errors", Report(),
      [this](const std::string&, const JsonDictionary&) { errorLog_ = Json::MakeList(); },
      {.owner = this, .destroy = true});
}

Json ErrorReporter::Entry() const {
  std::string scene = Scenes::ActiveName();
  if (Scenes::Find<LevelManager>() && LevelManager::CurrentLevel())
    scene += "_" + LevelManager::currentLevelName();
  Json entry = Json::MakeMap({{"exception", LastError},
                              {"stack", LastStackTrace},
                              {"scene", scene},
                              {"game_state", GameState()},
                              {"time", Format("{0:0.##}", {Time::Now() - sceneLoadedAt_})},
                              {"resumed", hasResumed_ ? "1" : "0"}});
  if (lastHit_) entry.Set("lastHit", Replace(lastHit_->Path(), "\"", ""));
  return entry;
}

Json ErrorReporter::Report() const {
  Json report = Json::MakeMap({{"errorLog", errorLog_},
                               {"deviceId", DeviceIdPlugin::GetDeviceId()},
                               {"clientVersion", DeviceIdPlugin::GetClientVersion()},
                               {"macAddress", DeviceIdPlugin::GetMacAddress()},
                               {"platform", DeviceProperties::Platform()},
                               {"version", "free"}});
  if (!Localization::currentLanguage().empty())
    report.Set("language", Localization::currentLanguage());
  report.Set("user_id", Player::Instance().id);
  return report;
}
