// How the pools keep in step with the server, and what the device remembers of them.
#include <vector>

#include "core/DateTime.h"
#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/OwedSpins.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

constexpr const char* kJackpotsPath = "/api/jackpots";

// The preferences, and the pools in each by the prefix of their keys.
struct StoredPools {
  const char* key;
  std::vector<std::pair<const char*, JackpotPool>> pools;
};
// Prefixes such as "maj_" occur in two records and are told apart by the record's key alone.
// Changing a key or a prefix leaves amounts already saved on devices unread. The first record also
// carries the rate, so its place matters to StoreJackpots.
const StoredPools kStoredPools[] = {
    {"prog_jackpot",
     {{"std_", JackpotPool::Standard}, {"mega_", JackpotPool::Mega}, {"epic_", JackpotPool::Epic}}},
    {"veltrane_cl_jackpots", {{"maj_", JackpotPool::CL_Major}, {"gra_", JackpotPool::CL_Grand}}},
    {"veltrane_mln_jackpots",
     {{"m_", JackpotPool::MLN_Mini},
      {"min_", JackpotPool::MLN_Minor},
      {"maj_", JackpotPool::MLN_Major},
      {"gra_", JackpotPool::MLN_Grand}}}};

// What is missing, unreadable, below 0 or too large to reckon with leaves the amount as it is.
void TakeAmount(const Json& from, Decimal& amount,
                const Decimal& most = 1000000000000000000000000_d) {
  // The fallback of -1 fails the test below, so a missing amount is refused in the same way as a
  // negative one, while 0 is accepted.
  Decimal read = from.AsDecimal(-1);
  if (read.Sign() >= 0 && read <= most) amount = read;
}
void TakeFactor(const Json& from, Decimal& factor) { TakeAmount(from, factor, 1'000'000'000'000); }

int claimsSent = 0;

// An answer that a claim has overtaken would fill the emptied pool again.
JsonApiRequester::Callback TakePoolsAnswer() {
  // The count is captured when the request is made, not when the answer comes. A fetch sent at a
  // count of 3 is dropped if a claim has raised it to 4 by then.
  return [claimsBefore = claimsSent](const std::string&, const JsonDictionary& answer) {
    if (claimsSent == claimsBefore) ProgressiveJackpot::requestResponse(answer.getData());
  };
}

// Fetches the pools now and then, while the lobby or a machine is open.
class ProgressiveJackpotSceneManager : public FrameSkipper {
 public:
  void UpdateLogic() override {
    constexpr double kUpdateSeconds = 90;
    if (!GameLevelLoadLogic::InLobby() && !GameLevelLoadLogic::InGame()) return;
    if (!ProgressiveJackpot::IsInitialized()) return;
    DateTime now = GameClock::UtcNow();
    if (std::abs((now - lastSync_).TotalSeconds()) <= kUpdateSeconds) return;
    // Set before any answer arrives, so a fetch that fails also waits the full 90 seconds for the
    // next.
    lastSync_ = now;
    ProgressiveJackpot::SyncJackpots();
  }

 private:
  // Counted from creation, so the first fetch from here comes after 90 seconds; LoadJackpots sends
  // one of its own.
  DateTime lastSync_ = GameClock::UtcNow();
};

}  // namespace

REGISTER_COMPONENT(ProgressiveJackpotSceneManager, FrameSkipper)

// --- the device

void ProgressiveJackpot::LoadJackpots() {
  float rate = incRate_;
  for (const StoredPools& stored : kStoredPools) {
    const Json record = Json::Parse(Preferences::GetText(stored.key));
    // A record without a rate passes on the one found so far, and the first starts from the
    // present incRate_.
    rate = record["inc_rate"].AsFloat(rate);
    for (const auto& [prefix, name] : stored.pools) {
      ProgressiveJackpot& pool = Of(name);
      // The defaults go in first because Read leaves an amount alone when its entry is missing or
      // refused.
      pool.SetDefaults();
      pool.Read(record, prefix);
      pool.CalcJackpot();
    }
  }
  RestartTicks(rate);
  initialized_ = true;
  // Asked for before the owed claims below. A claim that goes through SendClaim raises claimsSent,
  // so this answer is then dropped and the fetch that follows the claim takes its place.
  JsonApiRequester::Instance().DoGet(kJackpotsPath, TakePoolsAnswer());
  for (JackpotPool pool : OwedSpins::TakeEmptiedPools()) Of(pool).ClaimJackpot();
}

void ProgressiveJackpot::StoreJackpots() {
  for (const StoredPools& stored : kStoredPools) {
    Json record;
    for (const auto& [prefix, name] : stored.pools) Of(name).Write(record, prefix);
    // Compares addresses, which is true for the first record alone. The loop must go on taking its
    // elements by reference, since a copy would never match.
    if (&stored == kStoredPools) record.Set("inc_rate", Json(incRate_).AsText());
    Preferences::Set(stored.key, record.Write());
  }
  Preferences::Save();
}

