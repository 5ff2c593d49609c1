#include "game/ui/coins/CoinStackManager.h"

#include <algorithm>

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameCurrencyTheme.h"
#include "game/engine/controller/AtRest.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/behaviours/StatusBars.h"
#include "game/ui/frames/Afterimage.h"
#include "game/ui/hud/HudSlots.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

FILL_SLOTS {
  AtRestSlots::IsWinNew.Add(CoinStackManager::IfThere<&CoinStackManager::AreCoinsOnTheirWay>());
}

// --- a coin

REGISTER_COMPONENT(FallingCoin, Component)

// The higher it lies, the later it lands and leaves.
float FallingCoin::Lag(int index) const {
  const CoinStackProperties& drop = *coinProperties_;
  const float height =
      static_cast<float>(drop.numberOfCoins - index) / std::max(drop.numberOfCoins, 1);
  return std::max(0.f, Random::Looks().Range(0, 0.06f) + height / drop.cashOutSpeed);
}

void FallingCoin::SetupEnter(CoinDrop properties, int index) {
  coinProperties_ = std::move(properties);
  const CoinStackProperties& drop = *coinProperties_;
  const int height = drop.numberOfCoins - index;
  Get<Sprite>()->depth = drop.baseDepth + height;
  const Vec3 rest{drop.fallStartOffset.x + Random::Looks().Next(-drop.randomX, drop.randomX + 1),
                  drop.coinSpacing * height, drop.fallStartOffset.z};
  Tween::Kill(Owner());
  Owner()->SetPosition(rest + Vec3{0, 2 * drop.fallStartOffset.y, 0});
  fall_ = Tween::Move(Owner(), rest, Lag(index) + drop.totalFallDuration)
              .Ease(drop.easeType)
              .OnComplete(this, [index] {
                if (index == 0 && CoinStackManager::Instance())
                  CoinStackManager::Instance()->PlayLastCoinSound();
              });
}

void FallingCoin::SetupExit(Ease method, int index, Object* targetOverride) {
  CoinStackProperties& drop = *coinProperties_;
  if (targetOverride) drop.cashOutTarget = targetOverride;
  const Object* target = drop.cashOutTarget ? drop.cashOutTarget.Get() : Owner();
  const Vec2 to = Owner()->Parent()->ToLocal(target->WorldPosition()).XY();
  Tween::Move(Owner(), to, drop.flyTime + Random::Looks().Range(-0.1f, 0.1f))
      .Ease(method)
      .Delay(Lag(index))
      .OnStart(this, [this] { fall_.Kill(); })  // a hurried one never hangs in the air
      .OnComplete(this, [this, index] {
        if (index == 0 && CoinStackManager::Instance())
          CoinStackManager::Instance()->UpdatePlayerStats();
        SetActive(false);
      });
}

void FallingCoin::OnDisabled() { Tween::Kill(Owner()); }

// --- a pile

REGISTER_COMPONENT(CoinStack, Component)
void CoinStack::Describe(ClassTable<CoinStack>& t) {
  t.Call(kHideBottomStatusBar, &CoinStack::OnHideBottomStatusBar);
}

void CoinStack::OnCreated() { NotificationCenter::AddObserver(this, kHideBottomStatusBar); }

void CoinStack::CreatePool(int size) {
  if (size > std::ssize(coins_)) coins_.resize(size);
  for (Ref<FallingCoin>& coin : coins_) {
    if (coin) continue;
    Object* made = Template::Make(CoinStackManager::CoinTemplate(), Owner());
    if (made) coin = made->GetOrAdd<FallingCoin>();
  }
}

CoinStack* CoinStack::FallStack(CoinDrop drop) {
  const double earned = (drop->reward / drop->lowCreditAmount).ToDouble() * drop->highLimit;
  const double most = drop->highLimit - Random::Looks().Next(1, 10);
  drop->numberOfCoins =
      earned < drop->lowLimit ? drop->lowLimit : static_cast<int>(std::min(earned, most));
  CreatePool(drop->highLimit);
  for (int i = 0; i < std::ssize(coins_); ++i) {
    coins_[i]->SetActive(i < drop->numberOfCoins);
    if (i < drop->numberOfCoins) coins_[i]->SetupEnter(drop, i);
  }
  canCashOut_ = true;
  return this;
}

bool CoinStack::CashOutStack(Object* cashOutTargetOverride) {
  if (!std::exchange(canCashOut_, false)) return false;
  bool leaves = false;
  for (int i = 0; i < std::ssize(coins_); ++i) {
    if (!coins_[i] || !coins_[i]->IsActive()) continue;
    coins_[i]->SetupExit(Ease::QuadIn, i, cashOutTargetOverride);
    leaves = true;
  }
  return leaves;
}

bool CoinStack::HasCoins() const {
  auto isSeen = [](const Ref<FallingCoin>& coin) { return coin && coin->IsActive(); };
  return std::ranges::any_of(coins_, isSeen);
}

void CoinStack::OnHideBottomStatusBar() {
  if (HasCoins()) LeaveAfterimage(Owner(), 1, 0.25f);
  SetActiveAll(false);
}

void CoinStack::SetActiveAll(bool active) {
  for (FallingCoin* coin : coins_) {
    if (coin) coin->SetActive(active);
  }
}

