// The challenge's windows, in the order in which they come:
//
//   Prompt -> LarkholmChallenge -> (the run) -> NoTime -> Success
//                                                 `-> AddTime -> (the run)
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/OfferedCredits.h"
#include "game/goals/larkholm/LarkholmChallengeController.h"
#include "game/goals/larkholm/LarkholmChallengeGridItem.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/StoreController.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/hud/BetControls.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

using ChestRow = std::vector<Ref<LarkholmChallengeGridItem>>;

// Windows outlive the machine screen, and with it the controller.
class LarkholmWindow : public Component {
 protected:
  // May be null, so the handlers ask again on each call and do not keep the pointer. Fill does not
  // test it: its callers must have done so.
  static LarkholmChallengeController* Challenge() {
    return LarkholmChallengeController::Instance();
  }

  // Both differ only in the last argument. Steps that follow one another, such as the goals window
  // and the success window, go through Queue; Open is for a window called up from one that stays,
  // such as the info, the benefits and the added time.
  static void Queue(const char* name) { ConnectionlessPopupManager::EnableWindow(name, 128, true); }
  static void Open(const char* name) { ConnectionlessPopupManager::EnableWindow(name, 128, false); }

  // The member pointer picks which amount of a tier is drawn, so goals and prizes share one loop.
  // The length of the row, not the number of tiers, sets how many tiers are read.
  static void Fill(const ChestRow& row, Decimal LarkholmChallengeTier::* amount) {
    using enum LarkholmChallengeGridItem::Completion;
    const int current = Challenge()->CurrentTier();
    for (int i = 0; i < std::ssize(row); ++i) {
      const LarkholmChallengeTier& tier = Challenge()->GetChallengeTier(i);
      row[i]->SetIndex(i + 1);
      row[i]->SetAmount(tier.*amount);
      row[i]->SetMultiplier(tier.multiplier);
      // Tiers count from zero here and from one on the item. With current at 2, items 0 and 1 are
      // Completed, item 2 is InProgress and the rest are NotCompleted; a current past the end of
      // the row makes the whole row Completed.
      row[i]->SetUI(i < current ? Completed : i == current ? InProgress : NotCompleted);
    }
  }
};

// No answer counts as yes, and also starts from the next window, if an autospin waits.
class LarkholmChallengePrompt : public LarkholmWindow {
 public:
  static void Describe(ClassTable<LarkholmChallengePrompt>& t) {
    using Self = LarkholmChallengePrompt;
    t.Field("duration", &Self::duration).Field("timeLabel", &Self::timeLabel);
    t.Field("betLabel", &Self::betLabel);
    t.Call("LetsDoThis", &Self::LetsDoThis).Call("CloseThis", &Self::CloseThis);
    t.Call("MinusBet", &Self::MinusBet).Call("PlusBet", &Self::PlusBet);
  }

  // The countdown begins anew at each opening, even if an earlier one was cut short by a tap.
  void OnEnabled() override {
    timer = duration;
    if (Challenge()) UpdateBet();
  }

  void OnFrame() override {
    timer -= Time::Delta();
    // The cast cuts the fraction off: 9.98 shows as 9, and 0 stands there for the whole last
    // second before the start.
    timeLabel->SetText(Str(static_cast<int>(timer)));
    if (timer <= 0) LetsDoThis();
  }

 private:
  // Reached by the button and by the countdown. Initialize comes before the next window is queued,
  // because that window reads tier, progress and bet lock from the controller as it is enabled.
  // Without a controller the prompt just closes.
  void LetsDoThis() {
    if (Challenge()) {
      Challenge()->Initialize();
      Queue("LarkholmChallenge");
    }
    SetActive(false);
  }

  void CloseThis() {
    if (Challenge()) Challenge()->DisableLarkholmChallenge();
  }

  void MinusBet() {
    SlotsEngine::Instance()->DecrementBet(true);
    UpdateBet();
  }

  void PlusBet() {
    SlotsEngine::Instance()->IncrementBet(true);
    UpdateBet();
  }

  // The bet belongs to the engine, so after each step it is read back and not worked out here. The
  // machine's own bet controls show the same number and are refreshed too, if they exist.
  void UpdateBet() {
    betLabel->SetText(
        FormatNumber(LarkholmChallengeController::CurrentBet(), Game::numberFormatInt));
    if (BetControls* controls = BetControls::Instance()) controls->SetText();
  }

  float duration = 10, timer = 0;
  Ref<Label> timeLabel, betLabel;
};
REGISTER_COMPONENT(LarkholmChallengePrompt, Component)

// The goals and the prizes, before the start and during the run.
class LarkholmChallenge : public LarkholmWindow {
 public:
  static void Describe(ClassTable<LarkholmChallenge>& t) {
    using Self = LarkholmChallenge;
    t.Field("goalsItems", &Self::goalsItems).Field("goalsItemsShow", &Self::goalsItemsShow);
    t.Field("prizesItems", &Self::prizesItems).Field("prizesItemsShow", &Self::prizesItemsShow);
    t.Field("lockBetAndStartButton", &Self::lockBetAndStartButton);
    t.Field("tooltipWinnings", &Self::tooltipWinnings);
    t.Call("OnStartButtonClicked", &Self::OnStartButtonClicked);
    t.Call("OnInfoButtonClicked", &Self::OnInfoButtonClicked);
    t.Call("OnCloseButtonClicked", &Self::OnCloseButtonClicked);
  }

