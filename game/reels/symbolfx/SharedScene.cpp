/*
 * Draws one tree of widgets in many places, by sending it through a canvas that moves whatever is
 * drawn. The scene's own panel is made transparent. A view fits the scene's size to its own area
 * and calls SharedScene::Draw, which sorts the widgets, picks those of the wanted layer and has
 * them draw into the moved canvas.
 */
#include "game/reels/symbolfx/SharedScene.h"

#include <algorithm>

#include "runtime/draw/Canvas.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(SharedScene, Component)
REGISTER_COMPONENT(SharedSceneView, Widget)

namespace {

// Passes all that is drawn on to another canvas, in another place.
class ShiftedCanvas final : public Canvas {
 public:
  // Keeps a reference to the target, so it must not outlive the call that made it.
  ShiftedCanvas(Canvas& to, const Affine& shift) : to_(to), shift_(shift) {}

  void Draw(const Picture& picture, const Affine& place, const Rect& area, const Paint& paint,
            const Rect& part) override {
    // The shift stands on the left, so it applies after the widget's own place.
    to_.Draw(picture, shift_ * place, area, paint, part);
  }
  void DrawSliced(const Picture& picture, const Affine& place, const Rect& area, const Paint& paint,
                  bool fillCentre) override {
    to_.DrawSliced(picture, shift_ * place, area, paint, fillCentre);
  }
  void DrawTriangles(const Picture& picture, const Affine& place, std::span<const Corner> corners,
                     Blend blend) override {
    to_.DrawTriangles(picture, shift_ * place, corners, blend);
  }
  void DrawText(const TextBlock& text, const TextStyle& style, const Affine& place, Vec2 origin,
                float height, const Paint& paint) override {
    to_.DrawText(text, style, shift_ * place, origin, height, paint);
  }
  void PushClip(const Affine& place, const Rect& area) override {
    to_.PushClip(shift_ * place, area);
  }
  void PopClip() override { to_.PopClip(); }
  void PushTint(const Colour& tint) override { to_.PushTint(tint); }
  void PopTint() override { to_.PopTint(); }

 private:
  Canvas& to_;
  Affine shift_;
};

}  // namespace

void SharedScene::Describe(ClassTable<SharedScene>& t) { t.Field("size", &SharedScene::size); }

void SharedScene::OnCreated() { Owner()->GetOrAdd<Panel>()->SetAlpha(0); }

void SharedScene::Draw(Canvas& canvas, const Affine& place, bool additive) {
  static const Layer kAdditive("Additive");
  std::vector<Widget*> widgets = Owner()->GetAllBelow<Widget>();
  // Lower depths are drawn first; a stable sort keeps widgets of equal depth in the order they
  // were found, so they don't flicker between frames.
  std::ranges::stable_sort(widgets, {}, &Widget::depth);
  // The inverse takes away where the scene itself stands: with the scene at x 500, a widget at 510
  // lands 10 from the origin of `place`.
  ShiftedCanvas shifted(canvas, place * Owner()->World().Inverse());
  for (Widget* widget : widgets) {
    // True when both sides agree, so a widget is drawn in one of the two passes and not in the
    // other.
    bool isWanted = (widget->Owner()->Layer() == kAdditive) == additive;
    if (isWanted && widget->IsEnabled() && widget->Alpha() > 0) widget->Draw(shifted);
  }
}

void SharedSceneView::Describe(ClassTable<SharedSceneView>& t) {
  t.Field("scene", &SharedSceneView::scene).Field("additive", &SharedSceneView::additive);
}

void SharedSceneView::Draw(Canvas& canvas) {
  if (!scene) return;
  Rect area = Area();
  // A view of 220 by 220 on a scene of 200 by 200 gives 1.1 each way. The axes are scaled apart,
  // so another aspect stretches the picture.
  Vec3 scale{area.width / scene->size.x, area.height / scene->size.y, 1};
  scene->Draw(canvas, Owner()->World() * Affine::Make(area.Centre(), {}, scale), additive);
}
