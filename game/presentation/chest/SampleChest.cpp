// Plays the chest on the sample screen, where there is no machine to fill it.
#include "game/presentation/chest/ChestPickerUI.h"
#include "runtime/scene/Describe.h"

class SampleChest : public Component {
 public:
  static void Describe(ClassTable<SampleChest>& t) { t.Field("picker", &SampleChest::picker); }
  Ref<ChestPickerUI> picker;

  void OnEnabled() override { Start(Play()); }

 private:
  Routine Play() {
    for (;;) {
      co_await Seconds(0.2f);
      picker->OpenWindow();
      co_await Seconds(2.4f);
      picker->OnClick();
      if (picker->IsActive()) picker->TotalTreasureSetup(250000, 7, 3);
      co_await Until([this] { return !picker->IsActive(); });
    }
  }
};
REGISTER_COMPONENT(SampleChest, Component)
