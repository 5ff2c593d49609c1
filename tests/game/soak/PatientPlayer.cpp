#include "tests/game/soak/PatientPlayer.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <vector>

#include "core/Json.h"
#include "core/Text.h"
#include "game/bonuses/comps/CompsManager.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/leagues/LeaguesManager.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/sales/rebuy/RebuyBonusHandler.h"
#include "game/sales/vault/TheVaultController.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/ui/windows/WindowStack.h"
#include "platform/LocalFile.h"
#include "platform/plugins/DesktopNotices.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Object.h"
#include "tests/game/purchases/Till.h"

namespace {

// --- what comes again

// None before he has the feature; nothing is left when it is ready.
using Wait = std::optional<TimeSpan>;
constexpr TimeSpan kNow, kTolerance = TimeSpan::Minutes(1);
constexpr TimeSpan kDay = TimeSpan::Hours(25);  // as the clock goes back

bool IsInAClub() { return LeaguesManager::IsAvailableAndInGuild(); }

Wait UntilAPowerPlay() {
  constexpr StoredDay kLast("FreePowerPlayPurchaseToday");
  if (!IsInAClub()) return {};
  const LeaguesPowerPlay& play = LeaguesManager::Instance()->PowerPlay;
  return std::max((kLast.Get() + 1).Begin() - SystemClock::UtcNow(),
                  TimeSpan::Seconds(play.SecondsLeft()));
}

Wait UntilATournamentEnds() {
  const auto* tournaments = BYOCTournamentManager::Instance();
  if (!tournaments || !BYOCTournamentManager::IsSwitchedOn()) return {};
  TimeSpan left = TimeSpan::Max();  // none runs
  for (const TournamentRef& one : tournaments->getTournamentList()) {
    left = std::min(left, TimeSpan::Seconds(one->getSecondsLeft()));
  }
  return left;
}

Wait UntilCashBack() {
  const CashBackController* pots = CashBackController::Instance();
  if (!pots || !CashBackController::IsCashBackUnlocked()) return {};
  return pots->CashBackRemainingTime();
}

// What begins anew by itself has nothing to take.
const struct {
  const char* name;
  TimeSpan period;
  Wait (*left)();
  void (*take)();
} kComesAgain[] = {
    {"store gift", TimeSpan::Minutes(12),
     [] { return Wait(StoreGiftManager::GetTimeSpanRemaining()); },
     [] { StoreGiftManager::Instance()->HandleCollect(); }},
    {"bonus wheel", TimeSpan::Hours(4),
     [] { return Wait(BonusWheelManager::GetTimeUntilNextBonusWheelSpin()); },
     [] {
       BonusWheelManager::Instance()->spinBonusWheel();
       BonusWheelManager::Instance()->CollectLoginBonus();
     }},
    {"power play", kDay, &UntilAPowerPlay,
     [] { LeaguesManager::Instance()->PowerPlay.FreePowerPlayActive(); }},
    {"cash back", TimeSpan::Days(6) + kDay, &UntilCashBack,
     [] { CashBackController::Instance()->CollectCashBackAmount(); }},
    {"league season", TimeSpan::Days(7),
     [] {
       return IsInAClub() ? Wait(LeaguesManager::Instance()->GetSeasonTimeRemaining()) : Wait();
     }},
    {"tournament", TimeSpan::Hours(1), &UntilATournamentEnds},
    {"daily goals", kDay,
     [] {
       DailyGoalsManager& goals = *DailyGoalsManager::Instance();
       return goals.FeatureCanBeShown() ? Wait(goals.remainTime()) : Wait();
     }},
    {"vault", TimeSpan::Days(8), [] { return Wait(TheVault().TimeLeft()); }},
};

// --- notices, by the type that they carry

// What is said to a player who turns away mustn't wait for the next visit.
class TurningAway : public Component {
 public:
  static inline bool hasHappened = false;  // in this visit
  void OnCreated() override { Owner()->KeepAcrossLoads(); }
  void OnAppPause(bool paused) override { hasHappened |= paused; }
};
REGISTER_COMPONENT(TurningAway, Component)
bool HasTurnedAway() { return TurningAway::hasHappened; }

const struct {
  const char* type;
  bool (*isTrue)();
} kNotices[] = {
    {"1", [] { return BonusWheelManager::Instance()->HasSomethingToGive(); }},
    {"18", &RebuyBonusHandler::IsOpen},
    {"19", &HasTurnedAway},  // a perk runs
    {"20", &HasTurnedAway},  // so does a tournament
    {"37", [] { return std::abs(TheVault().TimeLeft().TotalHours() - 24) < 2; }},
    {"50", [] { return FreeTimeBonusManager::Instance()->IsReady(); }},
};

bool IsOver(const DesktopNotice& notice) {
  const std::string type = Json::Parse(notice.extraData)["notification_type"].AsText();
  const auto* known = std::ranges::find(kNotices, type, [](auto& kind) { return kind.type; });
  return known != std::end(kNotices) && !known->isTrue();
}

std::string told, toldTooLate;  // in this visit

void Hear(const DesktopNotice& notice) {
  std::string& all = IsOver(notice) ? toldTooLate : told;
  all += Str(all.empty() ? "" : " / ", notice.message);
}

// --- when he comes

constexpr struct {
  int afterVisit, days;
} kAbsences[] = {{9, 3}, {20, 30}, {40, 152}};

TimeSpan OffsetAt(DateTime utc) { return SystemClock::ToLocal(utc) - utc; }

// The first full hour after which local clocks differ from before; none until `end`.
std::optional<DateTime> ChangeOfClocks(DateTime begin, DateTime end) {
  constexpr std::int64_t kHour = TimeSpan::Hours(1).Ticks();
  DateTime hour = DateTime::FromTicks((begin.Ticks() / kHour + 1) * kHour);
  for (; hour < end; hour = hour + TimeSpan::Hours(1)) {
    if (OffsetAt(hour) != OffsetAt(hour - TimeSpan::Seconds(1))) return hour;
  }
  return std::nullopt;
}

// --- a visit

class PatientPlayer : public RestlessPlayer {
 public:
  PatientPlayer(Diary& diary, const std::string& folder, const Weeks& weeks, int visit)
      : RestlessPlayer(diary, {.folder = folder, .seed = weeks.seed * 1000 + visit, .level = 0}),
        weeks_(weeks),
        visit_(visit),
        folder_(folder),
        memory_(Json::Parse(LocalFile::Read(folder + "/memory.json").value_or("{}"))) {
    Object::Make("TurningAway")->Add<TurningAway>();
  }

