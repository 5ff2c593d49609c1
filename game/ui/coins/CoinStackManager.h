#pragma once
// The piles of coins that fall beside the reels after a win, and then fly to the balance. That
// moves when the first pile's last coin arrives.
//
//   manager->FallStacks(win, places, purse);  ...  manager->CashOutStacks(places);
#include <memory>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/motion/Ease.h"
#include "runtime/motion/Tween.h"
#include "runtime/sound/Sound.h"

// One drop; its piles and coins share it.
struct CoinStackProperties {
  int highLimit = 48, lowLimit = 24;
  int numberOfCoins = 15;  // of the pile that fell last
  int baseDepth = 16;
  int randomX = 3;
  float coinSpacing = 8;
  float totalFallDuration = 1, flyTime = 0.8f;
  float cashOutSpeed = 5;  // a pile lands, and leaves, within its inverse
  Vec3 fallStartOffset{0, 400, 0};
  Ease easeType = Ease::Linear;
  Ref<Object> cashOutTarget;
  Decimal lowCreditAmount = 100000000;  // the reward that fills a pile
  Decimal reward;
};
using CoinDrop = std::shared_ptr<CoinStackProperties>;

class FallingCoin : public Component {
 public:
  void SetupEnter(CoinDrop drop, int index);  // 0 is the top one
  void SetupExit(Ease method, int index, Object* targetOverride);
  void OnDisabled() override;

 private:
  float Lag(int index) const;
  CoinDrop coinProperties_;
  Tween fall_;
};

class CoinStack : public Component {
 public:
  static void Describe(ClassTable<CoinStack>& t);

  CoinStack* FallStack(CoinDrop drop);
  bool CashOutStack(Object* cashOutTargetOverride = nullptr);  // true when coins leave
  bool IsLeaving() const { return !canCashOut_ && HasCoins(); }
  void SetActiveAll(bool active);
  void CreatePool(int size);  // or mends it

  void OnCreated() override;

 private:
  void OnHideBottomStatusBar();
  bool HasCoins() const;
  std::vector<Ref<FallingCoin>> coins_;
  bool canCashOut_ = false;
};

class CoinStackManager : public SceneSingleton<CoinStackManager> {
 public:
  static void Describe(ClassTable<CoinStackManager>& t);
  using Places = std::vector<Object*>;
  static std::string CoinTemplate();  // of the game's currency

  std::string coinStackSound, coinEndSound, coinArriveSound;
  int minAmt = 25, maxAmt = 48;
  float fallTime = 1, cashOutSpeed = 5;

  void FallStacks(const Decimal& reward, const Places& spawnPositions, Object* cashOutTarget);
  void FallStacks(const Places& spawnPositions, CoinDrop drop);
  CoinStack* FallStack(const Decimal& reward, Object* spawnPoint, Object* cashOutTarget);
  CoinStack* FallStack(Object* spawnPoint, CoinDrop drop);
  Routine FallStacksSequential(Decimal reward, std::vector<Ref<Object>> spawnPositions,
                               Ref<Object> cashOutTarget, float inBetweenDelay);

  // True when coins leave, so that the balance will hear of them.
  bool CashOutStacks(const Places& spawnPoints, Object* cashOutTargetOverride = nullptr);
  bool CashOutStacks(const std::vector<CoinStack*>& stacks,
                     Object* cashOutTargetOverride = nullptr);
  bool CashOutStack(Object* spawnPoint, Object* cashOutTargetOverride = nullptr);
  bool CashOutStack(CoinStack* stack, Object* cashOutTargetOverride = nullptr);
  bool CashOutAllStacks(Object* cashOutTargetOverride = nullptr);

  CoinStack* BuildStack(Object* spawnPoint);  // or finds it
  CoinStack* GetStack(const Object* spawnPoint) const;
  bool StackExists(const Object* spawnPoint) const { return GetStack(spawnPoint); }

  void PlayStackSound(bool isPlaying);
  void PlayLastCoinSound();
  void UpdatePlayerStats();         // once for each cash-out
  bool AreCoinsOnTheirWay() const;  // the balance doesn't know of them yet

  void OnDisabled() override { PlayStackSound(false); }

 private:
  CoinDrop MakeDrop(const Decimal& reward, Object* cashOutTarget) const;

  std::vector<Ref<CoinStack>> coinStacks_;
  bool canPostUpdate_ = false;
  SoundHandle falling_;
};
