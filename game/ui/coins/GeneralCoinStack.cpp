/*
 * Builds a row of coin piles from an amount, lets the coins fall, and later flies them to a
 * target. BuildStacks sets the heights and calls Init on each pile, which hands pooled coins to
 * SetupEnter; CashOutStacks calls CashOut, which hands the coins still on to SetupExit. Arrivals
 * come back through PlayEffect to the row, which posts a notice for the first only. A pile needs
 * an Init before each CashOut, and BuildStacks drops the row's delayed calls, so calls for the new
 * piles go in after it.
 */
#include "game/ui/coins/GeneralCoinStack.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/coins/CoinStackManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

// --- a coin

REGISTER_COMPONENT(FlyingCoin, Component)

void FlyingCoin::CleanTweens() { Tween::Kill(Owner()); }

void FlyingCoin::SetupEnter(Ease method, float fallIntervalTime, int index) {
  const GeneralCoinStack& stack = *mGeneralCoinStack;
  Random& random = Random::Looks();
  Get<Sprite>()->depth = stack.baseDepth + index;
  // The pile narrows towards the top. With randomX 3 and 15 coins, scatter is 3 for the lowest
  // coin, which rests between -3 and 4, and 0.2 for the highest.
  const float scatter = (1 - static_cast<float>(index) / stack.numberOfCoins) * stack.randomX;
  const Vec2 rest{random.Range(-scatter, scatter + 1) + stack.fallStartOffset.x,
                  stack.coinSpacing * index};
  CleanTweens();
  Owner()->SetPosition(rest + Vec2{0, stack.fallStartOffset.y});
  Get<Sprite>()->SetAlpha(0);  // it doesn't hang in the air while it waits
  Tween::Move(Owner(), rest, stack.fallTime)
      .Ease(method)
      .Delay((index + 1) * fallIntervalTime + random.Range(0.01f, 0.05f))
      .OnStart(this, [this] { Tween::Alpha(Get<Sprite>(), 1, 0.1f); });
}

void FlyingCoin::SetupExit(Ease method, int index) {
  const GeneralCoinStack& stack = *mGeneralCoinStack;
  Random& random = Random::Looks();
  // Without a target the coin stays where it is for the length of the flight, and then goes off as
  // usual.
  const Object* target = stack.cashOutTarget ? stack.cashOutTarget.Get() : Owner();
  // The top coin leaves first. With 15 coins and CashOutSpeed 5 the lowest waits 0.2 s and the
  // highest about 0.013 s, before cashOutDelay and the jitter are added.
  const float below = static_cast<float>(stack.numberOfCoins - index) / stack.numberOfCoins;
  CleanTweens();
  // A coin whose fall hadn't begun is still at alpha 0, and CleanTweens has just dropped the tween
  // that would have faded it in.
  Get<Sprite>()->SetAlpha(1);
  Tween::Move(Owner(), Owner()->Parent()->ToLocal(target->WorldPosition()).XY(),
              stack.flyTime + random.Range(-0.1f, 0.1f))
      .Ease(method)
      .Delay(random.Range(0, 0.06f) + stack.cashOutDelay + below / stack.CashOutSpeed)
      .OnComplete(this, [this] {
        mGeneralCoinStack->PlayEffect();
        SetActive(false);
      });
}

// --- a pile

REGISTER_COMPONENT(GeneralCoinStack, Component)
void GeneralCoinStack::Describe(ClassTable<GeneralCoinStack>& t) {
  using S = GeneralCoinStack;
  t.Field("numberOfCoins", &S::numberOfCoins).Field("baseDepth", &S::baseDepth);
  t.Field("coinSpacing", &S::coinSpacing).Field("randomX", &S::randomX);
  t.Field("cashOutDelay", &S::cashOutDelay).Field("CashOutSpeed", &S::CashOutSpeed);
  t.Field("flyTime", &S::flyTime).Field("fallTime", &S::fallTime);
  t.Field("fallInterval", &S::fallInterval).Field("fallStartOffset", &S::fallStartOffset);
  t.Field("coinTemplate", &S::coinTemplate, "template").Field("cashOutTarget", &S::cashOutTarget);
  t.Field("coinCollectedParticle", &S::coinCollectedParticle);
  t.Call("Init", &S::Init).Call("CashOut", &S::CashOut).Call("Clear", &S::Clear);
  t.Call("OnCollectBonusReady", &S::OnCollectBonusReady);
}

