#pragma once
// Our stand-in for a phone's ad network. It advertises the game's own machines, fetches nothing and
// tells nobody, but behaves as a real one does: all takes time, and all may go wrong.
//
//   Load   loaded | loadFailed
//   Show   displayFailed | displayed, [clicked], [rewarded], hidden
//
// While an advert fills the screen the app counts as paused.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "core/Json.h"
#include "core/Slot.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

NAMED_ENUM(AdFormat, Rewarded, Interstitial, Banner)
NAMED_ENUM(AdFault, None, NoFill, FailsToShow, Lags, ClosesEarly)

struct AdSubject {
  std::string art;  // the atlas with its "logo", "sign", "hero" and "background"
  std::string slogan;
  Colour colour;
};

class AdNetwork : public Component {
 public:
  static void Describe(ClassTable<AdNetwork>& t);
  static constexpr const char* kVersion = "1.0.0";
  static constexpr float kBannerShare = 0.092f;  // of the screen's height
  static inline constinit Slot<std::vector<AdSubject>()> Subjects;

  AdFault fault = AdFault::None;

  struct Events {  // each names its ad unit
    Signal<const std::string&> loaded, loadFailed, displayed, displayFailed, clicked, rewarded,
        hidden;
  };
  Events& On(AdFormat format) { return Of(format).events; }
  Signal<> initialized;  // comes whatever the fault

  void Initialize(std::string sdkKey);
  bool IsInitialized() const { return isInitialized_; }
  // Goes with the next load.
  void SetLocalExtraParameter(AdFormat format, const std::string& key, Json value);

  // --- what fills the screen
  void Load(AdFormat format, const std::string& adUnit);
  bool IsReady(AdFormat format) { return Of(format).state == State::Ready; }
  void Show(AdFormat format);
  bool IsShowing() const { return showing_.IsRunning(); }

  // --- the banner, at the top; it may be told to show before it is made
  void CreateBanner(const std::string& adUnit);
  void ShowBanner() { SetBannerWanted(true); }
  void HideBanner() { SetBannerWanted(false); }
  void DestroyBanner();

  void ShowMediationDebugger();
  std::string Status() const;

 private:
  enum class State { Empty, Loading, Ready };
  struct Unit {
    Events events;
    std::string id;
    State state = State::Empty;
    Json extras, extrasOfLastLoad;
    RoutineHandle loading;
  };
  Unit& Of(AdFormat format) { return units_[static_cast<int>(format)]; }
  RoutineWait Latency() const { return Seconds(fault == AdFault::Lags ? 8 : 0.3f); }
  Routine StartUp();
  Routine Fetch(AdFormat format);
  Routine Present(AdFormat format);
  void SetBannerWanted(bool wanted);

  std::string sdkKey_;
  bool isInitialized_ = false, isBannerWanted_ = false;
  Unit units_[3];
  RoutineHandle showing_;
  Ref<Object> banner_;
};

// A partner who bids for an advert's place before the network loads it.
class BidPartner : public Component {
 public:
  struct Request {
    int width, height;
    std::string slot;
    std::function<void(const Json&)> onSuccess, onFailure;
  };
  void Initialize(const std::string& appId);  // throws when that is no id
  bool IsInitialized() const { return isInitialized_; }
  RoutineHandle Bid(Request request) { return Start(Answer(std::move(request))); }

  std::string mediator;
  bool logging = false, testMode = false;

 private:
  Routine Answer(Request request);
  bool isInitialized_ = false;
};
