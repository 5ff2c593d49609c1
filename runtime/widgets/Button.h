#pragma once
// Does something when it is tapped. It gives way under the finger and springs back, with all that
// lies below its object. Templates in ui/ have the game's looks:
//
//   <Object name="Play" base="ui/Button" at="0 -300">
//     <Button text="PLAY" icon="ui/coin" onClick="#Lobby.Open(volcano)"/>
//   </Object>
//   button->onClick.Add(this, [this] { Play(); });
#include <string>

#include "runtime/scene/Event.h"
#include "runtime/widgets/TapArea.h"

class Label;
class Sprite;

class Button : public TapArea {
 public:
  static void Describe(ClassTable<Button>& t);

  Event onClick, onPress, onRelease, onHold;
  std::string sound = "ui/click";
  float holdAfter = 0.5f;  // seconds; after a hold no click follows
  float holdEvery = 0;     // above 0: onHold again and again
  float restAfter = 0;     // seconds after a click in which no other counts

  // Of the objects Label and Icon just below it, which it keeps inside and in the middle. A text
  // that stands elsewhere is called Text.
  std::string Text() const;
  void SetText(const std::string& text);
  std::string Icon() const;  // "ui/coin"
  void SetIcon(const std::string& picture);

  // How it looks: sizes, tints, and other sprites of its picture's atlas.
  Ref<Object> moves;  // itself, unless told otherwise
  float hoverScale = 1.04f, pressScale = 0.92f;
  Colour pressTint{0.9f, 0.87f, 0.94f, 1}, offTint{0.5f, 0.46f, 0.6f, 1};
  std::string hoverSprite, pressSprite, offSprite;

  // One that can't be used now looks so, and still catches the pointer.
  bool IsUsable() const { return usable_; }
  void SetUsable(bool usable);
  bool IsPressed() const;
  void Click();  // as if tapped, if it can be used

  // Messages of the pointer.
  virtual void OnClick();
  void OnPress(bool pressed);
  void OnHover(bool hovered) { hovered_ = hovered; }

  void OnEnabled() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;

 protected:
  virtual void Act() {}  // what a click does besides its event

 private:
  Object* Moved() const { return moves ? moves.Get() : Owner(); }
  void Spring();
  void ShowState();
  void PlaceFace();

  bool usable_ = true, pressed_ = false, hovered_ = false, held_ = false;
  double holdAt_ = 0, restUntil_ = 0;
  float stretch_ = 1, speed_ = 0;  // how it is scaled now, and how that changes
  Vec3 rest_, shown_;              // its scale without and with that
  int state_ = 0;
  std::string normalSprite_;
  Ref<Label> label_;
  Ref<Sprite> icon_;
  Vec2 facePlacedFor_;
  float faceWidth_ = 0;
};
