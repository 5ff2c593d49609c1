// What fades along with a panel that is none of its parents.
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

// The panel beside it has another one's alpha, from frame to frame.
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

// Hands the alpha of a panel on to one that lies elsewhere.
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
    if (!sourcePanel) sourcePanel = RecursiveFindPanel(Owner()->Parent());
  }
  void OnLateFrame() override {
    if (sourcePanel && relayPanel) relayPanel->SetAlpha(sourcePanel->Alpha());
  }
};
REGISTER_COMPONENT(PanelSyncAlpha, Component)

// The label beside it has a panel's alpha.
class RichTextSynchronizeWithPanel : public Component {
 public:
  static void Describe(ClassTable<RichTextSynchronizeWithPanel>& t) {
    t.Field("panel", &RichTextSynchronizeWithPanel::panel);
  }
  Ref<Panel> panel;

  void OnStart() override {
    label_ = Get<Label>();
    OnLateFrame();
  }
  void OnLateFrame() override {
    if (label_ && panel) label_->SetAlpha(panel->Alpha());
  }

 private:
  Ref<Label> label_;
};
REGISTER_COMPONENT(RichTextSynchronizeWithPanel, Component)
