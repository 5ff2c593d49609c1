#pragma once
// Running totals and averages that outlive the process, by name. They are made where they are
// needed; two of one name share what is stored:
//
//   AggregateEventCalculator(Events::VIP_POINTS_COLLECTED).Calculate(points);
#include <string>
#include <string_view>

#include "core/DateTime.h"
#include "core/Decimal.h"

class AggregateEventCalculator {
 public:
  explicit AggregateEventCalculator(std::string_view name);
  Decimal Aggregate() const { return aggregate_; }
  // A total that would overflow starts anew with `autoFlush`; without, it stays and logs an error.
  void Calculate(const Decimal& valueToAggregate, bool autoFlush = false);
  void Flush();

 private:
  void Store(const Decimal& aggregate);

  std::string key_;
  Decimal aggregate_;
};

class AverageEventCalculator {
 public:
  explicit AverageEventCalculator(std::string_view name);
  float Average() const { return average_; }
  void Calculate(float valueToAdd);
  float CalculateCurrent(float valueToAdd) const;  // what Calculate would make of it

 private:
  int Count() const;

  std::string key_;
  float average_ = 0;
  int total_ = 0;
};

// Knows whether a day has passed since it was reset, or first made.
class DailyEventComponent {
 public:
  explicit DailyEventComponent(std::string_view name);
  bool IsTracked() const;  // reset within the last 24 hours
  void Reset();

 private:
  std::string key_;
  DateTime updatedAt_;
};

// The average of daily totals; today's counts as far as it has come.
class DailyAverageAggregateCalculator {
 public:
  explicit DailyAverageAggregateCalculator(std::string_view name)
      : daily_(name), average_(name), today_(name) {}
  void Calculate(const Decimal& valueToAggregate);
  float Average() const { return average_.CalculateCurrent(today_.Aggregate().ToFloat()); }

 private:
  DailyEventComponent daily_;
  AverageEventCalculator average_;
  AggregateEventCalculator today_;
};

// The average of at most one value a day.
class DailyAverageCalculator {
 public:
  explicit DailyAverageCalculator(std::string_view name) : daily_(name), average_(name) {}
  void Calculate(float newValue);
  float Average() const { return average_.Average(); }
  bool IsTracked() const { return daily_.IsTracked(); }

 private:
  DailyEventComponent daily_;
  AverageEventCalculator average_;
};
