/*
 * Copies an object's place, turn and scale into a value and back again, with the turn brought into
 * one full circle on the way in.
 */
#pragma once
// An object's place, turn and scale as a template writes them: "0 40 | 0 0 90 | 1.2".
#include "game/ui/transforms/TextRecord.h"
#include "runtime/scene/Object.h"

struct LocalPose {
  Vec3 position, rotation, scale{1, 1, 1};
  auto Parts() { return std::tie(position, rotation, scale); }

  static LocalPose Of(const Object* object) {
    // From 0 up to 360: -90 gives -90 - 360 * -1 = 270, and 360 gives 0.
    auto within = [](float degrees) { return degrees - 360 * std::floor(degrees / 360); };
    Vec3 turn = object->Turn();
    return {object->Position(), {within(turn.x), within(turn.y), within(turn.z)}, object->Scale()};
  }
  void ApplyTo(Object* object) const {
    object->SetPosition(position);
    object->SetTurn(rotation);
    object->SetScale(scale);
  }
};
