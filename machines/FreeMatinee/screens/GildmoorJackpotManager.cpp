/*
 * Keeps a stock of spins that watched videos fill and started spins drain, and offers a video when
 * a spin is asked for with none left. Notices drive it: a watched video adds spins and counts
 * towards the day's limit, a started spin takes one and notes the jackpots won, and new knobs
 * change the limits. CanSpin has to run before the spin's start is announced, because it decides
 * whether that spin leaves the stock alone. The rest of the game asks its questions through
 * function slots filled here.
 */
#include "machines/FreeMatinee/screens/GildmoorJackpotManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/ReelsManager.h"
#include "game/staff/StaffPage.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ServerHandler.h"
#include "game/tracking/UserProperties.h"
#include "machines/FreeMatinee/RurIdedazaSlotMachine.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(GildmoorJackpotManager, Component)
void GildmoorJackpotManager::Describe(ClassTable<GildmoorJackpotManager>& t) {
  using Self = GildmoorJackpotManager;
  t.Call(kSpinStarted, &Self::OnSpinStarted).Call(kSpinEnded, &Self::OnSpinEnded);
  t.Call(kVideoSpinsWatched, &Self::OnVideoSpinsWatched).Call(kDataReady, &Self::ReadKnobs);
}

namespace {

using Mode = GildmoorJackpotManager;

constexpr StoredDay kCappedDay("capped");
constexpr StoredCount kVideos("videos_today");

// A reference into the player's state, so assigning through it changes the player at once;
// SaveState has to follow.
int& Stock() { return Player::Instance().adsSpins; }
bool IsItsLevel() { return LevelManager::currentLevelName() == Mode::kLevel; }

// Adds nothing when the manager was never made or another machine is played. It copies the visit's
// own spin and credit entries, so those must be set before it runs.
void AddToSummary(Json& visit) {
  const Mode* mode = Mode::IfMade();
  if (!mode || !Mode::machine()) return;
  visit.Set("Ads Jackpot", LevelManager::currentLevelName());
  visit.Set("GMJ Spins", Json(visit["Paid Spins"]));
  visit.Set("GMJ Credits Spent", Json(visit["Credits Spent"]));
  visit.Set("GMJ Credits Earned", Json(visit["Credits Earned"]));
  visit.Set("GMJ GMS Trigger", mode->GMSTriggerTimes);
  visit.Set("GMJ Jackpot Won", mode->UltJackpotWon);
}

// Where IfMade is used, the answer is 0 or false while no manager exists. CanSpin answers true on
// other levels, so an empty stock doesn't hold back ordinary machines.
FILL_SLOTS {
  VideoSpinSlots::IsLevel = [] { return IsItsLevel(); };
  VideoSpinSlots::SpinsPerVideo = [] {
    return Mode::IfMade() ? Mode::IfMade()->SpinsPerVideo() : 0;
  };
  VideoSpinSlots::CanEarnMore = [] { return Mode::Instance()->CanEarnMoreSpins(); };
  VideoSpinSlots::CappedToday = [] { return Mode::Instance()->CappedToday(); };
  VideoSpinSlots::CanSpin = [] { return !IsItsLevel() || Mode::Instance()->CanSpin(); };
  LobbySlots::IsVideoJackpotEnabled = [] { return Mode::IfMade() && Mode::IfMade()->IsOn(); };
  LobbySlots::AddFeatureButtons.Add(
      [](Object* row) {
        if (!Mode::Instance()->IsAvailable()) return;
        FD::Execute("GildmoorJackpotManager", GildmoorJackpotModeConsts::tryAddingSliderButton,
                    {Ref<Object>(row)});
      },
      1);
  VisitSlots::AddToSummary.Add([](Json& visit) { AddToSummary(visit); });
  UserProperties::Collect.Add([](Json& user) {
    if (!LobbySlots::IsVideoJackpotEnabled()) return;
    user.Set("Lifetime Video Watched for Spins", Mode::Instance()->TotalVideoWatched());
  });
}

void RefreshVideoSpinButtons() {
  NotificationCenter::PostNotification(nullptr, kCollectRewardedVideoSpins);
}

const StaffOptions videoJackpotOptions("DebugOptions_Ads", [](StaffPage& page) {
  page.Category("Video Jackpot");
  page.Number(
          "Spins", [] { return Decimal(Stock()); },
          [](Decimal spins) {
            // The page enters a total but AddSpins takes a difference: with 20 in stock, entering
            // 35 adds 15 and entering 5 adds -15. The largest stock still applies.
            Mode::Instance()->AddSpins(spins.ToInt() - Stock());
            RefreshVideoSpinButtons();
          })
      .Range(0, 1000);
  page.Value("Videos towards the limit", [] { return Str(kVideos.Today()); });
  page.Toggle(
      "Limit reached today", [] { return Mode::Instance()->CappedToday(); },
      [](bool capped) {
        Mode::Instance()->SetCappedToday(capped);
        RefreshVideoSpinButtons();
      });
});

}  // namespace