GeneralCoinStackManager* GeneralCoinStack::GCSM() const {
  return Owner()->GetAbove<GeneralCoinStackManager>();
}

// Coins that the template has put below it are the pool.
void GeneralCoinStack::CreatePool() {
  if (coins_.empty()) {
    for (Object* child : Owner()->Children()) coins_.push_back(child->GetOrAdd<FlyingCoin>());
  }
  // In a row the pool is made for the highest pile BuildStacks can ask for, maxAmt; alone, it is
  // as big as numberOfCoins is now. The new places are empty until the loop fills them.
  if (coins_.empty()) coins_.resize(GCSM() ? GCSM()->maxAmt : numberOfCoins);
  for (Ref<FlyingCoin>& coin : coins_) {
    if (!coin) {
      Object* made = Template::Make(
          coinTemplate.empty() ? CoinStackManager::CoinTemplate() : coinTemplate, Owner());
      // One failure empties the whole pool, so no null coin is left for Init, which doesn't check.
      // The next Init tries again.
      if (!made) return coins_.clear();
      made->SetActive(false);
      coin = made->GetOrAdd<FlyingCoin>();
    }
    coin->mGeneralCoinStack = this;
  }
}

// CreatePool makes new coins just for the empty places and keeps the rest, so this can run before
// each fall.
void GeneralCoinStack::CheckIntegrity() {
  if (std::ranges::count(coins_, nullptr, &Ref<FlyingCoin>::Get) > 0) {
    Log::Error(
        "GeneralCoinStack has flying coins missing in the coin array. Repairing Coin Pool -- QV");
  }
  CreatePool();
}

// Tried at each enable and at the start until a target is found. The copy hangs under the target's
// parent and not under this pile, so OnDestroyed has to remove it.
void GeneralCoinStack::CheckCashOutTarget() {
  if (myCashOutTarget_) return;
  if (!cashOutTarget) cashOutTarget = Scenes::FindTag("CoinDestinationParticle");
  if (!cashOutTarget) return;
  myCashOutTarget_ = Object::Make(cashOutTarget->Name() + " clone", cashOutTarget->Parent());
  myCashOutTarget_->SetPosition(cashOutTarget->Position());
  myCashOutTarget_->SetActive(false);
  ResetToDefaultPosition();
}

void GeneralCoinStack::OnDestroyed() {
  if (myCashOutTarget_) myCashOutTarget_->Destroy();
}

// Can be called again in mid-flight, as SetupEnter kills the running move. The pool's size limits
// the height, whatever numberOfCoins says.
void GeneralCoinStack::Init() {
  CheckIntegrity();
  for (int i = 0; i < std::ssize(coins_); ++i) {
    coins_[i]->SetActive(i < numberOfCoins);
    // fallInterval is shared out over the pile: 15 coins at 0.05 start about 0.0033 s apart, and a
    // higher pile takes no longer.
    if (i < numberOfCoins) coins_[i]->SetupEnter(Ease::Linear, fallInterval / numberOfCoins, i);
  }
  ready_ = true;
}

void GeneralCoinStack::CashOut() {
  // One cash-out gets through for each Init, so a repeated call can't restart coins that are
  // already flying.
  if (!std::exchange(ready_, false)) return;
  for (int i = 0; i < std::ssize(coins_); ++i) {
    if (coins_[i] && coins_[i]->Owner()->IsOn()) coins_[i]->SetupExit(Ease::QuadIn, i);
  }
  if (GCSM() && GCSM()->sparkles) GCSM()->sparkles->Stop();
}

void GeneralCoinStack::Clear() {
  for (FlyingCoin* coin : coins_) {
    if (coin) coin->SetActive(false);
  }
}

void GeneralCoinStack::OnCollectBonusReady() {
  if (GCSM() && GCSM()->sparkles) GCSM()->sparkles->Play();
  Init();
}

void GeneralCoinStack::PlayEffect() {
  if (!coinCollectedParticle) coinCollectedParticle = GeneralCoinSlots::scoreParticle();
  if (coinCollectedParticle) coinCollectedParticle->Play();
  if (GCSM()) GCSM()->FirstCoinInAStackReachedDestination();
}

// --- the row

