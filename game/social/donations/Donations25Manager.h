#pragma once
// Keeps the donations' rules for as long as the game lives, and feeds them its scenes and pauses.
// All else is asked of the handler.
#include <memory>

#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/social/donations/ADonationsHandler.h"

class Donations25Manager : public SceneSingleton<Donations25Manager> {
 public:
  // The donee, a limit or a list has changed: draw anew.
  static constexpr Notice<> NOTIFICATION_DONOR_UPDATE{"OnNewDonationSelected"};

  // Players meet in the leagues, so nobody is asked to give before those open.
  static bool IsOffered();
  static ADonationsHandler* Handler() { return Instance() ? Instance()->handler_.get() : nullptr; }
  static Decimal BasePackSize();  // 0 without a catalogue
  static Decimal ToCredits(const Decimal& packs) { return (packs * BasePackSize()).Round(); }

  static void AddLog(const std::string& line);  // on the staff's devices
  static std::string GetLog();

  void InitSceneSingleton() override;
  void OnAppPause(bool paused) override {
    if (handler_) handler_->OnAppPause(paused);
  }

 private:
  std::unique_ptr<ADonationsHandler> handler_;
};
