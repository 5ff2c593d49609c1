// Black Sand Crater. Stickers fly from the reels into the volcano, and wilds fly back. Both lie
// above the reels, so that a wild can land while they still turn; when they stand, their own
// symbols take over.
#include <utility>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machines/progress/VolcanoSlotMachine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/BlackSandCrater/screens/VolcanoSkins.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

// Used in both directions: stickers fly into the volcano and wilds fly out of it. The owner
// carries the position, while stickerObject carries turn and scale, so a pop and a flight are
// separate tweens on separate targets.
class VolcanoFlyingSticker : public Component {
 public:
  static void Describe(ClassTable<VolcanoFlyingSticker>& t) {
    using Self = VolcanoFlyingSticker;
    t.Field("stickerObject", &Self::stickerObject).Field("trail", &Self::trail);
    t.Field("sparkle", &Self::sparkle).Field("arc", &Self::arc);
  }
  // Wake and Erupt wait for durationMax to be sure that every flight they started has ended, so a
  // flight must not take longer than that.
  static constexpr float durationMin = 1.2f, durationMax = 1.3f;
  Ref<Object> stickerObject;
  Ref<Particles> trail, sparkle;
  float arc = 200;  // how far it rises above the straight way

  void PopUp(Vec3 world) {
    Place(world);
    stickerObject->SetScale(0);
    // Swells to one and a half times its size, then settles: 0.2 s and 0.3 s, together the half
    // second that Wake waits for the last reel.
    Tween::Scale(stickerObject, 1.5f, 0.2f).OnComplete(this, [this] {
      Tween::Scale(stickerObject, 1, 0.3f).Ease(Ease::BackOut);
    });
  }
  void HideUnlessFlying() {
    // Only a flight is a tween on this component, so a sticker that merely popped up is hidden,
    // while one still on its way goes on and hides itself on arrival.
    if (!Tween::IsMoving(this)) stickerObject->SetActive(false);
  }

  void FlyTo(Vec3 begin, Vec3 end, std::function<void()> OnFlightComplete) {
    Place(begin);
    trail->Play();
    const float turn = 360 * Random::Looks().Range(1, 3);
    auto step = [=, this](float t) {
      // The added height is a parabola, zero at both ends and greatest halfway: at t = 0.5 it is 4
      // * 200 * 0.25 = 200, the whole arc.
      Owner()->SetWorldPosition(Lerp(begin, end, t) + Vec3(0, 4 * arc * t * (1 - t), 0));
      stickerObject->SetTurn(turn * t);
      // The sixth power keeps the size almost whole until the end: about 0.98 at t = 0.5, 0.47 at
      // t = 0.9 and 0 on arrival.
      stickerObject->SetScale(1 - t * t * t * t * t * t);
    };
    Tween::Value(this, 0.0f, 1.0f, Random::Looks().Range(durationMin, durationMax), step)
        .Ease(Ease::Linear)
        .OnComplete(this, [this, OnFlightComplete] {
          stickerObject->SetActive(false);
          sparkle->Play();
          trail->Stop();
          OnFlightComplete();
        });
  }

 private:
  void Place(Vec3 world) {
    // The former flight is closed before anything is set, because its ending hides stickerObject
    // and would undo the SetActive below. Scale is left alone here: PopUp starts it from 0, and a
    // flight writes it at each step.
    Tween::Complete(this);
    Tween::Kill(stickerObject);
    Owner()->SetWorldPosition(world);
    stickerObject->SetTurn(0);
    stickerObject->SetActive(true);
  }
};
REGISTER_COMPONENT(VolcanoFlyingSticker, Component)

// What moves on a wild.
class VolcanoSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<VolcanoSymbolDecoration>& t) {
    t.Field("scrollingObj", &VolcanoSymbolDecoration::scrollingObj);
  }
  Ref<Particles> scrollingObj;

  void Init() override { HideAllElements(); }
  void HideAllElements() override { scrollingObj->SetActive(false); }
  void SetDecoration(const std::string& spriteName, int depth) override {
    scrollingObj->depth = depth;
    // "wi" is also the sprite that HandWildsToTheReels gives a symbol. Any other sprite turns the
    // effect off again, as does the pay table.
    scrollingObj->SetActive(spriteName == "wi" && !reelSymbol->IsInPayTablePage);
  }
};
REGISTER_COMPONENT(VolcanoSymbolDecoration, Component)