  // Serves two moments, told apart by the bet lock. Unlocked, it is an offer with a start button;
  // locked, a run is under way and the button is hidden. The challenge is paused in both cases, so
  // each way out has to tell the controller how to go on. The winnings tooltip needs an offer with
  // progress above zero.
  void OnEnabled() override {
    if (!Challenge()) return;
    Challenge()->Pause();
    const bool isOffer = !Challenge()->IsBetLocked();
    lockBetAndStartButton->SetActive(isOffer);
    tooltipWinnings->SetActive(isOffer && Challenge()->ProgressPercent() > 0);
    Fill(goalsItems, &LarkholmChallengeTier::winningsGoal);
    Fill(prizesItems, &LarkholmChallengeTier::reward);
    // Tab 0 means goals because the goals title comes first in the list; changing the order of the
    // titles means changing the test in the callback as well.
    Get<WindowFrame>()->SetTabs({Localization::Localize("larkholm_goals_upper"),
                                 Localization::Localize("larkholm_prizes_upper")},
                                [this](int tab) { ToggleGoalsPrizes(tab == 0); });
  }

 private:
  void ToggleGoalsPrizes(bool showGoals) {
    goalsItemsShow->SetActive(showGoals);
    prizesItemsShow->SetActive(!showGoals);
  }

  // Hands over to the controller, which was paused in OnEnabled, and only then hides the window.
  void OnStartButtonClicked() {
    if (Challenge()) Challenge()->StartingChallenge();
    SetActive(false);
  }

  void OnInfoButtonClicked() { Open("LarkholmChallengeInfoWindow"); }

  void OnCloseButtonClicked() {
    if (!Challenge()) return;
    // With the bet locked, closing merely returns to the run and undoes the pause. With the bet
    // still open, closing turns the offer down and the challenge is disabled.
    Challenge()->IsBetLocked() ? Challenge()->Resume() : Challenge()->DisableLarkholmChallenge();
  }

  ChestRow goalsItems, prizesItems;
  Ref<Object> goalsItemsShow, prizesItemsShow, lockBetAndStartButton, tooltipWinnings;
};
REGISTER_COMPONENT(LarkholmChallenge, Component)

class LarkholmChallengeInfoWindow : public Component {
 public:
  static void Describe(ClassTable<LarkholmChallengeInfoWindow>&) {}
};
REGISTER_COMPONENT(LarkholmChallengeInfoWindow, Component)

// It keeps its place in the queue while more time is offered above it.
class LarkholmChallengeNoTime : public LarkholmWindow {
 public:
  static void Describe(ClassTable<LarkholmChallengeNoTime>& t) {
    using Self = LarkholmChallengeNoTime;
    t.Field("outOfTimeGroup", &Self::outOfTimeGroup).Field("words", &Self::words);
    t.Call("OnAddTimeButtonClicked", &Self::OnAddTimeButtonClicked);
    t.Call("OnOOTCloseButtonClicked", &Self::OnOOTCloseButtonClicked);
  }

  // Public because the added-time window calls it when it closes. It hides only the group, so this
  // window itself stays active underneath.
  void ToggleOutOfTime(bool active) { outOfTimeGroup->SetActive(active); }
  void OnEnabled() override {
    ToggleOutOfTime(true);
    // CurrentTier counts from zero and so equals the number of chests won: 0 means that the time
    // ran out on the first one, and the text without a chest is used.
    const bool hasWon = Challenge() && Challenge()->CurrentTier() > 0;
    words->SetKey(hasWon ? "larkholm_no_time" : "larkholm_no_time_no_chest");
  }

 private:
  void OnAddTimeButtonClicked() {
    Open("LarkholmChallengeAddTime");
    ToggleOutOfTime(false);
  }

  void OnOOTCloseButtonClicked() {
    // The success window takes its tiers and rewards from the controller, so without one there is
    // nothing to queue and this window simply closes.
    if (Challenge()) Queue("LarkholmChallengeSuccess");
    SetActive(false);
  }

  Ref<Object> outOfTimeGroup;
  Ref<Label> words;
};
REGISTER_COMPONENT(LarkholmChallengeNoTime, Component)

// A credit pack that brings another minute, and the chest in play once more.
class LarkholmChallengeAddTime : public LarkholmWindow {
 public:
  static void Describe(ClassTable<LarkholmChallengeAddTime>& t) {
    using Self = LarkholmChallengeAddTime;
    t.Field("chest", &Self::chest).Field("chestIndexLabel", &Self::chestIndexLabel);
    t.Field("creditsAmtLabel", &Self::creditsAmtLabel).Field("multLabel", &Self::multLabel);
    t.Field("priceLabel", &Self::priceLabel);
    t.Call("OnPurchaseButtonClicked", &Self::OnPurchaseButtonClicked);
    t.Call("OnInfoButtonClicked", &Self::OnInfoButtonClicked);
    t.Call("OnBenefitsButtonClicked", &Self::OnBenefitsButtonClicked);
    t.Call("OnCloseButtonClicked", &Self::OnCloseButtonClicked);
  }

