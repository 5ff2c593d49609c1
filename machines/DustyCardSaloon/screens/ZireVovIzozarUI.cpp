// Dusty Card Saloon. The dealer's two cards beside the reels, and a chip at the end of each hand
// that shows how it stands against them.
#include "core/Enum.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/DustyCardSaloon/ZireVovIzozarSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

// Shows the card game against the dealer, reading all its values from the played machine and
// deciding none of them. When a spin starts, ZireVovIzozarUI either deals the dealer's two cards
// from behind their blurs or, in free spins, fades his panels out. Each stopping reel then calls
// OnReelStopped, which puts a badge on the rows whose hand ends there and has the reel effect
// darken the rest of the row. The reels and that effect are joined only once the reels are
// initialised, while notices are observed from creation on. The help label at the end works on its
// own.
NAMED_ENUM(HandStatus, Loss = 0, Push = 1, Win = 2)

static const ZireVovIzozarSlotMachine& CardMachine() {
  // The cast is to a reference, so it throws std::bad_cast if another machine is being played.
  return dynamic_cast<const ZireVovIzozarSlotMachine&>(PlayedMachine());
}

// Darkens the cards that a hand didn't take.
class ReelFXTypeShadeSymbols : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeShadeSymbols>& t) {
    t.Field("rowEffects", &ReelFXTypeShadeSymbols::rowEffects);
  }
  // Indexed by the machine's row, so each played row that ends before the last reel needs an
  // entry.
  std::vector<Ref<Object>> rowEffects;  // each a cell wide, from its left edge

  // From the right edge of this cell on.
  void ShadeRow(int reel, int row) {
    // Added to the cell's position to reach its right edge, where the left edge of the shade has
    // to lie.
    constexpr Vec3 kToTheEdge{123, 0, 0};
    // With five reels, a hand that ends on reel 2 leaves 5 - 1 - 2 = 2 cells to darken. One that
    // runs to the last reel leaves 0, and its shade stays off.
    const int reelsLeft = PlayedMachine().numberOfReels - 1 - reel;
    if (reelsLeft <= 0) return;
    Object* shade = rowEffects.at(row);
    // The world position comes first, because the offset is then added to the local position that
    // results from it. Machine rows count from 0, and the position manager is asked for one more.
    shade->SetWorldPosition(
        SymbolPositionManager::Instance()->GetPosition(CameraSpace::REELS, reel, row + 1));
    shade->SetPosition(shade->Position() + kToTheEdge);
    // The effect is one cell wide, so the number of cells left serves as its horizontal scale.
    shade->SetScale({static_cast<float>(reelsLeft), 1, 1});
    shade->SetActive(true);
  }
  void Reset() {
    for (Object* shade : rowEffects) shade->SetActive(false);
  }
};
REGISTER_COMPONENT(ReelFXTypeShadeSymbols, ReelFXType)

class ZireVovIzozarRowValueUI : public Component {
 public:
  static void Describe(ClassTable<ZireVovIzozarRowValueUI>& t) {
    using UI = ZireVovIzozarRowValueUI;
    t.Field("valueLabel", &UI::valueLabel).Field("bustRoot", &UI::bustRoot);
    t.Field("badgeWidget", &UI::badgeWidget).Field("totalLineWidth", &UI::totalLineWidth);
    t.Field("winColor", &UI::winColor).Field("pushColor", &UI::pushColor);
    t.Field("lossColor", &UI::lossColor);
    t.Field("multRoot", &UI::multRoot).Field("multLabel", &UI::multLabel);
  }
  Ref<Label> valueLabel, multLabel;
  Ref<Object> bustRoot, multRoot;
  Ref<Widget> badgeWidget;
  Colour winColor{0, 1, 0, 1}, pushColor{0, 0, 1, 1}, lossColor{1, 0, 0, 1};
  float totalLineWidth = 300;

  // Called once the reel with the hand's last card has stopped. It may interrupt the animation of
  // an earlier hand, so the old tweens are killed before new ones start from fixed values.
  void Show(int total, int length, HandStatus standing, int mult) {
    SetActive(true);
    Tween::Kill(Owner());
    Owner()->SetScale(0.2f);
    Tween::Scale(Owner(), 1, 0.25f);
    const float segmentWidth = totalLineWidth / static_cast<float>(PlayedMachine().numberOfReels);
    // Puts the badge at the right edge of the hand's last card, measured from the middle of the
    // line. With a width of 300 and five reels a segment is 60, so three cards give 180 - 150 = 30
    // and five give 150, the end of the line.
    Owner()->SetPosition(Vec2{segmentWidth * static_cast<float>(length) - totalLineWidth / 2,
                              Owner()->Position().y});
    valueLabel->SetText(Str(total));
    // Follows the standing and not the total, so it stays hidden in free spins, where no hand
    // counts as a loss.
    bustRoot->SetActive(standing == HandStatus::Loss);
    multRoot->SetActive(mult > 1);
    multLabel->SetText(Str(mult, "X"));

    // Indexed by the value of HandStatus, so the order here must stay loss, push, win.
    const Colour colours[] = {lossColor, pushColor, winColor};
    Tween::Kill(badgeWidget);
    badgeWidget->colour = {0, 0, 0, 1};
    // The delay of 0.15 and the fade of 0.1 add up to the 0.25 of the scaling, so colour and size
    // settle together.
    Tween::Colour(badgeWidget.Get(), colours[static_cast<int>(standing)], 0.1f)
        .Delay(0.15f)
        .Ease(Ease::Linear);
  }
};
REGISTER_COMPONENT(ZireVovIzozarRowValueUI, Component)

