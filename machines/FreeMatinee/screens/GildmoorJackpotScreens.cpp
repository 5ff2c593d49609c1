// Free Matinee. What the video jackpot has in place of a poster, a bet and the common help, and its
// jackpots above the reels.
#include <algorithm>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/FrameSkipper.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/links/NavigationTracker.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/celebrations/LastWinLabel.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "machines/FreeMatinee/RurIdedazaSlotMachine.h"
#include "machines/FreeMatinee/screens/GildmoorJackpotManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

using Matinee = RurIdedazaSlotMachine;

GildmoorJackpotManager& VideoJackpot() { return *GildmoorJackpotManager::Instance(); }
// machine() is null while another machine is played and isn't checked here, so only parts of this
// machine's own scene may call this. GildmoorJackpotPaytable does its own check instead.
const Matinee& PlayedMatinee() { return *GildmoorJackpotManager::machine(); }
// Groups the thousands and shows no decimals: 1234567 reads "1,234,567".
void WriteCoins(Label* label, const Decimal& coins) {
  label->SetText(FormatNumber(coins, "#,##0"));
}

// --- in the lobby: one jackpot after the other

class GildmoorJackpotMachineButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<GildmoorJackpotMachineButton>& t) {
    using Self = GildmoorJackpotMachineButton;
    t.Field("jackpotLabel", &Self::jackpotLabel).Field("symbolUiTexture", &Self::symbolUiTexture);
    t.Call("Enter", &Self::Enter);
  }
  Ref<Label> jackpotLabel;
  Ref<Sprite> symbolUiTexture;

  void UpdateLogic() override {
    // Steps on before showing, so the first tick shows pool 1 and the scatter's pool 0 comes after
    // pool 6. The index serves the amount and the picture alike, as kPoolSymbols is in pool order.
    numberIndex = (numberIndex + 1) % static_cast<int>(std::size(Matinee::kPoolSymbols));
    // The static query works from stored amounts, which matters here because the lobby has no
    // machine to ask.
    WriteCoins(jackpotLabel, Matinee::GetJackpotCurrentAmount(numberIndex));
    symbolUiTexture->SetSprite(Str(Matinee::kPoolSymbols[numberIndex]));
  }
  void Enter() {
    MachineStateManager_03::Instance()->ClickAMachine(GildmoorJackpotManager::kLevel);
  }

 private:
  int numberIndex = 0;
};
REGISTER_COMPONENT(GildmoorJackpotMachineButton, FrameSkipper)

// --- the way back, on which no offer tries to keep the player

class GildmoorJackpotBackMenuBtn : public Component {
 public:
  static void Describe(ClassTable<GildmoorJackpotBackMenuBtn>& t) {
    t.Call("Leave", &GildmoorJackpotBackMenuBtn::Leave);
    t.Call("BackToLobby", &GildmoorJackpotBackMenuBtn::BackToLobby);
  }

  void Leave() {
    SlotsEngine::Instance()->CancelAutoAndPending();  // or a spin would go behind the curtain
    NavigationTracker::Instance()->BackToLobby();
    TMRWrapper::QuitLevel(GameLevelLoadLogic::LoadedLevel());
  }
  void BackToLobby() { NavigationTracker::Instance()->LoadLobby(); }  // without a curtain
};
REGISTER_COMPONENT(GildmoorJackpotBackMenuBtn, Component)

// --- above the reels

class GildmoorJackpotTopNumber : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<GildmoorJackpotTopNumber>& t) {
    t.Field("jackpotAmount", &GildmoorJackpotTopNumber::jackpotAmount);
  }
  Ref<Label> jackpotAmount;

  void Init() override {
    // The callback repeats the update at the skipper's pace; the immediate one afterwards fills
    // the label without waiting for the first turn.
    Get<FrameSkipper>()->updateLogic.Add(this, [this] {
      // The payment for all scatters already includes pool 0, so the number grows along with it.
      WriteCoins(jackpotAmount, PlayedMatinee().getScatterPayoutForCount(Matinee::kAllScatters));
    });
    Get<FrameSkipper>()->UpdateImmediately();
  }

 private:
  void TakePlace() override {}  // it has its seat in the crown
};
REGISTER_COMPONENT(GildmoorJackpotTopNumber, BaseMachineReelsBorderAnimationEffects)

