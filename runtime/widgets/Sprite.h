#pragma once
// Shows a picture:
//   <Sprite picture="ui/panel" size="600 300"/>                its border keeps its size
//   <Sprite picture="ui/ring" fill="Clockwise" amount="0.4"/>  a part of it
// The atlas and the name in it can change apart: sprite->SetSprite("05 BLUR").
#include <string>

#include "runtime/draw/Canvas.h"
#include "runtime/widgets/Widget.h"

class Atlas;

class Sprite : public Widget {
 public:
  static void Describe(ClassTable<Sprite>& t);

  bool sliced = true;  // keeps the border of a picture that has one
  float border = 1;    // how large that is shown: 0.5 suits small frames
  bool centre = true;  // false: such a picture shows its border alone
  Blend blend = Blend::Normal;
  Colour bottom{1, 1, 1, 0};  // with alpha: the lower edge's colour, running into `colour`
  bool sideways = false;      // `bottom` is the right edge's instead
  ::Fill fill = ::Fill::Right;
  float amount = 1;  // how much of it shows, filled in that direction

  // "ui/panel": the atlas and the sprite's name in it.
  const std::string& Picture() const { return name_; }
  void SetPicture(const std::string& name);
  std::string AtlasName() const;
  void SetAtlas(const std::string& name);
  std::string SpriteName() const;
  void SetSprite(const std::string& name);
  void Show(::Picture picture);  // one without a name, or found before
  ::Picture Shown();

  // As large as the picture, in whichever habit this widget is sized.
  void FitPicture();

  Vec2 NaturalSize() override { return Shown().Size(); }
  void Draw(Canvas& canvas) override;

 private:
  void DrawShaded(Canvas& canvas, const Frame& frame, const Rect& edges);
  std::string name_;
  ::Picture picture_;
  bool found_ = true;
};
