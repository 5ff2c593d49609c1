// Six Orb Regatta. The multipliers that a free spin can draw stand as orbs in a ring. The drawn one
// moves into the middle and catches fire, and each wild that lands pulls a copy of it onto its
// cell.
#include <cmath>
#include <numbers>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/SixOrbRegatta/RaduvuVadiziSlotMachine.h"
#include "machines/SixOrbRegatta/screens/RaduvuVadiziNotices.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

// One orb with its number. It serves both as a member of the ring and as a copy that flies to the
// wilds. Its movements replace one another, so the last call decides where it ends.
class RaduvuVadiziOrb : public Component {
 public:
  static void Describe(ClassTable<RaduvuVadiziOrb>& t) {
    t.Field("multiplierLabel", &RaduvuVadiziOrb::multiplierLabel);
    t.Field("orbWidget", &RaduvuVadiziOrb::orbWidget);
    t.Field("effectColor", &RaduvuVadiziOrb::effectColor);
  }
  static constexpr float ORB_MOVE_DURATION = 0.35f, ORB_BACK_ORIGIN_DELAY = 0.95f;

  Ref<Label> multiplierLabel;
  Ref<Widget> orbWidget;
  Colour effectColor{0, 1, 1, 1};  // of the fire while it is the drawn one
  int multiplier = 1;

  void SetUpLabel(int value) {
    multiplier = value;
    multiplierLabel->SetText(Str("x", value));
  }
  void MoveTo(Vec2 place, float scale) {
    // A move still under way is ended first, or two tweens would pull the same object to different
    // places.
    Tween::Kill(Owner());
    Tween::Move(Owner(), place, ORB_MOVE_DURATION);
    Tween::Scale(Owner(), scale, ORB_MOVE_DURATION);
  }
  // Takes a place in the world, whereas MoveTo works in the space of the parent. The scale is left
  // as it is.
  void FlyTo(Vec3 world) {
    Tween::Kill(Owner());
    Tween::MoveInWorld(Owner(), world, ORB_MOVE_DURATION);
  }
  // Hides the orb at the origin of its parent, so that it starts from the middle when it is next
  // shown. The number and colours are kept.
  void ResetOrb() {
    Tween::Kill(Owner());
    Owner()->SetPosition(Vec2());
    SetActive(false);
  }
};
REGISTER_COMPONENT(RaduvuVadiziOrb, Component)

class RaduvuVadiziUI : public Component {
 public:
  static void Describe(ClassTable<RaduvuVadiziUI>& t) {
    using UI = RaduvuVadiziUI;
    t.Field("root", &UI::root_).Field("dragonOrbs", &UI::dragonOrbs_);
    t.Field("radius", &UI::radius_).Field("restingScale", &UI::restingScale_);
    t.Field("centerOrbsGroup", &UI::centerOrbsGroup_).Field("centerOrb", &UI::centerOrb_);
    t.Field("wildOffset", &UI::wildOffset_).Field("fireLight", &UI::fireLight_);
    t.Field("flameBlast", &UI::flameBlast_).Field("flameArea", &UI::flameArea_);
    t.Call(kStartFreeSpin, &UI::StartFreeSpin).Call(kFreeSpinsEnd, &UI::OnFreeSpinsEnd);
    t.Call(kSpinStarted, &UI::OnSpinStarted).Call(kSlotsEngineSpinEnded, &UI::OnSpinPaid);
    t.Call(kShowRaduvuVadiziMultiplier, &UI::OnWildLanded);
  }

  void OnCreated() override {
    NotificationCenter::AddObserver(
        this, {kStartFreeSpin, kSpinStarted, kShowRaduvuVadiziMultiplier, kSlotsEngineSpinEnded,
               kFreeSpinsEnd});
    // The ring stays hidden until StartFreeSpin.
    root_->SetActive(false);
  }

 private:
  using Orb = RaduvuVadiziOrb;
  static const RaduvuVadiziSlotMachine& Rules() {
    return dynamic_cast<const RaduvuVadiziSlotMachine&>(PlayedMachine());
  }

