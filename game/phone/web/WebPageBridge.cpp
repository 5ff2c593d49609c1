/*
 * Sends calls to the surrounding web page through the CallPage slot and brings its answers back.
 * As the page replies to an object by name, each call that awaits an answer passes the name of a
 * WebReplyDriver. That driver lives on its own object until Receive or TimeOut ends it, and both
 * go the same way.
 */
#include "game/phone/web/WebPageBridge.h"

#include <utility>

#include "core/Random.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(WebReplyDriver, Component)
void WebReplyDriver::Describe(ClassTable<WebReplyDriver>& t) {
  t.Call("Receive", &WebReplyDriver::Receive).Call("TimeOut", &WebReplyDriver::TimeOut);
}

WebReplyDriver* WebReplyDriver::Make(Callback callback, float timeout) {
  auto* driver = Object::Make(WebPageBridge::generateThreadName())->Add<WebReplyDriver>();
  driver->Owner()->KeepAcrossLoads();
  driver->callback_ = std::move(callback);
  // The timer makes sure that a driver goes away even if the page never answers.
  driver->CallLater("TimeOut", timeout);
  return driver;
}

void WebReplyDriver::Receive(const std::string& response) {
  // The lines below still use callback_, so they rely on the driver outlasting this call.
  Owner()->Destroy();
  Json answer = Json::Parse(response);
  // The callback is taken out before it runs, so an answer and a timeout can't both call it.
  // Drivers from CreateThreadingHandler have none and simply go.
  if (Callback callback = std::exchange(callback_, {})) {
    // Whatever isn't a JSON map, such as the empty text from TimeOut, reaches the callback as an
    // empty dictionary.
    callback(answer.IsMap() ? JsonDictionary(answer) : JsonDictionary());
  }
}

static constexpr const char* kPageBridge = "GameBridge";
static constexpr const char* kPageNetwork = "SocialBridge";

void WebPageBridge::Send(const std::string& url, const std::string& method, const Json& body,
                         WebReplyDriver* driver) {
  // The new name must be set before the call, which tells the page where to send its answer.
  driver->Owner()->SetName(generateThreadName());
  CallPage(kPageBridge, "Send", {url, method, body.Write(), driver->Name()});
}

void WebPageBridge::Receive(const std::string& response, WebReplyDriver* driver) {
  driver->Receive(response);
}

void WebPageBridge::OpenUrl(const std::string& url, const std::string& text,
                            const std::string& title) {
  CallPage(kPageBridge, "OpenNewTab", {url, text, title});
}

void WebPageBridge::HideLoadingScreen() { CallPage(kPageBridge, "HideLoadingScreen", {}); }

void WebPageBridge::CopyToClipboard(const std::string& text) {
  CallPage(kPageBridge, "CopyToClipboard", {text});
}

void WebPageBridge::FbRequest(const Json& data) {
  CallPage(kPageNetwork, "request", {data.Write(), CreateThreadingHandler()});
}

void WebPageBridge::FbFeed(const std::string& url, const std::string& recipient) {
  CallPage(kPageNetwork, "fbFeed", {url, recipient, CreateThreadingHandler()});
}

void WebPageBridge::FBShare(const std::string& url) {
  CallPage(kPageNetwork, "fbShare", {url, url, CreateThreadingHandler()});
}

void WebPageBridge::InitEasyBuyBar(const std::string& packageData,
                                   const std::string& callbackObject) {
  // The answers go to the caller's own object here, so no driver is made.
  CallPage("EasyBuyModule", "OnGameLoad", {packageData, callbackObject});
}

std::string WebPageBridge::CreateThreadingHandler() {
  constexpr float kPatience = 600;  // seconds that a player may take over the page's dialog
  // Nobody keeps the pointer: the driver removes itself on the answer or after 600 seconds, which
  // is ten minutes.
  return WebReplyDriver::Make({}, kPatience)->Name();
}

std::string WebPageBridge::generateThreadName(int length) {
  constexpr std::string_view kLetters = "0123456789abcdefghijklmnopqrstuvwxyz";
  // With the default length the name has 24 characters, 8 of prefix and 16 random ones. A length
  // of 0 or less leaves the bare prefix, which would no longer tell drivers apart.
  std::string name = "nthread_";
  while (length-- > 0) name += kLetters[Random::Looks().Next(kLetters.size())];
  return name;
}
