#pragma once
// Takes in every way in which the outside asks the game to do something, at the start and at each
// return: links, and taps on its notices. DeeplinkDelegate carries them out one by one; the
// analytics and the sales read here what the last one asked for.
#include <string>

#include "core/Slot.h"
#include "game/app/AppComponent.h"
#include "game/app/bus/Notice.h"
#include "game/phone/links/DeeplinkComponentHelper.h"

NAMED_ENUM(DeeplinkSource, RPNs, LPNs, EmailBlast, PlainDeeplink, Facebook, Adjust)

class DeeplinkComponent : public AppComponent {
 public:
  static constexpr Notice<> OnDeeplinkNotification{"OnDeeplinkNotification"};
  static DeeplinkComponent* Instance() { return Get<DeeplinkComponent>(); }

  void initializeOnMainThread() override { PerformAction(); }
  void onApplicationPause(bool paused) override;
  virtual void PerformAction() { CheckForNormalDeeplink(); }

  void CheckForNormalDeeplink();
  void CheckForDeeplinkUrl(const std::string& url, DeeplinkSource source);
  void ParseDeeplink(const DeeplinkAction& action, DeeplinkSource source);
  static inline constinit Slot<void()> Notify;  // the dispatcher: something waits

  bool DequeueDeeplinkAction() { return helper.DequeueAction(); }
  void Flush();  // after the login event has told of the link

  // --- what is asked for; cleared by the code that carries it out
  DeeplinkRequests& Requests() { return helper.requests; }
  bool HasPromo() { return Requests().promotion.promo != 0; }
  bool HasPerk() { return Requests().perk != DeeplinkRequests::DefaultPerk; }
  bool HasCurrentReward() { return !Requests().currentRewards.empty(); }
  bool HasScene() { return !Requests().scene.empty(); }
  bool HasReferal() { return !Requests().referal.empty(); }
  bool HasMonolith() { return !Requests().monolith.empty(); }
  bool HasNotificationType() { return !Requests().notificationType.empty(); }
  bool HasHelpshift() { return Requests().notificationType == "helpshift"; }
  bool HasProfileAction() { return !Requests().profileAction.empty(); }
  bool HasPromoCode() { return !Requests().promoCode.empty(); }
  bool HasOpenUrl() { return !Requests().OpenUrl.empty(); }
  static inline std::string MoreGamesSourceTrigger;  // the game that sent the player here

  DeeplinkComponentHelper helper;
};
