#pragma once
// One column of the reels. It winds up, spins as a drum of blurred symbols, and stops with a bounce
// on the symbols that the machine has drawn. The reels view tells it when; it tells the reels view
// what it does.
//
// Two things show in turn: the strip, which holds the symbols as they stand, and the drum. The new
// symbols are written into the strip when the drum takes over, so they are there when it returns.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/reels/view/ReelAnimationConfiguration.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"
#include "runtime/widgets/Pin.h"

class MachineFront;
class Panel;
class Reel2DSymbolsStrip;
class ReelDrum;
class ReelSymbol;
class ReelsManager;
struct ReelSpinModifier;

NAMED_ENUM(ReelState, idle = 0, spinning = 1, stopping = 2)

class Reel : public Component {
 public:
  static void Describe(ClassTable<Reel>& t);

  int reelNumber = 0;  // from the left, set before Init
  void Init(ReelsManager* reelsManager);
  Signal<> onStopped;

  // --- a spin
  void SetSpinDirection(int direction);  // 1 is down, -1 up
  void Spin();
  void Nudge(int scrollSteps, float nudgeDelay);  // by whole symbols, up for a count over 0
  void Stop();                                    // only while it spins
  void SetSpinTime(float seconds) { spinTimeRemaining = seconds; }
  void AddSpinTime(float seconds) { spinTimeRemaining += seconds; }
  float GetSpinTime() const { return spinTimeRemaining; }
  ReelState GetReelState() const { return currentReelState; }
  // Suspense, if the machine asks for it now: at the spin's start, or when its turn has come.
  void PlayAnticipationEffects(bool hasReached);

  // --- symbols. Rows count from the top of the window.
  void UpdateNextSymbolStripSprites();  // after the machine's grid changed
  void SetSymbol(const std::string& symbol, int row);
  Reel2DSymbolsStrip* GetSymbolStrip() const { return reel2DSymbolStrip; }
  ReelSymbol* GetSymbolObject(int row) const;
  std::string GetSymbolName(int row) const;
  Vec3 GetSymbolPosition(int row) const;  // in the world, without the reel's bounce
  Vec3 GetSymbolLocalPosition(int row) const;
  void SetPeripherierySymbolsVisible(bool state);
  void DestroyMotionBlurSymbols();

  // --- its window, around its middle. At first that shows all of its rows.
  Rect RowsArea(int rows) const;  // of so many, from the top
  void SetClip(const Rect& area);

  // --- measures, in the world
  Vec3 GetAnchorPoint(Side side) const;
  float GetReelWidth() const;
  float GetReelHeight() const;
  float GetSymbolScale() const;  // the height of a symbol

  std::string GetDebugText() const;

  void OnFrame() override;
  void StartDrumLater() { WindUpComplete(); }

 private:
  MachineFront& machine() const;
  const ReelSpinModifier& Modifier(int reel) const;
  void BuildDrum();
  void FillDrum();
  void WindUpComplete();
  void SpinStopped();
  void Bounce();
  void OnReelHasSettled();
  void EndSuspense();  // this reel's, and that of others which burn only until it lands
  void PrehighlightSymbols();
  void PlayLandingSound(const std::string& symbol);
  void ShowSymbolStrip(bool show);
  Routine ShowDrumAtEndOfFrame(bool show);
  void ShowDrum(bool show);
  void RestSymbols();  // where they belong

  ReelState currentReelState = ReelState::idle;
  Ref<ReelsManager> reelsManager_;
  Ref<Object> symbolsRoot;  // moves with the wind-up and the bounce
  Ref<Panel> window_;       // cuts the symbols off
  Ref<ReelDrum> drum_;
  Ref<Reel2DSymbolsStrip> reel2DSymbolStrip;
  ReelAnimationConfiguration animConfig;
  int spinDirection = 1;
  float spinSpeedRandomize = 0.2f;
  float rotationStep = 0;  // degrees a frame
  bool inWindup = false;   // or nudging: the drum stands
  float spinTimeRemaining = 0, spunFor = 0;
  bool playingAnticipationEffect = false;
  RoutineHandle drumSwitch_;
};