REGISTER_COMPONENT(GeneralCoinStackManager, Component)
void GeneralCoinStackManager::Describe(ClassTable<GeneralCoinStackManager>& t) {
  using M = GeneralCoinStackManager;
  t.Field("coinStacks", &M::coinStacks).Field("minAmt", &M::minAmt).Field("maxAmt", &M::maxAmt);
  t.Field("groundHitSound", &M::groundHitSound, "sound")
      .Field("coinEndSound", &M::coinEndSound, "sound");
  t.Field("stackVariance", &M::stackVariance).Field("defaultCoins", &M::defaultCoins);
  t.Field("sparkles", &M::sparkles).Field("particleStrength", &M::particleStrength);
  t.Field("coinGlow", &M::coinGlow).Field("buttonGlow", &M::buttonGlow);
  t.Field("parentPanel", &M::parentPanel);
  t.Field("disableParentPanelWhenFinished", &M::disableParentPanelWhenFinished);
  t.Call("BuildStacksPreset", &M::BuildStacksPreset)
      .Call("PlayStackAnimation", &M::PlayStackAnimation);
  t.Call("PlayDefaultStackAnimation", &M::PlayDefaultStackAnimation);
  t.Call("CashOutStacks", static_cast<void (M::*)()>(&M::CashOutStacks));
  t.Call("CashOutAfter", static_cast<void (M::*)(float)>(&M::CashOutStacks));
  t.Call("CancelAutoCashOut", &M::CancelAutoCashOut).Call("ClearStacks", &M::ClearStacks);
  t.Call("ResetToDefaultPosition", &M::ResetToDefaultPosition);
  t.Call("PlayGroundHitSound", &M::PlayGroundHitSound).Call("StopSound", &M::StopSound);
  t.Call("DisableParentPanel", &M::DisableParentPanel);
}

static constexpr float kNoGlow = 0.001f;

void GeneralCoinStackManager::OnStart() {
  if (defaultCoins > 0) PlayDefaultStackAnimation();
}

void GeneralCoinStackManager::PlayDefaultStackAnimation() {
  // From here on BuildStacks leaves the heights and the sparkle rate as they are, so the amount
  // passed below changes no pile.
  keepDefaultCoins_ = true;
  BuildStacks(static_cast<int>(defaultCoins), 1.7f);
}

void GeneralCoinStackManager::PlayStackAnimation(const Decimal& amt) {
  // This cancels the row's delayed calls, so the cash-out has to be queued after it.
  BuildStacks(amt, 1);
  if (!GeneralCoinSlots::IsSpinHurried()) return CashOutStacks(1.4f);
  // Drops the landing sounds that BuildStacks has just queued, as the coins leave at once.
  CancelCalls();
  CashOutStacks();
}

void GeneralCoinStackManager::BuildStacksPreset(int num) {
  constexpr std::pair<int, float> kPresets[] = {{400, 0.5f},  {700, 1},     {1000, 1.5f},
                                                {1500, 1.7f}, {2200, 1.9f}, {3500, 2.4f}};
  if (num >= 1 && num <= std::ssize(kPresets))
    BuildStacks(kPresets[num - 1].first, kPresets[num - 1].second);
}

void GeneralCoinStackManager::BuildStacks(const Decimal& creditsAmount, float glowStrength) {
  if (sparkles) {
    sparkles->Clear();
    sparkles->Play();
  }
  CancelCalls();
  // With minAmt 25, wins below 625 count as 625, since 625 * 0.04 is 25. For 1600 credits base is
  // about 2.56, and three piles with stackVariance 5 get 12, 8 and 4 coins.
  const float base = std::max<float>(creditsAmount.ToDouble() * 0.04f, minAmt) * 0.04f;
  const int count = static_cast<int>(coinStacks.size());
  float firstLands = 320, lastLands = 0;
  for (int i = 0; i < count; ++i) {
    GeneralCoinStack& stack = *coinStacks[i];
    if (!keepDefaultCoins_) {
      const float part = static_cast<float>(count - i) / count;
      // The upper bound keeps the cast within the range of an int for huge amounts.
      const int height = static_cast<int>(std::clamp(base * part * stackVariance, 0.f, 2e9f));
      // Capped piles get a random height a little under maxAmt, so they needn't come out level.
      stack.numberOfCoins = height > maxAmt ? maxAmt - Random::Looks().Next(1, 6) : height;
    }
    firstLands = std::min(firstLands, stack.fallTime);
    lastLands = std::max(lastLands, stack.fallTime + stack.fallInterval);
    stack.Init();
  }
  SetCoinGlow(glowStrength);
  if (buttonGlow) buttonGlow->Send("GlowOn");
  landing_.FadeOut(0.1f);
  if (groundHitSound.empty()) return;
  CallLater("PlayGroundHitSound", firstLands);
  CallLater("StopSound", lastLands);
}

