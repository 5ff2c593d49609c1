/*
 * Gives interface tests a stage and an object built from markup, and reports where its children
 * stand.
 */
#pragma once
#include <gtest/gtest.h>

#include "core/Text.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Template.h"

// One object with the given components and children, on an empty stage.
class Behaviours : public testing::Test {
 protected:
  Object* Make(std::string_view inside) {
    return Template::MakeFromText(Str(R"(<Object name="It">)", inside, "</Object>"));
  }
  static void ShowAnew(Object* object) {
    object->SetActive(false);
    object->SetActive(true);
  }
  // Skips children that are off and rounds the rest: (0, 0) and (100.4, -50) give "0 0; 100 -50".
  static std::string PlacesOf(const Object* parent) {
    std::vector<std::string> places;
    for (const Object* child : parent->Children()) {
      Vec3 at = child->Position();
      if (child->IsOn()) places.push_back(Str(std::lround(at.x), " ", std::lround(at.y)));
    }
    return Join(places, "; ");
  }
  // Reading the complaints empties them, so a test that provokes some must read them itself.
  void TearDown() override { EXPECT_EQ(stage.Complaints(), ""); }
  Stage stage;
};
