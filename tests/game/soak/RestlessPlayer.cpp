#include "tests/game/soak/RestlessPlayer.h"

#include <execinfo.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <new>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/leagues/LeaguesManager.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/net/HttpExchange.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/ui/hud/BetControls.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/WindowStack.h"
#include "platform/Device.h"
#include "platform/billing/BillingPlugin.h"
#include "platform/billing/BillingSheet.h"
#include "runtime/Preferences.h"
#include "runtime/app/AppLife.h"
#include "runtime/app/Farewell.h"
#include "runtime/app/Pace.h"
#include "runtime/draw/Art.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/TapArea.h"
#include "runtime/widgets/TextInput.h"
#include "tests/game/soak/Books.h"
#include "tests/game/soak/CountWatch.h"
#include "tests/game/soak/PaidPrices.h"
#include "tests/game/whole/Features.h"
#include "tests/runtime/files/PowerCut.h"

namespace {

constexpr int kRiches = 1'000'000'000;
constexpr std::array<int, 2> kWindows[] = {{1280, 720}, {1024, 768}, {1680, 720}};

// Goes on from scene to scene: the clock follows the frames and not the speed of this computer, and
// the books hear when the server's copy of the player takes over.
class SoakClock : public Component {
 public:
  static void Describe(ClassTable<SoakClock>& t) {
    t.Call(kTrustingServerData, &SoakClock::TrustingServerData);
  }
  void OnCreated() override {
    Owner()->KeepAcrossLoads();
    NotificationCenter::AddObserver(this, kTrustingServerData);
  }
  void OnFrame() override {
    SystemClock::Advance(TimeSpan::Seconds(*secondsOfStep));
    Art::Prepare({});  // curtains wait for the pictures
  }
  void TrustingServerData() { books->Accept(); }
  Books* books = nullptr;
  const double* secondsOfStep = nullptr;
};
REGISTER_COMPONENT(SoakClock, Component)

std::uint16_t PlaceOf(std::string_view path) {
  std::uint64_t hash = 14695981039346656037u;
  for (unsigned char c : path) hash = (hash ^ c) * 1099511628211u;
  return static_cast<std::uint16_t>(hash ^ hash >> 32);
}

double RealTime() {
  using namespace std::chrono;
  return duration<double>(steady_clock::now().time_since_epoch()).count();
}

constexpr int kMostSeconds = 900;  // of a life

void TellCalls() {
  void* calls[60];
  backtrace_symbols_fd(calls, backtrace(calls, 60), 2);
}

void TellCrash(int signal) {
  std::fprintf(stderr, "FAULT ended by signal %d (%s)\n", signal, strsignal(signal));
  TellCalls();
  std::signal(signal, SIG_DFL);
  raise(signal);
}

}  // namespace

bool LiveAlone(Diary& diary, std::uint64_t seed, const std::function<void()>& life) {
  diary.isDying = false;
  const int faults = diary.faults;
  std::fflush(nullptr);
  const pid_t process = fork();
  if (process == 0) {
    for (int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGBUS, SIGILL, SIGALRM}) {
      std::signal(signal, TellCrash);
    }
    alarm(kMostSeconds);
    life();
    _exit(1);
  }
  int status = 0;
  waitpid(process, &status, 0);
  const bool hasCrashed = WIFSIGNALED(status) && WTERMSIG(status) != SIGKILL;
  if (!diary.isDying || hasCrashed) {
    ++diary.faults;
    std::fprintf(stderr, "FAULT seed %llu ended with status %x at tap %d, after%s\n",
                 static_cast<unsigned long long>(seed), status, diary.taps.load(),
                 diary.LastTapped().c_str());
  }
  return diary.faults == faults;
}

bool LiveUntilKilled(Diary& diary, const std::string& folder, std::uint64_t seed, int taps) {
  PowerCut disk(folder);
  const bool isSound = LiveAlone(diary, seed, [&] {
    Random dice(seed);
    constexpr int kLevels[] = {1, 5, 12, 20, 20, 30, 60, 150};
    RestlessPlayer player(diary, {.folder = folder,
                                  .seed = seed,
                                  .online = dice.Next(5) > 0,
                                  .level = kLevels[dice.Next(8)]});
    player.Play(dice.Next(taps));
    player.ComesToRest();
    player.DieWithin(taps / 2);
    player.Play(taps);
  });
  // Every other time the system has written some of the files by itself.
  Random luck(seed);
  const bool isStrict = luck.Next(2) == 0;
  disk.Strike([&] { return !isStrict && luck.Next(2) == 0; });
  return isSound;
}