class ZireVovIzozarUI : public Component {
 public:
  static void Describe(ClassTable<ZireVovIzozarUI>& t) {
    using UI = ZireVovIzozarUI;
    t.Field("panels", &UI::panels).Field("freeSpinSign", &UI::freeSpinSign);
    t.Field("invitation", &UI::invitation);
    t.Field("blurSymbols", &UI::blurSymbols).Field("dealersHand", &UI::dealersHand);
    t.Field("dealersHandLabelsRoot", &UI::dealersHandLabelsRoot);
    t.Field("dealersHandLabel", &UI::dealersHandLabel).Field("paysLabel", &UI::paysLabel);
    t.Field("rowValueUI", &UI::rowValueUI).Field("dealerSound", &UI::dealerSound);
    t.Field("dealerHandDuration", &UI::dealerHandDuration);
    t.Field("dealerHandInterval", &UI::dealerHandInterval);
    t.Call(kSpinStarted, &UI::OnSpinStarted).Call(kSpinCancelled, &UI::CancelDealerSpin);
    t.Call(kCloseFreeSpinResults, &UI::OnCloseFreeSpinResults);
  }
  std::vector<Ref<Panel>> panels;
  Ref<Object> freeSpinSign;  // stands in for the dealer
  Ref<Object> invitation;    // and this for his total, until he deals
  std::vector<Ref<Tweener>> blurSymbols;
  std::vector<Ref<Sprite>> dealersHand;
  Ref<Object> dealersHandLabelsRoot;
  Ref<Label> dealersHandLabel, paysLabel;
  // One for each row, in the order of the machine's rows.
  std::vector<Ref<ZireVovIzozarRowValueUI>> rowValueUI;
  std::string dealerSound;
  float dealerHandDuration = 0.7f, dealerHandInterval = 0.2f;

  void OnCreated() override {
    // With the defaults these are 0.7 and 0.9 seconds, the moments at which DealerSpinning
    // uncovers the first and the second card.
    blurSymbols[0]->duration = dealerHandDuration;
    blurSymbols[1]->duration = dealerHandDuration + 0.2f;
    NotificationCenter::AddObserver(this, {kSpinStarted, kSpinCancelled, kCloseFreeSpinResults});
    ShowBlurs(false);
    ShowDealersHandInfo(false);
  }
  void OnStart() override {
    if (ReelsManager::Instance()) Start(JoinReels());
  }

 private:
  Routine JoinReels() {
    // The reels and their effects are used right below, so nothing may be fetched before this.
    co_await Until([] { return ReelsManager::Instance()->IsInitialized(); });
    const std::vector<Symbol>& cards = CardMachine().lineSymbols;
    const auto anyCard = [&] {
      return cards[Random::Looks().Next(static_cast<int>(cards.size()))];
    };
    // Two random cards fill the places until the first deal, and may be the same. The texts are
    // not seen yet, because OnCreated has hidden their root.
    SetDealersHand({anyCard(), anyCard()}, "00", "0X");
    for (Reel* reel : ReelsManager::Instance()->reels()) {
      reel->onStopped.Add(this, [this, number = reel->reelNumber] { OnReelStopped(number); });
    }
    // Null until here, which is why ClearHands tests it: a spin notice may come earlier.
    shadeSymbols = ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeShadeSymbols>(0);
    shadeSymbols->Play();
    ClearHands();
  }

  // --- the dealer

  void OnSpinStarted() {
    // A deal that still runs from the last spin would otherwise uncover the cards of the new one.
    Stop(dealing_);
    if (CardMachine().spinType == SpinType::FREESPIN) {
      HideUI();
    } else {
      dealing_ = Start(DealerSpinning());
    }
    ClearHands();
  }

  // The cards and texts are set before the first wait and are merely hidden, so the waits only
  // time the reveal. With the defaults the first card shows after 0.7 seconds, the second after
  // 0.9, and then the total and what it pays.
  Routine DealerSpinning() {
    const ZireVovIzozarSlotMachine& machine = CardMachine();
    invitation->SetActive(false);
    ShowBlurs(true);
    ShowDealersHandInfo(false);
    // Only a paid spin is multiplied by the dealer's hand, so that is what the machine says.
    SetDealersHand(machine.dealerHand, Str(machine.dealerHandTotal),
                   Str(machine.creditWinningsMult, "X"));
    for (int slot : {0, 1}) {
      co_await Seconds(slot == 0 ? dealerHandDuration : dealerHandInterval);
      SlotsSoundManager::PlaySound(dealerSound, "UI", true);
      ShowBlur(slot, false);
    }
    ShowDealersHandInfo(true);
  }

