// Lacquer Firebird. The multiplier of the two phoenix machines, which climbs 2, 3, 5, 8 while a
// feature pays.
#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/behaviours/StatusBars.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

constexpr Colour kFlameYellow{1, 235 / 255.f, 4 / 255.f, 1};

bool IsPhoenixMachine() {
  MachineType type = PlayedMachine().type;
  return type == MachineType::ZozuvuvUvazuzo || type == MachineType::RuzudarUveroz;
}

}  // namespace

// In a ring of fire that grows with each step, and goes out at any fall.
class ZozuvuvUvazuzoUI : public Component {
 public:
  static void Describe(ClassTable<ZozuvuvUvazuzoUI>& t) {
    using UI = ZozuvuvUvazuzoUI;
    t.Field("ballSprite", &UI::ballSprite).Field("stepSprites", &UI::stepSprites);
    t.Field("fireTextureGrp", &UI::fireTextureGrp).Field("fireTexture", &UI::fireTexture);
    t.Field("multiplierLabel", &UI::multiplierLabel).Field("fireFade", &UI::fireFade);
    t.Field("flameBody", &UI::flameBody).Field("flameTail", &UI::flameTail);
    t.Field("flameDetail", &UI::flameDetail).Field("flameBlast", &UI::flameBlast);
    t.Field("firePillarL", &UI::firePillarL).Field("firePillarR", &UI::firePillarR);
    t.Field("startColor", &UI::startColor).Field("maxColor", &UI::maxColor);
    t.Field("textStartColor", &UI::textStartColor).Field("textMaxColor", &UI::textMaxColor);
    t.Field("totalRank", &UI::totalRank).Field("bodyEmission", &UI::bodyEmission);
    t.Field("tailEmission", &UI::tailEmission).Field("detailEmission", &UI::detailEmission);
    t.Field("tailSpeed", &UI::tailSpeed);
    t.Call("SetMultiplier", &UI::SetMultiplier).Call(kSpinStarted, &UI::OnSpinStarted);
  }

  void OnCreated() override { NotificationCenter::AddObserver(this, kSpinStarted); }
  void OnEnabled() override {
    SetMultiplier(1);
    if (auto* machine = SlotsEngine::Instance()->machine()) Write(machine->creditWinningsMult);
  }

 private:
  void OnSpinStarted() {
    if (IsPhoenixMachine()) SetMultiplier(PlayedMachine().creditWinningsMult);
  }
  void Write(const Decimal& multiplier) { multiplierLabel->SetText(Str(multiplier, "X")); }

  void SetMultiplier(Decimal m) {
    Write(m);
    if (m == cachedMulti) return;
    rankIndex = cachedMulti < m ? rankIndex + 1 : -1;
    cachedMulti = m;
    ModifyEffect(rankIndex < 0 ? 0 : totalRank - static_cast<float>(rankIndex),
                 static_cast<float>(rankIndex + 1));
  }

  // Stages count down: 1 is the greatest fire, 0 none.
  void ModifyEffect(float stage, float index) {
    fireTextureGrp->SetActive(stage > 0);
    stage > 0 ? Burn(stage) : PutOut();
    ballSprite->SetActive(rankIndex < 0 || rankIndex >= std::ssize(stepSprites));
    for (int i = 0; i < std::ssize(stepSprites); ++i) stepSprites[i]->SetActive(i == rankIndex);
    float heat = std::clamp(index / totalRank, 0.f, 1.f);
    fireTexture->colour = Lerp(startColor, maxColor, heat);
    multiplierLabel->colour = Lerp(textStartColor, textMaxColor, heat);
  }

  void Burn(float stage) {
    flameBody->rate = bodyEmission / stage;
    flameTail->rate = tailEmission / stage;
    flameDetail->rate = detailEmission / stage;
    flameTail->startSpeed = 100 * tailSpeed / stage;
    flameBody->Play();
    flameBlast->Play();
    if (stage == 1) {
      firePillarL->Play();
      firePillarR->Play();
      TweenFireFade(true);
    }
    SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound(MachineSoundNormalType::respin),
                                 "UI");
  }

  void PutOut() {
    for (Particles* fire : {flameBody, firePillarL, firePillarR}) fire->Stop();
    TweenFireFade(false);
  }

  void TweenFireFade(bool forward) {
    for (Tweener* fade : fireFade) fade->Play(forward);
  }

  Ref<Object> ballSprite, fireTextureGrp;
  std::vector<Ref<Object>> stepSprites;  // the balls of 2, 3, 5 and 8
  Ref<Widget> fireTexture;
  Ref<Label> multiplierLabel;
  Ref<Particles> flameBody, flameTail, flameDetail, flameBlast, firePillarL, firePillarR;
  std::vector<Ref<Tweener>> fireFade;
  Colour startColor = kFlameYellow, maxColor{1, 0, 0, 1};
  Colour textStartColor{0, 0, 1, 1}, textMaxColor{0, 1, 1, 1};
  float totalRank = 4;
  float bodyEmission = 15, tailEmission = 70, detailEmission = 10;
  float tailSpeed = 0.87f;  // hundreds of units a second
  Decimal cachedMulti = 1;
  int rankIndex = -1;
};
REGISTER_COMPONENT(ZozuvuvUvazuzoUI, Component)

