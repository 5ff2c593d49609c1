// An evening of hundreds of spins without a server, the same for each seed. Every spin pays what
// the engine reports, and other doors what they tell the analytics. tests/game/soak has the player
// who also buys, meets others and is killed. To play longer:
//   SOAK_SPINS=5000 SOAK_SEED=7 ./test Soak
#include <gtest/gtest.h>

#include <cstdlib>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/net/HttpExchange.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/presentation/pieces/SpinSwitches.h"
#include "game/purchases/PurchaseAnalytics.h"
#include "game/purchases/PurchaseModel.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/tracking/Events.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Art.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/SceneView.h"
#include "tests/game/goals/NoSurpriseGoals.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/Features.h"

namespace {

// Books what the game says it takes and gives.
class Bookkeeper : public Component {
 public:
  static void Describe(ClassTable<Bookkeeper>& t);
  void OnCreated() override {
    Owner()->KeepAcrossLoads();
    NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
    NotificationCenter::AddObserver(this, kPurchaseCompleted);
    NotificationCenter::AddObserver(this, kCheckStatus);
    balance = Player::Instance().credits();
    gifts_ = Player::Instance().bonuses_collected;
    tracked_.onEvent = [this](std::string_view event, const Json& data) {
      auto book = [&](const char* amount, int sign) {
        balance += Decimal::ParseOr(data[amount].AsText(), 0) * sign;
      };
      if (event == "credits_value") book("Count", -1);
      // The matinee's wins are reported as gifts, but are booked with their spins.
      const bool isWin = data["Source"].AsText() == Events::GILDMOOR_JACKPOT_WIN;
      if (event == "Free Credits" && !isWin) book("Amount Collected", 1);
      if (event == "Twinvale Result") book("End Credits", 1);
      if (event == "Multiplier Wheel Complete") {
        book("Final Credits", 1);
        book("Initial Credits", -1);
        wheelExtra_ = data["Final Credits"].AsDecimal() - data["Initial Credits"].AsDecimal();
      }
      // The house prize is reported whole, with what the wheel has just added.
      if (event == "Free Credits" && data["Source"].AsText() == Events::HOUSE_PRIZE) {
        balance -= wheelExtra_;
      }
    };
  }
  void OnSlotsEngine_SpinEnded() {
    balance += SlotsEngine::Instance()->machine()->finalCreditPayout;
    won_ += SlotsEngine::Instance()->machine()->finalCreditPayout;
    ++spins;
  }
  // The crab pots are picked and paid after their spin has ended.
  void PicksPaid() { balance += SlotsEngine::Instance()->machine()->freespinHitCreditValue; }
  void OnPurchaseCompleted(const Notification& notice) {
    const PurchaseRef purchase = notice.Get(kPurchaseCompleted);
    balance += PurchaseAnalytics::TotalWithRebuy(*purchase);
  }
  void OnFrame() override {
    const Player& player = Player::Instance();
    if (player.bonuses_collected != gifts_) balance += player.last_daily_amount;
    gifts_ = player.bonuses_collected;
    wheelExtra_ = 0;
    // Free spins that he walks out on are played without the reels.
    balance += player.properties.total_won - std::exchange(won_, player.properties.total_won);
  }
  Decimal balance;
  int spins = 0;

