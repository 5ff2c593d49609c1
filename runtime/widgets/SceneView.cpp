#include "runtime/widgets/SceneView.h"

#include <algorithm>
#include <climits>

#include "runtime/draw/Canvas.h"
#include "runtime/draw/Screen.h"
#include "runtime/scene/Running.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

namespace {

Vec2 windowSize{1280, 720};

// What the panels above a widget make of it. The first is that of widgets without a panel.
struct Rule {
  int above = -1;
  const Panel* panel = nullptr;
  int depth = 0;
  Colour tint;
  bool touchable = true;
};

struct Seen {
  Widget* widget;
  int rule, panelDepth, depth;
  float z;
};

// A camera, and the panel depths that are its to show. None stands for the plain view.
struct Sight {
  const Camera* camera = nullptr;
  int from = INT_MIN, below = INT_MAX;
};

// The widgets that a camera sees, the lowest first, or only those that can catch the pointer. One
// order at a time: they share their lists, which would take longer to grow than to fill.
class Order {
 public:
  enum class Of { All, Touchable };
  Order(const Sight& sight, Of wanted) : sight_(sight), wanted_(wanted) {
    rules_.assign(1, {});
    seen_.clear();
    for (const Scene* scene : Scenes::Loaded()) {
      for (Object* root : scene->Roots()) Visit(root, 0);
    }
    std::stable_sort(seen_.begin(), seen_.end(), [](const Seen& a, const Seen& b) {
      if (a.panelDepth != b.panelDepth) return a.panelDepth < b.panelDepth;
      if (a.depth != b.depth) return a.depth < b.depth;
      return a.z > b.z;
    });
  }

  const std::vector<Seen>& All() const { return seen_; }
  const std::vector<Rule>& Rules() const { return rules_; }

 private:
  void Visit(Object* object, int rule) {
    if (!object->IsActive()) return;
    for (const auto& component : object->Components()) {
      const Panel* panel = component->IsEnabled() ? component->AsPanel() : nullptr;
      if (!panel) continue;
      const Rule& above = rules_[rule];
      rules_.push_back({rule, panel, above.depth + panel->depth, above.tint * panel->tint,
                        above.touchable && panel->touchable});
      rule = static_cast<int>(rules_.size()) - 1;
    }
    if (rules_[rule].tint.a <= 0) return;  // nothing below shows or can be touched
    if (wanted_ == Of::Touchable && !rules_[rule].touchable) return;
    bool inRange = rules_[rule].depth >= sight_.from && rules_[rule].depth < sight_.below;
    if (inRange && (!sight_.camera || sight_.camera->Sees(object->Layer()))) {
      for (const auto& component : object->Components()) {
        Widget* widget = component->IsEnabled() ? component->AsWidget() : nullptr;
        if (!widget) continue;
        if (wanted_ == Of::Touchable && !widget->CatchesPointer()) continue;
        seen_.push_back(
            {widget, rule, rules_[rule].depth, widget->depth, object->WorldPosition().z});
      }
    }
    for (Object* child : object->Children()) Visit(child, rule);
  }

  static inline std::vector<Rule> rules_;
  static inline std::vector<Seen> seen_;
  Sight sight_;
  Of wanted_;
};

// The lowest first; the plain view when a scene has no camera.
std::vector<Sight> Sights() {
  std::vector<Sight> sights;
  for (const Camera* camera : Scenes::FindAll<Camera>()) {
    if (!camera->IsEnabled()) continue;
    sights.push_back({camera, camera->fromHereUp ? SceneView::DepthOf(camera->Owner()) : INT_MIN});
  }
  std::ranges::stable_sort(sights, {},
                           [](const Sight& s) { return std::pair(s.from, s.camera->depth); });
  for (std::size_t i = sights.size(); i-- > 1;) {
    sights[i - 1].below = sights[i].camera->fromHereUp ? sights[i].from : sights[i].below;
  }
  if (sights.empty()) sights.emplace_back();
  return sights;
}

View ViewOf(const Camera* camera) { return camera ? camera->CurrentView() : View{windowSize}; }

}  // namespace

