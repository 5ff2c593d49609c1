#include "game/presentation/freespins/FreeSpinTrigger.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/WinMessage.h"
#include "runtime/motion/Sequence.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(FreeSpinTrigger, Component)

void FreeSpinTrigger::Describe(ClassTable<FreeSpinTrigger>& t) {
  t.Field("darkness", &FreeSpinTrigger::darkness).Field("interval", &FreeSpinTrigger::interval);
  t.Field("retriggerSeconds", &FreeSpinTrigger::retriggerSeconds);
}

namespace {

constexpr float kFade = 0.3f;
constexpr float kDrawnFor = 200;  // the height of a symbol with three rows
constexpr float kUntilMessage = 0.5f;
constexpr float kLongest = 4;  // the start window may have to wait for others

const MachineReelsHandler& LeapHandler() {
  return *ReelsManager::Instance()->currentmachineReelsHandler();
}

FILL_SLOTS {
  FreeSpinSlots::ShowTrigger = [] {
    if (auto* trigger = Scenes::Find<FreeSpinTrigger>()) trigger->Show();
  };
  FreeSpinSlots::HideTrigger = [] {
    if (auto* trigger = Scenes::Find<FreeSpinTrigger>()) trigger->Hide();
  };
  FreeSpinSlots::ShowRetrigger = [] {
    auto* trigger = Scenes::Find<FreeSpinTrigger>();
    return trigger ? trigger->ShowRetrigger() : Routine();
  };
}

}  // namespace

void FreeSpinTrigger::Show() {
  if (!LeapHandler().ShowsFreeSpinTrigger(false)) return;
  MakeLeapers();
  if (leapers_.empty()) return;
  if (darkness) Tween::Alpha(darkness, 1, kFade);
  showing_ = Start(AwaitWindow());
}

Routine FreeSpinTrigger::AwaitWindow() {
  const FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  for (float waited = 0; waited < kLongest; waited += 0.1f) {
    if (freeSpins->status() == FreeSpinStatus::WaitingForUserToStartFreespins) break;
    if (freeSpins->isChoosingPrize && waited > 1) break;  // the chest takes over
    co_await Seconds(0.1f);
  }
  co_await FadeOut();
}

void FreeSpinTrigger::Hide() {
  if (!showing_.IsRunning()) return;
  Stop(showing_);
  showing_ = Start(FadeOut());
}

// The lines of a spin that has paid stay bright.
Routine FreeSpinTrigger::ShowRetrigger() {
  if (!LeapHandler().ShowsFreeSpinTrigger(true)) co_return;
  const MachineFront& machine = PlayedMachine();
  FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  MakeLeapers();
  if (darkness && !leapers_.empty() && machine.finalCreditPayout.IsZero())
    Tween::Alpha(darkness, 1, kFade);
  co_await Seconds(kUntilMessage);
  if (WinMessage* message = freeSpins->additionalSpinsMessage) {
    const int more = machine.freespinsGained;
    message->ShowMessage(Format(Localization::Get("x_more_free_spins", {}, more == 1), {more}));
  }
  freeSpins->UpdateFreeSpinsRemaining();
  SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().powerupChargeEarned, "UI");
  co_await Seconds(retriggerSeconds - kUntilMessage);
  showing_ = Start(FadeOut());
}

Routine FreeSpinTrigger::FadeOut() {
  if (darkness) Tween::Alpha(darkness, 0, kFade);
  for (Object* leaper : leapers_) {
    if (leaper) Tween::Alpha(leaper, 0, kFade);
  }
  co_await Seconds(kFade);
  Clear();
}

void FreeSpinTrigger::MakeLeapers() {
  Stop(showing_);
  Clear();
  const MachineFront& machine = PlayedMachine();
  int number = 0;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.VisibleRows(reel); ++row) {
      if (!LeapHandler().IsFreeSpinTrigger(reel, row)) continue;
      if (const ReelSymbol* symbol = ReelsManager::Instance()->GetSymbolObject(reel, row)) {
        MakeLeaper(*symbol, number++);
      }
    }
  }
}

void FreeSpinTrigger::MakeLeaper(const ReelSymbol& symbol, int number) {
  Object* leaper = Template::Make("freespins/LeapingSymbol", Owner());
  if (!leaper || !symbol.sprite) return;
  leapers_.emplace_back(leaper);
  const Sprite& original = *symbol.sprite;
  leaper->SetWorldPosition(original.Owner()->WorldPosition());
  Object* picture = leaper->FindBelow("Symbol");
  auto* sprite = picture->Get<Sprite>();
  sprite->SetPicture(original.Picture());
  Vec3 scale = original.Owner()->WorldScale() / leaper->WorldScale().x;
  Vec2 size = symbol.sprite->Size();
  sprite->size = {size.x * scale.x, size.y * scale.y};

  Object* light = leaper->FindBelow("Light");
  light->SetActive(false);
  light->SetScale(sprite->size.y / kDrawnFor);
  float wait = interval * static_cast<float>(number);
  Sequence(picture)
      .Wait(wait)
      .Append(Tween::Scale(picture, 0.82f, 0.09f))
      .Call([light = Ref<Object>(light), number] {
        if (light) light->SetActive(true);
        const SoundClips& notes = SlotsSoundManager::reels().bonusStop.sounds;
        if (!notes.empty()) {
          SlotsSoundManager::PlaySFX(
              notes[std::min<std::size_t>(static_cast<std::size_t>(number), notes.size() - 1)]);
        }
      })
      .Append(Tween::Scale(picture, 1.5f, 0.2f).Ease(Ease::QuadOut))
      .Join(Tween::Move(picture, Vec2{0, 46}, 0.2f).Ease(Ease::QuadOut))
      .Append(Tween::Scale(picture, 1.2f, 0.35f).Ease(Ease::BounceOut))
      .Join(Tween::Move(picture, Vec2{}, 0.35f).Ease(Ease::BounceOut))
      .Append(Tween::Scale(picture, 1.3f, 0.45f).Ease(Ease::SineInOut).PingPong(6));
}

void FreeSpinTrigger::Clear() {
  for (Object* leaper : leapers_) {
    if (leaper) leaper->Destroy();
  }
  leapers_.clear();
  if (!darkness) return;
  Tween::Kill(darkness);
  darkness->SetAlpha(0);
}
