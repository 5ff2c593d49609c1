// How bonus symbols shine while free spins are still within reach.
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

// A wreath closes around each one of an unbroken row from the left, to a rising sound.
class DedurUzezAdevBonusAnticipationEffect : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<DedurUzezAdevBonusAnticipationEffect>& t) {
    using Self = DedurUzezAdevBonusAnticipationEffect;
    t.Field("bonusFXGroup", &Self::bonusFXGroup);
  }
  std::vector<Ref<Object>> bonusFXGroup;  // by reel

  void OnDisabled() override { bonusAudioSource.Stop(); }

 private:
  static constexpr float kWreathTime = 0.25f;

  void OnSpinStarted(const Notification&) override {
    for (Object* wreath : bonusFXGroup) wreath->SetActive(false);
    bonusStreak = 0;
  }

  void OnEngineReelStopping(const Notification& notice) override {
    const int reel = notice.data.Get("reel", 0) - 1;
    if (bonusStreak < reel) return;
    const ReelsManager& reels = *ReelsManager::Instance();
    const std::vector<int> rows = reels.currentmachineReelsHandler()->RowsShowing(
        *reels.GetReel(reel), SlotMachine::SYMBOL_FREESPIN);
    if (rows.empty()) return BreakStreak();

    Object* wreath = bonusFXGroup.at(reel);
    wreath->SetActive(true);
    wreath->SetWorldPosition(
        SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, rows.front() + 1));
    wreath->SetScale(1.6f);
    Tween::Scale(wreath, 1, kWreathTime).Ease(Ease::BackOut);
    ++bonusStreak;
    if (reel == 0) Play("BonusAnticipation");
    if (bonusStreak == PlayedMachine().numberOfReels) Play("BonusAnticipationEnd");
  }

  void BreakStreak() {
    for (int reel = 0; reel < bonusStreak; ++reel) Tween::Scale(bonusFXGroup[reel], 0, kWreathTime);
    bonusStreak = 0;
    bonusAudioSource.Stop();
  }

  void Play(std::string_view sound) {
    bonusAudioSource.Stop();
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
    bonusGO->depth = depth - 1;
    bonusGO->SetActive(
        isBonus_ && reelSymbol->Mode == ReelSymbolMode::INWINBOX &&
        (ReelsManager::Instance()->GetReelsSpinning() > 0 || machine()->freespinFeatureTriggered));
  }

 private:
  bool isBonus_ = false;
};
REGISTER_COMPONENT(DedurUzezAdevSymbolDecoration, Component)
