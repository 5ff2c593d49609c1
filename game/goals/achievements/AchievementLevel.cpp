#include "game/goals/achievements/AchievementLevel.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/player/Game.h"
#include "game/ui/text/MetricSystem.h"

namespace {

struct AchievementKind {
  enum Target { Once, OnceAboveAmount, Amount, Number };
  ChallengeType type;
  Target target;
  const char* key;
};

const AchievementKind* KindOfAchievement(ChallengeType type) {
  using enum ChallengeType;
  using enum AchievementKind::Target;
  static constexpr AchievementKind kKinds[] = {
      {FacebookTask, Once, "goal_facebook_connect"},
      {HaveAmountCredits, OnceAboveAmount, "abl_have_credit_balance"},
      {RecordWinAmount, Amount, "abl_biggest_win_above"},
      {RecordCreditBalance, Amount, "abl_record_credit_balance"},
      {RecordPlayerLevel, Number, "abl_record_player_level"},
      {RecordVIPLevel, Number, "abl_record_vip_level"},
      {RecordHousePrizeLevel, Number, "abl_reach_house_prize_level"},
      {ReturnDaysInARow, Number, "abl_return_consecutive_days"},
  };
  auto found = std::ranges::find(kKinds, type, &AchievementKind::type);
  return found == std::end(kKinds) ? nullptr : found;
}

Decimal CreditsOfPacks(float packs) {
  return (Game::base199CreditPackSize() * Decimal(packs)).Round();
}

}  // namespace

// --- a task

std::optional<AchievementTask> AchievementTask::From(const Json& stored) {
  // Stored by its number, authored by its name.
  const Json& type = stored["TaskType"];
  const auto kind = type.IsNumber() ? std::optional(static_cast<ChallengeType>(type.AsInt()))
                                    : ParseEnum<ChallengeType>(type.AsText());
  const float multiplier = stored["multiplier"].AsFloat();
  if (!kind || !(multiplier >= 0 && multiplier < 1e9f)) return {};
  return AchievementTask{*kind,
                         multiplier,
                         stored["targetValue"].AsText(),
                         stored["taskId"].AsInt(-1),
                         0,
                         stored["completed"].AsBool()};
}

std::string AchievementTask::ToString() const {
  return Json::MakeMap({{"taskId", taskId},
                        {"TaskType", static_cast<int>(TaskType)},
                        {"targetValue", targetValue},
                        {"multiplier", multiplier},
                        {"completed", completed}})
      .Write();
}

Decimal AchievementTask::TargetValue() const {
  const AchievementKind* kind = KindOfAchievement(TaskType);
  if (kind && kind->target == AchievementKind::Amount) return CreditsOfPacks(multiplier);
  return kind && kind->target == AchievementKind::Number ? Decimal::ParseOr(targetValue, 1) : 1;
}

Decimal AchievementTask::ParamValue() const {
  return TaskType == ChallengeType::HaveAmountCredits ? CreditsOfPacks(multiplier) : 1;
}

bool AchievementTask::IsCumulative() const {
  return TaskType != ChallengeType::HaveAmountCredits &&
         TaskType != ChallengeType::RecordPlayerLevel;
}

bool AchievementTask::equals(const AchievementTask& other) const {
  return TaskType == other.TaskType && multiplier == other.multiplier &&
         targetValue == other.targetValue;
}

std::string AchievementTask::GetDescriptionForTask() const {
  const AchievementKind* kind = KindOfAchievement(TaskType);
  if (!kind) return Str("Unsupported = ", EnumName(TaskType));
  const std::string number =
      MetricSystem::Abbreviate(std::max(TargetValue(), ParamValue()), 3, true, true, 1000, true);
  const std::string text = Format(Localization::Localize(kind->key), {number});
  if (TaskType != ChallengeType::ReturnDaysInARow || taskId < 0) return text;
  const std::string progress = completed ? number : GetChallengeProgress();
  return progress == "?" ? text : Str(text, " (", progress, "/", number, ")");
}

std::string AchievementTask::GetChallengeProgress() const {
  if (const ChallengeTask* task = ChallengeTracker::Instance()->getChallenge(taskId))
    return task->progress.ToText();
  Log::Warning(
      "Attempting to show achievement days-in-a-row progress when a taskId that can't be found.");
  return "?";
}

// --- a level

std::optional<AchievementLevel> AchievementLevel::From(const Json& stored) {
  if (!stored["tasks"].IsList()) return {};
  AchievementLevel level{stored["name"].AsText(), stored["completed"].AsBool(), {}};
  for (const Json& entry : stored["tasks"].Items()) {
    // A stored task is a text that holds its object.
    auto task = AchievementTask::From(entry.IsText() ? Json::Parse(entry.AsText()) : entry);
    if (!task) return {};
    task->index = static_cast<int>(level.tasks.size());
    level.tasks.push_back(*task);
  }
  return level;
}

std::string AchievementLevel::ToString() const {
  Json list = Json::MakeList();
  for (const AchievementTask& task : tasks) list.Add(task.ToString());
  return Json::MakeMap({{"name", name}, {"completed", completed}, {"tasks", list}}).Write();
}

std::string AchievementLevel::Name() const { return ToUpper(name); }

int AchievementLevel::CompletedTasks() const {
  return static_cast<int>(std::ranges::count_if(tasks, &AchievementTask::completed));
}
