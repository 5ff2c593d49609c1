/*
 * Shifts the part of a picture that a view shows, frame by frame. The subclasses of TextureOffset
 * work out a step in OnFrame and hand it to MoveBy, which adds it to one remembered offset and
 * writes that to the views found in OnCreated. UITextureScrollUVSync remembers nothing and works
 * its offset out from the clock. At the end, a separate component sets a sprite's picture once,
 * when it is created.
 */
#include "game/shelf/motion/TextureScrollers.h"

#include "core/Random.h"
#include "game/app/config/AppConfigs.h"
#include "game/ui/colours/Materials.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(TextureOffset, Component)
void TextureOffset::Describe(ClassTable<TextureOffset>& t) {
  t.Field("resetOnEnable", &TextureOffset::resetOnEnable);
  t.Field("useSharedMaterial", &TextureOffset::useSharedMaterial);
  t.Call("SynchronizeUVs", &TextureOffset::SynchronizeUVs);
}

void TextureOffset::OnCreated() {
  for (Widget* user : Materials::Users(Owner(), useSharedMaterial)) {
    if (auto* view = dynamic_cast<TextureView*>(user)) views_.push_back(view);
  }
  // The first view's offset becomes the start for all of them, since MoveBy writes the same offset
  // to each.
  if (!views_.empty()) currentUV = originalUV = {views_[0]->part.x, views_[0]->part.y};
}

void TextureOffset::OnEnabled() {
  // This changes only the remembered offset; the views show it with the next MoveBy.
  if (resetOnEnable) SynchronizeUVs();
}

void TextureOffset::MoveBy(Vec2 step) {
  // An offset that reaches 1 either way starts again at 0 and loses the excess: 0.98 + 0.05 gives
  // 0, not 0.03.
  auto around = [](float offset) { return std::abs(offset) >= 1 ? 0 : offset; };
  currentUV = {around(currentUV.x + step.x), around(currentUV.y + step.y)};
  for (TextureView* view : views_) {
    if (view) view->part.x = currentUV.x, view->part.y = currentUV.y;
  }
}

REGISTER_COMPONENT(TextureScrollUV, TextureOffset)
void TextureScrollUV::Describe(ClassTable<TextureScrollUV>& t) {
  t.Field("scrollSpeed", &TextureScrollUV::scrollSpeed);
}

void TextureScrollUV::OnFrame() { MoveBy(scrollSpeed * Time::Delta()); }

// At an even speed.
class UITextureScrollUV : public TextureScrollUV {};
REGISTER_COMPONENT(UITextureScrollUV, TextureScrollUV)

// By the game's clock, so that all of one speed are in step, whenever each was shown.
class UITextureScrollUVSync : public Component {
 public:
  static void Describe(ClassTable<UITextureScrollUVSync>& t) {
    t.Field("scrollSpeed", &UITextureScrollUVSync::scrollSpeed);
  }
  Vec2 scrollSpeed;

  void OnFrame() override {
    auto* view = Get<TextureView>();
    if (!view) return;
    // Only the fraction counts: at 7.5 seconds and speed 0.5 the product is 3.75 and the offset
    // 0.75. A negative speed gives a negative offset.
    view->part.x = static_cast<float>(std::fmod(Time::Now() * scrollSpeed.x, 1));
    view->part.y = static_cast<float>(std::fmod(Time::Now() * scrollSpeed.y, 1));
  }
};
REGISTER_COMPONENT(UITextureScrollUVSync, Component)

REGISTER_COMPONENT(TextureUpdateUV, TextureOffset)
void TextureUpdateUV::Describe(ClassTable<TextureUpdateUV>& t) {
  using Self = TextureUpdateUV;
  t.Field("IsHorizontal", &Self::IsHorizontal).Field("Consecutive", &Self::Consecutive);
  t.Field("TextureScale", &Self::TextureScale).Field("scrollSpeed", &Self::scrollSpeed);
  t.Field("sheetCount", &Self::sheetCount).Field("updateSpeed", &Self::updateSpeed);
  t.Field("color", &Self::color);
}

void TextureUpdateUV::OnCreated() {
  // This comes first because it fills views_, which the loop below goes through.
  TextureOffset::OnCreated();
  for (TextureView* view : views_) {
    view->colour = color;
    view->part.width = TextureScale.x, view->part.height = TextureScale.y;
  }
}

void TextureUpdateUV::OnFrame() {
  Vec2 step = (IsHorizontal ? Vec2{1, 0} : Vec2{0, 1}) * (scrollSpeed * Time::Delta());
  // The timer runs only when there is more than one frame. It restarts from 0, so at most one
  // change of frame happens in each call, however long the call's time step.
  if (sheetCount > 1 && (updateSpeedTimer += Time::Delta()) > updateSpeed) {
    updateSpeedTimer = 0;
    // With 4 frames in a row the step is 1 / 4, so y goes 0, 0.25, 0.5, 0.75 and then, on reaching
    // 1, back to 0 in MoveBy.
    step.y += (Consecutive ? 1 : std::trunc(Random::Looks().Range(1, sheetCount - 1))) / sheetCount;
  }
  MoveBy(step);
}

// A picture from the art folder that is named after the game's variant.
class LoadTextureFromSlotsResources : public Component {
 public:
  static void Describe(ClassTable<LoadTextureFromSlotsResources>& t) {
    t.Field("textureName", &LoadTextureFromSlotsResources::textureName);
    t.Field("attachTextureToTarget", &LoadTextureFromSlotsResources::attachTextureToTarget);
  }
  std::string textureName;  // "/curtain"
  Ref<Sprite> attachTextureToTarget;

  void OnCreated() override {
    // Nothing is put between the two parts, so textureName has to bring its own slash.
    attachTextureToTarget->SetPicture(AppConfigs::Get().appConfig.gamePathName + textureName);
  }
};
REGISTER_COMPONENT(LoadTextureFromSlotsResources, Component)
