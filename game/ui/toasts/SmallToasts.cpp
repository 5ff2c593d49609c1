// The views of toasts that only show what they are told.
#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/Notification.h"
#include "game/app/data/Localization.h"
#include "game/ui/hud/TickUpLabel.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Shows one text, taken from "simple_message" in the data of the notification, with no translation
// here.
class SimpleMessageToast : public Component {
 public:
  static void Describe(ClassTable<SimpleMessageToast>& t) {
    t.Field("messageLabel", &SimpleMessageToast::messageLabel);
    t.Call("Setup", &SimpleMessageToast::Setup);
  }
  Ref<Label> messageLabel;

  void Setup(const Notification& n) {
    messageLabel->SetText(n.data.Get<std::string>("simple_message"));
  }
};
REGISTER_COMPONENT(SimpleMessageToast, Component)

class ClubPointsToast : public Component {
 public:
  static void Describe(ClassTable<ClubPointsToast>& t) {
    t.Field("typeLabel", &ClubPointsToast::typeLabel);
    t.Field("amountLabel", &ClubPointsToast::amountLabel);
    t.Field("prevPointsLabel", &ClubPointsToast::prevPointsLabel);
    t.Field("colors", &ClubPointsToast::colors)
        .Field("clubPoints2x", &ClubPointsToast::clubPoints2x);
    t.Field("background", &ClubPointsToast::background);
    t.Field("backgroundSizes", &ClubPointsToast::backgroundSizes);
    t.Call("Setup", &ClubPointsToast::Setup);
  }
  Ref<Label> typeLabel, amountLabel;
  Ref<TickUpLabel> prevPointsLabel;
  std::vector<Colour> colors;
  Ref<Object> clubPoints2x, background;
  Vec2 backgroundSizes{1, 1};  // its upright scale without and with doubled points

  // Works through the optional values one by one: without a usable "color", a "type" or an
  // "amount", the label concerned keeps what the template gave it.
  void Setup(const Notification& n) {
    int colour = n.data.Get<int>("color", -1);
    // The default of -1 fails the first test, and so leaves the colour alone. std::ssize is
    // signed, which keeps the comparison with an int free of conversion to unsigned.
    if (colour >= 0 && colour < std::ssize(colors)) typeLabel->colour = colors[colour];
    if (auto type = n.data.Get<std::string>("type"); !type.empty()) {
      typeLabel->SetText(Localization::Localize(type, type));
    }
    if (n.data.Has("amount")) amountLabel->SetText(Str(n.data.Get<int>("amount")));
    const Decimal kMostPoints = 20000;
    auto before = n.data.Get<Decimal>("prev");
    // The limit applies to the first argument only: a "prev" of 25000 passes 20000 and then 25000,
    // while 300 passes 300 twice.
    prevPointsLabel->TickTo(std::min(before, kMostPoints), before, "#,##0", 1);
    clubPoints2x->SetActive(false);
    Vec3 scale = background->Scale();
    // Only the upright scale changes, to the value for points that aren't doubled; the other two
    // are kept.
    background->SetScale({scale.x, backgroundSizes.x, scale.z});
  }
};
REGISTER_COMPONENT(ClubPointsToast, Component)
