// What fades with a panel that it doesn't lie in.
#include "game/app/bus/NotificationCenter.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

// Copies the alpha of the chosen panel onto the panel of its own object in every frame. With
// either one missing it does nothing.
class SynchronizePanelAlpha : public Component {
 public:
  static void Describe(ClassTable<SynchronizePanelAlpha>& t) {
    t.Field("panelToSynchronizeWith", &SynchronizePanelAlpha::panelToSynchronizeWith);
  }
  Ref<Panel> panelToSynchronizeWith;

  void OnStart() override { panel_ = Get<Panel>(); }
  void OnFrame() override {
    if (panel_ && panelToSynchronizeWith) panel_->SetAlpha(panelToSynchronizeWith->Alpha());
  }

 private:
  Ref<Panel> panel_;
};
REGISTER_COMPONENT(SynchronizePanelAlpha, Component)

class PanelSyncAlpha : public Component {
 public:
  static void Describe(ClassTable<PanelSyncAlpha>& t) {
    t.Field("sourcePanel", &PanelSyncAlpha::sourcePanel);
    t.Field("relayPanel", &PanelSyncAlpha::relayPanel);
  }
  Ref<Panel> sourcePanel;  // none: the nearest above
  Ref<Panel> relayPanel;

  static Panel* RecursiveFindPanel(const Object* from) {
    return from ? from->GetAbove<Panel>() : nullptr;
  }
  void OnStart() override {
    // The search begins at the parent, so a panel on this same object isn't taken as its own
    // source. If none is found, OnLateFrame does nothing.
    if (!sourcePanel) sourcePanel = RecursiveFindPanel(Owner()->Parent());
  }
  void OnLateFrame() override {
    if (sourcePanel && relayPanel) relayPanel->SetAlpha(sourcePanel->Alpha());
  }
};
REGISTER_COMPONENT(PanelSyncAlpha, Component)

class RichTextSynchronizeWithPanel : public Component {
 public:
  static void Describe(ClassTable<RichTextSynchronizeWithPanel>& t) {
    t.Field("panel", &RichTextSynchronizeWithPanel::panel);
  }
  Ref<Panel> panel;

  void OnStart() override {
    label_ = Get<Label>();
    // Sets the alpha at once, so the label doesn't keep its old one until the first late frame.
    OnLateFrame();
  }
  void OnLateFrame() override {
    if (label_ && panel) label_->SetAlpha(panel->Alpha());
  }

 private:
  Ref<Label> label_;
};
REGISTER_COMPONENT(RichTextSynchronizeWithPanel, Component)

// Ornaments that stand on the border of the reels fade with it.
class SetReelsBorderAlpha : public Component {
 public:
  static void Describe(ClassTable<SetReelsBorderAlpha>& t) {
    using Self = SetReelsBorderAlpha;
    t.Field("widgets", &Self::widgets).Field("panels", &Self::panels);
    t.Field("renderers", &Self::renderers).Field("skeletons", &Self::skeletons);
    t.Call("OnReelsBorderChangeAlpha", &Self::OnReelsBorderChangeAlpha);
  }
  std::vector<Ref<Widget>> widgets, renderers;
  std::vector<Ref<Panel>> panels;
  std::vector<Ref<Object>> skeletons;  // figures of many parts

  void OnStart() override {
    // The name is the one that Describe registers for the method; the two have to stay the same.
    NotificationCenter::AddObserver(this, "OnReelsBorderChangeAlpha");
    // A figure gets a panel, if it has none, and that panel joins the list. One alpha then reaches
    // the figure through panels, so OnReelsBorderChangeAlpha has no pass over skeletons.
    for (Object* figure : skeletons) {
      if (figure) panels.push_back(figure->GetOrAdd<Panel>());
    }
  }
  // The notice brings the alpha as a float under "a". One generic lambda serves widgets and panels
  // alike, since it needs only SetAlpha, and it passes over empty refs.
  void OnReelsBorderChangeAlpha(const Notification& notice) {
    auto fade = [alpha = notice.data.Get<float>("a")](const auto& list) {
      for (const auto& part : list) {
        if (part) part->SetAlpha(alpha);
      }
    };
    fade(widgets), fade(panels), fade(renderers);
  }
};
REGISTER_COMPONENT(SetReelsBorderAlpha, Component)
