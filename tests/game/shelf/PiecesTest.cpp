/*
 * Checks small pieces of the shelf: a scale that grows with the window's aspect ratio, tables from
 * reel numbers to sprite names, and components that keep an object or a list of templates from
 * being there twice. The first two are asked with plain values; the others make real objects in
 * the bench's fixture.
 */
#include "game/shelf/machine/ReelSets.h"
#include "game/shelf/places/PerGameTemplateLoader.h"
#include "game/shelf/places/Placement.h"
#include "tests/game/ui/behaviours/Bench.h"

TEST(PlacementTest, WiderWindowsLeaveMoreRoom) {
  ScaleBasedOnAspectRatio scale;
  EXPECT_FLOAT_EQ(scale.ScaleAt(0.5f), 1);
  EXPECT_FLOAT_EQ(scale.ScaleAt(1.165f), 1.1f);
  EXPECT_FLOAT_EQ(scale.ScaleAt(2), 1.2f);
}

TEST(ReelSetsTest, NumbersWithoutASymbolAreNone) {
  // A number means something only within its set: 12 has no symbol here, but is "gates" in the
  // stacked set below.
  for (int number : {-1, 0, 12, 15}) EXPECT_EQ(ReelSetOneDef().GetSpriteName(number), "none");
  EXPECT_EQ(ReelSetOneDef().GetSpriteName(13), "gates");
  EXPECT_EQ(ReelSetStackedDef().GetSpriteName(12), "gates");
  EXPECT_EQ(ReelSetZovaZivuDef().GetSpriteName(11), "wild");
  EXPECT_EQ(ReelSetSorrelwickDef().GetSpriteName(8), "none");
}

TEST_F(Behaviours, APersistentObjectThatComesAgainRemovesItself) {
  auto make = [] {
    Object* object = Object::MakeLoose("Keeper");
    object->Add("PersistentObject");
    object->MoveToRoot();
    return Ref<Object>(object);
  };
  Ref<Object> first = make(), second = make();
  stage.Step(2);
  ASSERT_TRUE(first);
  EXPECT_FALSE(second);
  EXPECT_EQ(first->Name(), "Keeper (Persistent)");
}

TEST_F(Behaviours, ATemplateListLoadsNothingWhileItsFirstTemplateLives) {
  auto load = [] {
    return Template::MakeFromText(R"(<Object name="Loader">
        <PerGameTemplateLoadList templateList="Badge, Gleam"/>
        <PerGameTemplateLoader templateListsToLoad="#Loader" keepTrackOfExisting="true"/></Object>)")
        ->Get<PerGameTemplateLoader>()
        ->getInstantiated();
  };
  auto first = load();
  ASSERT_EQ(first.size(), 2u);
  EXPECT_TRUE(load().empty());
  // DestroyNow takes them away at once, so the next load finds none alive and makes both again.
  for (Object* made : first) made->DestroyNow();
  EXPECT_EQ(load().size(), 2u);
}
