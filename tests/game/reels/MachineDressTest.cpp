// What every machine's folder must bring, and what the kit must keep ready for the next ones.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <string>

#include "core/Json.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/reels/sound/MachineSoundSet.h"
#include "runtime/Resources.h"
#include "runtime/draw/ArtSource.h"

namespace {

std::vector<std::string> DressedMachines() { return MachineLevels(); }

TEST(MachineDress, EachHasALookOfItsOwnWithNoValueLeftOpen) {
  ASSERT_FALSE(DressedMachines().empty());
  std::map<std::string, std::string> looks;
  for (const std::string& name : DressedMachines()) {
    SCOPED_TRACE(name);
    std::string atlas = MachineFolder(name);
    for (const char* needed : {"logo", "sign", "hero", "background", "frame", "column"}) {
      EXPECT_TRUE(ArtSource::Exists(atlas, needed)) << needed;
    }
    const auto [look, isNew] = looks.emplace(ArtSource::Read(atlas, "frame").svg, atlas);
    EXPECT_TRUE(isNew) << atlas << " has the cabinet of " << look->second;
    int symbolWidth = Resources::ReadJson(atlas + "/lobby.json")["symbolWidth"].AsInt(200);
    for (const char* symbol : {"02", "10", "1b"}) {
      if (!ArtSource::Exists(atlas, symbol)) continue;
      EXPECT_EQ(ArtSource::Read(atlas, symbol).size.x, symbolWidth) << symbol;
    }
    for (const std::string& sprite : ArtSource::Names(atlas)) {
      std::string svg = ArtSource::Read(atlas, sprite).svg;
      EXPECT_FALSE(svg.empty()) << sprite;
      EXPECT_EQ(svg.find('{'), svg.npos) << sprite;
    }
  }
}

// A copied machine brings the old title along.
TEST(MachineDress, ItsSignAndLogoShowItsTitle) {
  for (const std::string& name : DressedMachines()) {
    const Json atlas = Resources::ReadJson(Str("art/", MachineFolder(name), "/atlas.json"));
    for (const auto& [sprites, look] : atlas.Entries()) {
      const auto names = Split(sprites, ',');
      const bool isTitle = std::ranges::count(names, "sign") || std::ranges::count(names, "logo");
      if (!isTitle || !look.Has("text")) continue;
      const std::string shown = MachineCalled(look["text"].AsText());
      EXPECT_EQ(MachineTitle(shown), MachineTitle(name)) << MachineFolder(name);
    }
  }
}

// The shared one would win, and the picture's own shape be missing without a word.
TEST(MachineDress, NoPictureTakesASharedName) {
  const std::string shared = Resources::ReadText("art/shared.svg").value();
  for (const std::string& name : Resources::List("art", ".svg")) {
    if (name == "shared") continue;
    const std::string svg = Resources::ReadText(Str("art/", name, ".svg")).value();
    for (auto at = svg.find(" id=\""); at != svg.npos; at = svg.find(" id=\"", at + 1)) {
      std::string id = svg.substr(at, svg.find('"', at + 5) + 1 - at);
      EXPECT_EQ(shared.find(id), shared.npos) << name << id;
    }
  }
}

void ExpectScores(const Json& clips) {
  if (clips.IsText()) {
    const std::string clip = clips.AsText();
    const char* folder = clip.starts_with("music/") ? "" : "sounds/";
    EXPECT_TRUE(clip.empty() || Resources::FindFile(Str(folder, clip, ".score"))) << clip;
  }
  for (const Json& clip : clips.Items()) ExpectScores(clip);
  for (const auto& [key, value] : clips.Entries()) {
    if (key != "mood") ExpectScores(value);
  }
}

TEST(MachineDress, EachSoundThatItNamesExists) {
  for (const std::string& name : DressedMachines()) {
    ExpectScores(Resources::ReadJson(MachineFolder(name) + "/sounds.json"));
  }
}

TEST(MachineDress, EachMoodHasAllItsSounds) {
  using Type = MachineSoundNormalType;
  for (const std::string& name : DressedMachines()) {
    auto set = MachineSoundSet::Load(name);
    ASSERT_TRUE(set) << MachineFolder(name) << " has no sounds.json, which names its mood";
    EXPECT_TRUE(Resources::FindFile(set->GetClip(Type::backgroundMusic) + ".score")) << name;
    EXPECT_TRUE(Resources::FindFile(Str("sounds/", set->GetClip(Type::reelStopSound), ".score")))
        << name;
  }
  for (const std::string& mood : Resources::List("music/moods", ".score")) {
    EXPECT_EQ(Resources::List("sounds/moods/" + mood, ".score"),
              (std::vector<std::string>{"spin", "start", "stop", "wild"}))
        << mood;
  }
}

}  // namespace
