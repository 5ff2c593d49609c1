#pragma once
// Coins fly from where the player collects them into a purse that slides in from above, whose
// number ticks up to the new balance. Grant the coins in the same step:
//
//   player.AddCredits(reward, "DailyGoals");
//   CoinsEffectsManager::Instance()->PlayEffect(collectButton, purseAnchor, true, 2.5f,
//                                               this, [this] { Close(); });
//
// One for the life of the game, from its template.
#include <functional>
#include <optional>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/TemplateSingleton.h"

class CurrencyStatView;
class ParticleAttraction;
class TweenPosition;

class CoinsEffectsManager : public TemplateSingleton<CoinsEffectsManager> {
 public:
  static void Describe(ClassTable<CoinsEffectsManager>& t);

  Ref<ParticleAttraction> effect;  // the burst
  Ref<CurrencyStatView> StatView;
  Ref<TweenPosition> bankPosGo;  // slides the purse in
  Ref<Object> defaultEndPos;     // where it hangs unless told otherwise

  // With a destination the purse hangs above it, or over the scene's own balance where no window
  // lies on that. If the window closes at once, the coins fly into the balance itself. Without a
  // destination they fly to where the purse is. The end is told two seconds later, if `owner` is
  // still there.
  void PlayEffect(Object* startPosTrans, Object* destposTrans, bool hideBankWhenFinish,
                  float attractionSpeed, const Living* owner = nullptr,
                  std::function<void()> onEffectFinish = {});
  void PlayCountUp(bool hideBankWhenFinish, const Living* owner = nullptr,
                   std::function<void()> onEffectFinish = {});
  void ShowBank(Object* bankPosition, bool isDefaultPos);
  void HideBank();
  bool IsBankShown() const;
  void StopParticleImmediatly(bool hideBank);
  void ShowBalancesBelow();
  bool StatIsCountingUp() const;
  bool IsFlying() const { return flights_ > 0; }

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  Routine Fly(float attractionSpeed, Ref<Object> bankPosition, Decimal before, bool hideBank,
              std::function<void()> onEffectFinish);
  Routine Finish(bool hideBank, std::function<void()> onEffectFinish);
  void FollowStart();
  std::optional<Vec2> PlaceOverBalance() const;
  Vec3 Seen(const Object* object) const;  // where it shows, as a place of this manager's own

  Ref<Object> coinStart_;
  Vec3 usualPlace_;
  bool isBankDown_ = false;
  Decimal balanceBefore_;  // this frame, so without what is collected in it
  int flights_ = 0;
};
