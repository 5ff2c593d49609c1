#pragma once
// Last Dinosaur Picnic. The window of a mini reel. It turns from Spin until Stop, and then shows
// the lines that have won.
#include <array>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/engine/machine/Grid.h"
#include "runtime/draw/Picture.h"
#include "runtime/widgets/Widget.h"

class FireMeteorBonus9Line;

class MiniReels : public Widget {
 public:
  static void Describe(ClassTable<MiniReels>&) {}
  static constexpr int kSide = 3;
  static std::string PictureOf(Symbol symbol);  // empty for a blank

  void Spin(const FireMeteorBonus9Line& bonus);  // keeps all that it needs of it
  Routine Stop(float secondsAReel);

  void OnFrame() override;
  void Draw(Canvas& canvas) override;

 private:
  struct Column {
    std::vector<Picture> strip;
    int stop = 0;
    float top = 0;  // the place of the strip that is in the first row
    bool turns = false;
  };
  Vec2 Centre(int reel, float row);

  std::array<Column, kSide> columns_;
  std::vector<Line> wins_;
  CellSet winning_;
  bool stands_ = false;
};
