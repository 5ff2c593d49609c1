// Storm Grass Bison
#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/StormGrassBison/ZovevezIziruraSlotMachine.h"
#include "machines/StormGrassBison/screens/ZovevezIziruraNotices.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Beside the common status bar of the free spins: writes the growing multiplier on the wilds as
// they land, and flies the symbols that add spins into the bar's counter.
class FreeSpinsZovevezIzirura : public Component {
 public:
  static void Describe(ClassTable<FreeSpinsZovevezIzirura>& t) {
    using Self = FreeSpinsZovevezIzirura;
    t.Field("flyingMGList", &Self::flyingMGList).Field("flyingMGMidPoint", &Self::flyingMGMidPoint);
    t.Field("freeSpinsAddedEffect", &Self::freeSpinsAddedEffect);
    t.Field("freeSpinsAddedEffectLabel", &Self::freeSpinsAddedEffectLabel);
    t.Field("freeSpinsAddedEffectHideDelay", &Self::freeSpinsAddedEffectHideDelay);
    t.Field("freeSpinParticleBurst", &Self::freeSpinParticleBurst);
    t.Call("Show", &Self::Show).Call(kSpinStarted, &Self::ResetWildMarks);
    t.Call(kShowZovevezIziruraMultiplier, &Self::ShowMultiplier);
    t.Call(kSlotsEnginePostspin, &Self::FlyBonusSymbols).Call(kFreeSpinsEnd, &Self::End);
    t.Call("OnSymbolDestinationReached", &Self::OnSymbolDestinationReached);
    t.Call("HideAddedSpins", &Self::HideAddedSpins);
  }
  std::vector<Ref<FlyToTarget>> flyingMGList;  // no reel shows two
  Ref<Object> flyingMGMidPoint, freeSpinsAddedEffect;
  Ref<Label> freeSpinsAddedEffectLabel;
  float freeSpinsAddedEffectHideDelay = 1.5f;
  Ref<Particles> freeSpinParticleBurst;

  void OnCreated() override {
    NotificationCenter::AddObserver(
        this, {kSpinStarted, kShowZovevezIziruraMultiplier, kSlotsEnginePostspin, kFreeSpinsEnd});
  }

 private:
  static constexpr float INITIAL_SCALE_MULTIPLIER = 1.5f, INCREMENT_SCALE_MULTIPLIER = 0.075f;

  // On the first so many reels.
  template <class Visit>
  static void ForEachShown(Symbol symbol, int reels, Visit visit) {
    for (int reel = 0; reel < reels; ++reel) {
      for (int row = 0; row < PlayedMachine().numberOfRows; ++row) {
        if (PlayedMachine().GetSymbol(reel, row) == symbol) visit(reel, row);
      }
    }
  }

  void Show() {
    SetActive(true);
    for (FlyToTarget* flyer : flyingMGList) flyer->SetActive(false);
    HideAddedSpins();
    ResetWildMarks();
  }

  // The sequence has let the last win be seen.
  void End() {
    ResetWildMarks();
    FreeSpinUI::Instance()->SpinResults();
    SetActive(false);
  }

  void ResetWildMarks() { multiWildSymbolHit = 0; }

  void ShowMultiplier(const Notification& notice) {
    const int lastReel =
        notice.Get(kShowZovevezIziruraMultiplier, PlayedMachine().numberOfReels - 1);
    const float scale = INITIAL_SCALE_MULTIPLIER +
                        INCREMENT_SCALE_MULTIPLIER * static_cast<float>(multiWildSymbolHit++);
    int multiplier = 1;
    for (int i = 0; i < multiWildSymbolHit; ++i)
      multiplier *= ZovevezIziruraSlotMachine::kWildFactor;
    ForEachShown(MachineFront::SYMBOL_WILD, lastReel + 1, [&](int reel, int row) {
      WinBoxHighlighter* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row);
      box->SetValue(Str(multiplier, "X"));
      box->SetTweenScaleFrom({scale, scale, 1});
      WinBoxes::Instance()->AddWinBox(
          {.reel = reel, .row = row, .colour = {0, 0, 0, 0}, .preHighlight = true});
    });
  }

  void FlyBonusSymbols() {
    const MachineFront& machine = PlayedMachine();
    const Object* counter = TransformPositionManager::Instance()->GetPosition("SpinsRemaining");
    if (!IsActive() || machine.freespinsGained < 1 || !counter) return;
    spinsAdded_ = machine.freespinsGained;
    freeSpinParticleBurst->Owner()->SetWorldPosition(counter->WorldPosition());
    auto next = flyingMGList.begin();
    ForEachShown(MachineFront::SYMBOL_FREESPIN, machine.numberOfReels, [&](int reel, int row) {
      if (next == flyingMGList.end()) return;
      FlyToTarget* flyer = *next++;
      const Vec3 cell =
          SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1);
      flyer->SetActive(true);
      flyer->Owner()->SetWorldPosition(cell);
      flyer->Fly({cell, flyingMGMidPoint->WorldPosition(), counter->WorldPosition()}, Owner());
    });
  }

  void OnSymbolDestinationReached() {
    freeSpinParticleBurst->Play();
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("moreSpins"));
    freeSpinsAddedEffectLabel->SetText(Str("+", spinsAdded_));
    freeSpinsAddedEffect->SetActive(true);
    FreeSpinUI::Instance()->UpdateFreeSpinsRemaining();
    CancelCall("HideAddedSpins");
    CallLater("HideAddedSpins", freeSpinsAddedEffectHideDelay);
  }
  void HideAddedSpins() { freeSpinsAddedEffect->SetActive(false); }

  int multiWildSymbolHit = 0;
  int spinsAdded_ = 0;  // the next spin may have begun when they arrive
};
REGISTER_COMPONENT(FreeSpinsZovevezIzirura, Component)
