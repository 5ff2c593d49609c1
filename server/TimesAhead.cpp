#include "server/TimesAhead.h"

#include <utility>

#include "core/Text.h"

TimesAhead::TimesAhead(Database& data) : data_(data) {
  data_.Run(
      "CREATE TABLE IF NOT EXISTS moved_times(place TEXT, line INTEGER, was INTEGER, "
      "became INTEGER, PRIMARY KEY(place, line))");
}

void TimesAhead::Limit(const Column& column, long long now) {
  columns_.push_back(column);
  MoveBack(column, now);
}

void TimesAhead::Check(long long now) {
  for (const Column& column : columns_) MoveBack(column, now);
}

void TimesAhead::MoveBack(const Column& column, long long now) {
  const std::string place = Str(column.table, ".", column.name);
  const long long latest = (now + column.mostAhead) / column.unit;
  const std::pair<const char*, std::string> words[] = {{"TABLE", column.table},
                                                       {"TIME", column.name},
                                                       {"CONDITION", column.condition},
                                                       {"MONTH", Str(30 * 86400 / column.unit)}};
  for (std::string step :
       {// A row that has changed since, or another in its place, keeps its time.
        "UPDATE TABLE SET TIME = was FROM moved_times "
        "WHERE place = ?1 AND line = TABLE.rowid AND became = TIME AND was <= ?2",
        // Who gets there day by day had a clock that was ahead.
        "DELETE FROM moved_times WHERE place = ?1 AND (was <= ?2 OR became < ?2 - MONTH)",
        // All move together, so that they stay in their order.
        "INSERT INTO moved_times SELECT ?1, rowid, TIME, TIME - MAX(TIME) OVER () + ?2 FROM TABLE "
        "WHERE TIME > ?2 AND CONDITION ON CONFLICT DO UPDATE SET became = excluded.became, "
        "was = CASE became WHEN excluded.was THEN was ELSE excluded.was END",
        "UPDATE TABLE SET TIME = became FROM moved_times "
        "WHERE place = ?1 AND line = TABLE.rowid AND TIME > ?2 AND CONDITION"}) {
    for (const auto& [word, meaning] : words) step = Replace(step, word, meaning);
    data_.Run(step, {place, Str(latest)});
  }
}
