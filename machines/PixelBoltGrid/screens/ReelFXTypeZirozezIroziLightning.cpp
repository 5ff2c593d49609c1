// Pixel Bolt Grid
#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFront.h"
#include "game/reels/celebrations/FreeSpinsMultiplierLabel.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/lights/LineEffects.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

// Before a respin a bolt runs through the locked cells, leaves each in an electric box, and lights
// the lamp of what follows. Other bolts announce free spins.
class ReelFXTypeZirozezIroziLightning : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeZirozezIroziLightning>& t) {
    using Z = ReelFXTypeZirozezIroziLightning;
    t.Field("lineRendererPoints", &Z::bolt).Field("lineRendererPointsTopBranch", &Z::topBranch);
    t.Field("lineRendererPointsLowerBranch", &Z::lowerBranch);
    t.Field("lineRendererPointsMultiplierBranch", &Z::multiplierBranch);
    t.Field("lineRendererPointsFreeSpins", &Z::freeSpinsBolt);
    t.Field("lineRendererPointsFreeSpinsGained", &Z::gainedBolt);
    t.Field("lightningParticlesL", &Z::sparksLeft).Field("lightningParticlesR", &Z::sparksRight);
    t.Field("lightningParticlesT", &Z::sparksTop).Field("lightningParticlesB", &Z::sparksBottom);
    t.Field("lockEffectTemplate", &Z::lockEffectTemplate);
    t.Field("respinButtonElectrified", &Z::respinButtonElectrified);
    t.Field("freespinsRemainingElectrified", &Z::freespinsRemainingElectrified);
    t.Field("multiplierElectrified", &Z::multiplierElectrified);
    t.Field("firstSegment", &Z::firstSegment).Field("lastSegment", &Z::lastSegment);
    t.Call(kSpinEnded, &Z::OnSpinEnded);
  }

  void OnStart() override {
    ReelFXType::OnStart();
    NotificationCenter::AddObserver(this, kSpinEnded);
    // The end of a spin is handled twice: OnSpinEndedEarly runs from the manager's post-spin list,
    // OnSpinEnded from the notice that Describe binds to it.
    ReelsManager::Instance()->onPostspinAnims.Add(this, [this] { OnSpinEndedEarly(); });
    // The boxes are made once, from the reel heights at this moment, and are only moved, shown and
    // hidden afterwards.
    CreateLockEffects();
  }

  void Play() override {
    ReelFXType::Play();
    // Lamps left on by the previous strike go dark first, so that only the one handed to the bolt
    // below can light up with it.
    for (Object* lamp :
         {respinButtonElectrified, freespinsRemainingElectrified, multiplierElectrified}) {
      lamp->SetActive(false);
    }
    Bend(firstSegment, 0, 30, -55);
    Bend(lastSegment, PlayedMachine().numberOfReels - 1, 0, -73);
    // A winning free spin is followed by another free spin and any other win by a respin, so the
    // type of the current spin is enough to pick the lamp.
    bolt->enableObjectWhenComplete = PlayedMachine().spinType == SpinType::FREESPIN
                                         ? freespinsRemainingElectrified
                                         : respinButtonElectrified;
    Strike(bolt, true);
    sparksLeft->Play();
    sparksRight->Play();
    // Runs as its own routine, so Play returns at once while the side branches and the boxes
    // follow over the next 0.3 seconds.
    Start(Branch());
  }

  void Stop() override {
    isPlaying_ = false;
    // Only the main bolt goes out here. The boxes stay around their cells until ElectrifySymbols
    // hides them.
    bolt->SetActive(false);
  }

 private:
  struct Box {
    int reel, row;
    Ref<Object> object;
  };

  static bool IsLocked(int reel, int row) { return PlayedMachine().symbolsLocked.Has(reel, row); }

  static void Strike(LineRendererPoints* line, bool strikes) {
    // Switched off first, so that a line still active from an earlier strike is activated afresh
    // instead of merely staying on.
    line->SetActive(false);
    line->SetActive(strikes);
  }

  // On an outer reel the bolt passes through the one cell that is locked, or between the two.
  static void Bend(const std::vector<Ref<Object>>& joints, int reel, float between, float lower) {
    constexpr float kUpper = 117;
    const bool top = IsLocked(reel, 0);
    // Equal states, both cells locked or neither, give the middle height. On the first reel that
    // is 30, with 117 for the top cell alone and -55 for the lower one alone; on the last reel the
    // three heights are 0, 117 and -73.
    const float y = top == IsLocked(reel, 1) ? between : top ? kUpper : lower;
    for (Object* joint : joints) joint->SetPosition(Vec2{joint->Position().x, y});
  }

  void CreateLockEffects() {
    Object* holder = Object::Make("Lock Effects", Owner());
    for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
      for (int row = 0; row < PlayedMachine().ReelHeight(reel); ++row) {
        Object* box = Template::Make(lockEffectTemplate, holder);
        box->SetName(Str("lightning box ", reel, ", ", row));
        box->SetActive(false);
        lockEffects.push_back({reel, row, box});
      }
    }
    holder->SetLayer(Owner()->Layer(), true);
  }

  Routine Branch() {
    co_await Seconds(0.1f);
    // The top branch needs a locked cell in the top row of one of the three inner reels.
    Strike(topBranch, IsLocked(1, 0) || IsLocked(2, 0) || IsLocked(3, 0));
    // The bottom cell differs by reel: with four rows in the middle the inner reels are 3, 4 and 3
    // cells high, which makes the last row index 2, 3 and 2.
    Strike(lowerBranch, IsLocked(1, 2) || IsLocked(2, 3) || IsLocked(3, 2));
    Strike(multiplierBranch, PlayedMachine().creditWinningsMult > 1);
    co_await Seconds(0.2f);
    ElectrifySymbols(false);
  }

  void ElectrifySymbols(bool onlyHide) {
    // A pass of LightBoxes that is still under way must end first, or it could light boxes again
    // after they have been hidden below.
    Component::Stop(lighting_);
    for (const Box& box : lockEffects) {
      // Boxes on cells that stay locked are left alone, so they do not flicker when the locks are
      // refreshed.
      if (onlyHide || !IsLocked(box.reel, box.row)) box.object->SetActive(false);
    }
    if (!onlyHide) lighting_ = Start(LightBoxes());
    // This depends on the locks alone, not on onlyHide: the shorter wait applies whenever some
    // cell is locked.
    if (PlayedMachine().symbolsLocked.Any()) {
      ReelsManager::Instance()->SetRespinWaitTime(0.3f);
    } else {
      ReelsManager::Instance()->SetRespinWaitTimeToDefault();
    }
  }

  Routine LightBoxes() {  // reel by reel
    for (const Box& box : lockEffects) {
      // The pause falls on the first row of a reel, which relies on lockEffects being ordered by
      // reel and then by row. With five reels the last one is reached after 0.01 + 4 * 0.066 =
      // 0.274 seconds.
      if (box.row == 0) co_await Seconds(box.reel == 0 ? 0.01f : 0.066f);
      // Boxes count rows from 0, while the position lookup is given them from 1.
      box.object->SetWorldPosition(SymbolPositionManager::Instance()->GetPosition(
          CameraSpace::REELS, box.reel, box.row + 1));
      box.object->SetActive(IsLocked(box.reel, box.row));
    }
  }

  void OnSpinEndedEarly() {
    const MachineFront& machine = PlayedMachine();
    ElectrifySymbols(true);
    // Free spins are about to begin when the next token is one and the current spin is not. The
    // other branch covers free spins gained during free spins, with its own bolt and only the
    // upper sparks.
    if (machine.spinType != SpinType::FREESPIN && machine.NextToken() == SpinType::FREESPIN) {
      sparksTop->Play();
      sparksBottom->Play();
      Strike(freeSpinsBolt, true);
    } else if (machine.spinType == SpinType::FREESPIN && machine.freespinsGained > 0) {
      sparksTop->Play();
      Strike(gainedBolt, true);
    }
  }

  void OnSpinEnded() {
    const MachineFront& machine = PlayedMachine();
    const bool freeFollows = machine.NextToken() == SpinType::FREESPIN;
    ElectrifySymbols(false);
    if (machine.NextToken() != SpinType::RESPIN) respinButtonElectrified->SetActive(false);
    // The lamp stays on only for a free spin that follows with cells still locked. After a free
    // spin without a win nothing is locked, so it goes out.
    if (!freeFollows || !machine.symbolsLocked.Any()) {
      freespinsRemainingElectrified->SetActive(false);
    }
    multiplierElectrified->SetActive(freeFollows && machine.creditWinningsMult > 1);
    if (freeFollows) Start(TellMultiplier(machine.creditWinningsMult));
  }

  // The multiplier is taken by value, so the routine posts the figure from the end of the spin
  // even if the machine's own changes during the wait.
  Routine TellMultiplier(Decimal multiplier) {
    co_await Seconds(0.1f);
    NotificationCenter::PostNotification(this, kRefreshMultiplier, multiplier);
  }

  Ref<LineRendererPoints> bolt, topBranch, lowerBranch, multiplierBranch, freeSpinsBolt, gainedBolt;
  Ref<Particles> sparksLeft, sparksRight, sparksTop, sparksBottom;
  Ref<Object> respinButtonElectrified, freespinsRemainingElectrified, multiplierElectrified;
  std::vector<Ref<Object>> firstSegment, lastSegment;  // the bolt's joints on the outer reels
  std::string lockEffectTemplate;
  std::vector<Box> lockEffects;
  // Kept so that ElectrifySymbols can stop the pass it started last.
  RoutineHandle lighting_;
};
REGISTER_COMPONENT(ReelFXTypeZirozezIroziLightning, ReelFXType)