  void Visit() {
    const std::string begin = SystemClock::Now().ToText("ddd yyyy-MM-dd HH:mm");
    const DateTime end = SystemClock::UtcNow() + TimeSpan::Minutes(weeks_.minutes);
    game_->WaitUntil(&WholeGame::InLobby, 60);
    game_->WaitForTheCurtain();
    ExpectWhatWasPromised();
    SeeWhatGreets();
    TakeWhatIsReady();
    if (visit_ % 7 == 5) Till::Buy(*game_, "id_credits3");
    JoinAClub();
    for (int taps = Any(20); taps > 0; --taps) LookAround();
    ComesToRest();
    GoToAMachine();
    while (SystemClock::UtcNow() < end) PlayOn();
    ComesToRest();
    TakeWhatIsReady();

    WriteJournal(begin);
    JudgeTheWeek();
    diary_.clock = NextVisit().Ticks();
    leaves_ = Any(3) > 0;
    for (int rounds = leaves_ ? 0 : Any(30); rounds > 0; --rounds) PlayOn();  // killed amidst it
    Die();
  }

 private:
  static std::vector<std::string> OpenWindows() {
    std::vector<std::string> names;
    for (const Object* window : WindowStack::FromTop()) names.push_back(window->Name());
    return names;
  }

  // What he hasn't had for two weeks is as good as new.
  void See(const std::string& what) {
    constexpr int kForgotten = 14;
    const std::string before = memory_["seen"][what].AsText();
    if (before.empty() || Day::Today() - Day::Parse(before) > kForgotten) news_.push_back(what);
    Json seen = memory_["seen"];
    seen.Set(what, Day::Today().ToText());
    memory_.Set("seen", seen);
  }

