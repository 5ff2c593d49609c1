/*
 * Runs the flight of coins and the purse that receives them. PlayEffect counts a flight and starts
 * Fly, which picks the balance or the purse as the goal, sets off the burst and lets the number
 * tick up; Finish then brings other balances up to date and tidies up after the last flight.
 * PlayCountUp goes straight to the ticking and Finish. Meanwhile OnLateFrame keeps the burst at
 * its starting object and remembers the balance for a flight that begins in the next frame.
 */
#include "game/ui/effects/CoinsEffectsManager.h"

#include <algorithm>

#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/ui/effects/ParticleAttraction.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(CoinsEffectsManager, Component)

void CoinsEffectsManager::Describe(ClassTable<CoinsEffectsManager>& t) {
  t.Field("effect", &CoinsEffectsManager::effect);
  t.Field("StatView", &CoinsEffectsManager::StatView);
  t.Field("bankPosGo", &CoinsEffectsManager::bankPosGo);
  t.Field("defaultEndPos", &CoinsEffectsManager::defaultEndPos);
  t.Call("HideBank", &CoinsEffectsManager::HideBank);
}

void CoinsEffectsManager::OnCreated() {
  Owner()->KeepAcrossLoads();
  balanceBefore_ = Player::Instance().credits();
  // ShowBank changes the slide's end, so the usual one is kept to start from again.
  usualPlace_ = bankPosGo->to;
  effect->SetActive(false);
  bankPosGo->SetActive(false);
  Scenes::OnLoaded().Add(this, [this](const std::string&) { HideBank(); });
}

// --- the purse

static CurrencyStatView* BalanceOfScene() {
  const Object* balance = Scenes::FindTag("PlayerCreditsStatView");
  return balance ? balance->Get<CurrencyStatView>() : nullptr;
}

// Over the scene's own balance, coin upon coin, where a window merely dims it: beside the purse it
// would show another number.
std::optional<Vec2> CoinsEffectsManager::PlaceOverBalance() const {
  constexpr float kHeadline = 70;  // above its window
  const CurrencyStatView* balance = BalanceOfScene();
  if (!balance || !balance->IsActive() || !balance->coinsFlyPos) return std::nullopt;
  // The purse has to stand off by its own coin's offset: with the balance's coin at x 300 and the
  // purse's at -80, the place is 380.
  const Vec2 place = Seen(balance->coinsFlyPos).XY() - StatView->coinsFlyPos->Position().XY();
  const Rect purse = Rect::Around(place, {StatView->width, StatView->height});
  if (!SceneView::Visible().Contains({purse.Right(), purse.Top()})) return std::nullopt;
  for (Object* window : WindowStack::FromTop()) {
    Widget* box = window->Get<Widget>();
    if (!box || !WindowStack::TakesTheScreen(window)) continue;
    const float scale = window->WorldScale().x;
    Rect area = Rect::Around(Seen(window).XY(), box->Size() * scale);
    // The headline scales with the window: at 0.5 it adds 35.
    area.height += kHeadline * scale;
    const Rect covered = area.Intersect(purse);
    if (covered.width > 0 && covered.height > 0) return std::nullopt;
  }
  return place;
}

void CoinsEffectsManager::ShowBank(Object* bankPosition, bool isDefaultPos) {
  const std::optional<Vec2> overBalance =
      WindowStack::WindowOf(bankPosition) ? PlaceOverBalance() : std::nullopt;
  bankPosGo->to = usualPlace_;
  if (overBalance) bankPosGo->to.y = defaultEndPos->ToLocal(Vec3(*overBalance)).y;
  bankPosGo->SetActive(true);
  StatView->SetActive(true);
  StatView->ForceUpdate();
  bankPosGo->PlayForward();
  // Asked at the end and not now, as HideBank may have turned the slide round meanwhile.
  bankPosGo->OnceFinished(this, [this] { isBankDown_ = bankPosGo->IsForward(); });
  if (!bankPosition && isDefaultPos) bankPosition = defaultEndPos;
  if (!bankPosition) return;
  // Whole on the screen, however narrow that is.
  Rect screen = SceneView::Visible();
  float half = StatView->width / 2 + 24;
  Vec3 at = StatView->Owner()->WorldPosition();
  // With a purse 200 wide, half is 124; on a screen from -960 to 960 a button at 900 puts it at
  // 836.
  at.x = overBalance ? overBalance->x
                     : std::clamp(Seen(bankPosition).x, screen.x + half, screen.Right() - half);
  StatView->Owner()->SetWorldPosition(at);
}

void CoinsEffectsManager::HideBank() {
  if (!bankPosGo->IsActive()) return;
  bankPosGo->PlayBackward();
  bankPosGo->OnceFinished(this, [this] {
    if (bankPosGo->IsForward()) return;  // it was called back
    isBankDown_ = false;
    StatView->SetActive(false);
  });
}

