/*
 * Plays the jackpot game from the laying of the dishes to the payment. A lifted dish draws its
 * tier from the manager, which then checks for a win and calls back through GameFinishedAnimation.
 * Finish bars further lifts, plays the result and shows the collect button; Reward then has the
 * manager pay. The back key goes the same way by itself, through the same click methods, so its
 * game follows the same rules.
 */
#include "game/bonuses/comps/CompsJackpotPopup.h"

#include "game/bonuses/comps/CompsManager.h"
#include "game/bonuses/comps/CompsWheelPopup.h"
#include "game/player/Player.h"
#include "game/ui/text/TweenCoinsText.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(CompsJackpotPrize, Component)
void CompsJackpotPrize::Describe(ClassTable<CompsJackpotPrize>& t) {
  t.Call("OnPrizeClick", &CompsJackpotPrize::OnPrizeClick);
}

void CompsJackpotPrize::OnPrizeClick() {
  const auto* game = Owner()->GetAbove<CompsJackpotPopup>();
  // Refuses a dish that is already open, and any lift after the decision: Finish disables the
  // buttons only after its waits, so taps can still arrive until then.
  if (prize >= 0 || !game || game->IsDecided()) return;
  Sound::Play("comps/lift");
  Reveal("open");
  Comps().CheckForWin();
}

void CompsJackpotPrize::Reveal(const char* trigger) {
  Get<Button>()->SetEnabled(false);
  prize = Comps().GetPrizeIndexForJackpot();
  // Taken off at once, because both the next draw and CheckForWin go by what is left.
  Comps().DecrementPrizeCount(prize);
  Object* shown = Owner()->FindBelow("Prizes");
  for (Object* tier : shown->Children()) tier->SetActive(tier->Index() == prize);
  shown->SetActive(true);
  Animate(trigger);
}

void CompsJackpotPrize::Animate(const char* trigger) { Get<StateMachine>()->Trigger(trigger); }

REGISTER_COMPONENT(CompsJackpotPopup, Component)
void CompsJackpotPopup::Describe(ClassTable<CompsJackpotPopup>& t) {
  using Self = CompsJackpotPopup;
  t.Field("prizeTemplate", &Self::prizeTemplate).Field("spawnPoint", &Self::spawnPoint);
  t.Field("prizeLocations", &Self::prizeLocations).Field("Jackpots", &Self::Jackpots);
  t.Field("HelpTxtObject", &Self::HelpTxtObject).Field("CollectBtn", &Self::CollectBtn);
  t.Field("CoinRainPS", &Self::CoinRainPS);
  t.Field("balance", &Self::balance).Field("balanceTxt", &Self::balanceTxt);
  t.Call("OnCollectBtnClick", &Self::OnCollectBtnClick).Call("OnBackKey", &Self::OnBackKey);
}

void CompsJackpotPopup::OnStart() {
  if (!CompsManager::Instance()) return;
  ShowCompsJackpots(*Jackpots);
  layingOut_ = Start(LayOut());
}

Routine CompsJackpotPopup::LayOut() {
  for (Vec2 place : prizeLocations) {
    co_await Seconds(0.1f);
    Object* tile = Template::Make(prizeTemplate, spawnPoint->Parent());
    auto* dish = tile->Get<CompsJackpotPrize>();
    prizes.emplace_back(dish);
    const Vec2 from = spawnPoint->Position().XY();
    tile->SetPosition(from);
    // Captured by value, since the flight outlasts this turn of the loop: the next dish starts
    // after 0.1 seconds, the flight takes 0.35. A share of 0 is the spawn point and 1 the dish's
    // place.
    Tween::Value(dish, 0, 1, 0.35f, [=](float share) {
      tile->SetPosition(from + (place - from) * share);
    }).Ease(Ease::CubicOut);
  }
}

Routine CompsJackpotPopup::Finish(int jackpotType) {
  isDecided_ = true;
  co_await Seconds(1);
  co_await Finished(layingOut_);  // a quick player wins before the table is laid
  Sound::Play("comps/jackpot");
  for (const auto& dish : prizes) {
    dish->Get<Button>()->SetEnabled(false);
    // A closed dish still has -1, which matches no tier, so it fades with the losers.
    dish->Animate(dish->prize == jackpotType ? "win" : "fade");
  }
  for (Object* tier : Jackpots->Children()) {
    tier->Child(tier->Index() == jackpotType ? "Glow" : "FadeOut")->SetActive(true);
  }
  co_await Seconds(2);
  for (const auto& dish : prizes) {
    // Shows what the closed dishes would have held. Reveal doesn't call CheckForWin, so a third
    // match here wins nothing more.
    if (dish->prize < 0) dish->Reveal("openFade");
  }
  HelpTxtObject->SetActive(false);
  CollectBtn->SetActive(true);
}

void CompsJackpotPopup::OnCollectBtnClick() {
  if (!CollectBtn->IsOn()) return;
  // Hidden before the reward starts: a second tap, or PlayItself arriving after the player's own
  // tap, fails the check above and doesn't pay again.
  CollectBtn->SetActive(false);
  Start(Reward());
}

void CompsJackpotPopup::OnBackKey() {
  if (!playing_.IsRunning()) playing_ = Start(PlayItself());
}

// No cover is better than another, so whoever wants to leave loses nothing by this.
Routine CompsJackpotPopup::PlayItself() {
  co_await Finished(layingOut_);
  // Dishes the player has already opened refuse the click, so a game begun by hand is simply
  // carried on until it is decided.
  for (std::size_t i = 0; i < prizes.size() && !isDecided_; ++i) {
    prizes[i]->OnPrizeClick();
    co_await Seconds(0.25f);
  }
  co_await Until([this] { return CollectBtn->IsOn(); });
  OnCollectBtnClick();
}

Routine CompsJackpotPopup::Reward() {
  // Read before the payment, which adds the credits at once; the rolling number only catches up
  // with them.
  const Decimal before = Player::Instance().credits();
  Comps().CollectFromJackpot();
  Sound::Play("vault/coins");
  CoinRainPS->SetActive(true);
  balance->SetActive(true);
  balanceTxt->Tween(before, Player::Instance().credits(), 2);
  co_await Seconds(2.5f);
  Owner()->Destroy();
  SetActive(false);
}
