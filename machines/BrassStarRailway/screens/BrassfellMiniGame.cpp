// Brass Star Railway. After a board full of stars the player opens ten trunks. All is settled and
// paid before.
#include "core/Text.h"
#include "game/presentation/minigames/MiniGameManager.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/BrassStarRailway/screens/BrassfellSymbols.h"
#include "machines/BrassStarRailway/screens/BrassfellWindows.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

namespace {

// Whether the revealed side is on is the sole record of a click, so Reveal(false) is also what
// makes a trunk ready for the next game.
class BrassfellPicker : public Component {
 public:
  static void Describe(ClassTable<BrassfellPicker>& t) {
    t.Field("covered", &BrassfellPicker::covered).Field("revealed", &BrassfellPicker::revealed);
    t.Field("label", &BrassfellPicker::label);
  }
  Ref<Object> covered, revealed;
  Ref<BrassfellPrizeLabel> label;

  bool Clicked() const { return revealed->IsOn(); }
  void Reveal(bool clicked) {
    covered->SetActive(!clicked);
    revealed->SetActive(clicked);
  }
};

// The prizes are fixed to the trunks before the first click. As every trunk gets opened, the
// player's choice changes the order in which they appear but not the sum.
class BrassfellMiniGame : public MachineMiniGame {
 public:
  static void Describe(ClassTable<BrassfellMiniGame>& t) {
    using Self = BrassfellMiniGame;
    t.Field("picker", &Self::picker, "template").Field("slots", &Self::slots);
    t.Field("countUpLabel", &Self::countUpLabel).Field("remainClickCount", &Self::remainClickCount);
    t.Field("fade", &Self::fade);
  }
  std::string picker;
  Ref<Object> slots;
  Ref<CountUpLabel> countUpLabel;
  Ref<Label> remainClickCount;
  Ref<Tweener> fade;

  void OnCreated() override {
    // Made once and used again at each opening. The handler keeps its own copy of i, since the
    // loop variable is gone by the time of a click.
    for (int i = 0; i < BrassfellSlotMachine::kPicks; ++i) {
      Object* made = Template::Make(picker, slots);
      made->SetName(Str("Trunk", i + 1));
      made->GetBelow<Button>(Inactive::Include)->onClick.Add(this, [this, i] { Pick(i); });
      pickers_.emplace_back(made->Get<BrassfellPicker>());
    }
  }

  void OnEnabled() override {
    const BrassfellSlotMachine* machine = PlayedBrassfell();
    if (!machine) return;
    prizes_ = machine->prizePickResults;
    // Starts from what the locked stars are worth, so the last figure is the stars and the picks
    // together.
    totalPickerget_ = machine->collectFeatureRunningTotal;
    countUpLabel->SetText(totalPickerget_, totalPickerget_);
    // Must come before the loop, which takes its bound from the count set here. There may be no
    // more prizes than trunks.
    SetRemainClicks(std::ssize(prizes_));
    for (int i = 0; i < remainClicks_; ++i) {
      pickers_[i]->label->Show(prizes_[i]);
      pickers_[i]->Reveal(false);
    }
    PlayEffect(MachineSoundNormalType::trainComing);
    SlotsSoundManager::PlayMachineSound(MachineSoundNormalType::bgMusicMinigame2, true);
  }

 private:
  static void PlayEffect(MachineSoundNormalType sound) {
    SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound(sound), "UI");
  }

  void SetRemainClicks(int clicks) {
    remainClicks_ = clicks;
    remainClickCount->SetText(Str(clicks));
  }

  void Pick(int index) {
    // Without this a second click on a trunk would add its prize twice and use up a click meant
    // for another.
    if (pickers_[index]->Clicked()) return;
    pickers_[index]->Reveal(true);
    PlayEffect(MachineSoundNormalType::pickerClick);
    totalPickerget_ += prizes_[index].value;
    SetRemainClicks(remainClicks_ - 1);
    // The total goes by value, so each count shows the sum as it was at its own click. From 5,000,
    // quick picks of 200 and 300 show 5,200 and then 5,500.
    Start(CountUpTo(totalPickerget_));
    if (remainClicks_ == 0) Start(Close());
  }

  Routine CountUpTo(Decimal total) {
    co_await Seconds(1.5f);
    countUpLabel->SetText(total);
  }

  // The window tells its opener of the end.
  Routine Close() {
    // Longer than the 1.5 seconds before the last count starts, which leaves two seconds to see
    // it.
    co_await Seconds(3.5f);
    // The exchange hands the callback over and empties the member, so this game can't report the
    // same end again.
    UIBrassfellWins::Instance()->OnOpenWinType(UIBrassfellWins::WinType::COLLECT, totalPickerget_,
                                               std::exchange(onMinigameComplete, nullptr));
    fade->PlayBackward();
    co_await Seconds(fade->duration);
    WinValueDisplay::ShowCounted(totalPickerget_);
    // Comes last, once the fade has had its full time and the win display has the sum.
    SetActive(false);
  }

  std::vector<Ref<BrassfellPicker>> pickers_;
  std::vector<BrassfellSlotMachine::Prize> prizes_;
  Decimal totalPickerget_;
  int remainClicks_ = 0;
};

}  // namespace

REGISTER_COMPONENT(BrassfellPicker, Component)
REGISTER_COMPONENT(BrassfellMiniGame, MachineMiniGame)
