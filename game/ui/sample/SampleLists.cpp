// What keeps the sample screen's page of toasts and lists moving.
#include "core/Text.h"
#include "game/app/bus/Notification.h"
#include "game/challenges/GoalInfo.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/lists/DynamicGrid.h"
#include "runtime/motion/TweenGroup.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

namespace {

// Carries nothing but a number, from which SampleCell works out all that a row shows.
struct SamplePlayer : IProfileCellData {
  explicit SamplePlayer(int number) : number(number) {}
  int number;
};

class SampleCell : public DynamicGridObject {
 public:
  void UpdateInfo(const IProfileCellData* item) override {
    // The cast relies on SampleGrid having filled the list: it adds nothing but SamplePlayer, and
    // AddData drops null items.
    int number = static_cast<const SamplePlayer*>(item)->number;
    // Avatars repeat after twelve rows while the text counts on from 1: number 13 gets avatar 1
    // and the text 14.
    Owner()->GetBelow<AvatarSlotCanvas>()->Setup({number % 12});
    Owner()->GetBelow<Label>()->SetText(Str(number + 1));
  }
};

class SampleGrid : public Component {
 public:
  void OnStart() override {
    // Each call only appends and sets flags, so the thousand items cost a single matching of cells
    // when UpdateLogic next runs.
    for (int i = 0; i < 1000; ++i) Get<DynamicGrid>()->AddData(std::make_shared<SamplePlayer>(i));
  }
};

// Every look of a toast, each on the child of its number, again and again.
class SampleToasts : public Component {
 public:
  void OnEnabled() override { Start(Play()); }

 private:
  Routine Play() {
    const std::pair<const char*, NotificationData> toasts[] = {
        {"SimpleMessageToast", {{"simple_message", std::string("RESUMING SAVED SPIN...")}}},
        {"DailyGoalsBannerToast",
         {{"goal", GoalInfoPair{{"spins", 1, 1, "Spin 50 times on any machine", true}, 1}}}},
        {"DailyGoalsBannerToast", {{"tier", std::string("GOLD")}}},
        {"DailyGoalsBannerToast", {{"complete", true}}},
        {"ClubPointsToast",
         {{"type", std::string("Big win")}, {"amount", 25}, {"prev", 1200}, {"color", 0}}}};
    // The wait is the loop's step, so the first round starts at once. A round takes 5 x 0.15 + 3.5
    // seconds, and 0.6 more pass before the next.
    for (;; co_await Seconds(0.6f)) {
      for (int i = 0; i < std::ssize(toasts); ++i) {
        // Lives until the end of this pass, so a toast must not keep its address beyond that.
        const Notification notice{this, "", toasts[i].second};
        // Toast i goes under child i, so the owner needs at least five children.
        Object* toast = Template::Make(Str("toasts/", toasts[i].first), Owner()->Children()[i]);
        toast->Call("Setup", &notice);
        if (Object* reward = toast->FindBelow("Coins")) {
          reward->Get<TickUpLabel>()->SetText(750000, "#,##0");
        }
        co_await Seconds(0.15f);
      }
      co_await Seconds(3.5f);
      for (TweenGroup* exit : Owner()->GetAllBelow<TweenGroup>()) {
        // Set before PlayForward, so that it is this group that plays.
        exit->group = 2;
        exit->PlayForward();
      }
    }
  }
};

}  // namespace

REGISTER_COMPONENT(SampleCell, DynamicGridObject)
REGISTER_COMPONENT(SampleGrid, Component)
REGISTER_COMPONENT(SampleToasts, Component)
