// Coin Press Works. Mint coins: stuck on the symbols, and on their way into the bucket beside the
// reels.
#include <algorithm>
#include <utility>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/WindowStack.h"
#include "machines/CoinPressWorks/RuruVodoSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

static void WriteStickerValue(Object* sticker) {
  sticker->GetBelow<Label>(Inactive::Include)->SetText(Str(RuruVodoSlotMachine::STICKER_VALUE));
}

class RuruVodoSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<RuruVodoSymbolDecoration>& t) {
    t.Field("stickerGo", &RuruVodoSymbolDecoration::stickerGo);
  }
  Ref<Object> stickerGo;

  void Init() override {
    WriteStickerValue(stickerGo);
    HideSticker();
  }
  void SetDecoration(const std::string& /*spriteName*/, int /*depth*/) override {
    const auto* mint = dynamic_cast<const RuruVodoSlotMachine*>(machine());
    const int row = reelSymbol->reelPosY;
    if (!mint || reelSymbol->Mode != ReelSymbolMode::INSTRIP) return;
    if (row < 0 || row >= mint->numberOfRows) return;
    stickerGo->SetActive(mint->reelStickers.Has(reelSymbol->reelPosX, row));
  }
  void HideSticker() { stickerGo->SetActive(false); }
};
REGISTER_COMPONENT(RuruVodoSymbolDecoration, Component)

