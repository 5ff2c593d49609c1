// Olive Potter's Yard. How bonus symbols shine while free spins are still within reach.
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// A wreath that closes around a bonus symbol, and sparkles for as long as it counts.
class DedurUzezAdevBonusFX : public Component {
 public:
  static void Describe(ClassTable<DedurUzezAdevBonusFX>& t) {
    t.Field("otherObjectsToDisable", &DedurUzezAdevBonusFX::otherObjectsToDisable);
  }
  std::vector<Ref<Object>> otherObjectsToDisable;

  void Show(Vec3 cell) {
    // Stops the tweens of an earlier show or fade, which would otherwise pull against the ones
    // started below.
    Hide(false);
    SetActive(true);
    for (Object* other : otherObjectsToDisable) other->SetActive(true);
    Owner()->SetWorldPosition(cell);
    // Starts at 1.6 times its size and closes to 1 within a quarter of a second, while it fades
    // in.
    Owner()->SetScale(kOpen);
    Tween::Scale(Owner(), 1, kSeconds).Ease(Ease::BackOut);
    Tween::Alpha(Owner(), 1, kSeconds);
  }

  void Hide(bool playInverse) {
    for (Object* other : otherObjectsToDisable) other->SetActive(false);
    Tween::Kill(Owner());
    // A wreath that is not up has nothing to fade, so it is just switched off even when the
    // inverse is asked for.
    if (!playInverse || !IsActive()) return SetActive(false);
    Start(OpenAndFade());
  }

 private:
  static constexpr float kOpen = 1.6f, kSeconds = 0.25f;

  Routine OpenAndFade() {
    Tween::Scale(Owner(), kOpen, kSeconds);
    // Both tweens take kSeconds, so waiting for the fade is enough to have the widening done
    // before the object goes off.
    co_await Finished(Tween::Alpha(Owner(), 0, kSeconds));
    SetActive(false);
  }
};
REGISTER_COMPONENT(DedurUzezAdevBonusFX, Component)

// A wreath for each one of an unbroken row from the left, to a rising sound.
class DedurUzezAdevBonusAnticipationEffect : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<DedurUzezAdevBonusAnticipationEffect>& t) {
    using Self = DedurUzezAdevBonusAnticipationEffect;
    t.Field("bonusFXGroup", &Self::bonusFXGroup);
  }
  std::vector<Ref<DedurUzezAdevBonusFX>> bonusFXGroup;  // by reel

  void OnDisabled() override { bonusAudioSource.FadeOut(0.1f); }

 private:
  void OnSpinStarted(const Notification&) override { TurnOffAll(false); }

  // bonusStreak is the number of reels from the left that have shown a bonus symbol without a gap.
  // It goes up by one with each such reel and back to 0 at the first that has none.
  void OnEngineReelStopping(const Notification& notice) override {
    // The notice counts reels from one, the code below from zero.
    const int reel = notice.Get(kEngineReelStopping, 0) - 1;
    // Reel 2 needs a streak of 2. If reel 1 missed, the streak is 0 and reel 2 is passed over,
    // whatever it shows.
    if (bonusStreak < reel) return;
    const ReelsManager& reels = *ReelsManager::Instance();
    const std::vector<int> rows = reels.currentmachineReelsHandler()->RowsShowing(
        *reels.GetReel(reel), MachineFront::SYMBOL_FREESPIN);
    if (rows.empty()) {
      bonusAudioSource.FadeOut(0.1f);
      return TurnOffAll(true);
    }

    // Only the first of the rows found gets the wreath, even if the reel shows more. There must be
    // a wreath for each reel, or at() throws.
    bonusFXGroup.at(reel)->Show(
        SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, rows.front() + 1));
    ++bonusStreak;
    if (reel == 0) Play("BonusAnticipation");
    // The streak is already raised here, so on three reels it reaches 3 with the last one, and the
    // closing sound takes over from the one begun on reel 0.
    if (bonusStreak == PlayedMachine().numberOfReels) Play("BonusAnticipationEnd");
  }

  void TurnOffAll(bool playInverse) {
    for (DedurUzezAdevBonusFX* wreath : bonusFXGroup) wreath->Hide(playInverse);
    bonusStreak = 0;
  }

  void Play(std::string_view sound) {
    // Fades the old sound before its handle is overwritten, as nothing could stop it afterwards.
    bonusAudioSource.FadeOut(0.1f);
    bonusAudioSource = SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(sound));
  }

  int bonusStreak = 0;
  SoundHandle bonusAudioSource;
};
REGISTER_COMPONENT(DedurUzezAdevBonusAnticipationEffect, BaseMachineAnimationEffects)

// The light behind a bonus symbol that has just landed, or has won.
class DedurUzezAdevSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<DedurUzezAdevSymbolDecoration>& t) {
    t.Field("bonusGO", &DedurUzezAdevSymbolDecoration::bonusGO);
  }
  Ref<Sprite> bonusGO;

  void Init() override { bonusGO->SetActive(false); }
  void OnReelColunmStop() override {
    if (isBonus_) bonusGO->SetActive(true);
  }
  void SetDecoration(const std::string& spriteName, int depth) override {
    isBonus_ = spriteName == "bo";
    // One less than the symbol's own depth, so that the light lies behind it.
    bonusGO->depth = depth - 1;
    // In a win box the light shows while reels still turn, or once free spins are triggered. With
    // all reels at rest and no trigger, a bonus symbol stays dark.
    bonusGO->SetActive(
        isBonus_ && reelSymbol->Mode == ReelSymbolMode::INWINBOX &&
        (ReelsManager::Instance()->GetReelsSpinning() > 0 || machine()->freespinFeatureTriggered));
  }

 private:
  // Kept from SetDecoration, since OnReelColunmStop is not told which symbol it is for.
  bool isBonus_ = false;
};
REGISTER_COMPONENT(DedurUzezAdevSymbolDecoration, Component)
