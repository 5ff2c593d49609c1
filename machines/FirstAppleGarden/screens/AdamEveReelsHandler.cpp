// First Apple Garden. Wilds that will walk get an arrow. They stay in front of the spinning reels,
// hop to their next cell, and give way to the reel's own symbol when it lands. A heart rises where
// two meet.
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/FirstAppleGarden/AdamEveSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"

// Animates the walk that the machine has already worked out. After a spin a figure is made for
// each recorded wild, with the reel it will step to. The next spin's start moves the figures
// there, each is hidden when its reel lands, and all are destroyed before the wins are tallied.
// The list of walkers carries them across the two spins, so it has to be emptied before the next
// ones are marked.
class AdamEveReelsHandler : public MachineReelsHandler {
  static constexpr float kStep = 0.45f, kHop = 44, kNoticeTime = 0.6f, kMeetingTime = 1.5f;

  struct Walker {
    Ref<Object> object;
    // Equal to the number of reels for an Adam who leaves.
    int toReel, row;
  };

  void Init() override {
    stage_ = Template::Make("machines/FirstAppleGarden/Walk", reelsManager->Owner());
    notice_ = stage_->FindBelow("Notice");
    heart_ = stage_->FindBelow("Heart");
    reelsManager->SetRespinWaitTime(1.1f);  // respins are many here
  }

  Routine DoWindUpSpecialAnimations() override {
    for (const Walker& walker : walkers_) walker.object->FindBelow("Figure")->SetActive(true);
    co_await NextFrame();
  }

  Routine OnSpinStart() override {
    if (walkers_.empty()) co_return;
    Sound::Play("machines/FirstAppleGarden/step");
    for (const Walker& walker : walkers_) {
      Tween::MoveInWorld(walker.object, PlaceOf(walker.toReel, walker.row), kStep)
          .Ease(Ease::SineInOut);
      // Up in half the time of the step and down in the other half, so the hop ends with the walk.
      Tween::MoveY(walker.object->FindBelow("Figure"), kHop, kStep / 2).PingPong(2);
      // No reel will land to hide this one, so he shrinks away as he steps out.
      if (walker.toReel == machine.numberOfReels) Tween::Scale(walker.object, 0, kStep);
    }
    co_await Seconds(kStep);
  }

  void OnReelLanded(Reel& reel, std::string& heard) override {
    // Reports Adam's symbol text for Eve, so that a reel with either is heard alike.
    if (!RowsShowing(reel, AdamEveSlotMachine::SYMBOL_WILD_EVE).empty()) heard = "wi";
    for (const Walker& walker : walkers_) {
      if (walker.toReel == reel.reelNumber) walker.object->SetActive(false);
    }
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    // The exchange leaves the member empty, ready for the marks of this spin.
    for (const Walker& walker : std::exchange(walkers_, {})) walker.object->Destroy();
    notice_->SetActive(false);
    // The merge row and reels are set only by a meeting and keep old values otherwise.
    if (!machine.freespinFeatureTriggered) co_return;
    const int row = rules_.adamEveMergeRow;
    // Midway between the two: over reel 3 for Adam on 2 and Eve on 4.
    heart_->SetWorldPosition(
        Lerp(PlaceOf(rules_.adamMergeReel, row), PlaceOf(rules_.eveMergeReel, row), 0.5f));
    heart_->SetActive(true);
    Sound::Play("machines/FirstAppleGarden/meet");
    co_await Seconds(kMeetingTime);
    heart_->SetActive(false);
  }

  Routine OnSpinEndedAfterWinLine() override {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (rules_.adamsWalking.Has(reel, row)) Mark("machines/FirstAppleGarden/Adam", reel, row);
        if (rules_.evesWalking.Has(reel, row)) Mark("machines/FirstAppleGarden/Eve", reel, row);
      }
    }
    // Walkers are marked before free spins too, but the notice is for respins alone.
    if (machine.NextToken() != SpinType::RESPIN) co_return;
    notice_->SetActive(true);
    Sound::Play("machines/FirstAppleGarden/respin");
    co_await Seconds(kNoticeTime);
  }

  bool IsFreeSpinTrigger(int reel, int row) const override { return rules_.IsMeeting(reel, row); }

  void Mark(std::string_view figure, int reel, int row) {
    Object* made = Template::Make(figure, stage_);
    made->SetWorldPosition(PlaceOf(reel, row));
    // The target is worked out now, while the machine's sets still hold the walkers of this spin.
    walkers_.push_back({made, rules_.NextReel(reel, row), row});
  }

  // Also of a reel beyond the last.
  static Vec3 PlaceOf(int reel, int row) {
    auto place = [row](int of) {
      return SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, of, row + 1);
    };
    // Runs on in equal steps from the first two reels: reel 5 lies five times their distance from
    // reel 0. This needs evenly spaced reels and a Lerp that doesn't stop at 1.
    return Lerp(place(0), place(1), static_cast<float>(reel));
  }

  const AdamEveSlotMachine& rules_ = dynamic_cast<AdamEveSlotMachine&>(machine);
  Ref<Object> stage_, notice_, heart_;
  std::vector<Walker> walkers_;
};
REGISTER_REELS_HANDLER(AdamEve, AdamEveReelsHandler)
