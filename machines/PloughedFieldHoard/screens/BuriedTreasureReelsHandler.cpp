// Ploughed Field Hoard
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/text/MetricSystem.h"
#include "machines/PloughedFieldHoard/BuriedTreasureSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

// Coins show their values as they land. A collector draws them to itself one by one, and counts.
class BuriedTreasureReelsHandler : public MachineReelsHandler {
  // The gap between coins is shorter than a flight, so several can be in the air at once.
  static constexpr float kFlight = 0.5f, kBetweenCoins = 0.26f, kHurried = 0.08f, kArc = 150;

  struct Coin {
    Ref<Object> tag;
    Decimal value;
  };

  Routine DoWindUpSpecialAnimations() override {
    for (const Coin& coin : coins_) coin.tag->Destroy();
    coins_.clear();
    if (sumTag_) sumTag_->Destroy();
    co_return;
  }

  void OnReelLanded(Reel& reel, std::string& heard) override {
    const auto& values = dynamic_cast<BuriedTreasureSlotMachine&>(machine).coinResults;
    for (int row : RowsShowing(reel, MachineFront::SYMBOL_SCATTER)) {
      const Decimal& value = values[reel.reelNumber][row];
      // Coins are stored in the order in which their reels land, and that is also the order in
      // which they are collected.
      coins_.push_back({Make("Value", reel.GetSymbolPosition(row)), value});
      Write(coins_.back().tag, value);
      heard = "sc";
    }
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (!machine.minigameFeatureTriggered) co_return;
    const int last = machine.numberOfReels - 1;
    const int row = reelsManager->GetPositionOfSymbolInReel(last, "mg");
    WinBoxes::Instance()->Prehighlight(last, row);
    // The running sum outlives the spin, so it starts again from 0 for each collection.
    sum_ = 0;
    sumTag_ = Make("Sum", reelsManager->GetReel(last)->GetSymbolPosition(row));
    Write(sumTag_, sum_);
    Sound::Play("machines/PloughedFieldHoard/detector");
    co_await Seconds(0.7f);
    for (const Coin& coin : coins_) {
      reelsManager->Start(Collect(coin));
      // Asked anew after each coin, so a player who cancels halfway speeds up the coins still to
      // come.
      co_await Seconds(reelsManager->spinCancelled ? kHurried : kBetweenCoins);
    }
    // Collect runs beside this routine, so the wait gives the last coin time to land and be
    // counted before the spin goes on.
    co_await Seconds(kFlight + 0.3f);
  }

  // The coin is copied into the routine, which goes on after the loop has moved past that entry of
  // coins_.
  Routine Collect(Coin coin) {
    const Vec3 from = coin.tag->WorldPosition(), to = sumTag_->WorldPosition();
    // The path goes through a point above the middle: from (0, 0) to (400, 0) the coin passes
    // (200, 150).
    const Vec3 way[] = {Lerp(from, to, 0.5f) + Vec3{0, kArc, 0}, to};
    // A separate object makes the flight, and the tag with the value stays on its coin until the
    // next spin winds up.
    const Ref<Object> flyer = Make("FlyingCoin", from);
    Write(flyer, coin.value);
    Tween::PunchScale(coin.tag, {0.3f, 0.3f, 0}, 0.25f);
    co_await Finished(Tween::PathInWorld(flyer, way, kFlight).Ease(Ease::SineIn));
    flyer->Destroy();
    // Added on landing rather than at the start, so the figure on the collector grows with each
    // arrival.
    sum_ += coin.value;
    Write(sumTag_, sum_);
    Tween::PunchScale(sumTag_, {0.25f, 0.25f, 0}, 0.2f);
    Sound::Play("coins/clink");
  }

  Object* Make(const std::string& name, Vec3 place) const {
    Object* made = Template::Make("machines/PloughedFieldHoard/" + name, reelsManager->Owner());
    made->SetWorldPosition(place);
    return made;
  }
  static void Write(Object* tag, const Decimal& amount) {
    tag->FindBelow("Amount")->Get<Label>()->SetText(MetricSystem::Abbreviate(amount));
  }

  std::vector<Coin> coins_;
  Ref<Object> sumTag_;
  Decimal sum_;
};
REGISTER_REELS_HANDLER(BuriedTreasure, BuriedTreasureReelsHandler)