// --- the diary

Diary& Diary::Shared() {
  void* shared =
      mmap(nullptr, sizeof(Diary), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  return *new (shared) Diary{};
}

std::string Diary::LastTapped() const {
  std::string text;
  const int count = static_cast<int>(std::size(tappedLast));
  for (int i = 1; i <= count; ++i) {
    const char* tapped = tappedLast[(notes + i) % count];
    if (*tapped) text += Str("\n      ", tapped);
  }
  return text;
}

// --- the evening

const RestlessPlayer::Habit RestlessPlayer::kHabits[] = {
    {600, &RestlessPlayer::TapSomething}, {150, &RestlessPlayer::Spin},
    {60, &RestlessPlayer::TapAnywhere},   {50, &RestlessPlayer::PressBack},
    {30, &RestlessPlayer::HoldSpin},      {20, &RestlessPlayer::ChangeBet},
    {30, &RestlessPlayer::Drag},          {20, &RestlessPlayer::Write},
    {30, &RestlessPlayer::HaveLuck},      {6, &RestlessPlayer::GoSomewhere},
    {4, &RestlessPlayer::SetClock},       {4, &RestlessPlayer::TroubleServer},
    {4, &RestlessPlayer::TroubleStore},   {8, &RestlessPlayer::LeaveForAMoment},
    {4, &RestlessPlayer::CloseTheLid},    {4, &RestlessPlayer::ChangeComputer},
    {2, &RestlessPlayer::TurnWindow},     {2, &RestlessPlayer::ChangePurse},
};

RestlessPlayer::RestlessPlayer(Diary& diary, const Options& options)
    : diary_(diary), options_(options), choice_(options.seed) {
  Device::SetDataFolder(options.folder);
  if (!Device::ClaimDataFolder()) Report("the data folder is taken");
  Random::Rules().Seed(options.seed);
  Random::Looks().Seed(options.seed);
  DateTime now = diary.clock ? DateTime::FromTicks(diary.clock) : DateTime(2026, 12, 14, 12);
  SystemClock::Freeze(now);
  if (options.online) {
    server_.emplace(Json(), options.folder + "/server");
    SetServer();
  }
  auto report = [this](const std::string& fault) {
    Report(fault);
    TellCalls();
  };
  books_ = std::make_unique<Books>(report, std::exchange(diary_.leftWith, -1));
  game_.emplace(WholeGame::Options{.server = server_ ? server_->url : options.server,
                                   .save = options.folder + "/save.db"});
  BonusSlots::HandleLevelUpRewards.Restore();
  WatchTheCount([this](const std::string& fault) { Report(fault); });
  auto* clock = Object::Make("SoakClock")->Add<SoakClock>();
  clock->books = books_.get();
  clock->secondsOfStep = &secondsOfStep_;
  prices_ = clock->Owner()->Add<PaidPrices>();
  prices_->report = report;
  if (Player::Instance().firstSession && options.level > 0) {
    game_->SetLevel(options.level);
    Player::Instance().AddCredits(kRiches, "Staff");
  }
  if (Any(2)) game_->Wait(choice_.Range(0, 10));
  CheckBooks();
  books_->Begin();
}

RestlessPlayer::~RestlessPlayer() {
  game_.reset();
  SystemClock::Thaw();
}

void RestlessPlayer::Play(int taps) {
  for (const int end = diary_.taps + taps; diary_.taps < end;) Act();
}

void RestlessPlayer::Act() {
  static const int kAll = [] {
    int sum = 0;
    for (const Habit& habit : kHabits) sum += habit.weight;
    return sum;
  }();
  int what = Any(kAll);
  const Habit* habit = kHabits;
  for (; what >= habit->weight; ++habit) what -= habit->weight;
  prices_->BeginAct();
  (this->*habit->act)();
  prices_->EndAct();
  const int patience = Any(20);
  game_->Step(Any(patience == 0 ? 300 : patience < 5 ? 40 : 6));
  diary_.clock = SystemClock::UtcNow().Ticks();
  HearComplaints();
  if (dieAt_ >= 0 && diary_.taps >= dieAt_) Die();
}

void RestlessPlayer::DieWithin(int taps) {
  switch (Any(6)) {
    case 0:
    case 1:
      leaves_ = true;
      [[fallthrough]];
    case 2:
      dieAt_ = diary_.taps + Any(taps);
      break;
    case 3:  // as the disk is written; what a frame saved is kept or lost
      Preferences::BeforeWrite([this, left = Any(taps)]() mutable {
        if (left-- == 0) Die();
      });
      dieAt_ = diary_.taps + taps;
      break;
    default:
      Preferences::BeforeWrite([this, left = Any(taps), isDying = false]() mutable {
        if (left-- > 0 || std::exchange(isDying, true)) return;
        Preferences::Flush();
        Die();
      });
      dieAt_ = diary_.taps + taps;
  }
}

void RestlessPlayer::Die() {
  diary_.isDying = true;
  if (leaves_) Leave();
  raise(SIGKILL);
}

// By closing the window, with the terminal, or as the display goes away: nothing may be lost.
void RestlessPlayer::Leave() {
  const int how = Any(3);
  if (how == 0) {
    std::signal(SIGHUP, SIG_DFL);  // also when nohup started us
    Farewell::Prepare();
    raise(SIGHUP);
    if (!Farewell::IsAsked()) Report("nobody hears that the terminal has gone");
  }
  Frame::Quit();
  if (how == 1)
    Preferences::Close();
  else
    game_.reset();  // windows that close pay what they held
  diary_.leftWith = books_->Sum();
  if (how == 1) std::exit(1);  // X's library does, in the midst of the game
}

// --- what he does

bool RestlessPlayer::Tap(Object* object) {
  if (!object) return false;
  const std::string path = Str(Scenes::ActiveName(), ": ", object->Path());
  Note(path);
  const std::optional<Vec2> pixel = SceneView::PlaceToTap(object);
  if (!pixel) return false;
  Pointer::Move(*pixel);
  Click(*pixel);
  ++diary_.tapped[PlaceOf(path)];
  return true;
}

// Between two pictures of a slow computer go several steps, and the first ones hear all that his
// hand has done since the last picture.
void RestlessPlayer::Click(Vec2 pixel, int frames) {
  Pointer::Down(pixel);
  if (stepsOfPicture_ == 1) game_->Step(frames);
  Pointer::Up(pixel);
  game_->Step(stepsOfPicture_);
  ++diary_.taps;
}

void RestlessPlayer::Note(const std::string& tapped) {
  auto& line = diary_.tappedLast[++diary_.notes % std::size(diary_.tappedLast)];
  const std::size_t room = sizeof line - 1;  // for the end of a long path
  line[tapped.copy(line, room, tapped.size() - std::min(tapped.size(), room))] = 0;
}

// Mostly what he has tapped least often. Of those that something else covers, none answers.
void RestlessPlayer::TapSomething() {
  struct Choice {
    int tapped;
    Ref<Object> object;
  };
  std::vector<Choice> all;
  const bool isCurious = Any(3) > 0;
  for (TapArea* area : Scenes::FindAll<TapArea>()) {
    Object* object = area->Owner();
    const int tapped =
        isCurious ? diary_.tapped[PlaceOf(Str(Scenes::ActiveName(), ": ", object->Path()))] : 0;
    all.push_back({tapped, object});
  }
  for (std::size_t i = all.size(); i > 1; --i) std::swap(all[i - 1], all[Any(static_cast<int>(i))]);
  std::ranges::stable_sort(all, {}, &Choice::tapped);
  for (std::size_t i = 0; i < all.size() && i < 12; ++i) {
    if (!Tap(all[i].object.Get())) continue;
    // Where his finger is, whatever is there now.
    for (int again = Any(6) - 2; again > 0; --again) Click(Pointer::Position(), 1 + Any(2));
    return;
  }
}

void RestlessPlayer::TapAnywhere() {
  const Vec2 pixel = SceneView::Size() * Vec2{choice_.Range(0, 1), choice_.Range(0, 1)};
  Note(Str("at ", pixel.x, " ", pixel.y));
  Click(pixel, 1 + Any(5));
}

void RestlessPlayer::PressBack() {
  Note("back");
  game_->Press("Escape");
  ++diary_.taps;
}

void RestlessPlayer::Spin() {
  if (!WholeGame::InMachine() || !Tap(game_->Find("Controls/Spin"))) TapSomething();
}

void RestlessPlayer::HoldSpin() {
  Ref<Object> spin = game_->Find("Controls/Spin");
  if (!spin) return TapSomething();
  Note("hold spin");
  spin->Call("OnPress", true);
  game_->Wait(choice_.Range(1, 3));  // two seconds begin an autospin
  if (spin) spin->Call("OnPress", false);
  ++diary_.taps;
}

void RestlessPlayer::ChangeBet() {
  const BetControls* field = WholeGame::InMachine() ? BetControls::Instance() : nullptr;
  if (!field) return TapSomething();
  const Ref<Button> button = Any(2) ? field->buttonPlus : field->buttonMinus;
  for (int taps = 1 + Any(8); taps > 0 && button; --taps) {
    if (!Tap(button->Owner())) return;
  }
}

void RestlessPlayer::Drag() {
  const Vec2 size = SceneView::Size();
  const Vec2 from = size * Vec2{choice_.Range(0, 1), choice_.Range(0, 1)};
  const Vec2 way = size * Vec2{choice_.Range(-0.7f, 0.7f), choice_.Range(-0.3f, 0.3f)};
  Note("drag");
  Pointer::Down(from);
  for (int i = 1; i <= 6; ++i) {
    Pointer::Move(from + way * (static_cast<float>(i) / 6));
    game_->Step();
  }
  Pointer::Up(from + way);
  game_->Step();
  ++diary_.taps;
}

void RestlessPlayer::Write() {
  constexpr const char* kWords[] = {"Hello",
                                    "7",
                                    "[b]<color=red>%s\\n",
                                    "owl@night.example",
                                    "0",
                                    "Żółw ünïcode",
                                    "' OR 1=1; --",
                                    "-999999999999"};
  std::vector<TextInput*> lines = Scenes::FindAll<TextInput>();
  if (!TextInput::Focused()) {
    if (lines.empty() || !Tap(lines[Any(static_cast<int>(lines.size()))]->Owner())) {
      return TapSomething();
    }
  }
  Keys::Type(kWords[Any(static_cast<int>(std::size(kWords)))]);
  game_->Step();
  if (Any(2)) game_->Press("Return");
  ++diary_.taps;
}

// By the links of the game, which may come at any moment; often back to the machine before, with
// another purse.
void RestlessPlayer::GoSomewhere() {
  if (Scenes::Find<MainSceneLoaderWindow>() || TransitionUI::Instance()->IsActivated()) return;
  const int where = Any(10);
  if (where < 7) {
    const LevelManager::Levels& all = LevelManager::Instance()->VisibleLevels();
    if (all.empty()) return;
    auto visits = [&](const LevelDefinition* level) -> std::uint16_t& {
      return diary_.tapped[PlaceOf(level->levelName)];
    };
    const LevelDefinition* next = all[Any(static_cast<int>(all.size()))];
    for (const LevelDefinition* level : all) {
      if (visits(level) < visits(next)) next = level;
    }
    const LevelDefinition* before = LevelManager::getLevelDefinition(machineBefore_);
    if (before && Any(3) == 0) {
      next = before;
      ChangePurse();
    }
    machineBefore_ = WholeGame::InMachine() ? LevelManager::currentLevelName() : "";
    ++visits(next);
    Note("to " + next->levelName);
    MachineStateManager_03::LaunchMachineFromAnyScene(next->levelName);
  } else if (where == 7) {
    Note("to the lobby");
    TMRWrapper::LoadLevel("Generic_MainMenu");
  } else if (!WholeGame::InLobby()) {
    return;
  } else if (where == 8 && LeaguesManager::IsAvailable()) {
    Note("to the leagues");
    LeaguesManager::Instance()->OpenClubScene();
  } else if (AdventureModeManager* adventure = AdventureModeManager::IfUnlocked()) {
    Note("to the map");
    adventure->OpenMapScene();
  }
}

// The next spins bring a feature, or no longer; and perhaps a new level and a tournament's end.
void RestlessPlayer::HaveLuck() {
  SlotsEngine* engine = SlotsEngine::Instance();
  if (!engine || !engine->machine()) return;
  if (Any(2)) Player::Instance().SetExperience(Economy::xpNeeded - 1);
  if (TournamentRef tournament = UIBYOCTournamentHandler::currentTornament();
      tournament && Any(2)) {
    SystemClock::Advance(TimeSpan::Seconds(tournament->getSecondsLeft() - Any(6)));
    books_->TurnPage();
  }
  const ForcedFeature& feature = kForcedFeatures[Any(static_cast<int>(std::size(kForcedFeatures)))];
  EndLuck();
  if (Any(3) == 0 || (feature.info && (engine->machine()->*feature.info).empty())) return;
  Note(Str("luck: ", feature.name));
  engine->debug.*feature.force = true;
}

void RestlessPlayer::EndLuck() {
  for (const ForcedFeature& one : kForcedFeatures)
    SlotsEngine::Instance()->debug.*one.force = false;
}

void RestlessPlayer::SetClock() {
  const double minutes = Any(4) == 0 ? -choice_.Range(0, 90) : std::pow(10, choice_.Range(0, 4));
  Note(Str("clock by ", static_cast<int>(minutes), " minutes"));
  SystemClock::Advance(TimeSpan::Minutes(minutes));
  books_->TurnPage();
  if (Any(2)) SetServer();  // else the two clocks differ
}

void RestlessPlayer::SetServer() {
  if (!server_) return;
  HttpExchange::patience = trouble_.empty() ? 2 : 0;  // nobody waits for what comes late
  const double ahead = SystemClock::UtcNow().ToUnix() - static_cast<double>(std::time(nullptr));
  server_->Set(Json::MakeMap({{"tournaments", "the server's own"},
                              {"letters", true},
                              {"release_events", true},
                              {"time_shift", static_cast<int>(ahead)},
                              {"trouble", trouble_}}));
}

void RestlessPlayer::StopServer() {
  Note("server stops");
  server_->Stop();
  isServerUp_ = false;
}

void RestlessPlayer::RunServer(const std::string& trouble) {
  Note("server " + trouble);
  server_->Start();
  isServerUp_ = true;
  trouble_ = trouble;
  SetServer();
}

void RestlessPlayer::TroubleServer() {
  if (!server_) return;
  constexpr const char* kTroubles[] = {"late", "malformed", "cut", "lost", "error"};
  const int what = Any(10);
  what == 5 ? StopServer() : RunServer(what < 5 ? kTroubles[what] : "");
}

void RestlessPlayer::TroubleStore() {
  BillingPlugin::fault = BillingFault(std::max(choice_.Next(-8, 8), 0));
  Note("store " + EnumName(BillingPlugin::fault));
}

// Another window has his attention, and may lie over ours: then time creeps (Loop.cpp).
void RestlessPlayer::LeaveForAMoment() {
  const bool isHidden = Any(2);
  Note(isHidden ? "hides the window" : "away");
  Frame::Focus(false);
  AppLife::SetPaused(AppLife::Reason::Unfocused, true);
  if (isHidden) {
    AppLife::SetPaused(AppLife::Reason::Hidden, true);
    const double secondsOfStep = std::exchange(secondsOfStep_, 0.1);
    const SlotsEngine* engine = SlotsEngine::IfMade();
    const bool isAuto = engine && engine->HasState(SlotsEngineState::AUTOSPIN);
    const Decimal spins = Player::Instance().properties.paid_spins;
    game_->Step(Any(1200));
    // One that was paid for and cut off may be drawn again, as he comes to its machine.
    if (isAuto && Player::Instance().properties.paid_spins != spins) {
      Report("autospin bets while nobody can see it");
    }
    secondsOfStep_ = secondsOfStep;
  } else {
    game_->Step(Any(60));
  }
  if (Any(3) == 0) CloseTheLid();
  books_->TurnPage();
  AppLife::SetPaused(AppLife::Reason::Hidden, false);
  AppLife::SetPaused(AppLife::Reason::Unfocused, false);
  Frame::Focus(true);
}

// The computer sleeps, whatever is under way, and its server with it: between two steps lie hours.
void RestlessPlayer::CloseTheLid() {
  const double minutes = std::pow(10, choice_.Range(0, 3.5f));
  Note(Str("sleep for ", static_cast<int>(minutes), " minutes"));
  SystemClock::Advance(TimeSpan::Minutes(minutes));
  SetServer();
  books_->TurnPage();
}

// Or what else keeps it busy. Below four pictures a second the game falls behind the clock.
void RestlessPlayer::ChangeComputer() {
  const double pictures = Any(2) ? 60 : choice_.Range(1, 30);  // a second
  Note(Str("pictures a second: ", static_cast<int>(pictures)));
  stepsOfPicture_ = Pace().Take(1 / pictures);
  secondsOfStep_ = 1 / pictures / stepsOfPicture_;
}

void RestlessPlayer::TurnWindow() {
  const auto [width, height] = kWindows[Any(static_cast<int>(std::size(kWindows)))];
  game_->Resize(width, height);
}

// Both a beggar and a rich man have offers of their own. Nobody gets poor between a price and its
// payment, which comes late in the clubs.
void RestlessPlayer::ChangePurse() {
  if (!WholeGame::InMachine() || !SlotsEngine::Instance()->IsIdle()) return;
  Player& player = Player::Instance();
  const int wanted[] = {Any(5000), kRiches / 100, kRiches};
  player.AddCredits(wanted[Any(3)] - player.credits(), "Staff");
}

// --- what he sees

void RestlessPlayer::Report(const std::string& fault) {
  const bool isPlaying = LevelManager::Instance() && WholeGame::InMachine();
  ++diary_.faults;
  std::fprintf(
      stderr, "FAULT %s\n    seed %llu, tap %d, %s, after%s\n", fault.c_str(),
      static_cast<unsigned long long>(options_.seed), diary_.taps.load(),
      isPlaying ? LevelManager::CurrentLevel()->levelName.c_str() : Scenes::ActiveName().c_str(),
      diary_.LastTapped().c_str());
}

// While the server or the store is in trouble, and until the last late answer has come.
bool RestlessPlayer::IsExpected(std::string_view complaint) const {
  constexpr std::string_view kHarmless[] = {
      "User_Cancelled",         // he thinks twice
      "Item_already_owned",     // paid in troubled times, and granted now
      "when not pro member",    // the clock has gone on while the window waited
      "club data sync within",  // he can't wait for the answer
      "No picture \"machine/",  // of the next machine, as the curtain falls
  };
  if (std::ranges::any_of(kHarmless, [&](auto part) { return Contains(complaint, part); })) {
    return true;
  }
  if (Contains(complaint, "Failed purchase:")) return Time::RealNow() < storeTroubledUntil_;
  return Contains(complaint, "http://unix:") && (!server_ || RealTime() < serverTroubledUntil_);
}

void RestlessPlayer::HearComplaints() {
  constexpr double kLastAnswer = 15;
  if (!trouble_.empty() || !isServerUp_) serverTroubledUntil_ = RealTime() + kLastAnswer;
  // A purchase that began in troubled times may wait through pauses of any length.
  const bool isTroubled = Time::RealNow() < storeTroubledUntil_;
  if (BillingPlugin::fault != BillingFault::None ||
      (isTroubled && InAppPurchasesManager::inPurchaseIntent())) {
    storeTroubledUntil_ = Time::RealNow() + 60;
  }
  const std::string complaints = game_->Complaints();
  if (complaints.empty()) return;
  for (std::string_view line : Split(complaints, '\n')) {
    if (!line.empty() && !IsExpected(line)) Report(std::string(line));
  }
}

void RestlessPlayer::CheckBooks() {
  books_->Compare();
  const OrderBook store;
  const auto paid = std::ranges::count_if(store.Orders(), &BillingOrder::isPaid);
  const int granted = Player::Instance().num_purchase;
  if (granted > paid) Report(Str(granted, " purchases were granted, ", paid, " paid"));
}

bool RestlessPlayer::IsAtRest() {
  return EndWhatRuns(*game_, choice_, [this] { TapSomething(); });
}

std::string RestlessPlayer::WhatRuns() const {
  auto* windows = AbstractWindowsManager::Instance();
  std::string text = Str("window '", windows ? windows->DebugGetCurrentWindowName() : "", "'");
  if (StoreViewUI::IsShowing()) text += ", store";
  if (BillingSheet::Showing()) text += ", the store's question";
  if (TransitionUI::Instance()->IsActivated()) text += ", curtain";
  if (SlotsEngine* engine = SlotsEngine::Instance()) {
    text += Str(", ", engine->GetOverlayCount(), " overlays, idle ", engine->IsIdle());
  }
  return Str(text, ", free spins ", EnumName(FreeSpinSlots::Status()));
}

void RestlessPlayer::ComesToRest() {
  BillingPlugin::fault = BillingFault::None;
  if (server_) RunServer("");
  if (SlotsEngine::Instance()) EndLuck();  // or each free spin may win more of them
  auto isAtRest = [this] {
    HearComplaints();  // while it is known how troubled the times are
    return IsAtRest();
  };
  constexpr float kLongestFeature = 1200;  // some sets of free spins win ever more of them
  if (!game_->WaitUntil(isAtRest, kLongestFeature))
    Report("never comes to rest: " + WhatRuns());
  else
    ++diary_.rests;
  HearComplaints();
  CheckBooks();
}
