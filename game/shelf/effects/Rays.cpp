// Light that is made of triangles instead of a picture, so that it is sharp at any size. A picture,
// where one is given, lies along each ray.
#include <algorithm>
#include <array>
#include <numbers>
#include <vector>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

class RayGraphic : public Sprite {
 public:
  static void Describe(ClassTable<RayGraphic>& t) {
    t.Field("innerColor", &RayGraphic::innerColor).Field("outerColor", &RayGraphic::outerColor);
    t.Field("texture", &Sprite::Picture, &Sprite::SetPicture);
  }
  Colour innerColor, outerColor;

  void Draw(Canvas& canvas) override {
    corners_.clear();
    Populate();
    canvas.DrawTriangles(Shown() ? Shown() : ::Picture::Plain(), Owner()->World(), corners_, blend);
  }

 protected:
  virtual void Populate() = 0;
  // A quad: two points at the source, then two at the far end.
  void SetVBO(const std::array<Vec2, 4>& points, Colour inner, Colour outer) {
    constexpr Vec2 kParts[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (int i : {0, 1, 2, 0, 2, 3}) {
      corners_.push_back({points[i], kParts[i], (i < 2 ? inner : outer) * colour});
    }
  }

 private:
  std::vector<Canvas::Corner> corners_;
};
REGISTER_COMPONENT(RayGraphic, Sprite)

// One beam that widens from the middle of its lower edge.
class BasicRay : public RayGraphic {
 public:
  static void Describe(ClassTable<BasicRay>& t) {
    t.Field("shrinkSource", &BasicRay::shrinkSource);
  }
  float shrinkSource = 0.5f;  // 1: from a point

  BasicRay() { innerColor = {1, 0.92f, 0.54f, 1}, outerColor = innerColor.WithAlpha(0.25f); }

 private:
  void Populate() override {
    Rect area = Area();
    float inset = shrinkSource * area.width / 2;
    SetVBO({{{area.x + inset, area.y},
             {area.Right() - inset, area.y},
             {area.Right(), area.Top()},
             {area.x, area.Top()}}},
           innerColor * colour, outerColor * colour);
  }
};
REGISTER_COMPONENT(BasicRay, RayGraphic)

// A glow, and rays and gaps of one width around it.
class UIRadialRays : public RayGraphic {
 public:
  static void Describe(ClassTable<UIRadialRays>& t) {
    t.Field("innerGlowColor", &UIRadialRays::innerGlowColor);
    t.Field("innerGlowRadius", &UIRadialRays::innerGlowRadius);
    t.Field("rayCount", &UIRadialRays::rayCount).Field("rotation", &UIRadialRays::rotation);
  }
  Colour innerGlowColor{1, 1, 1, 0.75f};
  int rayCount = 16;
  float rotation = 0, innerGlowRadius = 0.75f;

 private:
  void Populate() override {
    float across = std::min(Size().x, Size().y);
    float outer = -pivot.x * across, inner = outer + across / 2 - 5, glow = outer * innerGlowRadius;
    auto at = [&](float slots, float radius) {
      float angle =
          (slots / static_cast<float>(rayCount) + rotation / 360) * 2 * std::numbers::pi_v<float>;
      return Vec2{std::cos(angle), std::sin(angle)} * radius;
    };
    for (float i = 0; i < static_cast<float>(rayCount); ++i) {
      SetVBO({Vec2(), Vec2(), at(i + 0.75f, glow), at(i - 0.25f, glow)}, innerGlowColor,
             innerGlowColor.WithAlpha(0));
    }
    for (float i = 0; i < static_cast<float>(rayCount); ++i) {
      float from = i - 0.25f, to = i + 0.25f;
      SetVBO({at(from, inner), at(to, inner), at(to, outer), at(from, outer)}, innerColor * colour,
             outerColor * colour);
    }
  }
};
REGISTER_COMPONENT(UIRadialRays, RayGraphic)
