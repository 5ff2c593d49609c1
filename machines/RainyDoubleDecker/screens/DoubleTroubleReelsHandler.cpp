// Rainy Double Decker. A floor parts the two decks, and each has drums of its own. It slides away
// when they fuse.
#include <cmath>
#include <numbers>

#include "game/reels/reel/Reel.h"
#include "game/reels/reel/ReelDrum.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/RainyDoubleDecker/DoubleTroubleSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

// Hangs below a reel's drum and turns with it, showing its far side.
class LowerDeckDrum : public ReelDrum {
 public:
  // The drum's links are set in code by Init, so it gives the class table nothing.
  static void Describe(ClassTable<LowerDeckDrum>&) {}
  Ref<ReelDrum> upper;

  void Draw(Canvas& canvas) override {
    // Size, slots and angle are copied anew at each draw. A change to the upper drum, such as the
    // resize at wind-up, thus reaches the lower one without any call.
    slots = upper->slots;
    radius = upper->radius;
    symbolSize = upper->symbolSize;
    angle = upper->angle + 160;
    ReelDrum::Draw(canvas);
  }
};
REGISTER_COMPONENT(LowerDeckDrum, ReelDrum)

class DoubleTroubleReelsHandler : public MachineReelsHandler {
  static constexpr float kSlide = 0.7f;

  void Init() override {
    floor_ = Template::Make("machines/RainyDoubleDecker/Floor",
                            reelsManager->Owner()->FindBelow("Border"));
    for (Reel* reel : reelsManager->reels()) {
      // The upper drum is looked up before the lower one is made, since the lower one is a
      // ReelDrum as well and hangs from the upper's object.
      auto* upper = reel->Owner()->GetBelow<ReelDrum>(Inactive::Include);
      auto* lower = Object::Make("Lower", upper->Owner())->Add<LowerDeckDrum>();
      lower->upper = upper;
      lower->depth = upper->depth;
      lowerDrums_.emplace_back(lower);
    }
  }

  // Not the bells of a deck that has too few.
  bool IsFreeSpinTrigger(int reel, int row) const override {
    return MachineReelsHandler::IsFreeSpinTrigger(reel, row) &&
           machine.scatterWinningSymbols.Has(reel, row);
  }
  // The decks fuse as soon as the free spins begin. The wind-up that follows asks for the same
  // state, and Fuse then returns at once.
  void StartFreeSpin() override { Fuse(true); }

  Routine DoWindUpSpecialAnimations() override {
    Fuse(rules_.IsFused());
    const MachineLook& look = MachineLook::Current();
    const float deck = look.symbolSpacing * DoubleTroubleSlotMachine::FIRST_BOTTOM_ROW;
    for (LowerDeckDrum* lower : lowerDrums_) {
      ReelDrum& upper = *lower->upper;
      upper.radius = isFused_ ? look.motionBlurRadius : deck / 2;
      // The slots must fill the drum's rim. For a single deck the radius is 1.5 spacings, so the
      // rim is 9.42 spacings long and gets 9 slots.
      upper.slots.resize(std::lround(2 * std::numbers::pi * upper.radius / look.symbolSpacing));
      // Apart, the upper drum stands 1.5 spacings above the middle and the lower one three below
      // that, so the pair stays centred. Fused, the upper drum alone fills the window from the
      // middle.
      upper.Owner()->SetPosition(Vec2{0, isFused_ ? 0 : deck / 2});
      lower->Owner()->SetPosition(Vec2{0, -deck});
      lower->SetActive(!isFused_);
    }
    co_return;
  }

  void Fuse(bool fuse) {
    // Sound, particles and slide belong to a change of state, so asking for the present state does
    // nothing.
    if (fuse == isFused_) return;
    isFused_ = fuse;
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(fuse ? "bell" : "doors"));
    if (fuse) floor_->GetBelow<Particles>()->Play();
    const float away = fuse ? MachineLook::Current().WindowSize(machine).x / 2 : 0;
    for (auto [name, side] : {std::pair{"Left", -1.f}, {"Right", 1.f}}) {
      Object* half = floor_->FindBelow(name);
      // A slide that still runs is stopped first, or two tweens would pull the same half.
      Tween::Kill(half);
      Tween::MoveX(half, side * away, kSlide).Ease(Ease::CubicInOut);
    }
  }

  // The cast is to a reference, so a machine of another class throws here instead of leaving a
  // null behind.
  const DoubleTroubleSlotMachine& rules_ = dynamic_cast<DoubleTroubleSlotMachine&>(machine);
  bool isFused_ = false;
  Ref<Object> floor_;
  std::vector<Ref<LowerDeckDrum>> lowerDrums_;
};
REGISTER_REELS_HANDLER(DoubleTrouble, DoubleTroubleReelsHandler)
