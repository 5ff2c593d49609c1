/*
 * Plays out the wheels over the reels and adds up their win from the results that the machine
 * already holds. StartHorizontalSpin drives it: it fills the strip with the wedges of the first
 * wheel, slides it in, spins it and awards the reels, then spins and awards again with the second
 * wheel if a reel was upgraded, and slides the strip away. Wedge turns a machine result into text
 * and colours, both for the strip and for the won wedges that stay in sight. The machine's stops
 * must not change until the routine ends, as they are read again at each step.
 */
#include "machines/HalfPipeAfternoon/screens/VuzaReroFreeSpin.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/controls/Scroller.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/layout/OutOfSight.h"
#include "machines/HalfPipeAfternoon/VuzaReroSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

struct VuzaReroFreeSpinItemData : ScrollerIteamData {
  std::string txt;
  Colour bgColor, textColor;
};

// One wedge.
class VuzaReroFreeSpinSymbol : public Component {
 public:
  static void Describe(ClassTable<VuzaReroFreeSpinSymbol>& t) {
    t.Field("num", &VuzaReroFreeSpinSymbol::num).Field("bg", &VuzaReroFreeSpinSymbol::bg);
  }
  Ref<Label> num;
  Ref<Sprite> bg;

  void SetUp(const VuzaReroFreeSpinItemData& data) {
    num->SetText(data.txt);
    num->colour = data.textColor;
    bg->colour = data.bgColor;
  }
};
REGISTER_COMPONENT(VuzaReroFreeSpinSymbol, Component)

// A place on the strip. A wedge of the second wheel waits above it, and pushes the old one out.
class VuzaReroFreeSpinReel : public ScrollerIteam {
 public:
  static void Describe(ClassTable<VuzaReroFreeSpinReel>& t) {
    using Self = VuzaReroFreeSpinReel;
    t.Field("ScaleRoot", &Self::ScaleRoot).Field("shown", &Self::shown).Field("old", &Self::old);
  }
  Ref<Object> ScaleRoot;
  Ref<VuzaReroFreeSpinSymbol> shown, old;

  void SetUp(const ScrollerIteamData& data) override {
    shown->SetUp(static_cast<const VuzaReroFreeSpinItemData&>(data));
  }
  void MoveDown(const VuzaReroFreeSpinItemData& before) {
    old->SetUp(before);
    // Shifts the root by the opposite of the old wedge's place, so that the old wedge first stands
    // where the new one belongs. With the old one at y -200 the root starts at 200 and slides to
    // 0.
    ScaleRoot->SetPosition(Vec2{0, -old->Owner()->Position().y});
    Tween::MoveY(ScaleRoot, 0, 1).Ease(Ease::QuadIn);
  }
};
REGISTER_COMPONENT(VuzaReroFreeSpinReel, ScrollerIteam)

// Marks the reels that take part and those that have won, and counts their sum.
class VuzaReroFreeSpinHighlighter : public Component {
 public:
  static void Describe(ClassTable<VuzaReroFreeSpinHighlighter>& t) {
    using Self = VuzaReroFreeSpinHighlighter;
    t.Field("highlighterBoxes", &Self::highlighterBoxes).Field("winBoxes", &Self::winBoxes);
    t.Field("coinAmountCountup", &Self::coinAmountCountup);
  }
  std::vector<Ref<Object>> highlighterBoxes, winBoxes;
  Ref<TickUpLabel> coinAmountCountup;

  void ShowHighlight(const PerReel<bool>& reels) {
    SetActive(true);
    // winBoxes sets the number of reels here, so highlighterBoxes must hold at least as many.
    for (std::size_t reel = 0; reel < winBoxes.size(); ++reel) {
      highlighterBoxes[reel]->SetActive(reels[reel]);
      winBoxes[reel]->SetActive(false);
    }
    coinAmountCountup->TickTo(0, "#,##0", TickOptions::Instant);
  }
  void ShowWinEffects(int reel) { winBoxes[reel]->SetActive(true); }
  void Win(const Decimal& amount) { coinAmountCountup->TickTo(amount, "#,##0"); }
  void HideAll() { SetActive(false); }
};
REGISTER_COMPONENT(VuzaReroFreeSpinHighlighter, Component)

REGISTER_COMPONENT(VuzaReroFreeSpin, BaseMachineAnimationEffects)
void VuzaReroFreeSpin::Describe(ClassTable<VuzaReroFreeSpin>& t) {
  using Self = VuzaReroFreeSpin;
  t.Field("UiRoot", &Self::UiRoot).Field("horizontalSpinner", &Self::horizontalSpinner);
  t.Field("highlighter", &Self::highlighter).Field("topSymbols", &Self::topSymbols);
  t.Field("wheel1Color", &Self::wheel1Color).Field("wheel2Color", &Self::wheel2Color);
  t.Field("YellowText", &Self::YellowText).Field("spinTime", &Self::spinTime);
}

float VuzaReroFreeSpin::StripAway() const {
  constexpr float kUsual = 735, kHalfAStrip = 130;
  // A tall window can need more than the usual distance to hide the strip, so the larger of the
  // two counts.
  return std::max(kUsual, AboveWindow(Owner(), kHalfAStrip));
}

