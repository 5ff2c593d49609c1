/*
 * Keeps an effect lined up with its reel and switches it on and off. Enabling, Play, an accepted
 * SetReel and each UpdateLogic all run PositionAndScaleToReel, so the placement follows the reel.
 * That method can also subscribe to the reel's stop, which leads through OnReelStop back to Stop.
 */
#include "game/reels/effects/ReelFXType.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/HiddenRows.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ReelFXType, FrameSkipper)

void ReelFXType::Describe(ClassTable<ReelFXType>& t) {
  t.Field("instanceOptions", &ReelFXType::instanceOptions).Field("panel", &ReelFXType::panel);
  t.Field("activeOnStart", &ReelFXType::activeOnStart);
  t.Field("doNotPosition", &ReelFXType::doNotPosition);
  t.Field("stopFXWhenReelStops", &ReelFXType::stopFXWhenReelStops);
  t.Field("positionToReelDifference", &ReelFXType::positionToReelDifference);
  t.Field("scaleToReelDifference", &ReelFXType::scaleToReelDifference);
  t.Field("scaleToReelHeightRoot", &ReelFXType::scaleToReelHeightRoot);
}

void ReelFXType::OnEnabled() { PositionAndScaleToReel(); }

void ReelFXType::Play() {
  isPlaying_ = true;
  SetActive(true);
  PositionAndScaleToReel();
}

// The base ignores the time scale; an effect that depends on it overrides this.
void ReelFXType::PlayWithTimeScale(float) { Play(); }

void ReelFXType::Stop() {
  isPlaying_ = false;
  SetActive(false);
}

void ReelFXType::SetReel(int number) {
  // Only PerReelSolo can change its reel later. A GlobalSingle asked for reel 2 and then for reel
  // 4 keeps 2.
  if (instanceOptions != ReelFXInstances::PerReelSolo && reelHasBeenSet_) return;
  reelHasBeenSet_ = true;
  reelNumber = number;
  PositionAndScaleToReel();
}

void ReelFXType::PositionAndScaleToReel() {
  ReelsManager* reels = ReelsManager::Instance();
  // The last case adds just FullSymbols on MainGameUI. Effects that are on no reel are neither
  // moved nor subscribed to a stop.
  bool isOnReel =
      instanceOptions == ReelFXInstances::PerReelMulti ||
      instanceOptions == ReelFXInstances::PerReelSolo ||
      (panel == ReelFXLayer::MainGameUI && instanceOptions != ReelFXInstances::GlobalSingle);
  Reel* reel = reels && isOnReel ? reels->GetReel(reelNumber) : nullptr;
  if (!reel) return;
  if (!doNotPosition) {
    Vec3 target = reelsCamera ? reel->GetAnchorPoint(Side::Centre)
                              : SymbolPositionManager::Instance()->GetCenterOfReelPosition(
                                    CameraSpace::GAME, reelNumber);
    Owner()->SetWorldPosition({target.x, target.y, Owner()->WorldPosition().z});
  }
  // This runs with every update, so the listener is added only when the reel changes. The old reel
  // is released first, or its stop would end an effect that has moved on.
  if (stopFXWhenReelStops && watched_.Get() != reel) {
    if (watched_) watched_->onStopped.Remove(this);
    watched_ = reel;
    reel->onStopped.Add(this, [this] { OnReelStop(); });
  }
  if (scaleToReelHeightRoot) FitToReel(*reel);
}

// To the rows that are in play.
void ReelFXType::FitToReel(const Reel& reel) {
  Rect rows = reel.RowsArea(PlayedMachine().VisibleRows(reel.reelNumber));
  // Hidden rows come off at both ends: with one and a spacing of 150, the height shrinks by 300
  // around the same centre.
  const auto hidden = static_cast<float>(2 * HiddenRows(PlayedMachine()));
  rows = Rect::Around(rows.Centre(),
                      {rows.width, rows.height - hidden * MachineLook::Current().symbolSpacing});
  scaleToReelHeightRoot->SetPosition(rows.Centre());
  // Rows of 130 by 690 give a scale of 0.5 by 1.
  scaleToReelHeightRoot->SetScale({rows.width / kDrawnFor.x, rows.height / kDrawnFor.y, 1});
}

void ReelFXType::OnReelStop() {
  if (isPlaying_) Stop();
}
