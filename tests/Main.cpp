#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

// Tests leave the player's own files alone.
int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  std::string home = std::filesystem::temp_directory_path() / "skarnholt_XXXXXX";
  if (!mkdtemp(home.data())) return 1;
  setenv("XDG_DATA_HOME", home.c_str(), 1);
  setenv("XDG_CONFIG_HOME", home.c_str(), 1);
  int failed = RUN_ALL_TESTS();
  std::filesystem::remove_all(home);
  return failed;
}