  // Neither the reels' own shows are news, nor what he has opened himself.
  void LookForNews() {
    if (Comps().IsWheelAvailable()) See("a free drink");
    if (OpenWindows().empty())
      tapsBefore_ = diary_.taps;
    else if (!AtRestSlots::IsPlayShown() && diary_.taps == tapsBefore_)
      See(OpenWindows().front());
  }

  // Mostly he takes what is offered.
  void AnswerWindow() {
    const std::string window = OpenWindows().front();
    auto isOpen = [&] { return !OpenWindows().empty() && OpenWindows().front() == window; };
    for (const char* key : {Any(4) > 0 ? "Return" : "Escape", "Escape"}) {
      game_->Wait(1.5f);
      if (isOpen()) game_->Press(key);
    }
    game_->Wait(1);
    if (isOpen()) game_->CloseWindows();
  }

  void SeeWhatGreets() {
    constexpr int kMostWindows = 12;
    auto isOpen = [] { return !OpenWindows().empty(); };
    while (std::ssize(greetings_) < kMostWindows && game_->WaitUntil(isOpen, 8)) {
      greetings_.push_back(OpenWindows().front());
      LookForNews();
      AnswerWindow();
      HearComplaints();
    }
  }

  void ExpectWhatWasPromised() {
    const std::string now = SystemClock::UtcNow().ToText();
    for (const auto& [name, period, left, take] : kComesAgain) {
      const std::string promised = memory_["ready at"][name].AsText();
      const TimeSpan wait = left().value_or(kNow);
      if (take && !promised.empty() && promised < now && wait > kTolerance) {
        Report(Str(name, " was to be ready at ", promised, " and takes another ", wait.ToText()));
      }
    }
  }

  void TakeWhatIsReady() {
    Json readyAt = Json::MakeMap({});
    for (const auto& [name, period, left, take] : kComesAgain) {
      constexpr float kMoment = 5;  // in which what is over begins anew
      if (const Wait due = left(); due && *due <= kNow) take ? take() : game_->Wait(kMoment);
      const Wait wait = left();
      if (!wait) continue;
      if (*wait <= kNow) Report(Str(name, " is due, and doesn't come"));
      if (*wait > period + kTolerance) Report(Str(name, " comes again in ", wait->ToText()));
      readyAt.Set(name, (SystemClock::UtcNow() + *wait).ToText());
    }
    memory_.Set("ready at", readyAt);
  }

  void JoinAClub() {
    if (!LeaguesManager::IsAvailable() || LeaguesManager::DAO()->MyGuild()) return;
    LeaguesDataController& leagues = *LeaguesManager::DAO();
    leagues.UpdateEligibleGuildsToJoin();
    game_->Wait(3);
    if (leagues.GuildsToJoin().empty()) return;
    leagues.JoinGuild(leagues.GuildsToJoin().front()->Id());
    game_->Wait(3);
  }

  void LookAround() {
    TapSomething();
    game_->Step(Any(60));
    HearComplaints();
  }

  void GoToAMachine() {
    const LevelManager::Levels open = LevelManager::Instance()->GetTruelyAvailableMachines();
    if (open.empty()) return;
    See(Str(LevelManager::Instance()->CountUnlockedNonSpecialMachines(), " machines"));
    MachineStateManager_03::LaunchMachineFromAnyScene(
        open[Any(static_cast<int>(open.size()))]->levelName);
    game_->WaitUntil(&WholeGame::InMachine, 30);
    game_->WaitForTheCurtain();
    SlotsEngine::Instance()->SetPercentBetLevel(0.005_d);
    game_->Wait(1);  // he looks at what it costs
  }

