// Free Matinee. Scatters light up as they land, and the two kinds of great win have windows of
// their own.
#include <algorithm>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "machines/FreeMatinee/RurIdedazaSlotMachine.h"
#include "machines/FreeMatinee/screens/GildmoorJackpotManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Layout.h"
#include "runtime/widgets/Sprite.h"

namespace {

constexpr Symbol kTicket = RurIdedazaSlotMachine::kScatter;
constexpr int kManyTickets = 6;

SoundHandle PlayMatineeSound(std::string_view name, bool loop = false) {
  return SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(name), {.loop = loop});
}

// Counts up a win that has been paid, and goes at its button or by itself.
class GildmoorJackpotWindow : public Component {
 public:
  static void Describe(ClassTable<GildmoorJackpotWindow>& t) {
    using Self = GildmoorJackpotWindow;
    t.Field("blast", &Self::blast).Field("delay", &Self::delay).Field("stays", &Self::stays);
    t.Field("JackpotAmountCountUpLabel", &Self::JackpotAmountCountUpLabel);
    t.Field("music", &Self::music);
  }
  Ref<Particles> blast;
  Ref<CountUpLabel> JackpotAmountCountUpLabel;
  float delay = 0.45f, stays = 6;
  std::string music;  // a sound of the machine
  Ref<Object> next;   // another win of the same spin

  void OnEnabled() override {
    soundPlayer = PlayMatineeSound(music, true);
    Start(Celebrate());
  }
  void OnDisabled() override {
    blast->Clear();
    soundPlayer.FadeOut(0.1f);
    if (Frame::IsQuitting()) return;
    WinEffects::OnWindowClosed();
    Object* following = std::exchange(next, nullptr);
    if (following && WinEffects::Instance()) WinEffects::Instance()->HoldFor(following);
  }

 protected:
  Decimal amount_;

 private:
  Routine Celebrate() {
    JackpotAmountCountUpLabel->UpdateCoinLabel(0);
    co_await Seconds(delay);
    blast->Play();
    JackpotAmountCountUpLabel->SetText(amount_, 0);
    co_await Seconds(stays);
    SetActive(false);
  }
  SoundHandle soundPlayer;
};
REGISTER_COMPONENT(GildmoorJackpotWindow, Component)

class GildmoorJackpotFiveOfAKind : public GildmoorJackpotWindow {
 public:
  static void Describe(ClassTable<GildmoorJackpotFiveOfAKind>& t) {
    t.Field("symbolGrid", &GildmoorJackpotFiveOfAKind::symbolGrid);
    t.Field("symbols", &GildmoorJackpotFiveOfAKind::symbols);
  }
  Ref<Layout> symbolGrid;
  std::vector<Ref<Sprite>> symbols;

  void ShowWin(const std::vector<Symbol>& won) {
    for (std::size_t i = 0; i < symbols.size(); ++i) {
      symbols[i]->SetActive(i < won.size());
      if (i < won.size()) symbols[i]->SetSprite(Str(won[i]));
    }
    symbolGrid->ArrangeSoon();
    amount_ = 0;
    if (const auto* mode = GildmoorJackpotManager::IfMade()) {
      for (Symbol symbol : won) amount_ += mode->GetWinningJackpotValue(symbol);
    }
  }
};
REGISTER_COMPONENT(GildmoorJackpotFiveOfAKind, GildmoorJackpotWindow)

class GildmoorJackpotWin : public GildmoorJackpotWindow {
 public:
  static void Describe(ClassTable<GildmoorJackpotWin>& t) {
    using Self = GildmoorJackpotWin;
    t.Field("scatterWinTitle", &Self::scatterWinTitle).Field("jackpotWin", &Self::jackpotWin);
    t.Field("scaterNumberText", &Self::scaterNumberText);
  }
  Ref<Object> scatterWinTitle, jackpotWin;
  Ref<Label> scaterNumberText;

  void ShowWin(int count) {
    const bool isJackpot = count >= RurIdedazaSlotMachine::kAllScatters;
    scatterWinTitle->SetActive(!isJackpot);
    jackpotWin->SetActive(isJackpot);
    scaterNumberText->SetText(Format(Localization::Get("x_scatters_upper"), {count}));
    amount_ = PlayedMachine().scatterCreditValue;
  }
};
REGISTER_COMPONENT(GildmoorJackpotWin, GildmoorJackpotWindow)

class RurIdedazaReelsHandler : public MachineReelsHandler {
  const RurIdedazaSlotMachine& matinee = dynamic_cast<RurIdedazaSlotMachine&>(machine);

  void Init() override {
    SlotsEngine::Instance()->LendBet(matinee.fixedTotalBet(), [] { return true; });
  }

  void OnReelStop(int reelNumber) override {
    const int reel = reelNumber - 1;
    for (int row = 0; row < machine.numberOfRows; ++row) {
      if (!machine.scatterWinningSymbols.Has(reel, row)) continue;
      WinBoxes::Instance()->Prehighlight(reel, row, {0, 0, 0, 0});
    }
    if (machine.HasSymbolInReel(kTicket, reel)) PlayMatineeSound("scatterSymbolObtained");
    if (reelNumber == 4 && HasFourOfAKind()) Anticipate("anticipationFiveOfAKind");
    if (GetNumberOfSymbolInReels(reel, kTicket) >= kManyTickets) {
      Anticipate("anticipationScatterSymbols");
    }
    if (reelNumber < machine.numberOfReels) return;
    if (machine.numScatterSymbols == matinee.kAllScatters || !matinee.winningJackpots.empty()) {
      audioSource.FadeOut(0.1f);
      PlayMatineeSound("winObtained");
    }
    audioSource = {};
  }
  void Anticipate(std::string_view sound) { audioSource = PlayMatineeSound(sound); }
  bool HasFourOfAKind() const {
    return std::ranges::any_of(matinee.kPoolSymbols, [this](Symbol symbol) {
      auto shows = [&](int reel) { return machine.HasSymbolInReel(symbol, reel); };
      return symbol != kTicket && shows(0) && shows(1) && shows(2) && shows(3);
    });
  }

  Symbol WinsLike(Symbol symbol) const override {
    return symbol == kTicket ? MachineFront::SYMBOL_SCATTER : symbol;
  }
  bool HasOwnWinEffects() const override { return true; }
  void PlayOwnWinEffects() override {
    Object* first = nullptr;
    if (const int tickets = machine.GetWinningSymbolCount(kTicket); tickets >= kManyTickets) {
      auto* window = ConnectionlessPopupManager::GetWindow<GildmoorJackpotWin>();
      window->ShowWin(tickets);
      first = window->Owner();
    }
    if (!matinee.winningJackpots.empty()) {
      auto* window = ConnectionlessPopupManager::GetWindow<GildmoorJackpotFiveOfAKind>();
      window->ShowWin(matinee.winningJackpots);
      window->next = std::exchange(first, window->Owner());
    }
    if (first) WinEffects::Instance()->HoldFor(first);
  }

  SoundHandle audioSource;
};
REGISTER_REELS_HANDLER(RurIdedaza, RurIdedazaReelsHandler)

}  // namespace