class PhoenixOrb : public Component {
 public:
  static void Describe(ClassTable<PhoenixOrb>& t) {
    t.Field("fireEffect", &PhoenixOrb::fireEffect).Field("blastEffect", &PhoenixOrb::blastEffect);
    t.Field("orbSpriteGrp", &PhoenixOrb::orbSpriteGrp);
    t.Field("activeOrbGrp", &PhoenixOrb::activeOrbGrp);
    t.Field("flameTextureGrp", &PhoenixOrb::flameTextureGrp);
    t.Field("phoenixMultiplierLabel", &PhoenixOrb::phoenixMultiplierLabel);
  }

  void Light(bool isLit, Colour text) {
    isLit ? fireEffect->Play() : fireEffect->Stop();
    if (isLit) blastEffect->Play();
    flameTextureGrp->SetActive(isLit);
    activeOrbGrp->SetActive(isLit);
    orbSpriteGrp->SetActive(true);
    phoenixMultiplierLabel->colour = text;
  }

 private:
  Ref<Particles> fireEffect, blastEffect;
  Ref<Object> orbSpriteGrp, activeOrbGrp, flameTextureGrp;
  Ref<Label> phoenixMultiplierLabel;
};
REGISTER_COMPONENT(PhoenixOrb, Component)

// In place of the bet while respins run: how many are left, and an orb for each step.
class ZozuvuvUvazuzoMiniDisplay : public Component {
 public:
  static void Describe(ClassTable<ZozuvuvUvazuzoMiniDisplay>& t) {
    using Mini = ZozuvuvUvazuzoMiniDisplay;
    t.Field("display", &Mini::display).Field("phoenix", &Mini::phoenix);
    t.Field("disabledColor", &Mini::disabledColor).Field("activeColor", &Mini::activeColor);
    t.Field("phoenixRespinsLeft", &Mini::phoenixRespinsLeft);
    t.Call(kSpinStarted, &Mini::OnSpinStarted).Call(kSpinEnded, &Mini::OnSpinEnded);
    t.Call("UpdatePhoenix", &Mini::UpdatePhoenix).Call("DisplaySetActive", &Mini::DisplaySetActive);
  }

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kSpinStarted);
    NotificationCenter::AddObserver(this, kSpinEnded);
    DisplaySetActive(false);
  }
  void OnEnabled() override { SetUpDisplay(-1); }

 private:
  void OnSpinStarted() {
    if (IsPhoenixMachine()) UpdatePhoenix(PlayedMachine().creditWinningsMult);
    ShowRespinsLeft();
  }
  void OnSpinEnded() {
    bool follows = PlayedMachine().NextToken() == SpinType::RESPIN;
    if (follows != (PlayedMachine().spinType == SpinType::RESPIN)) DisplaySetActive(follows);
    ShowRespinsLeft();
  }
  void ShowRespinsLeft() {
    phoenixRespinsLeft->SetText(Str(PlayedMachine().GetTokenCount(SpinType::RESPIN)));
  }

  void DisplaySetActive(bool active) {
    display->SetActive(active);
    NotificationCenter::PostNotification(this, active ? kHideBetControls : kShowBetControls);
  }

  void UpdatePhoenix(Decimal m) {
    if (m == lastMult) return;
    bool rises = m > lastMult;
    activeCount = rises ? activeCount + 1 : -1;
    lastMult = rises ? m : Decimal(1);
    SetUpDisplay(activeCount);
  }
  void SetUpDisplay(int lastLit) {
    for (int i = 0; i < std::ssize(phoenix); ++i) {
      phoenix[i]->Light(i <= lastLit, i <= lastLit ? activeColor : disabledColor);
    }
  }

  Ref<Object> display;
  std::vector<Ref<PhoenixOrb>> phoenix;
  Ref<Label> phoenixRespinsLeft;
  Colour disabledColor{0.5f, 0.5f, 0.5f, 1}, activeColor = kFlameYellow;
  int activeCount = -1;  // the last that is lit
  Decimal lastMult = 1;
};
REGISTER_COMPONENT(ZozuvuvUvazuzoMiniDisplay, Component)
