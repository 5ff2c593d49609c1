/*
 * Plays an ad network with timed routines and templates. Each format has one Unit, which Load
 * moves from Empty to Loading and Fetch to Ready or back to Empty; showing an advert uses the load
 * up. Results leave as signals that carry the unit's id. The public fault is read at the moment
 * when it matters, so AdTestSuite can change the outcome of a load that is already under way.
 * BidPartner reads the same fault from the network on its own object, but answers through
 * callbacks.
 */
#include "platform/ads/AdNetwork.h"

#include <stdexcept>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "platform/ads/Adverts.h"
#include "platform/plugins/PluginMessages.h"
#include "runtime/app/AppLife.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Music.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(AdNetwork, Component)
void AdNetwork::Describe(ClassTable<AdNetwork>& t) { t.Field("fault", &AdNetwork::fault); }

void AdNetwork::Initialize(std::string sdkKey) {
  sdkKey_ = std::move(sdkKey);
  Start(StartUp());
}

Routine AdNetwork::StartUp() {
  co_await Latency();
  isInitialized_ = true;
  initialized.Emit();
}

void AdNetwork::SetLocalExtraParameter(AdFormat format, const std::string& key, Json value) {
  // Gathers until a Load of this format takes it all.
  Of(format).extras.Set(key, std::move(value));
}

void AdNetwork::Load(AdFormat format, const std::string& adUnit) {
  Unit& unit = Of(format);
  // A load while one is under way or waiting to be shown is dropped without a signal.
  if (unit.state != State::Empty) return;
  unit.id = adUnit;
  unit.state = State::Loading;
  // Leaves the extras empty for the next load, while Status can still name those of this one.
  unit.extrasOfLastLoad = std::exchange(unit.extras, {});
  unit.loading = Start(Fetch(format));
}

Routine AdNetwork::Fetch(AdFormat format) {
  Unit& unit = Of(format);
  // A load may be asked for before Initialize; it waits here.
  co_await Until([this] { return isInitialized_; });
  co_await Latency();
  // An empty id is never filled, whatever the fault.
  bool filled = fault != AdFault::NoFill && !unit.id.empty();
  unit.state = filled ? State::Ready : State::Empty;
  // ShowBanner may have come before the load was done; now that the unit is ready, the banner can
  // be made. This precedes the signal, so listeners find it in place.
  if (format == AdFormat::Banner) SetBannerWanted(isBannerWanted_);
  (filled ? unit.events.loaded : unit.events.loadFailed).Emit(unit.id);
}

void AdNetwork::Show(AdFormat format) {
  // A refusal leaves the unit as it is: an advert that is ready stays ready while another one
  // fills the screen.
  if (IsShowing() || !IsReady(format)) return On(format).displayFailed.Emit(Of(format).id);
  // Emptied at once, so the next Load is accepted while this advert still plays. A failure to show
  // costs the load, too.
  Of(format).state = State::Empty;
  showing_ = Start(Present(format));
}

Routine AdNetwork::Present(AdFormat format) {
  Unit& unit = Of(format);
  co_await NextFrame();
  Ref<Object> made =
      fault == AdFault::FailsToShow ? nullptr : Template::Make("ads/Advert", Owner());
  if (!made) {
    unit.events.displayFailed.Emit(unit.id);
    co_return;
  }
  Ref<Advert> advert = made->Get<Advert>();
  advert->onTapped.Add(this, [&unit] { unit.events.clicked.Emit(unit.id); });
  advert->Play(format, fault);
  AppLife::SetPaused(AppLife::Reason::Covered, true);
  Music::Pause(true);
  unit.events.displayed.Emit(unit.id);

  // Also ends when somebody else destroys the advert, which then earns nothing.
  co_await Until([&advert] { return !advert || advert->IsOver(); });
  // Asked before DestroyNow, after which the advert cannot tell any more.
  bool earned = format == AdFormat::Rewarded && advert && advert->WasWatched();
  if (made) made->DestroyNow();
  // Sound and app resume before the last signals, so their listeners run in a game that is no
  // longer paused.
  Music::Pause(false);
  AppLife::SetPaused(AppLife::Reason::Covered, false);
  if (earned) {
    PluginMessages::Send(PluginMessages::kCallbacks, "setVideoWatcher");
    unit.events.rewarded.Emit(unit.id);
  }
  // Comes last, after any reward, so a listener knows by then whether there was one.
  unit.events.hidden.Emit(unit.id);
}