void GeneralCoinStackManager::SetCoinGlow(float strength) {
  if (sparkles && !keepDefaultCoins_) sparkles->rate = particleStrength * strength;
  if (!coinGlow || coinStacks.size() < 3) return;
  const GeneralCoinStack &first = *coinStacks[0], &third = *coinStacks[2];
  // The third pile gives the start height and the time, the first pile the end. With both offsets
  // at 400 and strength 1.7, the glow goes from 432 down to 57.5.
  const float from = third.fallStartOffset.y + 32;
  Tween::Kill(coinGlow);
  coinGlow->SetScale(Vec3{kNoGlow, kNoGlow, 1});
  coinGlow->SetPosition(Vec2{coinGlow->Position().x, from});
  Tween::Scale(coinGlow, Vec3{strength, strength, 1}, 0.8f).Delay(0.45f);
  Tween::Move(coinGlow, Vec2{0, strength * 15 + from - first.fallStartOffset.y},
              third.fallTime + 0.3f)
      .Ease(Ease::QuadIn);
}

void GeneralCoinStackManager::CashOutStacks() {
  if (sparkles) sparkles->Stop();
  float flight = 0;
  for (GeneralCoinStack* stack : coinStacks) {
    stack->CashOut();
    if (stack->flyTime > flight) flight = stack->flyTime + 0.25f;
  }
  // With all piles at flyTime 0.8 this is 0.8 + 0.25 + 1 = 2.05 s. A BuildStacks before then
  // cancels it, so the panel stays for the new piles.
  if (disableParentPanelWhenFinished) CallLater("DisableParentPanel", flight + 1);
  if (coinGlow) SetCoinGlow(kNoGlow);
  // Lets the first arrival of this cash-out post its notice; the coins come in later, as their
  // tweens complete.
  firstStackReachedDestination_ = false;
}

void GeneralCoinStackManager::FirstCoinInAStackReachedDestination() {
  if (std::exchange(firstStackReachedDestination_, true)) return;
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

void GeneralCoinStackManager::DisableParentPanel() {
  if (Object* panel = parentPanel ? parentPanel->Owner() : Owner()->Parent())
    panel->SetActive(false);
}

Routine GeneralCoinStackManager::CancelNextFrame() {
  // The wait also catches a cash-out queued later in the same frame, after CancelAutoCashOut was
  // called.
  co_await NextFrame();
  CancelCalls();
}

void GeneralCoinStackManager::ClearStacks() {
  for (GeneralCoinStack* stack : coinStacks) stack->Clear();
  if (coinGlow) SetCoinGlow(kNoGlow);
  if (!sparkles) return;
  sparkles->Stop();
  sparkles->Clear();
}

void GeneralCoinStackManager::ChangeCashOutTarget(Object* target, bool delayOneFrame) {
  if (delayOneFrame) {
    Start(ChangeTargetNextFrame(target));
  } else {
    for (GeneralCoinStack* stack : coinStacks) stack->ChangeCashOutTarget(target);
  }
}

Routine GeneralCoinStackManager::ChangeTargetNextFrame(Ref<Object> target) {
  co_await NextFrame();
  ChangeCashOutTarget(target);
}

void GeneralCoinStackManager::ResetToDefaultPosition() {
  for (GeneralCoinStack* stack : coinStacks) stack->ResetToDefaultPosition();
}

void GeneralCoinStackManager::PlayGroundHitSound() {
  // The delayed call may come when the row is already disabled, after OnDisabled has done its
  // fade.
  if (IsEnabled()) landing_ = Sound::Play(groundHitSound);
}

void GeneralCoinStackManager::StopSound() {
  landing_.FadeOut(0.1f);
  if (IsEnabled() && !coinEndSound.empty()) Sound::Play(coinEndSound);
}