// The bucket, its counter and the way to the paths. The counter is the machine's at the start of
// every spin, and rises with each coin that arrives.
class RuruVodoStickerCollectorHandler : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<RuruVodoStickerCollectorHandler>& t) {
    using H = RuruVodoStickerCollectorHandler;
    t.Field("flyingSticker", &H::flyingSticker).Field("flyingStickerPool", &H::flyingStickerPool);
    t.Field("flyingStickersEndPosiitonRange", &H::flyingStickersEndPosiitonRange);
    t.Field("collectBucketTweens", &H::collectBucketTweens).Field("gauge", &H::gauge);
    t.Field("collectRewardLabel", &H::collectRewardLabel).Field("ready", &H::ready);
    t.Field("redeemBtn", &H::redeemBtn).Field("redeemBtnTxt", &H::redeemBtnTxt);
    t.Field("pathWindow", &H::pathWindow);
    t.Field("stickerAppearSound", &H::stickerAppearSound);
    t.Field("stickerInBankSound", &H::stickerInBankSound);
    t.Call("OnRedeemBtnClicked", &H::OnRedeemBtnClicked).Call(kLocalize, &H::OnLocalize);
  }
  std::string flyingSticker;                   // a template
  Ref<Object> flyingStickerPool;               // at the mouth of the bucket
  Vec2 flyingStickersEndPosiitonRange{10, 7};  // how far from there they may land
  std::vector<Ref<Tweener>> collectBucketTweens;
  Ref<Sprite> gauge;  // full when the dear path can be bought
  Ref<Object> ready;  // shows when the cheap one can
  Ref<Label> collectRewardLabel, redeemBtnTxt;
  Ref<Button> redeemBtn;
  Ref<Object> pathWindow;
  std::string stickerAppearSound, stickerInBankSound;

  void Init() override {
    NotificationCenter::AddObserver(this, kLocalize);
    OnLocalize();
    Start(SetUp());
  }

  void OnSlotsEngine_SpinStarted(const Notification&) override { CatchUp(); }
  void OnEngineReelStopping(const Notification& notice) override {
    Start(StartFlyingStickers(notice.Get(kEngineReelStopping) - 1));
  }
  void OnSpinEnded(const Notification&) override {
    if (!SlotsEngine::Instance()->debug.debugForceFreespin) return;
    SetCollectRewardLabel(currentCollectedCurrency + RuruVodoSlotMachine::kStaffCredit);
  }
  void StartFreeSpin(const Notification&) override {
    redeemBtn->SetUsable(false);
    CatchUp();
  }
  void OnCloseFreeSpinResults(const Notification&) override {
    redeemBtn->SetUsable(true);
    CatchUp();
  }

 private:
  struct RuruVodoFlyingSticker {
    Ref<Object> coin;
    Vec2 landsAt;
  };

  static RuruVodoSlotMachine& machine() {
    return dynamic_cast<RuruVodoSlotMachine&>(PlayedMachine());
  }

  Routine SetUp() {
    co_await Until(
        [] { return ReelsManager::Instance()->currentmachineReelsHandler() != nullptr; });
    CreateFlyingStickers();
    redeemBtn->SetUsable(!Game::tournamentMode);
    SetCollectRewardLabel(machine().collectedCurrency());
  }

  void OnLocalize() {
    redeemBtnTxt->SetText(Format(Localization::Get("redeem_currency_upper"),
                                 {Localization::Get("mint_coins_upper")}));
  }

  void CreateFlyingStickers() {
    const auto [x, y] = flyingStickersEndPosiitonRange;
    for (int cell = 0; cell < machine().numberOfReels * machine().numberOfRows; ++cell) {
      Object* coin = Template::Make(flyingSticker, flyingStickerPool);
      WriteStickerValue(coin);
      coin->SetActive(false);
      flyingStickers.push_back(
          {coin, {Random::Looks().Range(-x, x), Random::Looks().Range(-y, y)}});
    }
  }

  // Coins that are still on their way count at once.
  void CatchUp() {
    StopAll();
    for (const RuruVodoFlyingSticker& sticker : flyingStickers) {
      Tween::Kill(sticker.coin.Get());
      sticker.coin->SetActive(false);
    }
    SetCollectRewardLabel(machine().collectedCurrency());
  }

  Routine StartFlyingStickers(int reel) {
    co_await Seconds(0.5f);
    bool isFirst = true;
    for (int row = 0; row < machine().numberOfRows; ++row) {
      if (!machine().reelStickers.Has(reel, row)) continue;
      if (std::exchange(isFirst, false)) SlotsSoundManager::PlaySFX(stickerAppearSound);
      auto* stuck = static_cast<RuruVodoSymbolDecoration*>(
          ReelsManager::Instance()->GetSymbolObject(reel, row)->symbolDecoration());
      stuck->HideSticker();
      Fly(flyingStickers[reel * machine().numberOfRows + row], stuck->stickerGo->WorldPosition());
      co_await Seconds(Random::Looks().Range(0, 0.1f));
    }
  }

  void Fly(const RuruVodoFlyingSticker& sticker, Vec3 from) {
    constexpr float kSeconds = 0.65f, kToss = 170;
    Object* coin = sticker.coin;
    coin->SetActive(true);
    coin->SetWorldPosition(from);
    const Vec3 start = coin->Position(), end(sticker.landsAt, 0);
    const Vec3 way[] = {{Lerp(start.x, end.x, 0.7f), std::max(start.y * 0.6f, 0.0f) + kToss, 0},
                        end};
    Tween::Path(coin, way, kSeconds).Ease(Ease::QuadIn).OnComplete(this, [this] {
      PlayCollectAnimation();
    });
  }

  void PlayCollectAnimation() {
    SlotsSoundManager::PlaySFX(stickerInBankSound);
    SetCollectRewardLabel(currentCollectedCurrency + RuruVodoSlotMachine::STICKER_VALUE);
    for (Tweener* bounce : collectBucketTweens) bounce->Restart(true);
  }

  void SetCollectRewardLabel(int value) {
    using enum RuruVodoSlotMachine::Path;
    currentCollectedCurrency = value;
    collectRewardLabel->SetText(MetricSystem::Abbreviate(value, 3, true, false, 10000));
    const int full = machine().NextOffer(High).cost;
    gauge->amount = static_cast<float>(std::min(value, full)) / static_cast<float>(full);
    ready->SetActive(redeemBtn->IsUsable() && value >= machine().NextOffer(Low).cost);
  }

  void OnRedeemBtnClicked() {
    if (!redeemBtn->IsUsable() || flyingStickers.empty()) return;
    if (SlotsEngine::Instance()->HasState(SlotsEngineState::AUTOSPIN)) {
      NotificationCenter::PostNotification(this, kSlotsEngineCancelAutospin);
    }
    ReelsManager::Instance()->StopButtonPressed();
    WindowStack::Open(pathWindow, WindowStack::Through::Nothing);
  }

  std::vector<RuruVodoFlyingSticker> flyingStickers;  // one for each cell, reel by reel
  int currentCollectedCurrency = 0;
};
REGISTER_COMPONENT(RuruVodoStickerCollectorHandler, BaseMachineReelsBorderAnimationEffects)
