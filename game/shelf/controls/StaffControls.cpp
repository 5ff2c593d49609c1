// For those who draw and test the screens.
#include "game/app/config/CompanyDevices.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TapArea.h"

// Lays a designer's picture over the screen, to compare.
class TMR_MocksViewer : public Component {
 public:
  static void Describe(ClassTable<TMR_MocksViewer>& t) {
    t.Field("currentMock", &TMR_MocksViewer::currentMock);
    t.Call("SetImage", &TMR_MocksViewer::SetImage);
    t.Call("OnOpacitySliderChanged", &TMR_MocksViewer::OnOpacitySliderChanged);
  }

  Ref<Sprite> currentMock;

  void SetImage(const std::string& picture) { currentMock->SetPicture(picture); }
  void OnOpacitySliderChanged(float value) { currentMock->SetAlpha(value); }
};
REGISTER_COMPONENT(TMR_MocksViewer, Component)

// A tap area that only staff can press.
class FreeSpinsZeroCheat : public Component {
 public:
  static void Describe(ClassTable<FreeSpinsZeroCheat>&) {}

  void OnStart() override {
    auto* area = Get<TapArea>();
    if (area && !CompanyDevices::CompanyDevice()) area->SetEnabled(false);
  }
};
REGISTER_COMPONENT(FreeSpinsZeroCheat, Component)
