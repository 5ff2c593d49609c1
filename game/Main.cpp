#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/app/Loop.h"
#include "runtime/scene/Scenes.h"

int main() {
  Preferences::Open(Device::DataFolder() + "/preferences.db");
  Scenes::Load("Generic_Bootstrap");
  int result = Loop::Run("Skarnholt");
  Preferences::Close();
  return result;
}
