#pragma once
// Says that something needs the network, and offers to try again. The answer goes to the callback
// or, without one, to all as kNoConnectionPopupEvent {"origin", "event"}. Nothing retries by
// itself, and a change of scene leaves the question unanswered.
//
//   NoConnectionPopup::ShowPopup("StoreViewUI", text, NoConnectionPopup::Again(this, [this] {
//     OnBuyClicked();                                  what the player had tapped
//   }));
//
// What belongs to the leagues asks LeaguesManager::TellOffline.
#include <functional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/app/bus/Notification.h"
#include "runtime/scene/Component.h"

class NoConnectionPopup : public Component {
 public:
  static void Describe(ClassTable<NoConnectionPopup>& t);
  static constexpr int OnCloseEvent = 0, OnTryAgainEvent = 1;

  using Callback = std::function<void(bool tryAgain)>;
  static void ShowPopup(const std::string& origin, const std::string& localizedMessage = {},
                        Callback callback = {});
  // "Try again" asks the server first, which may be back, and then does again what was tapped.
  static Callback Again(std::function<void()> tapped);
  static Callback Again(const Living* owner, std::function<void()> tapped);  // unless it is gone
  void ForgetCallbacks() { callbacks.clear(); }

  void OnEnabled() override;

 private:
  void TryAgain();
  void GiveUp();
  void Answer(int event);
  void PostAnswer();

  std::string origin, message;
  std::vector<Callback> callbacks;
  NotificationData answer_;
};

// "origin" (who asked) and "event" (int).
inline constexpr Notice<NotificationData> kNoConnectionPopupEvent{"OnNoConnectionPopupEvent"};
