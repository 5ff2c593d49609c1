#include "game/challenges/ChallengeTask.h"

#include <algorithm>

#include "core/Text.h"

bool ChallengeTask::gainProgress(const Decimal& amount) {
  if (isComplete()) return false;
  progress = std::min(progress + amount, target);
  return isComplete();
}

bool ChallengeTask::setProgress(const Decimal& value) {
  if (isComplete() && sticky) return false;
  progress = std::min(value, target);
  return isComplete();
}

float ChallengeTask::getPercent() const {
  return isComplete() || target <= 0 ? 1 : std::max((progress / target).ToFloat(), 0.f);
}

void ChallengeTask::reset() {
  if (accumulate) progress = 0;
}

Json ChallengeTask::serialize() const {
  return Json::MakeMap({{"id", id},
                        {"sub", EnumName(subject)},
                        {"pr", progress.ToText()},
                        {"t", target.ToText()},
                        {"st", Str(sticky)},
                        {"ac", Str(accumulate)},
                        {"pa", param.ToText()},
                        {"ex", extra},
                        {"no", notif}});
}

std::optional<ChallengeTask> ChallengeTask::deserialize(const Json& stored) {
  auto text = [&](const char* key) { return stored[key].AsText(); };
  auto id = ParseInt(text("id"));
  auto subject = ParseEnum<ChallengeType>(text("sub"));
  auto progress = Decimal::Parse(text("pr")), target = Decimal::Parse(text("t")),
       param = Decimal::Parse(text("pa"));
  auto sticky = ParseBool(text("st")), accumulate = ParseBool(text("ac"));
  if (!id || !subject || !progress || !target || !param || !sticky || !accumulate) return {};
  return ChallengeTask{*id,         *subject, *progress,  *target,   *sticky,
                       *accumulate, *param,   text("ex"), text("no")};
}
