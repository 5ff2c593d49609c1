#include "server/Allowance.h"

#include "core/Text.h"

static constexpr long long kDay = 86400;

static const Feature allowance([](GameServer& server) {
  server.Data().Run("CREATE TABLE IF NOT EXISTS begun(account INTEGER, what TEXT, at INTEGER)");
});

void TakeFromAllowance(GameServer& server, const Question& question, const char* what, int aDay) {
  Database& data = server.Data();
  const std::string account = Str(question.account), now = Str(server.Now());
  // The clock may have been ahead.
  data.Run("DELETE FROM begun WHERE at NOT BETWEEN ?1 - ?2 AND ?1 + 0", {now, Str(kDay)});
  const auto begun =
      data.Run("SELECT COUNT(*) FROM begun WHERE account = ? AND what = ?", {account, what});
  if (ParseInt(begun[0][0]).value_or(0) >= aDay)
    throw Refusal(429, Str("no more ", what, " today"));
  data.Run("INSERT INTO begun VALUES(?, ?, ?)", {account, what, now});
}
