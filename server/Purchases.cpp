// Checks the receipts of the stand-in store, and keeps the players' subscriptions.
#include "server/Purchases.h"

#include "core/Text.h"
#include "platform/billing/Receipt.h"
#include "server/PlayerGifts.h"
#include "server/Profiles.h"

namespace {

// Takes purchase and subscription reports from the game and records each sound receipt under its
// token, which is the primary key of both tables. Each validating handler first asks
// IsSoundReceipt, then inserts with OR IGNORE, then reads back whose token it is, so a repeated
// report adds nothing and another player's report is refused. The feature at the end makes the
// tables before it registers the routes that use them.
constexpr long long kSecondsADay = 86400;

Json Verdict(bool validated) { return Json::MakeMap({{"validated", validated}}); }

// A report may come twice, as its answer may be lost; one receipt can't serve two players.
Json ValidatePurchase(GameServer& server, const Json& report) {
  if (!IsSoundReceipt(server, report, report["package"])) return Verdict(false);
  const std::string token = NameIn(report["token"]), user = NameIn(report["user_public_id"]);
  // RETURNING yields a row only for a real insert. A token that is already there gives none, so a
  // repeated report brings no second helping of points.
  const bool isNew =
      !server.Data()
           .Run("INSERT OR IGNORE INTO purchases VALUES(?, ?, ?, ?) RETURNING 1",
                {token, user, NameIn(report["package"]), Str(report["price"].AsInt())})
           .empty();
  if (isNew) GiveVipPoints(server, user, report["vip_points"].AsInt());
  // The row exists by now, whether just inserted or from an earlier report. The first owner hears
  // true again, another user false.
  return Verdict(server.Data().Run("SELECT user FROM purchases WHERE token = ?", {token})[0][0] ==
                 user);
}

int TrialDays(GameServer& server) { return server.Settings()["subscription_trial_days"].AsInt(3); }

// The latest one, if there ever was any.
Json SubscriptionOf(GameServer& server, const std::string& user) {
  // Ordered by rowid, not by start, since start may be moved later while the order of insertion
  // stays.
  auto rows = server.Data().Run(
      "SELECT product, package, start, trial_end FROM subscriptions WHERE user = ? "
      "ORDER BY rowid DESC LIMIT 1",
      {user});
  if (rows.empty()) return {};
  const long long start = std::stoll(rows[0][2]);
  // The expiry is worked out from start and not stored, so it follows when start moves. Without a
  // trial, trial_end equals start and "trial" is false at once.
  return Json::MakeMap({{"product_id", rows[0][0]},
                        {"package_name", rows[0][1]},
                        {"start_at", start},
                        {"expire_at", start + kSubscriptionDays * kSecondsADay},
                        {"collected_at", 0},
                        {"trial", server.Now() < std::stoll(rows[0][3])}});
}

Json ValidateSubscription(GameServer& server, const Json& report) {
  const std::string token = NameIn(report["token"]), user = NameIn(report["user_id"]);
  // Subscriptions are looked up by user alone, so reports with a blank id would all share one.
  if (!IsSoundReceipt(server, report, report["package"]) || Trim(user).empty())
    return Verdict(false);
  // Must come before the insert, or the new row itself would count as an earlier subscription and
  // nobody would get a trial.
  const int trialDays = SubscriptionOf(server, user).IsNone() ? TrialDays(server) : 0;
  // The report's "package" fills the product column, and its "package_name" the package column.
  server.Data().Run("INSERT OR IGNORE INTO subscriptions VALUES(?, ?, ?, ?, ?, ?)",
                    {token, user, NameIn(report["package"]), NameIn(report["package_name"]),
                     Str(server.Now()), Str(server.Now() + trialDays * kSecondsADay)});
  if (server.Data().Run("SELECT user FROM subscriptions WHERE token = ?", {token})[0][0] != user) {
    return Verdict(false);
  }
  return Json::MakeMap({{"validated", true}, {"subscription", SubscriptionOf(server, user)}});
}

Json DescribeSubscriptions(GameServer& server, const std::string& user) {
  const Json trial = Json::MakeMap({{"android", Json::MakeMap({{"days", TrialDays(server)}})}});
  return Json::MakeMap(
      {{"success", true},
       {"leagues_pro", Json::MakeMap({{"trial", trial}})},
       {"subscriptions", Json::MakeMap({{"leagues_pro", SubscriptionOf(server, user)}})}});
}

const Feature purchases([](GameServer& server) {
  EnsureProfiles(server);
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS purchases(token TEXT PRIMARY KEY, user TEXT, product TEXT, "
      "cents INT)");
  server.Data().Run(
      "CREATE TABLE IF NOT EXISTS subscriptions(token TEXT PRIMARY KEY, user TEXT, product TEXT, "
      "package TEXT, start INT, trial_end INT)");
  // Keeps the trial's length when start is moved. With start 1000 and trial_end 260200, moving
  // start to 400 makes trial_end 259600, still three days.
  server.Data().Run(
      "CREATE TRIGGER IF NOT EXISTS trial_moves AFTER UPDATE OF start ON subscriptions BEGIN "
      "UPDATE subscriptions SET trial_end = trial_end + NEW.start - OLD.start "
      "WHERE rowid = NEW.rowid; END");
  server.LimitTimes({"subscriptions", "start"});
  server.On("POST", "/api/purchases",
            [&](const Question& q) { return ValidatePurchase(server, q.body); });
  server.On("POST", "/api/subscriptions",
            [&](const Question& q) { return ValidateSubscription(server, q.body); });
  server.On("GET", "/api/subscriptions/([^/]+)",
            [&](const Question& q) { return DescribeSubscriptions(server, q.parts[0]); });
});

}  // namespace

bool IsSoundReceipt(GameServer& server, const Json& report, const Json& product) {
  const std::string text = report["originalJson"].AsText();
  const Json receipt = Json::Parse(text);
  // The seal is computed over the text as it came, as writing the parsed receipt anew could change
  // it. IsText keeps a token that is missing on both sides from passing as equal.
  return !server.Settings()["refuse_receipts"].AsBool() &&
         report["signature"].AsText() == SealOfReceipt(text) &&
         receipt["purchaseState"].AsInt() == 1 && receipt["sku"] == product &&
         receipt["purchaseToken"].IsText() && receipt["purchaseToken"] == report["token"];
}
