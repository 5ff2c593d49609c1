/*
 * Runs a prize wheel's window from opening to closing. Enabling it brings the wheel in and fans
 * out the wedges, then the heir offers the button; a tap, the key or autospin leads to
 * OnSpinBtnClick, which asks for the winning wedge and starts the turn. The wheel's completion
 * callback lights the winner and lets the heir close the window. isSpining guards this path: it
 * admits one start per opening, and disabling the window clears it.
 */
#include "game/machine_screens/base/TapToSpinWheel.h"

#include "game/ui/layout/OutOfSight.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/wheels/CircleLightEffects.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/wheels/SpinnableWheel.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

// --- a wedge

REGISTER_COMPONENT(BonusWheel2Wedge, Component)
void BonusWheel2Wedge::Describe(ClassTable<BonusWheel2Wedge>& t) {
  t.Field("wedgeBG", &BonusWheel2Wedge::wedgeBG);
  t.Field("awardsLabel", &BonusWheel2Wedge::awardsLabel);
}

void BonusWheel2Wedge::SetColor(Colour c, Colour textColor) {
  // The colour is also kept in the wedge, because ResetWedge paints it back.
  wedgeBG->colour = color = c;
  awardsLabel->colour = textColor;
}

void BonusWheel2Wedge::ResetWedge(const std::string& amount) {
  awardsLabel->SetText(amount);
  awardsLabel->SetAlpha(1);
  wedgeBG->colour = color;
  // Takes back what Win did at the last opening: the winner's raised depth here, the losers' faded
  // captions above.
  Get<Panel>()->depth = 0;
  Owner()->SetScale(Vec3{0, 0, 1});
  Tween::Scale(Owner(), 1, 0.3f).Ease(Ease::BackInOut);
}

void BonusWheel2Wedge::Win(bool win) {
  constexpr int kBeforeMask = 2;
  // The winner is lifted in front of the mask that darkens the wheel, while the others stay behind
  // it with their amounts at half strength.
  if (win)
    Get<Panel>()->depth = kBeforeMask;
  else
    awardsLabel->SetAlpha(0.5f);
}

// --- the wheel

REGISTER_COMPONENT(TapToSpinWheel, Component)
void TapToSpinWheel::Describe(ClassTable<TapToSpinWheel>& t) {
  using W = TapToSpinWheel;
  t.Field("wedge", &W::wedge, "template").Field("wedgwsParent", &W::wedgwsParent);
  t.Field("wheel", &W::wheel).Field("wheelTweenPosition", &W::wheelTweenPosition);
  t.Field("lightEffects", &W::lightEffects).Field("circleLightEffects", &W::circleLightEffects);
  t.Field("wedgeWinLight", &W::wedgeWinLight).Field("mask", &W::mask);
  t.Field("centerLight", &W::centerLight).Field("CoinsGroup", &W::CoinsGroup);
  t.Field("spinButtonSoundClip", &W::spinButtonSoundClip, "sound");
  t.Field("colors", &W::colors).Field("colorOnWhiteWedge", &W::colorOnWhiteWedge);
  t.Call("OnSpinBtnClick", &W::OnSpinBtnClick);
}

void TapToSpinWheel::OnCreated() {
  // Hooked up once on creation rather than on enabling, so reopening the window does not add a
  // second callback.
  wheel->onSpinComplete.Add(this, [this] { OnSpinComplete(); });
}

void TapToSpinWheel::OnEnabled() {
  for (Object* light : {wedgeWinLight, mask, centerLight}) light->SetActive(false);
  wheel->ResetAngleto(0);
  constexpr float kTopOfRays = 900;
  BeginBelowWindow(wheelTweenPosition, kTopOfRays);
  // Runs beside ShowWedges: the wheel arrives after 0.5 + 0.7 = 1.2 seconds, while the first wedge
  // already grows at 0.8.
  Start(PlayTween(wheelTweenPosition, true, 0.7f, 0.5f));
  Start(ShowWedges());
}