void GildmoorJackpotManager::OnCreated() {
  Owner()->KeepAcrossLoads();
  // Knobs and counters must be read before GrantInitialSpins. It needs the gift's size and the
  // stock's limit, and it writes spinsGetTotal back, which would overwrite the saved total if that
  // were still 0.
  ReadKnobs();
  LoadCounters();
  FD::RegisterManager(this)
      .Action(GildmoorJackpotModeConsts::tryAddingSliderButton,
              &Mode::TryGildmoorJackpotButtonAddition)
      .Action(GildmoorJackpotModeConsts::destroySliderButton, &Mode::DestroyGildmoorJackpotButton);
  NotificationCenter::AddObserver(this, {kSpinStarted, kSpinEnded, kVideoSpinsWatched, kDataReady});
  Scenes::OnLoaded().Add(this, [this](const std::string& scene) {
    // Loading a game scene begins a visit, so the tracking starts from zero there and other scenes
    // leave it as it was.
    if (GameLevelLoadLogic::KindOf(scene) != GameScenes::game) return;
    ResetTrackingParameters();
    GrantInitialSpins();
  });
  // Covers a manager that is made when its level is already the current one.
  GrantInitialSpins();
}

void GildmoorJackpotManager::ReadKnobs() {
  const Json sent = KnobsModel::GetGildmoorJackpotData().getData();
  _knobEnabled = sent["en"].AsBool(_knobEnabled);
  for (auto [key, value] :
       {std::pair("ifs", &_initialFreeSpins), std::pair("vsa", &_spinsPerVideo),
        std::pair("dl", &_maximumVideosADay), std::pair("ms", &_maxSpinAccrual)}) {
    *value = std::max(sent[key].AsInt(*value), 0);
  }
}

void GildmoorJackpotManager::LoadCounters() {
  spinsGetTotal = Preferences::GetInt("spinsGetTotal");
  spinedTotal = Preferences::GetInt("spinedTotal");
  totalVideoWatched = Preferences::GetInt("totalVideoWatched");
}

// At the first visit: a new player's first lobby stands before the knobs have come.
void GildmoorJackpotManager::GrantInitialSpins() {
  // The stored flag lets the gift through once, so later calls, from OnCreated or from a scene's
  // loading, do nothing.
  if (!IsItsLevel() || Preferences::GetInt("claimedInitialFreeSpin") != 0) return;
  Preferences::Set("claimedInitialFreeSpin", 1);
  AddSpins(_initialFreeSpins);
}

RurIdedazaSlotMachine* GildmoorJackpotManager::machine() {
  // PlayedMachine returns a reference, so the engine and its machine are checked first. The cast
  // then gives null for a machine of another kind.
  SlotsEngine* engine = SlotsEngine::IfMade();
  return engine && engine->machine() ? dynamic_cast<RurIdedazaSlotMachine*>(&PlayedMachine())
                                     : nullptr;
}

bool GildmoorJackpotManager::levelMet() { return Player::Instance().level() > 1; }

bool GildmoorJackpotManager::IsAvailable() const {
  return _knobEnabled && levelMet() && LevelManager::ContainsLevel(kLevel);
}

// --- earning spins

bool GildmoorJackpotManager::CappedToday() const { return kCappedDay.IsToday(); }

void GildmoorJackpotManager::SetCappedToday(bool capped) {
  // Today's date lifts itself, since tomorrow it no longer equals today; an empty Day lifts the
  // limit at once.
  kCappedDay.Set(capped ? Day::Today() : Day());
}

// At least, not equal: the knob can be lowered beneath a stock already held.
bool GildmoorJackpotManager::ShowMAXOnSipinBtn() const { return Stock() >= _maxSpinAccrual; }

void GildmoorJackpotManager::OfferVideo() {
  // Counts the attempt before it's known whether a video may be offered, so refusals are included.
  ++GMSTriggerTimes;
  VideoSlots::Route& route = VideoSlots::Of(VideoAdType::rewardedVideoSpins);
  if (CanEarnMoreSpins())
    route.Offer(true);
  else
    route.NotAvailable();
}