void ProgressiveJackpot::Read(const Json& record, const std::string& prefix) {
  TakeAmount(record[prefix + "value"], baseValue_);
  TakeFactor(record[prefix + "def"], defaultValueFactor_);
  TakeFactor(record[prefix + "incmin"], incMinFactor_);
  TakeFactor(record[prefix + "incmax"], incMaxFactor_);
  TakeFactor(record[prefix + "max"], maxValueFactor_);
  LastWinName = PlainText(record[prefix + "lw_name"].AsText());
  LastWinMemberId = record[prefix + "lw_member_id"].AsText();
  LastWinImage = record[prefix + "lw_image"].AsInt(LastWinImage);
  TakeAmount(record[prefix + "lw_value"], LastWinValue);
  LastWinMachine = PlainText(record[prefix + "lw_machine"].AsText());
}

void ProgressiveJackpot::Write(Json& record, const std::string& prefix) const {
  // Mega and Epic keep their amounts and factors as JSON numbers, the other pools as text. The
  // last win's value is text for all of them.
  bool asNumbers = jackpotName_ == JackpotPool::Mega || jackpotName_ == JackpotPool::Epic;
  auto write = [&](const char* key, const Decimal& amount) {
    record.Set(prefix + key, asNumbers ? Json(amount) : Json(amount.ToText()));
  };
  write("value", baseValue_);
  write("def", defaultValueFactor_);
  write("incmin", incMinFactor_);
  write("incmax", incMaxFactor_);
  write("max", maxValueFactor_);
  record.Set(prefix + "lw_name", LastWinName);
  record.Set(prefix + "lw_member_id", LastWinMemberId);
  record.Set(prefix + "lw_image", Str(LastWinImage));
  record.Set(prefix + "lw_value", LastWinValue.ToText());
  record.Set(prefix + "lw_machine", LastWinMachine);
}

// --- the server

void ProgressiveJackpot::SyncJackpots() {
  if (Trim(Player::Instance().id).empty()) return;
  JsonApiRequester::Instance().DoGet(kJackpotsPath, TakePoolsAnswer());
}

void ProgressiveJackpot::SendClaim(const Decimal& amount) const {
  const LevelDefinition* level = LevelManager::CurrentLevel();
  Json claim = Json::MakeMap({{"user_id", Player::Instance().id},
                              {"machine_name", level ? level->displayName : ""},
                              {"type", Key()},
                              {"value", amount.ToText()}});
  // Must come before TakePoolsAnswer below, which captures the count. With 3 raised to 4 first,
  // the claim's own answer is accepted, while answers to requests made at 3 are dropped. Raised
  // afterwards, it would make the claim drop its own answer.
  ++claimsSent;
  auto thenFetch = [take = TakePoolsAnswer()](const std::string& url,
                                              const JsonDictionary& answer) {
    take(url, answer);
    SyncJackpots();  // any sooner, and the server might see it ahead of the claim
  };
  JsonApiRequester::Instance().DoPost(kJackpotsPath, claim, thenFetch, {});
}

void ProgressiveJackpot::requestResponse(const Json& answer) {
  if (!answer["success"].AsBool() || !answer["standard"].IsMap()) return;
  const std::string me = JackpotSlots::MyMemberId();
  std::vector<JackpotTier> wonByOthers;
  for (ProgressiveJackpot& pool : Jackpots()) {
    // Kept out of the condition below, where a short circuit could skip it: each pool has to take
    // its new amounts, whoever won.
    bool hasNewWinner = pool.loadResponseData(answer[pool.Key()]);
    if (hasNewWinner && pool.IsTier() && pool.LastWinMemberId != me)
      wonByOthers.push_back(static_cast<JackpotTier>(pool.jackpotName_));
  }
  // An answer without a rate sets the default one, whereas LoadJackpots keeps the rate in use.
  RestartTicks(answer["inc_rate"].AsFloat(kDefaultRate));
  // Emitted after the loop, so that listeners find all the pools up to date and the new rate
  // running.
  for (JackpotTier tier : wonByOthers) OnWinner.Emit(tier);
  StoreJackpots();
}

bool ProgressiveJackpot::loadResponseData(const Json& served) {
  TakeAmount(served["value"], baseValue_);
  TakeFactor(served["default"], defaultValueFactor_);
  TakeFactor(served["inc_min"], incMinFactor_);
  TakeFactor(served["inc_max"], incMaxFactor_);
  TakeFactor(served["max"], maxValueFactor_);
  const Json& member = served["last_win_membership"];
  // The amounts above are taken even when the answer names no winner.
  if (!member.IsMap()) return false;

  std::string id = member["m_id"].AsText("0");
  // Compared before LastWinMemberId is overwritten below. A remembered "17" served again is not
  // new, even if that member has won twice. A missing id reads as "0", and "0" counts as new each
  // time.
  bool isNew = id != LastWinMemberId || id == "0";
  LastWinName = PlainText(member["name"].AsText());
  LastWinImage = member["avatar"].AsInt(1);
  LastWinFbId = member["fbid"].AsText();
  LastWinMemberId = member["m_id"].AsText();
  LastWinValue = served["last_win_value"].AsDecimal();
  LastWinMachine = PlainText(served["last_win_machine"].AsText());
  LastWinTime = served["last_win_time"].AsInt();
  return isNew;
}
