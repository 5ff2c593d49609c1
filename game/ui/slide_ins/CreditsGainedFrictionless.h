#pragma once
// Credits with a caption, in a strip that unrolls below the balance when the queue of windows comes
// to it. They are paid when it closes.
//   CreditsGainedFrictionless::Instance()->Show("TAP FOR COINS", taps, QConsts::Taps_Animation);
#include "game/ui/slide_ins/LevelupFrictionless.h"

class StatViewReplicator;
class UIAnchor;

class CreditsGainedFrictionless : public CountingSlideIn {
 public:
  static void Describe(ClassTable<CreditsGainedFrictionless>& t);
  static CreditsGainedFrictionless* Instance();  // loads it when needed

  Ref<Label> descriptionLabel;
  Ref<TweenScale> downTweenScale;
  Ref<StatViewReplicator> statViewReplicator;
  Ref<UIAnchor> anchorToStatViewDuplicate;

  void Show(const std::string& text, const Decimal& credits, int priority);
  void RewardAndClose() override;

  void OnCreated() override;
  void OnEnabled() override;

 protected:
  void RewardPlayer() override;
  virtual void SetUp(const std::string& text, const Decimal& credits);
  virtual void PlayCompleteAnimation();
};
