#pragma once
// The base of all effects that lie on, around or behind the reels. There is one template a class;
// the reels view makes its instances once, and anybody plays them by class and reel:
//
//   reels->reelFX()->Play<ReelFXTypeNudge>(reel);
#include "core/Enum.h"
#include "game/app/time/FrameSkipper.h"

class Reel;

// How many instances a class gets, and which one a number means.
NAMED_ENUM(ReelFXInstances, PerReelMulti = 0,  // one for each reel
           PerReelSolo = 1,                    // one, which moves to the reel that is asked for
           GlobalSingle = 2,                   // one, which stays
           FullSymbols = 3)                    // 15, by index

NAMED_ENUM(ReelFXLayer, ReelsForegroundOnTop = 0, ReelsForegroundMiddle = 1, ReelsBackground = 2,
           MainGameUI = 3, FreeSpin = 4)

class ReelFXType : public FrameSkipper {
 public:
  static void Describe(ClassTable<ReelFXType>& t);

  // --- as the template says
  ReelFXInstances instanceOptions = ReelFXInstances::PerReelMulti;
  ReelFXLayer panel = ReelFXLayer::ReelsForegroundMiddle;
  bool activeOnStart = false;
  bool doNotPosition = false;
  bool stopFXWhenReelStops = false;
  // Among the bars of the screen, it keeps to the reels' window.
  bool positionToReelDifference = true, scaleToReelDifference = true;
  Ref<Object> scaleToReelHeightRoot;  // drawn for a reel of kDrawnFor, and fitted to the machine's
  static constexpr Vec2 kDrawnFor{260, 690};

  bool reelsCamera = true;  // placed in the reels' space, else in that of the game's screen
  int reelNumber = 0;

  virtual void Play();
  virtual void PlayWithTimeScale(float effectTimeScale);
  virtual void Stop();
  bool isPlaying() const { return isPlaying_; }

  void SetReel(int number);
  int GetReelNumber() const { return reelNumber; }
  void PositionAndScaleToReel();
  void OnReelStop();

  void OnEnabled() override;
  void UpdateLogic() override { PositionAndScaleToReel(); }

 protected:
  bool isPlaying_ = false;

 private:
  void FitToReel(const Reel& reel);
  bool reelHasBeenSet_ = false;
  Ref<Reel> watched_;
};