class VolcanoReelEffectHandler : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<VolcanoReelEffectHandler>& t) {
    using Self = VolcanoReelEffectHandler;
    t.Field("volcanoCenterTransform", &Self::volcanoCenterTransform);
    t.Field("anticipationEffect", &Self::anticipationEffect);
    t.Field("eruptionEffect", &Self::eruptionEffect);
    t.Field("stickerTemplate", &Self::stickerTemplate).Field("wildTemplate", &Self::wildTemplate);
    t.Field("spinsLeftSign", &Self::spinsLeftSign).Field("spinsLeft", &Self::spinsLeft);
    t.Field("betWarning", &Self::betWarning);
    t.Field("wildSymbolLand", &Self::wildSymbolLand).Field("stickerAppear", &Self::stickerAppear);
    t.Field("stickerHit", &Self::stickerHit).Field("eruptionSound", &Self::eruptionSound);
    t.Field("volcanoFeatureTriggered", &Self::volcanoFeatureTriggered);
  }
  Ref<Object> volcanoCenterTransform;
  Ref<VolcanoAnticipationEffect> anticipationEffect;
  Ref<VolcanoEruptionEffect> eruptionEffect;
  std::string stickerTemplate;  // with a VolcanoFlyingSticker
  std::string wildTemplate;     // a wild that has landed
  Ref<Object> spinsLeftSign;
  Ref<Label> spinsLeft;
  Ref<Object> betWarning;  // on that sign, while the chosen bet would forfeit those spins
  std::string wildSymbolLand, stickerAppear, stickerHit, volcanoFeatureTriggered, eruptionSound;

  // Makes two flyers and one landed wild for each position, once, and they are reused for every
  // spin. The nested loops put cells_ in order of reel and then row, which Erupt depends on.
  void Init() override {
    for (int reel = 0; reel < machine().numberOfReels; ++reel) {
      for (int row = 0; row < machine().numberOfRows; ++row) {
        auto make = [this] {
          return Template::Make(stickerTemplate, Owner())->Get<VolcanoFlyingSticker>();
        };
        cells_.push_back({reel, row, make(), make(), Template::Make(wildTemplate, Owner())});
      }
    }
    // Comes after the loop, so that the objects just made under the owner are there to receive its
    // layer.
    Owner()->SetLayer(Owner()->Layer(), true);
    ReelsManager& reels = *ReelsManager::Instance();
    // The assignment replaces the whole list. The Ref in the capture lets the routine notice that
    // the handler is gone, which a bare this could not.
    reels.preReelStoppedAnims = {
        [self = Ref<VolcanoReelEffectHandler>(this)] { return OnTriggerEruptionSequence(self); }};
    reels.onPostspinAnims.Add(this, [this] { ShowSpinsLeft(); });
  }

  void OnBetSelectionChange(const Notification&) override { WarnOfHigherBet(); }

  void OnSpinStarted(const Notification&) override {
    WarnOfHigherBet();
    for (const Cell& cell : cells_) cell.sticker->HideUnlessFlying();
    if (!machine().volcanoFeatureActive()) {
      spinsLeftSign->SetActive(false);
      // An idle volcano leaves here with its count, so stickers add up from spin to spin. They are
      // cleared only when an active one goes out.
      if (!anticipationEffect->VolcanoActive()) return;
      anticipationEffect->Deactivate();
      anticipationEffect->ClearStickers();
    } else if (!machine().minigameFeatureTriggered) {
      Activate();  // a draw that was repeated has woken it without a sticker
      // The eruption runs while the reels turn. OnTriggerEruptionSequence later waits on this
      // handle, so wilds still in the air hold up the end of the spin.
      erupting_ = Start(Erupt());
    }
  }

  void OnEngineReelStopping(const Notification& notice) override {
    // The notice counts reels from 1 and the cells count from 0: a notice of 1 pops the stickers
    // of reel 0.
    const int reel = notice.Get(kEngineReelStopping) - 1;
    for (const Cell& cell : CellsIn(machine().symbolStickers)) {
      if (cell.reel != reel) continue;
      cell.sticker->PopUp(StickerPlace(cell));
      SlotsSoundManager::PlaySFX(stickerAppear);
    }
  }

  void OnSpinEnded(const Notification&) override {
    // On the spin that triggers the feature, Wake has already collected the stickers. While the
    // feature runs, they are not collected at all and vanish at the next start.
    if (machine().minigameFeatureTriggered || machine().volcanoFeatureActive()) return;
    // The count goes up before the flights begin, since the first hit shows whatever the count is
    // then.
    anticipationEffect->AddStickers(machine().symbolStickers.Count());
    CollectStickers();
  }

 private:
  struct Cell {
    int reel, row;
    Ref<VolcanoFlyingSticker> sticker, wildSticker;
    Ref<Object> wild;
  };

  static VolcanoSlotMachine& machine() {
    // A cast to a reference throws std::bad_cast if the machine played is of another type, so this
    // handler belongs only on volcano machines.
    return dynamic_cast<VolcanoSlotMachine&>(PlayedMachine());
  }
  static Vec3 Middle(const Cell& cell) {
    // The position manager's rows are one ahead of the machine's. GetSymbolObject, by contrast,
    // takes the row as it is.
    return SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, cell.reel,
                                                          cell.row + 1);
  }
  static Vec3 StickerPlace(const Cell& cell) { return Middle(cell) + Vec3(62, -50, 0); }
  // Returns copies in the order of cells_, so the result stays grouped by reel.
  std::vector<Cell> CellsIn(CellSet set) const {
    std::vector<Cell> cells = cells_;
    std::erase_if(cells, [&](const Cell& cell) { return !set.Has(cell.reel, cell.row); });
    return cells;
  }

  // The reels stand; the machine hears of it when the last wild has landed.
  static Routine OnTriggerEruptionSequence(Ref<VolcanoReelEffectHandler> self) {
    // Static and holding a Ref, because the handler may be destroyed while this waits. That is why
    // self is tested again after every frame.
    if (!self) co_return;
    if (machine().minigameFeatureTriggered) {
      // Replaces the handle that the loop below polls. Without a trigger, the handle may still be
      // that of the eruption begun in OnSpinStarted, or be idle, in which case the loop ends at
      // once.
      self->erupting_ = self->Start(self->Wake());
    } else if (machine().freespinFeatureTriggered) {
      self->Activate();
    }
    while (self && self->erupting_.IsRunning()) co_await NextFrame();
    if (self) self->HandWildsToTheReels();
  }

  Routine Wake() {
    co_await Seconds(0.5f);  // the last reel's sticker is still popping up
    CollectStickers();
    // Waits out the slowest flight, so that the volcano wakes only after the last sticker has gone
    // in.
    co_await Seconds(VolcanoFlyingSticker::durationMax);
    Activate();
    co_await Erupt();
  }

  void Activate() {
    // Several paths lead here, and this check lets the sound play once for each awakening.
    if (anticipationEffect->VolcanoActive()) return;
    anticipationEffect->Activate();
    SlotsSoundManager::PlaySound(volcanoFeatureTriggered, "UI");
  }

  void CollectStickers() {
    for (const Cell& cell : CellsIn(machine().symbolStickers)) {
      cell.sticker->FlyTo(StickerPlace(cell), volcanoCenterTransform->WorldPosition(), [this] {
        anticipationEffect->OnNormalStickerHit();
        SlotsSoundManager::PlaySFX(stickerHit, {.delay = 0.1f});
      });
    }
  }

  Routine Erupt() {
    if (machine().spinType == SpinType::FREESPIN) co_await Seconds(0.7f);
    const std::vector<Cell> cells = CellsIn(machine().wildSymbols);
    eruptionEffect->Play(machine().wildSymbols.Count());
    SlotsSoundManager::PlaySound(eruptionSound, "UI");
    for (std::size_t i = 0; i < cells.size(); ++i) {
      const Cell& cell = cells[i];
      // The callback keeps its own copy of the cell, as it runs long after the loop has moved on.
      cell.wildSticker->FlyTo(volcanoCenterTransform->WorldPosition(), Middle(cell),
                              [this, cell] { Land(cell); });
      // Wilds of one reel leave together, with a short pause before the next reel. For wilds on
      // reels 0, 0 and 2, the first is followed by its own reel and does not pause, while the
      // second and the third do.
      const bool endsItsReel = i + 1 == cells.size() || cells[i + 1].reel != cell.reel;
      if (endsItsReel) co_await Seconds(Random::Looks().Range(0.05f, 0.1f));
    }
    // Covers the longest flight and the growth in Land, 1.3 + 0.4 = 1.7 s after the last pause. If
    // this were shorter, the reels would take over wilds that had not landed.
    co_await Seconds(VolcanoFlyingSticker::durationMax + kLanding);
  }

  void Land(const Cell& cell) {
    cell.wild->SetActive(true);
    cell.wild->SetWorldPosition(Middle(cell));
    cell.wild->SetScale(0);
    Tween::Scale(cell.wild, 1, kLanding).Ease(Ease::BackOut);
    SlotsSoundManager::PlaySFX(wildSymbolLand);
  }

  void HandWildsToTheReels() {
    for (const Cell& cell : CellsIn(machine().wildSymbols)) {
      WinBoxes::Instance()->HideWinBox(cell.reel, cell.row, true);
      // The reel's own symbol changes before the wild above it is hidden, so the old symbol never
      // shows through between the two.
      ReelsManager::Instance()->GetSymbolObject(cell.reel, cell.row)->SetSprite("wi", true, true);
      cell.wild->SetActive(false);
    }
  }

  void ShowSpinsLeft() {
    const int spins = machine().volcanoFeatureDuration;
    // Hidden at zero, and also when a free spin comes next, though the text is still kept up to
    // date.
    spinsLeftSign->SetActive(spins > 0 && machine().NextToken() != SpinType::FREESPIN);
    spinsLeft->SetText(Str(spins));
  }

  void WarnOfHigherBet() {
    // An equal bet gives no warning: with a trigger bet of 100, a price of 100 is quiet and 200
    // warns.
    betWarning->SetActive(machine().currentPlayPrice() > machine().volcanoFeatureTrigBet);
  }

  static constexpr float kLanding = 0.4f;
  // Filled once in Init; only the objects it refers to change afterwards.
  std::vector<Cell> cells_;
  RoutineHandle erupting_;
};
REGISTER_COMPONENT(VolcanoReelEffectHandler, BaseMachineAnimationEffects)
