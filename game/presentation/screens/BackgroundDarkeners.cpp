// A darker sky behind the reels while a feature runs.
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// Base of both darkeners: SetFeeGoStatus switches the sprite and the listed objects together, so
// they can't fall out of step, and the derived classes only decide when to call it.
class FeatureBgDarker : public BaseMachineBackgroundAnimationEffects {
 public:
  static void Describe(ClassTable<FeatureBgDarker>& t) {
    t.Field("BG", &FeatureBgDarker::BG).Field("GOInFreespin", &FeatureBgDarker::GOInFreespin);
    t.Field("BgMat", &FeatureBgDarker::BgMat);
    t.Call("SetFeeGoStatus", &FeatureBgDarker::SetFeeGoStatus);
  }

  void Init() override {
    if (!BgMat.empty()) BG->SetPicture(BgMat);
    // Init runs before any hook is registered, so the dark look starts off, however the template
    // was saved.
    SetFeeGoStatus(false);
  }
  void SetFeeGoStatus(bool status) {
    BG->SetActive(status);
    for (Object* object : GOInFreespin) object->SetActive(status);
  }

 private:
  Ref<Sprite> BG;
  std::string BgMat;                      // its picture, in place of the template's
  std::vector<Ref<Object>> GOInFreespin;  // shown with it
};
REGISTER_COMPONENT(FeatureBgDarker, BaseMachineBackgroundAnimationEffects)

class FreeSpinBgDarker : public FeatureBgDarker {
  void StartFreeSpin(const Notification&) override { SetFeeGoStatus(true); }
  void OnCloseFreeSpinResults(const Notification&) override { SetFeeGoStatus(false); }
};
REGISTER_COMPONENT(FreeSpinBgDarker, FeatureBgDarker)

class RespinBgDarker : public FeatureBgDarker {
  void OnSpinEnded(const Notification&) override {
    const MachineFront& machine = PlayedMachine();
    // True only as a run of respins begins: a spin of another type has ended and the next is a
    // RESPIN. Between two respins the second test fails, and the look stays as it is.
    if (machine.NextToken() == SpinType::RESPIN && machine.spinType != SpinType::RESPIN) {
      SetFeeGoStatus(true);
    }
  }
  void OnSpinStarted(const Notification&) override {
    SpinType type = PlayedMachine().spinType;
    if (type == SpinType::RESPIN)
      SetFeeGoStatus(true);  // those of an earlier visit are announced by no spin
    else if (lastSpinType == SpinType::RESPIN)
      SetFeeGoStatus(false);
    // Kept for the next start, where a change from RESPIN to another type turns the look off.
    lastSpinType = type;
  }

  SpinType lastSpinType = SpinType::NONE;
};
REGISTER_COMPONENT(RespinBgDarker, FeatureBgDarker)
