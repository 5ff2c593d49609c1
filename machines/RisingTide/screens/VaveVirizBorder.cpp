/*
 * Dresses the frame around the reels as their height changes. DoChangeReelHeight picks the colours
 * for the kind of spin and, on a rise, starts the burst and the fading echo; Fit then follows the
 * window step by step. The echo starts from the window last given to Fit, so DoChangeReelHeight
 * has to come before the first step of the new change.
 */
#include "machines/RisingTide/screens/VaveVirizBorder.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(VaveVirizBorder, Component)

void VaveVirizBorder::Describe(ClassTable<VaveVirizBorder>& t) {
  using B = VaveVirizBorder;
  t.Field("outglow", &B::outglow).Field("border_shine", &B::border_shine);
  t.Field("borderStayEffect", &B::borderStayEffect).Field("spreadPs", &B::spreadPs);
  t.Field("outglowColor", &B::outglowColor).Field("outglowFreeSpinColor", &B::outglowFreeSpinColor);
  t.Field("border_shine_colors", &B::border_shine_colors);
  t.Field("sign", &B::sign).Field("lines", &B::lines);
  t.Call(kCloseFreeSpinResults, &B::OnCloseFreeSpinResults);
}

void VaveVirizBorder::OnCreated() {
  NotificationCenter::AddObserver(this, kCloseFreeSpinResults);
  // The same call gives the border its paid look at the start.
  OnCloseFreeSpinResults();
}

void VaveVirizBorder::OnCloseFreeSpinResults() {
  outglow->colour = outglowColor;
  border_shine->SetAlpha(0);
}

void VaveVirizBorder::Fit(Vec2 window) {
  window_ = window;
  for (const Ref<Sprite>& light : {outglow, border_shine}) {
    light->Owner()->SetScale(Vec3(window, 1));
  }
  spreadPs->area = window;
  // It keeps its size on the screen while the view draws back.
  sign->Parent()->SetPosition(Vec2{window.x / 2, 0});
  // The inverse scale cancels that of the reels: when they are drawn at 0.5, the sign is drawn at
  // 2.
  sign->Parent()->SetScale(1 / ReelsManager::Instance()->Owner()->Scale().x);
}

void VaveVirizBorder::ShowLines(int count) {
  lines->SetText(Str(count));
  // ShowLines and HideLines drive the same scale, so each stops the other's tween before it starts
  // its own.
  Tween::Kill(sign.Get());
  Tween::Scale(sign, 1, 0.4f).Ease(Ease::BackOut);
}

void VaveVirizBorder::HideLines() {
  Tween::Kill(sign.Get());
  Tween::Scale(sign, 0, 0.2f);
}

void VaveVirizBorder::DoChangeReelHeight(int height, bool rises, float seconds) {
  const MachineFront& machine = PlayedMachine();
  if (machine.spinType == SpinType::FREESPIN) {
    outglow->colour = outglowFreeSpinColor;
    // The tallest window takes entry 0; with seven rows, height 4 takes entry 3. A list too short
    // for the height throws here.
    border_shine->colour = border_shine_colors.at(machine.numberOfRows - height);
  } else {
    OnCloseFreeSpinResults();
  }
  // Sinking reels and changes without duration get the colours but no burst and no echo.
  if (!rises || seconds <= 0) return;
  spreadPs->Play();
  // The view draws back, and the old frame lags behind.
  Object* echo = borderStayEffect->Owner();
  // Two kills are needed, as the scale runs on the object and the alpha on its sprite.
  Tween::Kill(echo);
  Tween::Kill(borderStayEffect.Get());
  echo->SetScale(Vec3(window_, 1));
  borderStayEffect->SetAlpha(1);
  const float rows = MachineLook::Current().symbolSpacing * static_cast<float>(height);
  Tween::Scale(echo, Vec3{window_.x * 1.4f, rows * 1.1f, 1}, 2 * seconds);
  Tween::Alpha(borderStayEffect.Get(), 0, 2 * seconds);
}
