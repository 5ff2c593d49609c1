#pragma once
// Buttons, windows and troughs that dress themselves in the colour theme: a fill, a bevel on it and
// perhaps a label, all laid out from one size.
//
//   <NiceButton size="300 96" buttonStyle="Important" useLabel="true"/>
#include <string>

#include "game/ui/themes/GameColorTheme.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class NiceWidget : public Component {
 public:
  static void Describe(ClassTable<NiceWidget>& t);
  Vec2 size{1, 1};      // left so: that of its background
  float scaleComp = 1;  // how large its borders show
  bool useBevelOverlay = true, useLabel = false;
  Ref<Label> label;
  Ref<Object> _overlayParent, _labelParent;  // of older templates; they are dissolved

  Sprite* background();
  virtual void OnSizeChange();
  virtual void UpdateOverlay();
  virtual void UpdateColorTheme() {}
  void ApplyColorTheme(GameColorThemeSettings setting);
  void ApplyColorThemeBackground(GameColorThemeSettings setting);
  void ApplyColorThemeLabel(GameColorThemeSettings setting);
  virtual void SetColor(Colour colour);  // the theme leaves it alone from then on

  void ToggleLabel(bool on);
  Label* FindLabel() const;
  Label* InstantiateLabel(const std::string& text);

  void OnCreated() override { InitNiceWidget(); }

 protected:
  virtual void InitNiceWidget();
  virtual Sprite* GetBackground() = 0;
  virtual void SetOverlayTheme(Sprite* overlay, GameColorThemeSettings setting);
  Sprite* GetOverlay();
  Sprite* MakeDefaultSprite(Object* on, int depth, Vec2 usual);
  Sprite* ChildBackground(int depth, Vec2 usual);
  void UpdateCollider(int depth);

 private:
  void TryRemoveParent(Object* parent);
  Ref<Sprite> _background, _overlay;
};

NAMED_ENUM(ButtonStyle, None, Default, Secondary, Important, Subtle)

class NiceButton : public NiceWidget {
 public:
  static void Describe(ClassTable<NiceButton>& t);
  ButtonStyle buttonStyle = ButtonStyle::Default;

  void OnSizeChange() override;
  void UpdateOverlay() override;
  void UpdateColorTheme() override;
  void SetColor(Colour colour) override;
  void SetColor_Multiply(float by);

 protected:
  void InitNiceWidget() override;
  Sprite* GetBackground() override;
};

class NiceWindow : public NiceWidget {
 public:
  void OnSizeChange() override;
  void UpdateOverlay() override;
  void UpdateColorTheme() override;

 protected:
  Sprite* GetBackground() override { return ChildBackground(3, {500, 400}); }
};

class NiceTrough : public NiceWidget {
 public:
  void UpdateOverlay() override;

 protected:
  Sprite* GetBackground() override { return ChildBackground(5, {470, 220}); }
  void SetOverlayTheme(Sprite* overlay, GameColorThemeSettings setting) override;
};

namespace NiceWidgetGenerator {
NiceButton* GenerateNiceButton(Object* parent, const std::string& text);
NiceWindow* GenerateNiceWindow(Object* parent);
}  // namespace NiceWidgetGenerator