  void PlayOn() {
    LookForNews();
    if (!OpenWindows().empty()) {
      AnswerWindow();
    } else if (IsAtRest()) {
      if (game_->Find("NeedADrink")) game_->Tap("NeedADrink");
      if (!game_->Tap("Controls/Spin")) LookAround();
    }
    game_->Step(15);
    HearComplaints();
    if (++rounds_ % 20 == 0) SetServer();  // its clock goes with ours
  }

  void WriteJournal(const std::string& begin) {
    const Player& player = Player::Instance();
    const int spins = player.properties.total_spins.ToInt();
    std::ofstream(folder_ + "/journal.txt", std::ios::app)
        << begin << "  level " << player.level() << ", " << FormatNumber(player.credits(), "#,##0")
        << " coins, " << spins - memory_["spins"].AsInt() << " spins"
        << (IsInAClub() ? ", in a club" : "") << "; greeted by " << Join(greetings_, ", ")
        << "; new: " << Join(news_, ", ") << "; told: " << told << std::endl;
    memory_.Set("spins", spins);
  }

  void JudgeTheWeek() {
    if (!toldTooLate.empty()) Report("speaks of what is over: " + toldTooLate);
    constexpr int kWeek = 7;
    const int dull = news_.empty() ? memory_["dull days"].AsInt() + 1 : 0;
    if (dull == kWeek) Report("a week has brought nothing new");
    memory_.Set("dull days", dull);

    Json greeters = Json::MakeMap({});
    for (const std::string& window : greetings_) {
      // The wheel brings a free spin each time, and many an offer leads to the store.
      if (window == "BonusWheelWindowV2" || window == "StoreCamera") continue;
      const int days = memory_["greeters"][window].AsInt() + 1;
      if (days == kWeek) Report(Str(window, " greets him every day"));
      greeters.Set(window, days);
    }
    memory_.Set("greeters", greeters);
    LocalFile::Write(folder_ + "/memory.json", memory_.WritePretty());
  }

  DateTime NextVisit() {
    constexpr double kHours[] = {7.2, 9, 12.5, 18, 20.3, 22.8, 23.95};
    const auto* absence =
        std::ranges::find(kAbsences, visit_, [](const auto& away) { return away.afterVisit; });
    const bool isAway = absence != std::end(kAbsences);
    const DateTime next = (Day::Today() + (isAway ? absence->days : 1)).Begin() +
                          TimeSpan::Hours(kHours[Any(static_cast<int>(std::size(kHours)))]);
    const auto change = isAway ? std::nullopt : ChangeOfClocks(SystemClock::UtcNow(), next);
    return change ? *change - TimeSpan::Minutes(weeks_.minutes / 2) : next;
  }

  const Weeks weeks_;
  const int visit_;
  const std::string folder_;
  Json memory_;  // of the visits before
  std::vector<std::string> greetings_, news_;
  int rounds_ = 0;
  int tapsBefore_ = diary_.taps;  // the windows that are open
};

}  // namespace

bool LiveForDays(Diary& diary, const std::string& folder, const Weeks& weeks) {
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  diary.clock = weeks.begin.Ticks();
  diary.leftWith = -1;
  bool isSound = true;
  for (int visit = 0; visit < weeks.days; ++visit) {
    isSound &= LiveAlone(diary, weeks.seed * 1000 + visit, [&] {
      setenv("TZ", "Europe/Berlin", false);
      tzset();
      DesktopNotices::Show.Replace(&Hear);  // the first may come as the game starts
      PatientPlayer(diary, folder, weeks, visit).Visit();
    });
  }
  return isSound;
}