void TapToSpinWheel::OnDisabled() {
  audioSource.Stop();
  for (BonusWheel2Wedge* shown : Wedges) shown->SetActive(false);
  CoinsGroup->SetActive(false);
  // Tells a late OnSpinComplete that the turn no longer counts, and lets the next opening spin
  // again.
  isSpining = false;
}

void TapToSpinWheel::CreateWheelWedges(int count) {
  for (int i = 0; i < count; ++i) {
    Object* made = Template::Make(wedge, wedgwsParent);
    made->SetTurn(-SpinnableWheel::GetAngle(i, count));
    made->SetActive(false);
    Wedges.emplace_back(made->Get<BonusWheel2Wedge>());
    // The colours repeat: with three of them, the wedge at index 4 takes the one at index 1. At
    // least one must be set, as the remainder is taken by their number.
    Wedges.back()->SetColor(colors[i % colors.size()], i == 0 ? colorOnWhiteWedge : Colour());
  }
}

std::string TapToSpinWheel::Caption(int /*wedge*/, const Decimal& amount) const {
  return MetricSystem::Abbreviate(amount, 3, true, false);
}

Routine TapToSpinWheel::ShowWedges() {
  const std::vector<Decimal> amounts = Amounts();
  if (amounts.empty()) co_return;  // opened without a prize
  // Wedges are made at the first opening and used again later, so Amounts must not return fewer at
  // a later one: at() below throws when one is missing.
  if (Wedges.empty()) CreateWheelWedges(static_cast<int>(amounts.size()));
  circleLightEffects->Stop();
  lightEffects->ChangeState(BaseLightEffects::STATE::IDLE);
  co_await Seconds(0.8f);
  for (std::size_t i = 0; i < Wedges.size(); ++i) {
    Wedges[i]->SetActive(true);
    Wedges[i]->ResetWedge(Caption(static_cast<int>(i), amounts.at(i)));
    co_await Seconds(0.05f);
  }
  co_await OfferButton();
  co_await PressedByKeyOrAutospin();
  // A tap may have come first while this routine waited; the check of isSpining then makes this
  // call do nothing.
  OnSpinBtnClick();
}

void TapToSpinWheel::PlayButtonLoop(float volume) {
  // The heir may call this late, after the tap or once the window is closed, when a loop must not
  // start any more.
  if (isSpining || !IsActive()) return;
  audioSource = Sound::Play(spinButtonSoundClip, {.volume = volume, .loop = true});
}

void TapToSpinWheel::OnSpinBtnClick() {
  // Sets the flag and reads its old value in one step, so a second tap neither asks for the winner
  // again nor starts another turn.
  if (std::exchange(isSpining, true)) return;
  winIndex = WinningWedge();
  Start(Spin());
}

Routine TapToSpinWheel::Spin() {
  centerLight->SetActive(true);
  circleLightEffects->AddActions(true, {{CircleLightEffectsMode::RoundThree, 1}});
  co_await AnswerButton();
  // The button's loop plays on through the heir's answer to the tap and stops just before the
  // wheel turns.
  audioSource.Stop();
  wheel->Spin(winIndex, static_cast<int>(Wedges.size()));
}

void TapToSpinWheel::OnSpinComplete() {
  if (!isSpining) return;  // the window was closed while it turned
  wedgeWinLight->SetActive(true);
  mask->SetActive(true);
  centerLight->SetActive(false);
  lightEffects->ChangeState(BaseLightEffects::STATE::ACTION);
  circleLightEffects->AddActions(true, {{CircleLightEffectsMode::EvenSkip, 1}});
  for (int i = 0; i < std::ssize(Wedges); ++i) Wedges[i]->Win(i == winIndex);
  Start(Finish());
}

Routine TapToSpinWheel::Finish() {
  co_await CloseWheel();
  SetActive(false);
}

Routine TapToSpinWheel::PlayTween(Ref<Tweener> tween, bool forward, float duration, float delay) {
  tween->duration = duration;
  tween->delay = delay;
  tween->Restart(forward);
  // Waits out the delay as well as the movement, so a caller that awaits this goes on when the
  // tween is due to end.
  co_await Seconds(delay + duration);
}
