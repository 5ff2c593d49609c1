/*
 * Adjusts an object's scale to the window's proportions, its pose to the running game, or its
 * place to that of a tagged object. The scale is worked out anew in each frame unless it is wanted
 * only once. The other two act on start, and the tagged one can hand over to an anchor that goes
 * on following. The three share no state.
 */
#include "game/shelf/places/Placement.h"

#include <algorithm>

#include "core/Log.h"
#include "game/ui/layout/WorldToScreenSpaceAnchor.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/SceneView.h"

// --- ScaleBasedOnAspectRatio

REGISTER_COMPONENT(ScaleBasedOnAspectRatio, Component)
void ScaleBasedOnAspectRatio::Describe(ClassTable<ScaleBasedOnAspectRatio>& t) {
  t.Field("aspectRatioMin", &ScaleBasedOnAspectRatio::aspectRatioMin)
      .Field("aspectRatioMax", &ScaleBasedOnAspectRatio::aspectRatioMax)
      .Field("scaleToAtMin", &ScaleBasedOnAspectRatio::scaleToAtMin)
      .Field("scaleToAtMax", &ScaleBasedOnAspectRatio::scaleToAtMax)
      .Field("alsoScaleZAxis", &ScaleBasedOnAspectRatio::alsoScaleZAxis)
      .Field("onlyUpdateOnce", &ScaleBasedOnAspectRatio::onlyUpdateOnce);
}

// Blends linearly between the two scales and holds the nearer one outside the range. With the
// defaults, a ratio of 1.165 lies half-way and gives 1.1. If both limits are equal, one of the
// early returns catches the ratio before the division by their difference.
float ScaleBasedOnAspectRatio::ScaleAt(float aspectRatio) const {
  if (aspectRatio <= aspectRatioMin) return scaleToAtMin;
  if (aspectRatio >= aspectRatioMax) return scaleToAtMax;
  float part = (aspectRatio - aspectRatioMin) / (aspectRatioMax - aspectRatioMin);
  return scaleToAtMin + part * (scaleToAtMax - scaleToAtMin);
}

void ScaleBasedOnAspectRatio::OnFrame() {
  Vec2 window = SceneView::Size();
  // A height of at least 1 keeps a window without height from dividing by zero.
  float scale = ScaleAt(window.x / std::max(window.y, 1.f));
  Vec3 wanted(scale, scale, alsoScaleZAxis ? scale : 1);
  if (Owner()->Scale() != wanted) Owner()->SetScale(wanted);
  // The component goes after its first scaling, and the object keeps that scale.
  if (onlyUpdateOnce) Destroy();
}

// --- SetTransformBasedOnGame

REGISTER_COMPONENT(SetTransformBasedOnGame, Component)
void SetTransformBasedOnGame::Describe(ClassTable<SetTransformBasedOnGame>& t) {
  t.Field("gameNames", &SetTransformBasedOnGame::gameNames)
      .Field("position", &SetTransformBasedOnGame::position)
      .Field("rotation", &SetTransformBasedOnGame::rotation)
      .Field("scale", &SetTransformBasedOnGame::scale)
      .Field("applyScale", &SetTransformBasedOnGame::applyScale);
}

void SetTransformBasedOnGame::OnStart() {
  // In a game that isn't named, the object keeps the pose from its template.
  if (std::ranges::find(gameNames, GlobalGameNames::currentGame) == gameNames.end()) return;
  Owner()->SetPosition(position);
  Owner()->SetTurn(rotation);
  if (applyScale) Owner()->SetScale(scale);
}

// --- SetToPositionOfObjectWithTag

REGISTER_COMPONENT(SetToPositionOfObjectWithTag, Component)
void SetToPositionOfObjectWithTag::Describe(ClassTable<SetToPositionOfObjectWithTag>& t) {
  t.Field("tag", &SetToPositionOfObjectWithTag::tag)
      .Field("useWorldToScreenSpaceAnchor",
             &SetToPositionOfObjectWithTag::useWorldToScreenSpaceAnchor);
}

void SetToPositionOfObjectWithTag::OnStart() {
  Object* target = Scenes::FindTag(tag);
  if (!target) return Log::Error("Could not find object with tag " + tag);
  // Copies the place a single time; if the target moves later, the owner stays behind.
  if (!useWorldToScreenSpaceAnchor) return Owner()->SetWorldPosition(target->WorldPosition());
  auto* anchor = Owner()->Add<WorldToScreenSpaceAnchor>();
  anchor->anchorTo = target;
  // Keeps the anchor working after its first placement.
  anchor->doOnce = false;
}
