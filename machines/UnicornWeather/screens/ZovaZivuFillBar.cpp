#include "machines/UnicornWeather/screens/ZovaZivuFillBar.h"

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/UnicornWeather/ZovaZivuSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(ZovaZivuFillBar, Component)

void ZovaZivuFillBar::Describe(ClassTable<ZovaZivuFillBar>& t) {
  using Bar = ZovaZivuFillBar;
  t.Field("filledStars", &Bar::filledStars);
  t.Call(kSpinStarted, &Bar::OnSpinStarted).Call(kSpinEnded, &Bar::OnSpinEnded);
  t.Call("TurnToWild", &Bar::TurnToWild).Call("FillStar", &Bar::FillStar);
  t.Call("DestinationReached", &Bar::UpdateUI).Call("LoadZovaZivuProgress", &Bar::UpdateUI);
  // A retry lights all stars again, and then asks for the start.
  t.Call("UpdateUI", &Bar::UpdateUI).Call(kFreeSpinsStart, &Bar::UpdateUI);
  t.Call(kFreeSpinsEnd, &Bar::UpdateUI);
}

void ZovaZivuFillBar::OnCreated() {
  NotificationCenter::AddObserver(this, {kSpinStarted, kSpinEnded, kFreeSpinsStart, kFreeSpinsEnd});
}

void ZovaZivuFillBar::OnStart() {
  TakeMount();
  zovaZivuMachine_ = dynamic_cast<const ZovaZivuSlotMachine*>(&PlayedMachine());
  if (!zovaZivuMachine_) Log::Error("SlotsEngine.Instance.machine is not a five star machine!");
  UpdateUI();
}

void ZovaZivuFillBar::TakeMount() {
  auto* mount = Scenes::Find<ZovaZivuBarTransformMount>();
  if (!mount) return;
  mount->Owner()->SetParent(Owner()->Parent(), true);
  Owner()->SetPosition(mount->Owner()->Position());
  Owner()->SetTurn(mount->Owner()->Turn());
}

void ZovaZivuFillBar::UpdateUI() {
  for (int reel = 0; reel < std::ssize(filledStars); ++reel) {
    if (reel != pouring_) ShowStar(reel);
  }
}

void ZovaZivuFillBar::ShowStar(int reel) {
  if (landed_[reel] || (zovaZivuMachine_ && zovaZivuMachine_->freespinStarsLocked[reel])) {
    filledStars[reel]->SetActive(true);
  } else {
    filledStars[reel]->HideWild();
  }
}

Routine ZovaZivuFillBar::LandStar(int reel, float seconds) {
  co_await Seconds(seconds);
  landed_[reel] = zovaZivuMachine_ && zovaZivuMachine_->LightsStars();
  if (reel != pouring_) ShowStar(reel);
}

void ZovaZivuFillBar::OnSpinStarted() {
  landed_ = {};
  if (!zovaZivuMachine_ || zovaZivuMachine_->spinType != SpinType::FREESPIN) return;
  pouring_ = zovaZivuMachine_->freespinWildReel;
  if (pouring_ < 0) return;
  TurnToWild(pouring_);
  ReelsManager::Instance()->reelFX()->Play<ReelFXTypeScrollingRainbow>(pouring_);
  SlotsSoundManager::PlaySFX("reels/expanding-wild");
}

void ZovaZivuFillBar::TurnToWild(int reel) {
  filledStars.at(reel)->GoWild();
  if (reel + 1 == std::ssize(filledStars)) return;
  ReelsManager::Instance()->reelFX()->Stop<ReelFXTypeScrollingRainbow>(reel + 1);
  filledStars[reel + 1]->HideWild();
}

void ZovaZivuFillBar::SpinFinished(int reel) {
  if (reel != pouring_) return;
  pouring_ = -1;
  ReelsManager::Instance()->reelFX()->Stop<ReelFXTypeScrollingRainbow>(reel);
  ShowStar(reel);
}
