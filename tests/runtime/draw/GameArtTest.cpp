#include <gtest/gtest.h>

#include <set>

#include "core/Log.h"
#include "runtime/Cache.h"
#include "runtime/Resources.h"
#include "runtime/draw/Art.h"

namespace {

// A slip in one line of art shows as a hole on the screen; here it shows at once, by name.
TEST(GameArt, EveryPictureIsDrawn) {
  std::set<std::string> atlases;
  for (const std::string& name : Resources::List("art", "/atlas.json")) atlases.insert(name);
  for (const std::string& name : Resources::List("art", ".svg")) {
    if (std::size_t slash = name.rfind('/'); slash != name.npos)
      atlases.insert(name.substr(0, slash));
  }
  // These draw nothing by themselves.
  std::erase_if(atlases, [](const std::string& name) { return name.starts_with("pieces"); });
  ASSERT_TRUE(atlases.contains("ui"));
  std::string faults;
  int listener = Log::Listen([&](LogLevel level, std::string_view text) {
    if (level != LogLevel::Info) faults.append(text).append("\n");
  });
  std::string cache = Cache::SetFolder("");  // what was drawn before tells of no faults
  Art::BeginFrame(0.1f);
  Art::Prepare({atlases.begin(), atlases.end()});
  Log::Unlisten(listener);
  Cache::SetFolder(cache);
  EXPECT_EQ(faults, "");
}

}  // namespace
