#include "game/tracking/EventCalculators.h"

#include <limits>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/storage/DaysAndMoments.h"
#include "runtime/Preferences.h"

namespace {

Json LoadCalculator(const std::string& key) { return Json::Parse(Preferences::GetText(key)); }

void StoreCalculator(const std::string& key, std::initializer_list<Json::Entry> values) {
  Json stored = Json::MakeMap({{"name", key}});
  stored.Merge(Json::MakeMap(values));
  Preferences::Set(key, stored.Write());
}

}  // namespace

AggregateEventCalculator::AggregateEventCalculator(std::string_view name)
    : key_(Str("aggregate_event_calculator_", name)),
      aggregate_(LoadCalculator(key_)["aggregate"].AsDecimal()) {}

void AggregateEventCalculator::Calculate(const Decimal& valueToAggregate, bool autoFlush) {
  bool overflows = valueToAggregate > 0 && aggregate_ > Decimal::Max() - valueToAggregate;
  if (!overflows) {
    Store(aggregate_ + valueToAggregate);
  } else if (autoFlush) {
    Store(valueToAggregate);
  } else {
    Log::Error(Str("Won't aggregate ", key_,
                   " any longer since it's reached max size. Did you forget to flush?"));
  }
}

void AggregateEventCalculator::Flush() { Store(0); }

void AggregateEventCalculator::Store(const Decimal& aggregate) {
  aggregate_ = aggregate;
  // A number with a point would be read back as a float, and lose its last digits.
  bool isWhole = aggregate == aggregate.Truncate();
  StoreCalculator(key_, {{"aggregate", isWhole ? Json(aggregate.Truncate()) : aggregate.ToText()}});
}

AverageEventCalculator::AverageEventCalculator(std::string_view name)
    : key_(Str("average_event_calculator_", name)) {
  Json stored = LoadCalculator(key_);
  average_ = stored["average"].AsFloat();
  total_ = stored["total"].AsInt();
}

int AverageEventCalculator::Count() const {
  return total_ == std::numeric_limits<int>::max() ? 1 : total_;
}

float AverageEventCalculator::CalculateCurrent(float valueToAdd) const {
  auto count = static_cast<float>(Count());
  return (average_ * count + valueToAdd) / (count + 1);
}

void AverageEventCalculator::Calculate(float valueToAdd) {
  average_ = CalculateCurrent(valueToAdd);
  total_ = Count() + 1;
  StoreCalculator(key_, {{"average", average_}, {"total", total_}});
}

DailyEventComponent::DailyEventComponent(std::string_view name)
    : key_(Str("daily_event_component_", name)) {
  if (Preferences::Has(key_))
    updatedAt_ = DateTime::Parse(LoadCalculator(key_)["updatedAt"].AsText()).value_or(DateTime());
  else
    Reset();
}

bool DailyEventComponent::IsTracked() const { return Day::Of(updatedAt_) == Day::Today(); }

void DailyEventComponent::Reset() {
  updatedAt_ = GameClock::UtcNow();
  StoreCalculator(key_, {{"updatedAt", updatedAt_.ToText()}});
}

void DailyAverageAggregateCalculator::Calculate(const Decimal& valueToAggregate) {
  if (!daily_.IsTracked()) {
    average_.Calculate(today_.Aggregate().ToFloat());
    today_.Flush();
    daily_.Reset();
  }
  today_.Calculate(valueToAggregate);
  Preferences::Save();
}

void DailyAverageCalculator::Calculate(float newValue) {
  if (daily_.IsTracked()) return;
  average_.Calculate(newValue);
  daily_.Reset();
}