// --- all of them

REGISTER_COMPONENT(CoinStackManager, Component)
void CoinStackManager::Describe(ClassTable<CoinStackManager>& t) {
  using M = CoinStackManager;
  t.Field("coinStackSound", &M::coinStackSound, "sound")
      .Field("coinEndSound", &M::coinEndSound, "sound");
  t.Field("coinArriveSound", &M::coinArriveSound, "sound");
  t.Field("minAmt", &M::minAmt).Field("maxAmt", &M::maxAmt);
  t.Field("fallTime", &M::fallTime).Field("cashOutSpeed", &M::cashOutSpeed);
}

std::string CoinStackManager::CoinTemplate() {
  return GameCurrencyTheme::Current().GetCurrencyStackTemplate();
}

CoinDrop CoinStackManager::MakeDrop(const Decimal& reward, Object* cashOutTarget) const {
  return std::make_shared<CoinStackProperties>(CoinStackProperties{.highLimit = maxAmt,
                                                                   .lowLimit = minAmt,
                                                                   .totalFallDuration = fallTime,
                                                                   .cashOutSpeed = cashOutSpeed,
                                                                   .cashOutTarget = cashOutTarget,
                                                                   .reward = reward});
}

void CoinStackManager::FallStacks(const Decimal& reward, const Places& spawnPositions,
                                  Object* cashOutTarget) {
  FallStacks(spawnPositions, MakeDrop(reward, cashOutTarget));
}

void CoinStackManager::FallStacks(const Places& spawnPositions, CoinDrop drop) {
  for (Object* place : spawnPositions) FallStack(place, drop);
}

CoinStack* CoinStackManager::FallStack(const Decimal& reward, Object* spawnPoint,
                                       Object* cashOutTarget) {
  return FallStack(spawnPoint, MakeDrop(reward, cashOutTarget));
}

CoinStack* CoinStackManager::FallStack(Object* spawnPoint, CoinDrop drop) {
  if (!spawnPoint) return nullptr;
  PlayStackSound(true);
  return BuildStack(spawnPoint)->FallStack(std::move(drop));
}

Routine CoinStackManager::FallStacksSequential(Decimal reward,
                                               std::vector<Ref<Object>> spawnPositions,
                                               Ref<Object> cashOutTarget, float inBetweenDelay) {
  for (const Ref<Object>& place : spawnPositions) {
    FallStack(reward, place, cashOutTarget);
    co_await Seconds(inBetweenDelay);
  }
}

CoinStack* CoinStackManager::GetStack(const Object* spawnPoint) const {
  for (CoinStack* stack : coinStacks_) {
    if (stack && stack->Owner()->Parent() == spawnPoint) return stack;
  }
  return nullptr;
}

CoinStack* CoinStackManager::BuildStack(Object* spawnPoint) {
  if (CoinStack* stack = GetStack(spawnPoint)) return stack;
  return coinStacks_.emplace_back(
      Object::Make("generated Coin Stack", spawnPoint)->Add<CoinStack>());
}

bool CoinStackManager::CashOutStack(CoinStack* stack, Object* cashOutTargetOverride) {
  canPostUpdate_ = true;
  return stack && stack->CashOutStack(cashOutTargetOverride);
}

bool CoinStackManager::CashOutStack(Object* spawnPoint, Object* cashOutTargetOverride) {
  return CashOutStack(GetStack(spawnPoint), cashOutTargetOverride);
}

bool CoinStackManager::CashOutStacks(const Places& spawnPoints, Object* cashOutTargetOverride) {
  std::vector<CoinStack*> stacks;
  for (Object* place : spawnPoints) stacks.push_back(GetStack(place));
  return CashOutStacks(stacks, cashOutTargetOverride);
}

bool CoinStackManager::CashOutStacks(const std::vector<CoinStack*>& stacks,
                                     Object* cashOutTargetOverride) {
  bool leaves = false;
  for (CoinStack* stack : stacks) leaves |= CashOutStack(stack, cashOutTargetOverride);
  return leaves;
}

bool CoinStackManager::CashOutAllStacks(Object* cashOutTargetOverride) {
  return CashOutStacks(std::vector<CoinStack*>(coinStacks_.begin(), coinStacks_.end()),
                       cashOutTargetOverride);
}

void CoinStackManager::UpdatePlayerStats() {
  if (!std::exchange(canPostUpdate_, false)) return;
  if (!coinArriveSound.empty()) Sound::Play(coinArriveSound);
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

bool CoinStackManager::AreCoinsOnTheirWay() const {
  return canPostUpdate_ && std::ranges::any_of(coinStacks_, [](const Ref<CoinStack>& stack) {
           return stack && stack->IsLeaving();
         });
}

void CoinStackManager::PlayStackSound(bool isPlaying) {
  falling_.FadeOut(0.1f);
  if (isPlaying && !coinStackSound.empty()) falling_ = Sound::Play(coinStackSound);
}

void CoinStackManager::PlayLastCoinSound() {
  PlayStackSound(false);
  if (!coinEndSound.empty()) Sound::Play(coinEndSound, {.pitch = {0.94f, 1.06f}, .group = "coins"});
}
