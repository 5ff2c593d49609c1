/*
 * Passes the alpha carried by kReelsBorderChangeAlpha on to three lists of parts. Observing begins
 * in OnStart, which also turns the figures in `skeletons` into entries of `panels`, so that the
 * handler needs no case of its own for them.
 */
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

// Ornaments that stand on the border of the reels fade with it.
class SetReelsBorderAlpha : public Component {
 public:
  static void Describe(ClassTable<SetReelsBorderAlpha>& t) {
    using Self = SetReelsBorderAlpha;
    t.Field("widgets", &Self::widgets).Field("panels", &Self::panels);
    t.Field("renderers", &Self::renderers).Field("skeletons", &Self::skeletons);
    t.Call(kReelsBorderChangeAlpha, &Self::OnReelsBorderChangeAlpha);
  }
  std::vector<Ref<Widget>> widgets, renderers;
  std::vector<Ref<Panel>> panels;
  std::vector<Ref<Object>> skeletons;  // figures of many parts

  void OnStart() override {
    NotificationCenter::AddObserver(this, kReelsBorderChangeAlpha);
    for (Object* figure : skeletons) {
      // A panel on the figure's root lets one SetAlpha stand for its many parts; empty entries are
      // passed over.
      if (figure) panels.push_back(figure->GetOrAdd<Panel>());
    }
  }
  void OnReelsBorderChangeAlpha(const Notification& notice) {
    auto fade = [alpha = notice.Get(kReelsBorderChangeAlpha)](const auto& list) {
      for (const auto& part : list) {
        if (part) part->SetAlpha(alpha);
      }
    };
    fade(widgets), fade(panels), fade(renderers);
  }
};
REGISTER_COMPONENT(SetReelsBorderAlpha, Component)
