// A picture that is sheared within its upright frame, and upside down: a reflection on a floor.
#include <array>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/TextureView.h"

class RawImageSkew : public TextureView {
 public:
  static void Describe(ClassTable<RawImageSkew>& t) {
    t.Field("skewAmount", &RawImageSkew::skewAmount);
  }
  Vec2 skewAmount;  // in parts of the picture

  void Draw(Canvas& canvas) override {
    if (!Shown()) return;
    auto [place, area] = InUnits();
    auto [sx, sy] = skewAmount;
    Canvas::Corner lowLeft{{area.x, area.y}, {part.x + sx, part.Top() + sy}, colour};
    Canvas::Corner topLeft{{area.x, area.Top()}, {part.x - sx, part.y + sy}, colour};
    Canvas::Corner topRight{{area.Right(), area.Top()}, {part.Right() - sx, part.y - sy}, colour};
    Canvas::Corner lowRight{{area.Right(), area.y}, {part.Right() + sx, part.Top() - sy}, colour};
    std::array corners{lowLeft, topLeft, topRight, topRight, lowRight, lowLeft};
    canvas.DrawTriangles(Shown(), place, corners, blend);
  }
};
REGISTER_COMPONENT(RawImageSkew, TextureView)