void AdNetwork::CreateBanner(const std::string& adUnit) { Load(AdFormat::Banner, adUnit); }

void AdNetwork::DestroyBanner() {
  // Otherwise a Fetch still waiting would mark the unit as ready again after this.
  Stop(Of(AdFormat::Banner).loading);
  Of(AdFormat::Banner).state = State::Empty;
  if (banner_) banner_->DestroyNow();
  isBannerWanted_ = false;
}

// Remembers the wish even when there is no banner yet. The banner is made once, from a ready unit,
// and afterwards only switched on and off.
void AdNetwork::SetBannerWanted(bool wanted) {
  isBannerWanted_ = wanted;
  Unit& unit = Of(AdFormat::Banner);
  if (!banner_ && unit.state == State::Ready) {
    banner_ = Template::Make("ads/Banner", Owner());
    if (!banner_) return;
    banner_->Get<BannerAdvert>()->onTapped.Add(this,
                                               [&unit] { unit.events.clicked.Emit(unit.id); });
  }
  if (banner_) banner_->SetActive(wanted);
}

void AdNetwork::ShowMediationDebugger() { Template::Make("ads/TestSuite", Owner()); }

std::string AdNetwork::Status() const {
  // In the order of State, whose value is the index.
  constexpr const char* kStates[] = {"empty", "loading", "ready"};
  std::string text = Str("Version ", kVersion, isInitialized_ ? ", running" : ", not started",
                         sdkKey_.empty() ? ", no key" : "", "\nFault: ", EnumName(fault));
  for (const auto& [name, index] : NamesOf(AdFormat{}).Members()) {
    const Unit& unit = units_[index];
    text += Str("\n", name, " \"", unit.id, "\": ", kStates[static_cast<int>(unit.state)]);
    for (const auto& [key, value] : unit.extrasOfLastLoad.Entries()) text += ", " + key;
  }
  return text;
}

// The network's own screen for developers: how it is, and what is to go wrong next.
class AdTestSuite : public Component {
 public:
  static void Describe(ClassTable<AdTestSuite>& t) {
    t.Field("status", &AdTestSuite::status).Call("NextFault", &AdTestSuite::NextFault);
  }
  Ref<Label> status;

  void NextFault() {
    AdNetwork* network = Owner()->GetAbove<AdNetwork>();
    int count = static_cast<int>(NamesOf(AdFault{}).Members().size());
    // Wraps round: after ClosesEarly, 4 of 5 faults, (4 + 1) % 5 leads back to None.
    network->fault = static_cast<AdFault>((static_cast<int>(network->fault) + 1) % count);
  }
  void OnFrame() override {
    if (auto* network = Owner()->GetAbove<AdNetwork>()) status->SetText(network->Status());
  }
  // Closing the screen switches it off; it then removes itself, and the next call of
  // ShowMediationDebugger makes a new one.
  void OnDisabled() override { Owner()->Destroy(); }
};
REGISTER_COMPONENT(AdTestSuite, Component)

REGISTER_COMPONENT(BidPartner, Component)

void BidPartner::Initialize(const std::string& appId) {
  if (Trim(appId).empty()) throw std::invalid_argument("A bidding partner needs an app id.");
  isInitialized_ = true;
}

// Takes the request by value, since the routine outlives its caller. Just one of the two callbacks
// is called, without a check, so both must be set.
Routine BidPartner::Answer(Request request) {
  co_await Seconds(0.2f);
  auto* network = Get<AdNetwork>();
  // Without an AdNetwork on the same object it always bids.
  bool bids = !network || network->fault != AdFault::NoFill;
  Json answer = Json::MakeMap({{"slot", request.slot},
                               {"size", Str(request.width, "x", request.height)},
                               {"mediator", mediator},
                               {"test", testMode},
                               {"bid", bids}});
  if (logging) Log::Info("BidPartner: " + answer.Write());
  (bids ? request.onSuccess : request.onFailure)(answer);
}
