#pragma once
// Where the game runs inside a web page, that page does some of its work. It answers by a message
// "Receive" to the object whose name it was given. On a desktop there is no page, and nothing
// happens.
#include <functional>
#include <string>
#include <vector>

#include "core/Slot.h"
#include "game/app/data/JsonDictionary.h"
#include "runtime/scene/Component.h"

// Waits for the page's answer, and goes when that has come or the time is up.
class WebReplyDriver : public Component {
 public:
  static void Describe(ClassTable<WebReplyDriver>& t);
  using Callback = std::function<void(const JsonDictionary& answer)>;  // none after a failure
  static WebReplyDriver* Make(Callback callback, float timeout);

  void Receive(const std::string& response);
  void TimeOut() { Receive(""); }

 private:
  Callback callback_;
};

class WebPageBridge {
 public:
  static void Send(const std::string& url, const std::string& method, const Json& body,
                   WebReplyDriver* driver);
  static void Receive(const std::string& response, WebReplyDriver* driver);

  static void OpenUrl(const std::string& url, const std::string& text, const std::string& title);
  static void HideLoadingScreen();
  static void CopyToClipboard(const std::string& text);
  static void FbRequest(const Json& data);
  static void FbFeed(const std::string& url, const std::string& recipient);
  static void FBShare(const std::string& url);
  static void InitEasyBuyBar(const std::string& packageData, const std::string& callbackObject);

  static std::string CreateThreadingHandler();  // the name of a driver that asks nothing
  static std::string generateThreadName(int length = 16);

  static inline constinit Slot<void(const char* object, const char* function,
                                    const std::vector<std::string>& arguments)>
      CallPage{[](auto...) {}};  // on a desktop no page surrounds the game
};