  void StartFreeSpin() {
    root_->SetActive(true);
    UpdateOrbs();
  }
  void OnFreeSpinsEnd() {
    // The routine must stop before the focus is cleared, because FocusOrb goes on using
    // focusedOrb_ after its waits.
    Stop(moving_);
    UnFocusOrb();
    root_->SetActive(false);
  }

  void OnSpinStarted() {
    if (Rules().spinType != SpinType::FREESPIN) return;
    // A spin may start while the orbs of the last one are still returning. That is cut short and
    // the ring restored before the new multiplier is looked up.
    Stop(moving_);
    UnFocusOrb();
    UpdateOrbs();
    for (int i = 0; i < orbsInRing_; ++i) {
      // The multipliers in the ring differ, so at most one orb matches. If there are more
      // multipliers than orbs, the drawn one may have none, and then nothing is focused.
      if (dragonOrbs_[i]->multiplier == Rules().freegameLineMult) focusedOrb_ = dragonOrbs_[i];
    }
    if (focusedOrb_) moving_ = Start(FocusOrb());
  }

  // --- the ring

  void UpdateOrbs() {
    const std::vector<int> multipliers = Rules().freegameLineMultList();
    // Spare orbs are hidden, and multipliers beyond the number of orbs are not shown.
    orbsInRing_ = static_cast<int>(std::min(multipliers.size(), dragonOrbs_.size()));
    for (int i = 0; i < std::ssize(dragonOrbs_); ++i) {
      if (i < orbsInRing_) {
        dragonOrbs_[i]->SetUpLabel(multipliers[i]);
      } else {
        dragonOrbs_[i]->ResetOrb();
      }
    }
    RepositionGrid();
  }

  void RepositionGrid() {
    // Spreads the orbs evenly over a full circle. With four the step is 90 degrees: the first
    // stands at (0, radius), the second at (radius, 0).
    const float step = 2 * std::numbers::pi_v<float> / static_cast<float>(orbsInRing_);
    for (int i = 0; i < orbsInRing_; ++i) {
      const float angle = step * static_cast<float>(i);
      dragonOrbs_[i]->SetActive(true);
      dragonOrbs_[i]->MoveTo(Vec2{std::sin(angle), std::cos(angle)} * radius_, restingScale_);
    }
  }

  Routine FocusOrb() {
    co_await Seconds(Orb::ORB_MOVE_DURATION);  // a new orb is seen to join the ring first
    // Moves to the middle of the ring and grows from the resting scale to full size.
    focusedOrb_->MoveTo({}, 1);
    co_await Seconds(Orb::ORB_MOVE_DURATION);
    OnFocusComplete();
  }

