#include "server/TimesAhead.h"

#include <utility>

#include "core/Text.h"

void LimitTimes(Database& data, const TimeColumn& column, long long now) {
  // Visits every day or two reach a time that was stored ahead without a jump.
  constexpr long long kJump = 2 * 86400;
  const std::string place = Str(column.table, ".", column.name);
  const std::string latest = Str((now + column.mostAhead) / column.unit);
  const std::pair<const char*, std::string> words[] = {{"TABLE", column.table},
                                                       {"TIME", column.name},
                                                       {"CONDITION", column.condition},
                                                       {"JUMP", Str(kJump / column.unit)}};
  auto run = [&](std::string sql) {
    for (const auto& [word, meaning] : words) sql = Replace(sql, word, meaning);
    return data.Run(sql, {place, latest});
  };
  data.Run(
      "CREATE TABLE IF NOT EXISTS moved_times(place TEXT, line INTEGER, was INTEGER, "
      "became INTEGER, last_start INTEGER, PRIMARY KEY(place, line, was))");
  // One wrong clock may have followed another, and the right one may still be a little behind. A
  // row that has changed since, or another in its place, keeps its time.
  while (!run("UPDATE TABLE SET TIME = was FROM moved_times WHERE place = ?1 "
              "AND line = TABLE.rowid AND became = TIME AND was <= ?2 + JUMP "
              "AND last_start < ?2 - JUMP RETURNING 1")
              .empty()) {
  }
  run("DELETE FROM moved_times WHERE place = ?1 AND was <= ?2");
  run("UPDATE moved_times SET last_start = ?2 WHERE place = ?1");
  // They stay in their order.
  run("INSERT OR REPLACE INTO moved_times "
      "SELECT ?1, rowid, TIME, ?2 + 1 - DENSE_RANK() OVER (ORDER BY TIME DESC), ?2 FROM TABLE "
      "WHERE TIME > ?2 AND CONDITION");
  run("UPDATE TABLE SET TIME = became FROM moved_times WHERE place = ?1 "
      "AND line = TABLE.rowid AND was = TIME AND TIME > ?2 AND CONDITION");
}
