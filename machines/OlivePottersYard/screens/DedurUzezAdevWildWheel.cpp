// Olive Potter's Yard. The potter's wheel, which comes up over a winning wild and shows what it
// counts for.
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "machines/OlivePottersYard/DedurUzezAdevSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

class DedurUzezAdevWildWedge : public Component {
 public:
  static void Describe(ClassTable<DedurUzezAdevWildWedge>& t) {
    t.Field("label", &DedurUzezAdevWildWedge::label);
  }
  Ref<Label> label;

  void Setup(int value, Colour lit, Colour greyed, float fadeTime) {
    label->SetText(Str(value, "x"));
    // The colour is set at once here; only ToggleColor fades, between the two colours kept below.
    label->colour = labelColor = lit;
    disabledColor = greyed;
    duration = fadeTime;
  }
  void ToggleColor(bool lit) {
    Tween::Colour(label.Get(), lit ? labelColor : disabledColor, duration);
  }

 private:
  Colour labelColor, disabledColor;
  float duration = 0.5f;
};
REGISTER_COMPONENT(DedurUzezAdevWildWedge, Component)

class DedurUzezAdevWildWheel : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<DedurUzezAdevWildWheel>& t) {
    using Self = DedurUzezAdevWildWheel;
    t.Field("wildGO", &Self::wildGO).Field("spinnableWheel", &Self::spinnableWheel);
    t.Field("wedge", &Self::wedge, "template").Field("wedgeParent", &Self::wedgeParent);
    t.Field("winGroup", &Self::winGroup).Field("payoutLabel", &Self::payoutLabel);
    t.Field("disabledColor", &Self::disabledColor);
    t.Field("disabledColorBlend", &Self::disabledColorBlend);
    t.Field("preSpinDelay", &Self::preSpinDelay).Field("spinResultDelay", &Self::spinResultDelay);
  }
  Ref<Object> wildGO, wedgeParent, winGroup;
  std::string wedge;
  Ref<SpinnableWheel> spinnableWheel;
  Ref<Label> payoutLabel;
  int tier1Max = 6, tier2Max = 10;
  Colour tier1Color, tier2Color{0, 1, 1, 1}, tier3Color{1, 235 / 255.f, 4 / 255.f, 1};
  Colour disabledColor{0.5f, 0.5f, 0.5f, 1};
  // How far a lost wedge goes from its own colour towards disabledColor: 0 leaves it as it was, 1
  // greys it fully.
  float disabledColorBlend = 0;
  float preSpinDelay = 2, spinResultDelay = 2, numbersFadeDuration = 0.5f;

  void Init() override {
    // On any other machine Rules() is null and nothing is set up. ReelStopping is handed over only
    // after this test, which is why it and SpinOver use Rules() without one.
    if (!Rules()) return;
    ReelsManager::Instance()->preReelStoppedAnims.push_back([this] { return ReelStopping(); });
    spinnableWheel->onSpinComplete.Add(this, [this] { wheelSpinning = false; });
    wildValues = Rules()->GetWildValues();
    for (int i = 0; i < WedgeCount(); ++i) {
      Object* made = Template::Make(wedge, wedgeParent);
      // Wedge i is turned back by the wheel's own angle for index i, and Spin later gets the same
      // index and count. The wedges must therefore be made in the order of wildValues.
      made->SetTurn(-SpinnableWheel::GetAngle(i, WedgeCount()));
      const Colour lit = TierColour(wildValues[i]);
      wildWedges.emplace_back(made->Get<DedurUzezAdevWildWedge>())
          ->Setup(wildValues[i], lit, Lerp(lit, disabledColor, disabledColorBlend),
                  numbersFadeDuration);
    }
  }

 private:
  static const DedurUzezAdevSlotMachine* Rules() {
    return dynamic_cast<DedurUzezAdevSlotMachine*>(&PlayedMachine());
  }
  int WedgeCount() const { return static_cast<int>(wildValues.size()); }
  Colour TierColour(int value) const {
    // Each limit belongs to the lower tier. With the defaults 6 is still the first, 7 to 10 are
    // the second, and 11 starts the third.
    return value <= tier1Max ? tier1Color : value <= tier2Max ? tier2Color : tier3Color;
  }

  void OnSpinStarted(const Notification&) override { wildGO->SetActive(false); }

  // Goes reel by reel and waits for each winning wild in turn, because they all share the one
  // wheel. Wilds outside a win are passed over.
  Routine ReelStopping() {
    for (int reel = 0; reel < Rules()->numberOfReels; ++reel) {
      for (int row = 0; row < Rules()->numberOfRows; ++row) {
        const bool wins = Rules()->slotWinningSymbols.Has(reel, row);
        if (wins && Rules()->IsWild(Rules()->GetSymbol(reel, row))) co_await SpinOver(reel, row);
      }
    }
  }

  Routine SpinOver(int reel, int row) {
    constexpr float kMove = 0.35f, kAtRest = 0.52f;  // the scale at which it fits its cell
    auto placeOf = [&](int inRow) {
      return SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, inRow + 1);
    };
    const Vec3 cell = placeOf(row), middle = placeOf(1);
    // The wheel may still show the result of an earlier wild, so the win, the greyed wedges and
    // the angle are all reset before it moves.
    winGroup->SetActive(false);
    wildGO->SetActive(true);
    for (DedurUzezAdevWildWedge* each : wildWedges) each->ToggleColor(true);
    spinnableWheel->ResetAngleto(0);
    wildGO->SetWorldPosition(cell);
    wildGO->SetScale(kAtRest);
    // Goes halfway from its cell towards row 1 while it grows to full size. A wild in row 1 has
    // both places the same and stays where it is.
    Tween::MoveInWorld(wildGO, (cell + middle) * 0.5f, kMove);
    Tween::Scale(wildGO, 1, kMove).Ease(Ease::BackOut);
    co_await Seconds(preSpinDelay);

    // The result was drawn by the machine's tally; the wheel only turns to it. The same index
    // picks the wedge, the label's value and its colour.
    const int won = Rules()->wildIndex;
    // Takes what Spin returns, and onSpinComplete clears it again. If Spin returns false, the wait
    // below is over at once instead of hanging.
    wheelSpinning = spinnableWheel->Spin(won, WedgeCount());
    co_await Until([this] { return !wheelSpinning; });
    payoutLabel->SetText(Str(wildValues[won], "x"));
    payoutLabel->colour = TierColour(wildValues[won]);
    winGroup->SetActive(true);
    for (int i = 0; i < WedgeCount(); ++i) wildWedges[i]->ToggleColor(i == won);
    co_await Seconds(spinResultDelay);

    // Now the winning wedge goes grey too. The wheel shrinks back onto its cell without being
    // waited for, and stays there until another wild needs it or the next spin hides it.
    wildWedges[won]->ToggleColor(false);
    Tween::MoveInWorld(wildGO, cell, kMove);
    Tween::Scale(wildGO, kAtRest, kMove);
  }

  std::vector<int> wildValues;
  std::vector<Ref<DedurUzezAdevWildWedge>> wildWedges;
  bool wheelSpinning = false;
};
REGISTER_COMPONENT(DedurUzezAdevWildWheel, BaseMachineAnimationEffects)