  // Skips to the end of a running deal, whose cards and texts are already in place. It does
  // nothing when the deal has finished or, as in free spins, none was started.
  void CancelDealerSpin() {
    if (!dealing_.IsRunning()) return;
    Stop(dealing_);
    ShowBlurs(false);
    ShowDealersHandInfo(true);
  }

  void SetDealersHand(std::array<Symbol, 2> cards, const std::string& total,
                      const std::string& pays) {
    for (int slot : {0, 1}) {
      dealersHand[slot]->SetPicture(MachineLook::Picture(cards[slot].ToText()));
    }
    dealersHandLabel->SetText(total);
    paysLabel->SetText(pays);
  }
  // Exactly one of the blur and the card is active in a slot.
  void ShowBlur(int slot, bool isBlurred) {
    blurSymbols[slot]->SetActive(isBlurred);
    dealersHand[slot]->SetActive(!isBlurred);
  }
  void ShowBlurs(bool areBlurred) {
    for (int slot : {0, 1}) ShowBlur(slot, areBlurred);
  }
  void ShowDealersHandInfo(bool state) { dealersHandLabelsRoot->SetActive(state); }

  // --- the player's hands

  void OnReelStopped(int reel) {
    const ZireVovIzozarSlotMachine& machine = CardMachine();
    for (int row = 0; row < machine.spinLineLevel; ++row) {
      // A row is shown by the one reel that holds its last card: a hand of three cards when reel 2
      // stops. A length of 0 matches no reel.
      if (machine.lineLengths[row] != reel + 1) continue;
      const int total = machine.lineTotals[row];
      rowValueUI.at(row)->Show(total, reel + 1, GetPlayerStanding(total), machine.lineMults[row]);
      shadeSymbols->ShadeRow(reel, row);
    }
  }

  // In free spins the measure is 21, so 20 is a push and 21 a win. Otherwise it is the dealer's
  // total: against 17, a hand of 16 loses, 17 pushes and 18 wins.
  static HandStatus GetPlayerStanding(int playerHand) {
    const ZireVovIzozarSlotMachine& machine = CardMachine();
    if (machine.spinType == SpinType::FREESPIN) {
      return playerHand < machine.kBestTotal ? HandStatus::Push : HandStatus::Win;
    }
    if (playerHand == machine.dealerHandTotal) return HandStatus::Push;
    return playerHand < machine.dealerHandTotal ? HandStatus::Loss : HandStatus::Win;
  }

  void ClearHands() {
    for (ZireVovIzozarRowValueUI* badge : rowValueUI) badge->SetActive(false);
    if (shadeSymbols) shadeSymbols->Reset();
  }

  // --- the dealer sits the free spins out

  void HideUI() {
    // The flag keeps the later spins of a set from starting the fade again.
    if (!isHidden && CardMachine().NextToken() == SpinType::FREESPIN) FadePanels(true, 0.25f);
  }
  void OnCloseFreeSpinResults() {
    // The panels stay away as long as another free spin is next.
    if (!isHidden || CardMachine().NextToken() == SpinType::FREESPIN) return;
    FadePanels(false, 0.5f);
    invitation->SetActive(true);
    ShowDealersHandInfo(false);
  }
  void FadePanels(bool hides, float seconds) {
    // Set at once and not when the fade ends, so that the checks in both callers already hold
    // while it runs.
    isHidden = hides;
    freeSpinSign->SetActive(hides);
    for (Panel* panel : panels) {
      Tween::Kill(panel);
      Tween::Alpha(panel, hides ? 0.f : 1.f, seconds).Ease(Ease::Linear);
    }
  }

  Ref<ReelFXTypeShadeSymbols> shadeSymbols;
  RoutineHandle dealing_;
  bool isHidden = false;
};
REGISTER_COMPONENT(ZireVovIzozarUI, Component)

// In the help: the multipliers of a range of the dealer's totals, the highest first.
class ZireVovIzozarPaysHelpLabel : public Component {
 public:
  static void Describe(ClassTable<ZireVovIzozarPaysHelpLabel>& t) {
    t.Field("firstValue", &ZireVovIzozarPaysHelpLabel::firstValue);
    t.Field("lastValue", &ZireVovIzozarPaysHelpLabel::lastValue);
  }
  // Both ends are included, so the defaults give 18 lines, from 21 down to 4.
  int firstValue = 4, lastValue = 21;

  void OnStart() override {
    if (!ReelsManager::Instance()) return;
    std::string text;
    for (int total = lastValue; total >= firstValue; --total) {
      // The map's at throws for a missing key, so the machine must have a multiplier for every
      // total in the range.
      text += Str(CardMachine().dealerPayoutMults.at(total), "\n");
    }
    Get<Label>()->SetText(text);
  }
};
REGISTER_COMPONENT(ZireVovIzozarPaysHelpLabel, Component)