 private:
  TrackedEvents tracked_;
  int gifts_ = 0;
  Decimal wheelExtra_;  // of this frame
  Decimal won_ = Player::Instance().properties.total_won;
};
REGISTER_COMPONENT(Bookkeeper, Component)
void Bookkeeper::Describe(ClassTable<Bookkeeper>& t) {
  t.Call(kSlotsEngineSpinEnded, &Bookkeeper::OnSlotsEngine_SpinEnded);
  t.Call(kPurchaseCompleted, &Bookkeeper::OnPurchaseCompleted);
  t.Call(kCheckStatus, &Bookkeeper::PicksPaid);
}

// Neither the date nor the speed of the computer has a say: a seed is the same evening each time.
class Metronome : public Component {
 public:
  void OnFrame() override {
    SystemClock::Advance(TimeSpan::Seconds(Time::kStep));
    Art::Prepare({});  // curtains wait for the pictures
  }
};
REGISTER_COMPONENT(Metronome, Component)

constexpr int kRiches = 1'000'000'000;

int Setting(const char* name, int standard) {
  const char* text = std::getenv(name);
  return text ? ParseInt(text).value_or(standard) : standard;
}

class SoakTest : public testing::Test {
 protected:
  SoakTest() {
    JsonApiRequester::Instance() = JsonApiRequester("http://127.0.0.1:1");  // plays alone
    HttpExchange::patience = 2;  // and hears so at the same moment of each evening
    SystemClock::Freeze(DateTime(2026, 12, 14, 12) + TimeSpan::Days(seed_ % 7));
    Random::Rules().Seed(seed_);
    Random::Looks().Seed(seed_);
    CountForHousePrize(true);
    OfferLarkholm(true);
    BigWinSlots::TryShowForcedReviewPrompt.Restore();
    Art::BeginFrame(0.05f);  // nobody looks
    stage_.OpenScene("Generic_Bootstrap");
    Player::Instance().SetLevel(20);  // no machine waits for a level
    Economy::setLevel(20, false);
    Player::Instance().SetCredits(kRiches);
    books_ = Object::Make("Books")->Add<Bookkeeper>();
    books_->Owner()->Add<Metronome>();
  }
  ~SoakTest() override {
    SystemClock::Thaw();
    HttpExchange::patience = 0;
  }

  int Any(int count) { return choice_.Next(count); }
  bool InLobby() const { return Scenes::IsLoaded("Generic_MainMenu"); }

  // Of those that something else covers, none answers.
  template <class T>
  void TapAny() {
    std::vector<T*> all = Scenes::FindAll<T>();
    for (int tries = 0; tries < 20 && !all.empty(); ++tries) {
      if (stage_.Tap(all[Any(static_cast<int>(all.size()))]->Owner())) return;
    }
  }
  void TapAnywhere() {
    Vec2 pixel = SceneView::Size() * Vec2{choice_.Range(0, 1), choice_.Range(0, 1)};
    Pointer::Down(pixel);
    stage_.Step(1 + Any(5));
    Pointer::Up(pixel);
    stage_.Step();
  }
  void HoldSpin() {
    Ref<Object> spin = stage_.Find("Controls/Spin");
    if (!spin) return;
    spin->Call("OnPress", true);
    stage_.Wait(1.5f);
    if (spin) spin->Call("OnPress", false);
  }
  void Refill() {
    books_->balance += kRiches - Player::Instance().credits();
    PlayerScore::SetCredits(kRiches);
  }
  void Act() {
    int what = Any(100);
    if (what == 0 && Player::Instance().credits() < kRiches / 100) Refill();  // after a while
    if (what < 8)
      TapAny<Button>();
    else if (what < 12)
      TapAnywhere();
    else if (what < 16)
      stage_.Press("Escape");
    else if (InLobby())
      TapAny<MachineDisplayRoot_03>();
    else if (what < 22)
      HoldSpin();
    else if (what < 24)
      stage_.Tap("Home/Back");
    else if (!stage_.Tap("Controls/Spin"))
      TapAny<Button>();
    stage_.Step(Any(what % 2 == 0 ? 10 : 200));
  }
  bool ComesToRest() {
    return stage_.WaitUntil(
        [this] { return EndWhatRuns(stage_, choice_, [this] { TapAny<Button>(); }); }, 600);
  }

  const int seed_ = Setting("SOAK_SEED", 1), spins_ = Setting("SOAK_SPINS", 200);
  Random choice_{static_cast<std::uint64_t>(seed_)};
  Stage stage_;
  Ref<Bookkeeper> books_;
};

TEST_F(SoakTest, NothingIsLeftBehindByARestlessPlayer) {
  while (books_->spins < spins_) Act();
  ASSERT_TRUE(ComesToRest()) << Scenes::ActiveName() << " holds the window '"
                             << AbstractWindowsManager::Instance()->DebugGetCurrentWindowName()
                             << "', " << SlotsEngine::Instance()->GetOverlayCount()
                             << " overlays, curtain " << TransitionUI::Instance()->IsActivated()
                             << ", free spins " << EnumName(FreeSpinSlots::Status());
  EXPECT_EQ(SlotsEngine::Instance()->GetOverlayCount(), 0);
  EXPECT_EQ(Player::Instance().credits(), books_->balance);
  const std::string complaints = stage_.Complaints();
  for (std::string_view line : Split(complaints, '\n')) {
    EXPECT_TRUE(line.empty() || Contains(line, "User_Cancelled")) << line;  // he may think twice
  }
}

}  // namespace
