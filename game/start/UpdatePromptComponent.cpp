// Says when the server knows of a newer version.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/services/phone/UpdatePrompt.h"
#include "game/storage/KnobsModel.h"

namespace {

class UpdatePromptComponent : public AppComponent {
 public:
  bool RunInMainThread() const override { return false; }
  void onInitialServerUpdate() override { onServerUpdate(); }
  void onServerUpdate() override { UpdatePrompt::Init(KnobsModel::getUpdatePromptConfiguration()); }
};
REGISTER_CLASS(UpdatePromptComponent, AppComponent)

}  // namespace