void GildmoorJackpotManager::OnVideoSpinsWatched() {
  if (!IsItsLevel()) return;
  // The stored count doesn't yet include this video. With a limit of 10 and 9 stored, this is the
  // tenth: it closes the day and sets the count back to 0, so a limit lifted by the staff begins a
  // full new round. The last video still earns its spins below.
  const bool isLast = kVideos.Today() + 1 >= _maximumVideosADay;
  if (isLast) SetCappedToday(true);
  kVideos.SetToday(isLast ? 0 : kVideos.Today() + 1);
  Preferences::Set("totalVideoWatched", ++totalVideoWatched);
  AddSpins(_spinsPerVideo);
}

void GildmoorJackpotManager::AddSpins(int amount) {
  // Cuts the gift to the room left: with 48 in stock and a limit of 50, five spins become two. The
  // lifetime total below grows by the two, not the five.
  amount = std::min(amount, _maxSpinAccrual - Stock());
  Stock() += amount;
  Preferences::Set("spinsGetTotal", spinsGetTotal += amount);
  Player::Instance().SaveState(true);
}

// --- spending them

bool GildmoorJackpotManager::CanSpin() {
  // Besides answering, this remembers whether the coming spin was already paid for, and
  // OnSpinStarted relies on it. Such a spin may go even with an empty stock.
  nextSpinIsPaid_ = PlayedMachine().NextToken() == SpinType::NORMAL;
  if (Stock() > 0 || nextSpinIsPaid_) return true;
  // During the last spin the button reads "STOP".
  ReelsManager* reels = ReelsManager::Instance();
  // The last spin leaves the stock at 0 while its reels still turn, so a press then means stop and
  // must not bring up an offer.
  if (reels->GetLastReelState() != ReelState::idle)
    reels->StopButtonPressed();
  else
    OfferVideo();
  return false;
}

void GildmoorJackpotManager::OnSpinStarted() {
  const RurIdedazaSlotMachine* played = machine();
  if (!played || !IsItsLevel()) return;
  // Reads and clears the flag in one step, so the exemption covers a single spin and the next one
  // draws on the stock.
  if (!std::exchange(nextSpinIsPaid_, false)) {
    Stock() = std::max(Stock() - 1, 0);
    Preferences::Set("spinedTotal", ++spinedTotal);
    // Saved as the spin starts, before its reels stop, so the spin is already spent if the game
    // closes midway.
    Player::Instance().SaveState(true);
    ServerHandler::RequestDataFlush();
  }
  // The spin under way goes on; without this, automatic play would ask for another and run into
  // the offer.
  if (Stock() == 0) Game::StopAutoSpin();

  // The amounts are noted at the start because the machine resets the winners' pools once the
  // reels have stopped, and a celebration after that would read the reset value.
  symbolJackpotWinAwards.clear();
  for (Symbol symbol : played->winningJackpots) {
    symbolJackpotWinAwards.emplace_back(symbol, played->GetJackpotValue(symbol));
  }
}

void GildmoorJackpotManager::OnSpinEnded() {
  // Only ever sets the flag, so a later spin can't wipe out the win before the visit's summary is
  // written.
  if (machine() && machine()->UltJackpotWon) UltJackpotWon = true;
}

Decimal GildmoorJackpotManager::GetWinningJackpotValue(Symbol symbol) const {
  for (const auto& [won, value] : symbolJackpotWinAwards) {
    if (won == symbol) return value;
  }
  return 0;
}

void GildmoorJackpotManager::ResetTrackingParameters() {
  GMSTriggerTimes = 0;
  UltJackpotWon = false;
}

// --- the card in the lobby

void GildmoorJackpotManager::TryGildmoorJackpotButtonAddition(Ref<Object> grid) {
  Ref<Object>& card = GildmoorJackpotMachineButtonInstance;
  // A card still standing makes a repeated request do nothing, which keeps the row to one.
  if (card) return;
  card = Template::Make("NotAutoLoaded/GildmoorJackpotMachineButton", grid);
  if (card) card->SetName("0_" + card->Name());  // its place in the row
}

void GildmoorJackpotManager::DestroyGildmoorJackpotButton() {
  // The reference is emptied before the card is destroyed, so a second call finds nothing and a
  // later addition can make a new card.
  if (Object* card = std::exchange(GildmoorJackpotMachineButtonInstance, nullptr)) {
    card->SetActive(false);
    card->Destroy();
  }
}