int SceneView::DepthOf(const Object* object) {
  int depth = 0;
  for (; object; object = object->Parent()) {
    if (auto* panel = object->Get<Panel>()) depth += panel->depth;
  }
  return depth;
}

Vec2 SceneView::Size() { return windowSize; }
void SceneView::SetSize(Vec2 pixels) { windowSize = pixels; }
Rect SceneView::Visible() { return View{windowSize}.Visible(); }
Rect SceneView::SafePart() { return {0, 0, 1, 1}; }  // a desktop hides nothing of it

void SceneView::Draw(Screen& screen) {
  for (const Sight& sight : Sights()) {
    const View view = ViewOf(sight.camera);
    Canvas& canvas = screen.Look(view);
    if (sight.camera && sight.camera->background.a > 0) {
      canvas.Draw(Picture::Plain(), {}, view.Visible(), {sight.camera->background});
    }
    Order order(sight, Order::Of::All);
    int ruling = 0, clips = 0;
    auto rule = [&](int next) {
      if (next == ruling) return;
      for (; clips > 0; --clips) canvas.PopClip();
      if (ruling != 0) canvas.PopTint();
      ruling = next;
      if (next != 0) canvas.PushTint(order.Rules()[next].tint);
      for (int at = next; at > 0; at = order.Rules()[at].above) {
        const Panel* panel = order.Rules()[at].panel;
        if (!panel->clips) continue;
        canvas.PushClip(panel->Owner()->World(), panel->clip);
        ++clips;
      }
    };
    for (const Seen& seen : order.All()) {
      if (seen.widget->colour.a <= 0) continue;
      rule(seen.rule);
      screen.SetWidget(seen.widget);
      Guarded(seen.widget, "Draw", [&] { seen.widget->Draw(canvas); });
    }
    rule(0);
  }
}

Widget* SceneView::WidgetAt(Vec2 pixel) {
  std::vector<Sight> sights = Sights();
  Vec2 part{pixel.x / windowSize.x, 1 - pixel.y / windowSize.y};
  for (auto sight = sights.rbegin(); sight != sights.rend(); ++sight) {
    if (sight->camera && !sight->camera->viewport.Contains(part)) continue;
    Vec2 world = ViewOf(sight->camera).ToWorld(pixel);
    Order order(*sight, Order::Of::Touchable);
    for (auto seen = order.All().rbegin(); seen != order.All().rend(); ++seen) {
      if (!seen->widget->Covers(world)) continue;
      bool shown = true;
      for (int at = seen->rule; at > 0 && shown; at = order.Rules()[at].above) {
        shown = order.Rules()[at].panel->IsVisible(world);
      }
      if (shown) return seen->widget;
    }
  }
  return nullptr;
}

std::optional<Vec2> SceneView::PlaceToTap(Object* object) {
  std::vector<Widget*> parts = object->GetAllBelow<Widget>();
  if (parts.empty()) return std::nullopt;
  // The part that feels the finger, not its label or picture.
  auto feeling = std::ranges::find_if(parts, &Widget::CatchesPointer);
  Widget* widget = feeling != parts.end() ? *feeling : parts.front();
  Vec2 pixel = ToWindow(widget->Owner()->ToWorld(widget->Area().Centre()), widget);
  if (!Rect{0, 0, windowSize.x, windowSize.y}.Contains(pixel)) return std::nullopt;
  Widget* hit = WidgetAt(pixel);
  return hit && hit->Owner()->IsBelow(object) ? std::optional(pixel) : std::nullopt;
}

Vec2 SceneView::ToWindow(Vec3 world, const Widget* widget) {
  return ViewOf(Camera::For(widget->Owner())).ToWindow(world.XY());
}

Vec2 SceneView::ToWorld(Vec2 pixel, const Widget* widget) {
  return ViewOf(widget ? Camera::For(widget->Owner()) : nullptr).ToWorld(pixel);
}
