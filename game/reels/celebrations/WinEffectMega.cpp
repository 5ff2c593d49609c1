#include "game/reels/celebrations/WinEffectMega.h"

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/celebrations/BigWinEffect.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/coins/CoinStacks3D.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(WinEffectMegaInstantiator, Component)
REGISTER_COMPONENT(BigWinEffect2, WinEffectMegaInstantiator)
REGISTER_COMPONENT(BigWinEffect4, WinEffectMegaInstantiator)
REGISTER_COMPONENT(WinEffectMega, Component)

// --- the window

void WinEffectMegaInstantiator::Describe(ClassTable<WinEffectMegaInstantiator>& t) {
  t.Field("effectTemplate", &WinEffectMegaInstantiator::effectTemplate);
  t.Call("DisableSelf", &WinEffectMegaInstantiator::DisableSelf);
  t.Call("Skip", &WinEffectMegaInstantiator::Skip);
}

WinEffectMega* WinEffectMegaInstantiator::winEffectInstance() {
  if (winEffectInstance_) return winEffectInstance_;
  Object* made = Template::Make(effectTemplate);
  winEffectInstance_ = made ? made->Get<WinEffectMega>() : nullptr;
  if (winEffectInstance_)
    winEffectInstance_->myInstantiator = this;
  else
    Log::Error(Str("Could not instantiate win effect mega (", Name(), ")"));
  return winEffectInstance_;
}

void WinEffectMegaInstantiator::OnEnabled() {
  float displayTime = 0;
  if (WinEffectMega* effect = winEffectInstance()) {
    effect->SetActive(true);
    displayTime = effect->disableSelfTime - 1;
  }
  CancelCalls();
  CallLater("DisableSelf", displayTime);
  PlaySoundOnEnable();
}

void WinEffectMegaInstantiator::PlayFanfare(const std::vector<std::string>& clips) {
  if (clips.empty()) return;
  int chosen = Random::Looks().Next(static_cast<int>(clips.size()));
  fanfare_ = SlotsSoundManager::PlaySFX(clips[chosen], {.duckVolume = 0.15f});
}

void WinEffectMegaInstantiator::OnDisabled() {
  CancelCalls();
  fanfare_.FadeOut(1.5f);  // the player may have hurried
  WinEffects::OnWindowClosed();
}

void WinEffectMegaInstantiator::OnDestroyed() {
  if (winEffectInstance_) winEffectInstance_->Owner()->Destroy();
}

void WinEffectMegaInstantiator::Skip() {
  if (winEffectInstance_) winEffectInstance_->SetActive(false);
  DisableSelf();
}

void BigWinEffect4::PlaySoundOnEnable() {
  PlayFanfare(SlotsSoundManager::wins().bigWinMediumSound);
}

void BigWinEffect2::Describe(ClassTable<BigWinEffect2>& t) {
  t.Call("PlaySound1Delayed", &BigWinEffect2::PlaySound1Delayed);
  t.Call("PlaySound2Delayed", &BigWinEffect2::PlaySound2Delayed);
}
void BigWinEffect2::PlaySoundOnEnable() {
  CallLater("PlaySound1Delayed", 0.4f);
  CallLater("PlaySound2Delayed", 4.2f);
}
void BigWinEffect2::PlaySound1Delayed() { PlayFanfare(SlotsSoundManager::wins().bigWinSmallSound); }
void BigWinEffect2::PlaySound2Delayed() {
  SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().cashBack, "UI");
}

// --- the effect

void WinEffectMega::Describe(ClassTable<WinEffectMega>& t) {
  t.Field("textDelay", &WinEffectMega::textDelay)
      .Field("countUpDelay", &WinEffectMega::countUpDelay);
  t.Field("countUpLate", &WinEffectMega::countUpLate);
  t.Field("cashOutDelay", &WinEffectMega::cashOutDelay);
  t.Field("animatorDoneDelay", &WinEffectMega::animatorDoneDelay);
  t.Field("setDoneOnCountUpComplete", &WinEffectMega::setDoneOnCountUpComplete);
  t.Field("countUpCompleteOutlineColor", &WinEffectMega::countUpCompleteOutlineColor);
  t.Field("countUpPanel", &WinEffectMega::countUpPanel_);
  t.Field("countUpFadeOutDelay", &WinEffectMega::countUpFadeOutDelay);
  t.Field("disableSelfTime", &WinEffectMega::disableSelfTime);
  t.Field("textAnimator", &WinEffectMega::textAnimator_);
  t.Field("countUpLabel", &WinEffectMega::countUpLabel_);
  t.Field("countUpRoot", &WinEffectMega::countUpRoot_).Field("panel", &WinEffectMega::panel_);
  t.Field("coins", &WinEffectMega::coins_).Field("playTweeners", &WinEffectMega::playTweeners_);
  t.Field("coinStacks", &WinEffectMega::coinStacks_)
      .Field("cashOutStyle", &WinEffectMega::cashOutStyle);
  t.Field("cashOutParticleSystem", &WinEffectMega::cashOutParticleSystem_);
  t.Call("SendParticlesToDestination", &WinEffectMega::SendParticlesToDestination);
  t.Call("DisableSelf", &WinEffectMega::DisableSelf).Call("Hurry", &WinEffectMega::Hurry);
  t.Call("AnimationDone", &WinEffectMega::AnimationDone).Call("CashOut", &WinEffectMega::CashOut);
}

