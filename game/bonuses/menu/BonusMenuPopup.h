#pragma once
// The lobby's bonuses side by side. An item is a class on BMI_Abstract, a template on
// bonus_menu/Item, and a name in the list of windows/BonusMenuPopup.
#include <string>
#include <vector>

#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/menu/BonusMenuController.h"

class BMI_Abstract;
class Label;

class BonusMenuPopup : public Component {
 public:
  static void Describe(ClassTable<BonusMenuPopup>& t);

  Ref<Object> grid;
  std::vector<std::string> items;  // templates in bonus_menu

  void Close(bool returnToMenuAfter);
  void OnCreated() override;
  void OnEnabled() override { ShowItems(); }
  void OnFrame() override { ShowItems(); }

 private:
  void ShowItems();
  void OnCloseButtonClicked() { Close(false); }

  std::vector<Ref<BMI_Abstract>> spawnedButtons;
};

// The frame that every item wears.
class SharedBMIContent : public Component {
 public:
  static void Describe(ClassTable<SharedBMIContent>& t);

  Ref<Label> TitleLabel, TimerLabel, LockedTextTop, LockedTextBottom, LockedTextCenter, ToolTipText;
  Ref<Object> BonusReadyBanner, BackgroundBonusReady, LockedGroup, LockSprite, ToolTip;

  void ShowToolTip(const std::string& text, float seconds);
  void CloseToolTip();
  void OnDisabled() override { CloseToolTip(); }
};

class BMI_Abstract : public FrameSkipper {
 public:
  static void Describe(ClassTable<BMI_Abstract>& t);

  Ref<BonusMenuPopup> BonusMenu;

  virtual bool FeatureCanBeShown() const { return true; }
  void OnEnabled() override { UpdateLogic(); }
  void UpdateLogic() override;

 protected:
  struct LockedTexts {
    std::string top, bottom, center;
  };
  static LockedTexts Requires(std::string what);

  virtual Bonuses GetBonusType() const { return Bonuses::NOT_SET; }
  virtual std::string GetFeatureNameString() const { return {}; }
  virtual bool FeatureShowsTimer() const { return true; }
  virtual bool IsLocked() const { return false; }
  virtual LockedTexts GetLockedExplanation() const { return {}; }
  virtual bool BonusReadyToCollect() const;
  virtual void UpdateButtonState() {}
  virtual void HandleBonusClicked() {}

  bool IsReady() const { return !IsLocked() && BonusReadyToCollect(); }
  void CloseBonusMenuPopup(bool returnToMenuAfter) { BonusMenu->Close(returnToMenuAfter); }
  void Refuse();  // a tap that leads nowhere now
  SharedBMIContent& SharedContent() const { return *Get<SharedBMIContent>(); }

 private:
  void OnClick() { HandleBonusClicked(); }
};
