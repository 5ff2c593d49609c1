/*
 * Declares the bars, the notices that move them and the components that answer. A notice reaches
 * Show or Hide, which pass through the lock to the virtual Toggle; the two notices that carry a
 * list of bars go to their own handlers, which set or clear the lock and call Toggle themselves. A
 * new kind of reaction needs only a Toggle, a Describe being inherited.
 */
#pragma once
// The five bars around the reels, and other controls, hide and come back on notices. Each kind of
// reaction is a component:
//
//   <ToggleStatusBarPosition controlType="TopStatusBar"/><TweenPosition from="0 200 0" to="0 0 0"/>
//   <ToggleStatusBarAlpha controlType="BetControls"/><Panel/>
//
// kHideStatusBar, which names several, also locks: only kShowStatusBar brings such a bar back.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "core/EnumTable.h"
#include "game/app/bus/Notification.h"
#include "runtime/scene/Component.h"

// These names are what scene files write in controlType, so renaming one breaks the scenes that
// use it.
NAMED_ENUM(ControlsType, BottomStatusBar = 0, TopStatusBar = 1, RightStatusBar = 2,
           LeftStatusBar = 3, BetControls = 4, Other = 5)

inline constexpr Notice<> kShowBottomStatusBar{"OnShowBottomStatusBar"};
inline constexpr Notice<> kHideBottomStatusBar{"OnHideBottomStatusBar"};
inline constexpr Notice<> kShowTopStatusBar{"OnShowTopStatusBar"};
inline constexpr Notice<> kHideTopStatusBar{"OnHideTopStatusBar"};
inline constexpr Notice<> kShowRightStatusBar{"OnShowRightStatusBar"};
inline constexpr Notice<> kHideRightStatusBar{"OnHideRightStatusBar"};
inline constexpr Notice<> kShowLeftStatusBar{"OnShowLeftStatusBar"};
inline constexpr Notice<> kHideLeftStatusBar{"OnHideLeftStatusBar"};
inline constexpr Notice<> kShowBetControls{"OnShowBetControls"};
inline constexpr Notice<> kHideBetControls{"OnHideBetControls"};
inline constexpr Notice<> kShowOtherControls{"OnShowOtherControls"};
inline constexpr Notice<> kHideOtherControls{"OnHideOtherControls"};
using BarsNotice = Notice<std::vector<ControlsType>>;
// The value lists the bars that are meant; a component whose controlType is not in it ignores the
// notice.
inline constexpr BarsNotice kShowStatusBar{"OnShowStatusBar", "ControlsType"};
inline constexpr BarsNotice kHideStatusBar{"OnHideStatusBar", "ControlsType"};

struct BarNotices {
  Notice<> shows, hides;
};
// OnCreated looks up its pair here without a check, so each new ControlsType needs an entry.
inline constexpr EnumTable<ControlsType, BarNotices> kBarNotices{
    {ControlsType::BottomStatusBar, {kShowBottomStatusBar, kHideBottomStatusBar}},
    {ControlsType::TopStatusBar, {kShowTopStatusBar, kHideTopStatusBar}},
    {ControlsType::RightStatusBar, {kShowRightStatusBar, kHideRightStatusBar}},
    {ControlsType::LeftStatusBar, {kShowLeftStatusBar, kHideLeftStatusBar}},
    {ControlsType::BetControls, {kShowBetControls, kHideBetControls}},
    {ControlsType::Other, {kShowOtherControls, kHideOtherControls}}};

class ToggleStatusBarBase : public Component {
 public:
  static void Describe(ClassTable<ToggleStatusBarBase>& t);
  ControlsType controlType = ControlsType::BottomStatusBar;

  // Reached by name and from the bar's own notice. After a kHideStatusBar naming TopStatusBar, an
  // OnShowTopStatusBar changes nothing; a kShowStatusBar naming it lifts the lock and shows the
  // bar.
  virtual void Show() { ToggleUnlessLocked(true); }
  virtual void Hide() { ToggleUnlessLocked(false); }
  virtual void Toggle(bool direction) = 0;  // true shows
  // Asked once, in OnCreated. A kind that returns false doesn't observe the two locking notices,
  // so they can't lock it.
  virtual bool CanBeLocked() const { return true; }

  void OnShowStatusBar(const Notification& notice);
  void OnHideStatusBar(const Notification& notice);
  void OnCreated() override;

 private:
  void ToggleUnlessLocked(bool direction);
  bool IsMeant(const Notification& notice) const;
  // Set by OnHideStatusBar and cleared by OnShowStatusBar; Hide leaves it alone, so a bar hidden
  // that way comes back with a plain Show.
  bool forceHide = false;
};

class ToggleStatusBarAlpha : public ToggleStatusBarBase {  // fades its panel
 public:
  void Toggle(bool direction) override;
};

class ToggleStatusBarPosition : public ToggleStatusBarBase {  // plays the TweenPosition beside it
 public:
  void Toggle(bool direction) override;
};
