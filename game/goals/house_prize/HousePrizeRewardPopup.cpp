// The end of a cycle: the levels gained, and the prize to collect or to take to the wheel.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/house_prize/HousePrizeManager.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

class HousePrizeRewardPopup : public Component {
 public:
  static void Describe(ClassTable<HousePrizeRewardPopup>& t) {
    using Self = HousePrizeRewardPopup;
    t.Field("initialLevelLabel", &Self::initialLevelLabel);
    t.Field("currentLevelLabel", &Self::currentLevelLabel);
    t.Call("OnBackKey", &Self::OnCollectClicked);
  }

  void OnEnabled() override {
    const HousePrizeManager* prize = HousePrizeManager::Instance();
    if (!prize) return;
    std::vector<WindowFrame::Choice> choices{
        {Localization::Localize("collect_upper"), [this] { OnCollectClicked(); }, false}};
    const MultiplierWheelManager* wheel = MultiplierWheelManager::Instance();
    if (wheel && wheel->IsAvailable(prize->RewardThisSesion())) {
      choices.push_back({Localization::Localize("house_prize_multiply_upper"),
                         [this] { OnIncreaseRewardClicked(); }, false});
    }
    Get<WindowFrame>()->SetChoices(std::move(choices));
    Get<WindowFrame>()->SetAmount(prize->RewardThisSesion());
    initialLevelLabel->SetText(Str(prize->StartingPlayerLevel()));
    currentLevelLabel->SetText(prize->IsMaxLevel() ? Localization::Localize("master_upper")
                                                   : Str(prize->PlayerLevel()));
    if (auto* controls = GameControlUI::Instance()) controls->CancelAutoSpinButton();
    SlotsEngine::Instance()->RemoveOverlay(HousePrizeManager::kRewardOverlay);
  }

 private:
  void OnCollectClicked() {
    Get<WindowFrame>()->PayAndClose([] {
      if (auto* prize = HousePrizeManager::Instance()) prize->CollectRewards();
    });
  }

  void OnIncreaseRewardClicked() {
    if (auto* prize = HousePrizeManager::Instance()) prize->ShowMultiplierWheel();
    SetActive(false);
  }

  Ref<Label> initialLevelLabel, currentLevelLabel;
};
REGISTER_COMPONENT(HousePrizeRewardPopup, Component)

}  // namespace
