#pragma once
// A machine's own art on its poster.
#include <string>

#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "runtime/math/Geometry.h"

// A picture of the machine's atlas, darker while it can't be played. Without one it hides.
class MachineSprite : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineSprite>& t);
  std::string spriteName;
  Colour LOCKED_TINT{0.5f, 0.5f, 0.5f, 1};

  void onUpdate(MachineButtonState state) override;
  void softUpdate(MachineButtonState state) override;

 protected:
  virtual std::string PictureOf(const LevelDefinition& level) const;
};

// Its logo; for a machine without one, its name in letters.
class MachineTexture : public MachineSprite {
 public:
  static void Describe(ClassTable<MachineTexture>& t);
  Ref<class Label> title;
  void onUpdate(MachineButtonState state) override;

 protected:
  std::string PictureOf(const LevelDefinition& level) const override;
};