  void OnFocusComplete() {
    // The ring orb gives way to copy 0 in the middle. It is only hidden, and focusedOrb_ still
    // points to it, so its number and colours can be read below and for further copies.
    focusedOrb_->ResetOrb();
    ShowCenterOrb(0);
    flameBlast_->startColour = flameArea_->startColour = focusedOrb_->effectColor;
    flameBlast_->Play();
    flameArea_->Play();
    fireLight_->SetActive(true);
    SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().multiplierChange, "UI");
  }

  void UnFocusOrb() {
    // The count is cleared even when no orb is focused. The rest runs only once for each focus,
    // since the exchange empties the pointer.
    numOfWilds_ = 0;
    if (!std::exchange(focusedOrb_, nullptr)) return;
    for (Orb* orb : centerOrbs_) orb->ResetOrb();
    flameArea_->Stop();
    fireLight_->SetActive(false);
    // Shows the focused orb again and sends it back to its place in the ring.
    RepositionGrid();
  }

  // --- the copies

  Orb& ShowCenterOrb(int index) {
    // Copies are made when first needed and used again in later spins. The index is never more
    // than one past the end, because the wilds are counted up one by one.
    if (index == std::ssize(centerOrbs_)) {
      centerOrbs_.emplace_back(Template::Make(centerOrb_, centerOrbsGroup_)->Get<Orb>());
    }
    Orb& orb = *centerOrbs_[index];
    orb.SetUpLabel(focusedOrb_->multiplier);
    orb.orbWidget->colour = focusedOrb_->orbWidget->colour;
    orb.SetActive(true);
    return orb;
  }

  // The first leaves the ring, each further one the wild before it.
  void OnWildLanded(const Notification& notice) {
    // Without a focused orb there is no number to copy, so the wild is passed over.
    if (!focusedOrb_) return;
    // A running routine can only be FocusOrb here: ReturnOrbs starts after the spin has ended and
    // is stopped when the next one starts. Its last step is done at once, so that copy 0 is ready
    // to leave.
    if (moving_.IsRunning()) {  // the player has stopped the reels early
      Stop(moving_);
      OnFocusComplete();
    }
    Orb& orb = ShowCenterOrb(numOfWilds_);
    // The first wild takes copy 0 from the middle. The second takes copy 1, which is put on the
    // first wild's cell and flies on from there.
    if (numOfWilds_++ > 0) orb.Owner()->SetWorldPosition(lastWild_);
    // The notice counts rows from 0 and the position lookup is given one more: row 0 asks for 1.
    lastWild_ = SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME,
                                                               notice.data.Get<int>("reel", 0),
                                                               notice.data.Get<int>("row", 0) + 1) +
                wildOffset_;
    orb.FlyTo(lastWild_);
  }

  void OnSpinPaid() {
    Stop(moving_);
    // Without wilds only the middle orb is out, so it returns to the ring at once. After an
    // ordinary spin nothing is focused and this changes nothing.
    if (numOfWilds_ == 0) return UnFocusOrb();
    moving_ = Start(ReturnOrbs());
  }

  // By way of the coins, if the spin has won.
  Routine ReturnOrbs() {
    constexpr float kWithTheLines = 0.6f;
    const Ref<Object> coins = TransformPositionManager::Instance()->GetPosition(
        TransformPositionManager::baseCoinStackCenter);
    // After 0.6 seconds the copies fly to the coins. The next wait of 0.35 + 0.95 covers the
    // flight and a rest there before they turn back.
    if (coins && Rules().finalCreditPayout.Sign() > 0) {
      co_await Seconds(kWithTheLines);
      for (int i = 0; i < numOfWilds_; ++i) centerOrbs_[i]->FlyTo(coins->WorldPosition());
      co_await Seconds(Orb::ORB_MOVE_DURATION + Orb::ORB_BACK_ORIGIN_DELAY);
    }
    for (int i = 0; i < numOfWilds_; ++i) centerOrbs_[i]->MoveTo({}, 1);
    co_await Seconds(Orb::ORB_MOVE_DURATION);
    // Comes last because it sets the number of wilds to 0, which the loops above still need.
    UnFocusOrb();
  }

  Ref<Object> root_, centerOrbsGroup_, fireLight_;
  std::vector<Ref<Orb>> dragonOrbs_;
  std::string centerOrb_;  // its template
  float radius_ = 100, restingScale_ = 0.6f;
  Vec3 wildOffset_;  // from the middle of the cell
  Ref<Particles> flameBlast_, flameArea_;

  // Copies of the drawn orb. Those from 0 to numOfWilds_ - 1 lie on wilds, and copy 0 waits in the
  // middle until the first one lands.
  std::vector<Ref<Orb>> centerOrbs_;
  Ref<Orb> focusedOrb_;
  int orbsInRing_ = 0, numOfWilds_ = 0;
  // Where the latest copy was sent, offset included; the next copy starts from here.
  Vec3 lastWild_;
  // Holds either FocusOrb or ReturnOrbs, so stopping it ends whichever movement is under way.
  RoutineHandle moving_;
};
REGISTER_COMPONENT(RaduvuVadiziUI, Component)
