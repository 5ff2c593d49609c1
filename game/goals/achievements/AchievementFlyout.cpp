#include "game/goals/achievements/AchievementFlyout.h"

#include <algorithm>

#include "core/EnumTable.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/goals/achievements/AchievementLevelDisplay.h"
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "game/ui/layout/GrowsInTallWindow.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

static constexpr Notice<> kCloseAchievementFlyout{"OnCloseAchievementFlyout"};

namespace {

class AchievementTaskPlate : public Component {
 public:
  static void Describe(ClassTable<AchievementTaskPlate>& t) {
    using P = AchievementTaskPlate;
    t.Field("descriptionLabel", &P::descriptionLabel).Field("checkMark", &P::checkMark);
  }
  void Setup(const AchievementTask& task) {
    descriptionLabel->SetText(task.GetDescriptionForTask());
    checkMark->SetActive(task.completed);
    Get<Sprite>()->SetSprite(task.completed ? "PurpleButton" : "BrownButton");
  }

 private:
  Ref<Label> descriptionLabel;
  Ref<Object> checkMark;
};
REGISTER_COMPONENT(AchievementTaskPlate, Component)

}  // namespace

// --- the flyout

REGISTER_COMPONENT(AchievementFlyout, Component)
void AchievementFlyout::Describe(ClassTable<AchievementFlyout>& t) {
  using F = AchievementFlyout;
  t.Field("captionLabel", &F::captionLabel);
  t.Field("progressLabel", &F::progressLabel).Field("levelNumberLabel", &F::levelNumberLabel);
  t.Field("levelNameLabel", &F::levelNameLabel).Field("icon", &F::icon);
  t.Field("background", &F::background).Field("content", &F::content).Field("plates", &F::plates);
  t.Field("pointer", &F::pointer).Field("closeButton", &F::closeButton);
  t.Call("Close", &F::Close).Call("OnBackKey", &F::Close);
}

void AchievementFlyout::SetupContent(FlyoutPoint point) {
  // The middle of its top edge, from the card's or the screen's middle.
  static constexpr EnumTable<FlyoutPoint, Vec2> kPlaces{{FlyoutPoint::Lobby, {184, -74}},
                                                        {FlyoutPoint::Profile, {-110, -110}},
                                                        {FlyoutPoint::Banner, {0, 300}}};
  Vec2 place = kPlaces[point];
  // Whole on the screen and clear of its edge, wherever the card is.
  const Rect screen = SceneView::Visible();
  const float card = Owner()->WorldPosition().x, half = background->size.x / 2 + 14;
  place.x = std::clamp(card + place.x, screen.x + half, screen.Right() - half) - card;
  const bool standsAlone = point == FlyoutPoint::Banner;
  const float grown = standsAlone ? GrowsInTallWindow::By(1000) : 1;
  content->SetPosition(Vec2{place.x, place.y * grown});
  content->SetScale(standsAlone ? 1.25f * grown : 1);
  closeButton->SetActive(standsAlone);
  pointer->SetActive(!standsAlone);
  pointer->SetPosition(Vec2{-place.x, pointer->Position().y});
}

void AchievementFlyout::OnEnabled() {
  constexpr float kHeadHeight = 176, bgScaleStep = 90;
  const auto* ladder = AchievementLevelingManager::Instance();
  if (!ladder) return;
  const AchievementLevel& level = ladder->LevelInProgress();
  const bool isAtTheTop = level.tasks.empty();
  captionLabel->SetText(
      Localization::Localize(isAtTheTop ? "abl_top_rank_upper" : "abl_next_rank_upper"));
  levelNumberLabel->SetText(Str(ladder->LevelInProgressIndex()));
  levelNameLabel->SetText(level.Name());
  progressLabel->SetActive(!isAtTheTop);
  progressLabel->SetText(ladder->GetProgress());
  icon->SetLevel(ladder->LevelInProgressIndex());

  std::size_t shown = 0;
  for (auto* plate : plates->GetAllBelow<AchievementTaskPlate>(Inactive::Include)) {
    plate->SetActive(shown < level.tasks.size());
    if (shown < level.tasks.size()) plate->Setup(level.tasks[shown++]);
  }
  background->size.y = kHeadHeight + bgScaleStep * static_cast<float>(shown);
  background->Owner()->SetPosition(Vec2{0, -background->size.y / 2});
}

void AchievementFlyout::OnDisabled() {
  if (!Frame::IsQuitting()) NotificationCenter::PostNotification(this, kCloseAchievementFlyout);
}

// --- its handler

REGISTER_COMPONENT(AchievementLevelUIHandler, Component)
void AchievementLevelUIHandler::Describe(ClassTable<AchievementLevelUIHandler>& t) {
  using H = AchievementLevelUIHandler;
  t.Call(kAchievementsFromServer, &H::UpdateSoon).Call(kTaskCompleted, &H::UpdateSoon);
  t.Call("PostUpdate", &H::PostUpdate);
}

void AchievementLevelUIHandler::OnCreated() {
  NotificationCenter::AddObserver(this, kAchievementsFromServer);
  NotificationCenter::AddObserver(this, kTaskCompleted);
}

void AchievementLevelUIHandler::PostUpdate() {
  NotificationCenter::PostNotification(this, kAchievementsUpdate);
}

// It is a window among the others, so that it lies above them and the back key finds it.
void AchievementLevelUIHandler::ShowFlyout(Object* parent, FlyoutPoint point) {
  if (flyout_ && flyout_->IsActive()) return;
  flyout_ = ConnectionlessPopupManager::GetWindow<AchievementFlyout>();
  if (!flyout_) return;
  flyout_->Owner()->SetWorldPosition(parent ? parent->WorldPosition() : Vec3());
  flyout_->SetupContent(point);
  ConnectionlessPopupManager::EnableWindow<AchievementFlyout>(128, !parent);
}
