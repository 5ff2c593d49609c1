// Scales its object with the size of a label's text: the ground of a bubble, say.
#include <algorithm>

#include "game/app/time/FrameSkipper.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Measures the label's text and its own scale when first enabled with a label, then derives each
// later scale from those first values, so growth never piles up. UpdateLogic does the work, and
// OnEnabled calls it at once after measuring.
class UIStretchRelativeToLabel : public FrameSkipper {
 public:
  static void Describe(ClassTable<UIStretchRelativeToLabel>& t) {
    using Stretch = UIStretchRelativeToLabel;
    t.Field("label", &Stretch::label).Field("usePercents", &Stretch::usePercents);
    t.Field("allowShrinkingFromOriginalSize", &Stretch::allowShrinkingFromOriginalSize);
    t.Field("ScalePerPercentX", &Stretch::ScalePerPercentX);
    t.Field("ScalePerPercentY", &Stretch::ScalePerPercentY);
  }

  Ref<Label> label;
  bool allowShrinkingFromOriginalSize = false;
  bool usePercents = false;  // else only its height follows, line by line
  float ScalePerPercentX = 0, ScalePerPercentY = 30;

  void OnEnabled() override {
    // The flag is set only if there is a label; without one, measuring waits for a later enabling.
    if (label && !std::exchange(initialized, true)) {
      initialLabelSize = label->NaturalSize();
      initialLabelLines = label->CountLines();
      initialScale = Owner()->Scale().XY();
    }
    UpdateLogic();
  }

  void UpdateLogic() override {
    if (!initialized || !label) return;
    Vec2 size = label->NaturalSize();
    // cachedScale holds the text's last size, not a scale; an unchanged size ends the work here.
    if (std::exchange(cachedScale, size) == size) return;
    Vec3 scale = Owner()->Scale();
    if (usePercents) {
      auto ratio = [](float now, float first) { return first > 0 ? now / first : 0; };
      scale.x = Grown(initialScale.x, ratio(size.x, initialLabelSize.x) * ScalePerPercentX);
      scale.y = Grown(initialScale.y, ratio(size.y, initialLabelSize.y) * ScalePerPercentY);
    } else {
      float line = label->FontSize() * label->Owner()->Scale().y;
      // From one line to three, at font size 20 and label scale 1, the height scale gains 40.
      scale.y = Grown(initialScale.y, line * (label->CountLines() - initialLabelLines));
    }
    Owner()->SetScale(scale);
  }

 private:
  float Grown(float from, float by) const {
    // Fewer lines make the change negative; it then counts as 0 unless shrinking is allowed.
    return from + (allowShrinkingFromOriginalSize ? by : std::max(0.f, by));
  }

  Vec2 initialScale, initialLabelSize, cachedScale{1, 1};
  int initialLabelLines = 0;
  bool initialized = false;
};
REGISTER_COMPONENT(UIStretchRelativeToLabel, FrameSkipper)
