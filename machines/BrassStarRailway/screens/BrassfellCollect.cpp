// Brass Star Railway. The collect feature: each star that locks sends a spark to a panel with the
// respins and the total.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxParts.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/BrassStarRailway/screens/BrassfellSymbols.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

// Shows what the machine has already settled and changes no money. The lock effects start
// SendStarFrom on it, while the two spin notices refresh the respins and bring the panel in or
// out.
class UIBrassfellRespin : public Component {
 public:
  static void Describe(ClassTable<UIBrassfellRespin>& t) {
    using Self = UIBrassfellRespin;
    t.Field("slide", &Self::slide).Field("RemainRespinNumLabel", &Self::RemainRespinNumLabel);
    t.Field("countUpLabel", &Self::countUpLabel).Field("star", &Self::star, "template");
    t.Call(kSlotsEngineSpinStarted, &Self::ShowRespins);
    t.Call(kSlotsEngineSpinEnded, &Self::OnSpinEnded);
  }
  Ref<Tweener> slide;  // on the panel, which it brings in
  Ref<Label> RemainRespinNumLabel;
  Ref<CountUpLabel> countUpLabel;
  std::string star;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kSlotsEngineSpinStarted);
    NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
  }

  // The next respin waits until it has landed. The wait belongs to the panel, which outlasts any
  // lock.
  Routine SendStarFrom(Vec3 cell, float delay) {
    constexpr const char* kHold = "Brassfell_RespinStar_Start";
    // Remembered before the first wait, because the queue may look different once the star has
    // landed, and the overlay must be removed exactly when it was added. Adding it before the
    // delay leaves no gap in which the respin could start.
    const bool holds = PlayedMachine().NextToken() == SpinType::RESPIN;
    if (holds) SlotsEngine::Instance()->AddOverlay(kHold);
    co_await Seconds(delay);
    SlotsSoundManager::PlaySound(
        SlotsSoundManager::GetMachineSound(MachineSoundNormalType::FlyStar), "UI");
    Ref<Object> flyer = TakeStar();
    flyer->SetWorldPosition(cell);
    flyer->SetActive(true);
    // A star that has flown before comes back with its sprite switched off.
    flyer->Get<Sprite>()->SetEnabled(true);
    co_await Finished(Tween::MoveInWorld(flyer, countUpLabel->Owner()->WorldPosition(), 0.6f)
                          .Ease(Ease::CubicIn));
    if (holds) SlotsEngine::Instance()->RemoveOverlay(kHold);
    // Only the sprite goes at once. The object stays active for two more seconds so that the trail
    // can fade and the pop can play, and only then may another flight take it.
    flyer->Get<Sprite>()->SetEnabled(false);
    flyer->Child("Trail")->Get<Particles>()->Stop();
    flyer->Child("Pop")->Get<Particles>()->Play();
    // LockStars adds all new stars in one go, so the first to land already shows the full sum and
    // the others repeat it.
    ShowTotal();
    co_await Seconds(2);
    flyer->SetActive(false);
    unUsedStars_.push_back(flyer);
  }

 private:
  // Makes a star only when none is idle, so the stock grows to the largest number that were out at
  // once.
  Object* TakeStar() {
    if (unUsedStars_.empty()) return Template::Make(star, Owner());
    Object* taken = unUsedStars_.back();
    unUsedStars_.pop_back();
    return taken;
  }

  void ShowRespins() {
    RemainRespinNumLabel->SetText(Str(PlayedMachine().GetTokenCount(SpinType::RESPIN)));
  }
  void ShowTotal() { countUpLabel->SetText(PlayedBrassfell()->collectFeatureRunningTotal); }

  // The respins are read again here because settling the spin may have queued or dropped some. A
  // spin that fills the board at once runs both the start and the end branch, so the panel comes
  // in and MoveOut follows.
  void OnSpinEnded() {
    const BrassfellSlotMachine* machine = PlayedBrassfell();
    if (!machine) return;
    ShowRespins();
    if (machine->minigameFeatureTriggered)
      Tween::PunchScale(RemainRespinNumLabel->Owner(), {0.5f, 0.5f, 0}, 0.6f, 4);
    if (machine->collectFeatureStart) {
      slide->SetActive(true);
      slide->Restart(true);
      countUpLabel->SetText(machine->collectFeatureRunningTotal, 0);
    }
    if (machine->collectFeatureEnd) Start(MoveOut());
  }

  Routine MoveOut() {
    ShowTotal();
    co_await Seconds(1.5f);
    slide->PlayBackward();
    // Switching the panel off sooner would cut its way out short.
    co_await Seconds(slide->duration);
    slide->SetActive(false);
  }

  std::vector<Ref<Object>> unUsedStars_;
};

// It comes on when its star locks, and stays on to the end.
class TopSymbolLockedEffectBrassfell : public BoxLockEffect {
  void Init(WinBoxHighlighter& box) override { sprite_ = box.GetTopReelSymbol()->sprite; }

  void OnEnabled() override {
    auto* panel = Scenes::Find<UIBrassfellRespin>();
    if (!sprite_ || !panel) return;
    // A tween still running on the symbol would fight the turn. From zero, 720 degrees are two
    // full turns, so the symbol ends upright.
    Tween::Kill(sprite_->Owner());
    sprite_->Owner()->SetTurn(Vec3());
    Tween::Turn(sprite_->Owner(), Vec3{0, 720, 0}, 1);
    // The star leaves halfway through the one-second turn and lands 0.6 seconds later, 1.1 after
    // the lock.
    panel->Start(panel->SendStarFrom(Owner()->WorldPosition(), 0.5f));
  }

  Ref<Sprite> sprite_;
};

}  // namespace

REGISTER_COMPONENT(UIBrassfellRespin, Component)
REGISTER_COMPONENT(TopSymbolLockedEffectBrassfell, Component)
