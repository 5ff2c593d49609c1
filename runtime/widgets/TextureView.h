#pragma once
// A picture that moves within its frame: clouds, a pattern, light that runs along a rim.
//   <TextureView picture="ui/gleam" size="800 120" scroll="0.2 0" blend="Add"/>
#include "runtime/widgets/Sprite.h"

class TextureView : public Sprite {
 public:
  static void Describe(ClassTable<TextureView>& t);

  Rect part{0, 0, 1, 1};  // of the picture, from its lower left; beyond 1 it repeats
  Vec2 scroll;            // how many pictures pass in a second
  bool tiles = false;     // repeats at its own size instead of being stretched

  void Draw(Canvas& canvas) override;

 private:
  double last_ = 0;
};