namespace {
constexpr float kFade = 0.5f;
constexpr float kPilesLeave = 0.9f;
constexpr float kHurriedDelay = 0.25f;  // of the count
}  // namespace

void WinEffectMega::OnCreated() {
  countUpLabel_->onCountUpComplete.Add(this, [this] { OnCountUpComplete(); });
  originalCountUpOutlineColor_ = countUpLabel_->UiLabel()->CurrentStyle().outlineColour;
}

// The first time its parts are only just waking.
void WinEffectMega::OnEnabled() {
  if (!std::exchange(firstEnable_, false)) PlayEffect();
}
void WinEffectMega::OnStart() { PlayEffect(); }

void WinEffectMega::PlayEffect() {
  CancelCalls();
  StopAll();
  CallLater("DisableSelf", disableSelfTime);
  countUpRoot_->SetActive(false);
  counting_ = hurried_ = false;
  Tween::Kill(panel_);
  panel_->SetAlpha(0);
  Tween::Alpha(panel_, 1, 0.25f);
  for (Tweener* tweener : playTweeners_) tweener->Restart(true);
  Start(Play());
}

Routine WinEffectMega::Play() {
  for (CoinStacks3D* pile : coinStacks_) pile->Play();
  if (!countUpLate) StartCountUp();
  co_await Seconds(textDelay);
  for (Particles* coins : coins_) coins->SetActive(true);
  textAnimator_->Trigger("Play");
  if (!countUpLate) co_return;
  for (float time = 0; time < (hurried_ ? kHurriedDelay : countUpDelay); time += Time::Delta()) {
    co_await NextFrame();
  }
  StartCountUp();
  if (hurried_) countUpLabel_->Hurry();
}

void WinEffectMega::StartCountUp() {
  counting_ = true;
  OutlineAmount(originalCountUpOutlineColor_);
  if (countUpPanel_) {
    Tween::Kill(countUpPanel_);
    countUpPanel_->SetAlpha(1);
  }
  countUpRoot_->SetActive(true);
  countUpLabel_->SetText(BigWinEffect::FinalCreditPayout, 0);
  countSound_ = Sound::Play("coins/count-loop", {.loop = true});
}

void WinEffectMega::OutlineAmount(Colour colour) {
  TextStyle style = countUpLabel_->UiLabel()->CurrentStyle();
  style.outlineColour = colour;
  countUpLabel_->UiLabel()->SetOwnStyle(style);
}

void WinEffectMega::OnCountUpComplete() {
  counting_ = false;
  countSound_.Stop();
  Sound::Play("coins/count-end");
  Tween::PunchScale(countUpRoot_, {0.18f, 0.18f}, 0.4f, 8, 1);
  OutlineAmount(countUpCompleteOutlineColor);
  if (countUpPanel_) Tween::Alpha(countUpPanel_, 0, 0.3f).Delay(countUpFadeOutDelay);
  if (setDoneOnCountUpComplete) CallLater("AnimationDone", animatorDoneDelay);
  CancelCall("CashOut");
  CallLater("CashOut", cashOutDelay);
}

void WinEffectMega::AnimationDone() { textAnimator_->Trigger("Done"); }

void WinEffectMega::CashOut() {
  for (Particles* coins : coins_) coins->Stop();
  for (CoinStacks3D* pile : coinStacks_) {
    if (cashOutStyle == CashOutStyle::None) pile->CashOutNoAnimation();
    if (cashOutStyle == CashOutStyle::Flying) pile->CashOutFlying();
    if (cashOutStyle == CashOutStyle::Particles) pile->CashOutAsParticles(cashOutParticleSystem_);
  }
  if (cashOutStyle == CashOutStyle::Particles) CallLater("SendParticlesToDestination", kPilesLeave);
  Tween::Alpha(panel_, 0, kFade)
      .Ease(Ease::QuadIn)
      .Delay(coinStacks_.empty() ? 0 : kPilesLeave)
      .OnComplete(this, [this] { DisableSelf(); });
}

void WinEffectMega::SendParticlesToDestination() {
  if (cashOutParticleSystem_) cashOutParticleSystem_->FlyToDestination();
}

void WinEffectMega::Hurry() {
  hurried_ = true;
  if (counting_) countUpLabel_->Hurry();
}

void WinEffectMega::DisableSelf() {
  StopAll();
  SetActive(false);
}

void WinEffectMega::OnDisabled() {
  CancelCalls();
  countSound_.Stop();
  for (Particles* coins : coins_) coins->SetActive(false);
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);  // first: the next window waits
  if (myInstantiator && myInstantiator->IsActive()) myInstantiator->DisableSelf();
}
