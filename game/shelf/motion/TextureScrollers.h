#pragma once
// Move the picture within the TextureView beside them, in ways that its own `scroll` doesn't.
// Speeds are in pictures a second.
#include <vector>

#include "runtime/widgets/TextureView.h"

// What they share: the view, and where its picture began.
class TextureOffset : public Component {
 public:
  static void Describe(ClassTable<TextureOffset>& t);
  bool resetOnEnable = false;
  bool useSharedMaterial = false;  // every view of the same picture moves with it

  void SynchronizeUVs() { currentUV = originalUV; }  // several that do so run in step
  void OnCreated() override;
  void OnEnabled() override;

 protected:
  void MoveBy(Vec2 step);
  std::vector<Ref<TextureView>> views_;

 private:
  Vec2 currentUV, originalUV;
};

// Goes round, and can be set back, so that several stay in step.
class TextureScrollUV : public TextureOffset {
 public:
  static void Describe(ClassTable<TextureScrollUV>& t);
  Vec2 scrollSpeed;
  void OnFrame() override;
};

// Also steps through the frames of a sheet, which lie above each other.
class TextureUpdateUV : public TextureOffset {
 public:
  static void Describe(ClassTable<TextureUpdateUV>& t);
  bool IsHorizontal = true;
  bool Consecutive = true;  // false: any other frame comes next
  Vec2 TextureScale{1, 1};
  float scrollSpeed = 0, sheetCount = 1, updateSpeed = 0.05f;
  Colour color;

  void OnCreated() override;
  void OnFrame() override;

 private:
  float updateSpeedTimer = 0;
};