bool CoinsEffectsManager::StatIsCountingUp() const {
  return StatView && StatView->IsEnabled() && StatView->GetTickTimeLeft() > 0;
}

// --- the flight

static std::function<void()> WhileAlive(Ref<const Living> owner, std::function<void()> work) {
  // The owner is looked at when the work is due, not when it is handed over. Work given without an
  // owner is never run.
  return [owner, work] {
    if (owner && work) work();
  };
}

void CoinsEffectsManager::PlayEffect(Object* startPosTrans, Object* destposTrans,
                                     bool hideBankWhenFinish, float attractionSpeed,
                                     const Living* owner, std::function<void()> onEffectFinish) {
  // Counted before the routine starts, so IsFlying is true for a caller that asks right after.
  ++flights_;
  coinStart_ = startPosTrans;
  // The balance goes along by value, because OnLateFrame overwrites balanceBefore_ with the new
  // one while Fly is still waiting.
  Start(Fly(attractionSpeed, destposTrans, balanceBefore_, hideBankWhenFinish,
            WhileAlive(owner, std::move(onEffectFinish))));
}

void CoinsEffectsManager::PlayCountUp(bool hideBankWhenFinish, const Living* owner,
                                      std::function<void()> onEffectFinish) {
  ++flights_;
  StatView->RefreshLabel(TickOptions::TickUpOnly);
  Start(Finish(hideBankWhenFinish, WhileAlive(owner, std::move(onEffectFinish))));
}

static CurrencyStatView* BalanceInSight() {
  const bool isCovered = std::ranges::any_of(WindowStack::FromTop(), WindowStack::TakesTheScreen);
  return isCovered ? nullptr : BalanceOfScene();
}

Routine CoinsEffectsManager::Fly(float attractionSpeed, Ref<Object> bankPosition, Decimal before,
                                 bool hideBank, std::function<void()> onEffectFinish) {
  CurrencyStatView* purse = StatView;
  if (!isBankDown_ && bankPosition) {
    co_await EndOfFrame();  // many a window closes as it pays
    if (CurrencyStatView* balance = BalanceInSight()) {
      purse = balance;
    } else {
      ShowBank(bankPosition, false);
      // ShowBank has just brought the number up to date. With 500 before and 200 granted it is put
      // back to 500 here, so that RefreshLabel can tick it up to 700.
      StatView->ForceValue(before);
      // The goal is measured once, further down, so the purse gets time to slide in first.
      co_await Seconds(0.5f);
    }
  }
  // Otherwise the burst would appear where the last flight left it.
  FollowStart();
  effect->SetActive(true);
  effect->endPoint = Seen(purse->coinsFlyPos ? purse->coinsFlyPos.Get() : purse->Owner());
  effect->attractionSpeed = attractionSpeed;
  effect->Get<Particles>()->Play();
  Sound::Play("coins/shower", {.group = "UI"});
  purse->RefreshLabel(TickOptions::TickUpOnly);
  co_await Finish(hideBank, std::move(onEffectFinish));
}

// What has been counted here isn't counted again where the balance stands below, hidden or not.
void CoinsEffectsManager::ShowBalancesBelow() {
  for (CurrencyStatView* below : Scenes::FindAll<CurrencyStatView>(Inactive::Include)) {
    if (below != StatView && below->updateByMessage && !below->IsHeld()) below->ForceUpdate();
  }
  PlayerScore::UpdateCreditsDisplays();
}

// Flights may overlap: the last one clears up.
Routine CoinsEffectsManager::Finish(bool hideBank, std::function<void()> onEffectFinish) {
  co_await Seconds(2);
  ShowBalancesBelow();
  // Of two overlapping flights the first to end brings the count from 2 to 1 and leaves burst and
  // purse alone; whether the purse goes is up to the last one's hideBank.
  bool last = --flights_ == 0;
  if (last) effect->SetActive(false);
  if (onEffectFinish) onEffectFinish();
  if (last && hideBank) HideBank();
}

bool CoinsEffectsManager::IsBankShown() const {
  // HideBank leaves bankPosGo active after the slide, so its direction has to be asked too.
  return bankPosGo->IsActive() && bankPosGo->IsForward();
}

void CoinsEffectsManager::StopParticleImmediatly(bool hideBank) {
  if (hideBank) HideBank();
  // The routines run on: IsFlying stays true and the callbacks come at their usual time.
  effect->SetActive(false);
}

void CoinsEffectsManager::OnLateFrame() {
  balanceBefore_ = Player::Instance().credits();
  FollowStart();
}

// It may move, like a popup that slides away.
void CoinsEffectsManager::FollowStart() {
  if (IsFlying() && coinStart_) effect->Owner()->SetWorldPosition(Seen(coinStart_));
}

Vec3 CoinsEffectsManager::Seen(const Object* object) const {
  // The object and the purse may be seen by different cameras; their places can be compared only
  // once they are brought into one.
  return Camera::Convert(object->WorldPosition(), Camera::For(object), Camera::For(Owner()));
}