const VuzaReroSlotMachine& VuzaReroFreeSpin::Rules() {
  // The reference cast throws std::bad_cast if another kind of machine is being played.
  return dynamic_cast<const VuzaReroSlotMachine&>(PlayedMachine());
}

void VuzaReroFreeSpin::Init() {
  Instance = this;
  const Vec3 middle;
  MoveBelow("UI Root_Reels_OverallScale", &middle);
  Owner()->SetScale(1);
  horizontalSpinner->Init();
}

VuzaReroFreeSpinItemData VuzaReroFreeSpin::Wedge(int wheel, int offset) const {
  const Decimal value = Rules().wheelResults(wheel, offset);
  const std::vector<Colour>& colours = wheel == 0 ? wheel1Color : wheel2Color;
  VuzaReroFreeSpinItemData wedge;
  wedge.txt = value.IsZero() ? "UPGRADE" : FormatNumber(value, "#,##0");
  // The remainder lets a short colour list repeat round the wheel, but the list must not be empty.
  wedge.bgColor = colours[Rules().WedgeAt(wheel, offset) % colours.size()];
  if (value.IsZero() || wedge.bgColor == Colour()) wedge.textColor = YellowText;
  return wedge;
}

// The last wedge to come in is the one left of the first reel. They are few, as bright and dark
// ones that race past are flashes to whoever sits near a large screen.
void VuzaReroFreeSpin::prepareScrollingData(int wheel) {
  totalScrollingIteamsCount = Random::Looks().Next(8, 11);
  std::vector<VuzaReroFreeSpinItemData> wedges;
  // The list holds the wedges that scroll by plus those that fill the places at the end. With 9 to
  // scroll and 7 places, first is 14, and 14 down to -1 makes 16 wedges.
  const int first = totalScrollingIteamsCount + horizontalSpinner->iteamCount() - 2;
  for (int offset = first; offset >= -1; --offset) wedges.push_back(Wedge(wheel, offset));
  horizontalSpinner->ReSet(wedges, false);
}

Routine VuzaReroFreeSpin::Spin() {
  SoundHandle sound =
      SlotsSoundManager::PlaySFXLoop(Owner(), SlotsSoundManager::GetMachineSound("WheelSpin"));
  horizontalSpinner->StartSpin(totalScrollingIteamsCount, spinTime);
  co_await Until([this] { return !horizontalSpinner->isScrolling; });
  sound.Stop();
}

void VuzaReroFreeSpin::Award(int wheel) {
  for (int reel = 0; reel < Rules().numberOfReels; ++reel) {
    // Each reel that takes part is awarded once: Award(0) skips an upgraded one, and Award(1)
    // takes only those. The sum thus matches what ActuateResults has added up.
    if (!Rules().featureActiveReels[reel] || Rules().IsUpgraded(reel) != (wheel == 1)) continue;
    winAmount += Rules().wheelResults(wheel, reel);
    topSymbols[reel]->SetUp(Wedge(wheel, reel));
    topSymbols[reel]->SetActive(true);
    highlighter->ShowWinEffects(reel);
  }
  // winAmount carries on from the first wheel, so the second award raises the shown sum rather
  // than starting over.
  highlighter->Win(winAmount);
  SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("WheelUpgrade"));
}

// They would outshine the strip.
static void DimWinBoxes(bool dim) {
  // The boxes are dim after 0.3 + 0.3 = 0.6 seconds, before the strip has come in, and bright
  // again after 0.7 + 0.3 = 1 second, just as it has left.
  Tween::Alpha(WinBoxes::Instance()->Get<Panel>(), dim ? 0.4f : 1, 0.3f).Delay(dim ? 0.3f : 0.7f);
}

Routine VuzaReroFreeSpin::StartHorizontalSpin() {
  winAmount = 0;
  UiRoot->SetPosition(Vec2{0, StripAway()});
  UiRoot->SetActive(true);
  for (VuzaReroFreeSpinSymbol* won : topSymbols) won->SetActive(false);
  prepareScrollingData(0);
  highlighter->ShowHighlight(Rules().featureActiveReels);
  DimWinBoxes(true);
  co_await Finished(Tween::MoveY(UiRoot, 0, 1));
  co_await Spin();
  Award(0);
  co_await Seconds(1);

  bool needSecondSpin = false;
  for (int reel = 0; reel < Rules().numberOfReels; ++reel)
    needSecondSpin |= Rules().IsUpgraded(reel);
  if (needSecondSpin) {
    prepareScrollingData(1);
    // The strip already holds the second wheel, so the wedges it showed are built again from the
    // first, beginning left of reel 0.
    int offset = -1;
    for (ScrollerIteam* place : horizontalSpinner->ScrollingItems) {
      static_cast<VuzaReroFreeSpinReel*>(place)->MoveDown(Wedge(0, offset++));
    }
    // The slide takes 1 second, which leaves half a second of rest before the spin.
    co_await Seconds(1.5f);
    co_await Spin();
    Award(1);
    co_await Seconds(0.8f);
  }

  co_await Seconds(2);
  highlighter->HideAll();
  DimWinBoxes(false);
  co_await Finished(Tween::MoveY(UiRoot, StripAway(), 1).Ease(Ease::QuadIn));
  UiRoot->SetActive(false);
}