class GildmoorJackpotFiveOfaKindJackpot : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<GildmoorJackpotFiveOfaKindJackpot>& t) {
    using Self = GildmoorJackpotFiveOfaKindJackpot;
    t.Field("JackpotLabels", &Self::JackpotLabels);
    t.Field("JackpotLabelBgLights", &Self::JackpotLabelBgLights);
    t.Call("WinFiveKindJackpot", &Self::WinFiveKindJackpot);
  }
  std::vector<Ref<Label>> JackpotLabels;  // from the least
  // Shares its row order with JackpotLabels, as both are matched to symbols through SymbolOf.
  std::vector<Ref<Object>> JackpotLabelBgLights;

  void Init() override {
    Get<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateInfo(); });
    UpdateInfo();
  }
  void UpdateInfo() {
    for (int i = 0; i < std::ssize(JackpotLabels); ++i) {
      WriteCoins(JackpotLabels[i], PlayedMatinee().GetJackpotValue(SymbolOf(i)));
    }
  }
  // Lights one row and puts out the others. An index of -1 fits no row and so darkens them all,
  // which is how a new spin begins.
  void WinFiveKindJackpot(int index) {
    Light([&](int i) { return i == index; });
  }
  void OnSpinStarted(const Notification&) override { WinFiveKindJackpot(-1); }
  void OnSpinEnded(const Notification&) override {
    // The count is 0 or 1 and serves as a yes or no. Several rows can be lit together when one
    // spin wins several pools.
    Light([](int i) { return std::ranges::count(PlayedMatinee().winningJackpots, SymbolOf(i)); });
  }

 private:
  // Skips the scatter at index 0, which has its number in the crown: row 0 is "09" and row 5 is
  // "04". The lists therefore can't be longer than six.
  static Symbol SymbolOf(int row) { return Matinee::kPoolSymbols[row + 1]; }
  void Light(const std::function<bool(int row)>& isLit) {
    for (int i = 0; i < std::ssize(JackpotLabelBgLights); ++i) {
      // Sets each light on or off, so those of the former spin need no separate clearing.
      JackpotLabelBgLights[i]->SetActive(isLit(i));
    }
  }
};
REGISTER_COMPONENT(GildmoorJackpotFiveOfaKindJackpot, BaseMachineAnimationEffects)

// --- below them

class GildmoorJackpotPaytable : public Component {
 public:
  static void Describe(ClassTable<GildmoorJackpotPaytable>& t) {
    t.Field("scatter_amounts", &GildmoorJackpotPaytable::scatter_amounts);
    t.Field("payout_amounts", &GildmoorJackpotPaytable::payout_amounts);
  }
  std::vector<Ref<Label>> scatter_amounts, payout_amounts;

  void OnEnabled() override {  // each time: the top prize grows
    const Matinee* machine = GildmoorJackpotManager::machine();
    // Row 0 stands for one scatter and row 14 for all fifteen, whose payment includes the pool.
    // Both lists are walked by the first one's length, so the second must be at least as long.
    // Without the machine the labels stay as they are.
    for (int i = 0; machine && i < std::ssize(scatter_amounts); ++i) {
      scatter_amounts[i]->SetText(Str(i + 1));
      WriteCoins(payout_amounts[i], machine->getScatterPayoutForCount(i + 1));
    }
  }
};
REGISTER_COMPONENT(GildmoorJackpotPaytable, Component)