  void OnCreated() override {
    // OnEnabled doubles as the refresh handed to KeepOfferTrue. It must therefore bear being run
    // again while the window is open: it only sets the picture, the labels and the package id.
    KeepOfferTrue(this, [this] { OnEnabled(); });
  }

  void OnEnabled() override {
    if (!Challenge()) return;
    // Level and multiplier are both shown one higher than stored: level 0 gives the picture
    // chest-1 and the label 1, and a multiplier of 1 reads x2.
    const LarkholmChallengeTier& tier = Challenge()->CurrentChallengeTier();
    chest->SetPicture(Str("larkholm/chest-", tier.tierLevel + 1));
    chestIndexLabel->SetText(Str(tier.tierLevel + 1));
    multLabel->SetText(Str("x", tier.multiplier + 1));
    // The pack is sought by size, around a hundred times the current bet: a bet of 5,000 asks for
    // the one nearest to 500,000 credits. If none is found, the price, the credits and packageId_
    // keep their earlier values.
    const PurchaseRef offer =
        StoreController::GetPackage_Credits_NearestToAmount(Challenge()->CurrentBet() * 100, true);
    if (!offer) return;
    packageId_ = offer->id;
    creditsAmtLabel->SetText(OfferedCreditsText(*offer));
    priceLabel->SetText(offer->LocalPrice());
  }

 private:
  // The pack is found again by the id that OnEnabled noted, so what is bought is what was last
  // shown. The instruction and the tracking point have to be on it before Purchase is called, as
  // they mark this purchase as one for more time.
  void OnPurchaseButtonClicked() {
    const PurchaseRef targetPackage = PurchaseModel::WithId(packageId_);
    targetPackage->AddInstruction(PurchaseCommands::LarkholmChallenge_More_Time);
    targetPackage->trackerPurchasePoint = TrackerPurchasePoints::Larkholm;
    PurchaseProxy::Purchase(targetPackage);
  }

  void OnInfoButtonClicked() { Open("LarkholmChallengeInfoWindow"); }
  void OnBenefitsButtonClicked() { Open("BenefitsWindow"); }
  // Opening this window hid the out-of-time choices below it. They must come back here, or the
  // player would return to a window whose buttons are still hidden.
  void OnCloseButtonClicked() {
    ConnectionlessPopupManager::GetWindow<LarkholmChallengeNoTime>()->ToggleOutOfTime(true);
  }

  Ref<Sprite> chest;
  Ref<Label> chestIndexLabel, creditsAmtLabel, multLabel, priceLabel;
  std::string packageId_;
};
REGISTER_COMPONENT(LarkholmChallengeAddTime, Component)

class LarkholmChallengeSuccess : public LarkholmWindow {
 public:
  static void Describe(ClassTable<LarkholmChallengeSuccess>& t) {
    using Self = LarkholmChallengeSuccess;
    t.Field("prizesItems", &Self::prizesItems).Field("celebration", &Self::celebration);
    t.Field("collectLabel", &Self::collectLabel);
    t.Call("OnCollectButtonClicked", &Self::OnCollectButtonClicked);
    // The back key takes the same way as the button, so leaving by it also collects.
    t.Call("OnBackKey", &Self::OnCollectButtonClicked);
  }

  // The number of chests won decides the title, the celebration and the button text. One chest is
  // told apart from several in the title; with none the window says that the challenge is lost and
  // offers a plain OK.
  void OnEnabled() override {
    if (!Challenge()) return;
    const int won = Challenge()->CurrentTier();
    Fill(prizesItems, &LarkholmChallengeTier::reward);
    auto* frame = Get<WindowFrame>();
    frame->SetTitle(won > 0 ? Localization::Localize("larkholm_won_upper", {}, won == 1)
                            : Localization::Localize("larkholm_lost_upper"));
    frame->SetAmount(Challenge()->GetTotalRewards());
    // Each part is set both ways, on or off, so nothing of an earlier win is left showing after a
    // loss.
    for (Object* part : celebration) part->SetActive(won > 0);
    collectLabel->SetKey(won > 0 ? "collect_upper" : "ok_upper");
  }

 private:
  // Collect is called whether or not a chest was won; only the way there differs. After a win the
  // frame is given the callback to pay and close, otherwise it runs at once and the window hides
  // itself.
  void OnCollectButtonClicked() {
    // Captures nothing and looks the controller up when it runs, as the controller may have gone
    // by the time the frame calls it.
    auto collect = [] {
      if (Challenge()) Challenge()->Collect();
    };
    if (Challenge() && Challenge()->CurrentTier() > 0)
      return Get<WindowFrame>()->PayAndClose(collect);
    collect();
    SetActive(false);
  }

  ChestRow prizesItems;
  std::vector<Ref<Object>> celebration;
  Ref<Label> collectLabel;
};
REGISTER_COMPONENT(LarkholmChallengeSuccess, Component)

}  // namespace