class GildmoorJackpotBottomUI : public Component {
 public:
  static void Describe(ClassTable<GildmoorJackpotBottomUI>& t) {
    using Self = GildmoorJackpotBottomUI;
    t.Field("GetMoreSpinBtn", &Self::GetMoreSpinBtn).Field("WinningTab", &Self::WinningTab);
    t.Field("MoreSpinButtonWithBG", &Self::MoreSpinButtonWithBG);
    t.Field("WinningAmountLabel", &Self::WinningAmountLabel);
    t.Call("ShowPaytable", &Self::ShowPaytable).Call("GetMoreSpins", &Self::GetMoreSpins);
    t.Call(kSpinEnded, &Self::OnSpinEnded);
    t.Call("CheckMoreSpinButtonWithBG", &Self::CheckMoreSpinButtonWithBG);
    // The same method goes by two names: the delayed call in OnStart finds it by its own, the
    // notice by the notice's.
    t.Call(kCollectRewardedVideoSpins, &Self::CheckMoreSpinButtonWithBG);
  }
  Ref<Button> GetMoreSpinBtn;
  Ref<Object> MoreSpinButtonWithBG, WinningTab;
  Ref<LastWinLabel> WinningAmountLabel;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kSpinEnded);
    NotificationCenter::AddObserver(this, kCollectRewardedVideoSpins);
  }
  void OnStart() override { CallLater("CheckMoreSpinButtonWithBG", 0.3f); }
  void OnFrame() override {
    // Polls only while the button is shown but waits for a video. Once one is ready the button
    // wakes and the polling ends, until the next check finds none again.
    if (!checkVideoAvailable || !BonusVideoController::VideoReady()) return;
    GetMoreSpinBtn->SetUsable(true);
    checkVideoAvailable = false;
  }

  void ShowPaytable() {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<GildmoorJackpotPaytable>(128);
  }
  void GetMoreSpins() { VideoJackpot().OfferVideo(); }

  // Brings the button and the winnings tab in line with the stock and the day's limit. With room
  // in the stock but no video loaded, the button shows yet can't be used, and OnFrame takes over
  // from there. With a full stock or a closed day it is hidden and the tab moves to 84.
  void CheckMoreSpinButtonWithBG() {
    const bool canEarn = VideoJackpot().CanEarnMoreSpins();
    MoreSpinButtonWithBG->SetActive(canEarn);
    WinningTab->SetPosition({canEarn ? 7.4f : 84, 5.7f, 0});
    checkVideoAvailable = canEarn && !BonusVideoController::VideoReady();
    GetMoreSpinBtn->SetUsable(!checkVideoAvailable);
  }
  void OnSpinEnded() {
    // The spin has taken one from the stock, so a stock that was full may have room again and the
    // button returns.
    CheckMoreSpinButtonWithBG();
    WinningAmountLabel->UpdateLastWinText(FormatNumber(PlayedMatinee().finalCreditPayout, "#,##0"),
                                          Align::Centre, false);
  }

 private:
  bool checkVideoAvailable = false;
};
REGISTER_COMPONENT(GildmoorJackpotBottomUI, Component)

class GildmoorJackpotSpinBtn : public Component {
 public:
  static void Describe(ClassTable<GildmoorJackpotSpinBtn>& t) {
    using Self = GildmoorJackpotSpinBtn;
    t.Field("MAXLabel", &Self::MAXLabel).Field("spinText", &Self::spinText);
    t.Call("UpdateMaxLabel", &Self::UpdateMaxLabel).Call(kSpinStarted, &Self::UpdateMaxLabelSoon);
    t.Call("UpdateSpinTextPosition", &Self::UpdateSpinTextPosition);
    t.Call(kSpinEnded, &Self::UpdateSpinTextPosition);
    t.Call(kCollectRewardedVideoSpins, &Self::collectRewardedVideoSpins);
  }
  Ref<Object> MAXLabel, spinText;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, {kCollectRewardedVideoSpins, kSpinStarted, kSpinEnded});
  }
  void OnStart() override {
    UpdateMaxLabelSoon();
    CallLater("UpdateSpinTextPosition", 0.3f);
  }
  void collectRewardedVideoSpins() {
    UpdateMaxLabelSoon();
    UpdateSpinTextPosition();
  }

  // The manager hears the same notice and changes the stock in it, in an order nothing here
  // settles. The delay lets it finish first: a full stock of 50 is then read as 49 and the label
  // goes out.
  void UpdateMaxLabelSoon() { CallLater("UpdateMaxLabel", 0.1f); }  // whoever heard of it first
  void UpdateMaxLabel() { MAXLabel->SetActive(VideoJackpot().ShowMAXOnSipinBtn()); }
  // Away from the button for more spins, which leans on this one.
  void UpdateSpinTextPosition() {
    // Uses the same test as GildmoorJackpotBottomUI, so the text moves aside just when that button
    // shows. Its height is kept as it was.
    spinText->SetPosition(
        {VideoJackpot().CanEarnMoreSpins() ? 10.f : 0, spinText->Position().y, 0});
  }
};
REGISTER_COMPONENT(GildmoorJackpotSpinBtn, Component)

}  // namespace
