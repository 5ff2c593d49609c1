#pragma once
// Places of the screen by name: where coins fly to, where stacks of them stand, the reels' border.
// Objects give themselves a name with RegisterTransformPosition; of those that are on the screen,
// whoever was shown last has it.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class TransformPositionManager : public SelfGeneratingSingleton<TransformPositionManager> {
 public:
  static void Describe(ClassTable<TransformPositionManager>& t);
  static constexpr std::string_view baseCoinStackSpawns = "BASE_COIN_STACK_SPAWNS",
                                    baseCoinStackCenter = "BASE_COIN_STACK_CENTER",
                                    baseCoinDestination = "CoinDestination";

  void RegisterPosition(const std::string& name, Object* position);
  void RegisterPositions(const std::string& name, const std::vector<Ref<Object>>& positions);
  // None where the name is unknown or its object is gone.
  Object* GetPosition(std::string_view name) const;
  std::vector<Object*> GetPositions(std::string_view name) const;
  template <class T>
  T* GetTransformComponent(std::string_view name) const {
    Object* object = GetPosition(name);
    return object ? object->Get<T>() : nullptr;
  }

 private:
  std::map<std::string, std::vector<Ref<Object>>, std::less<>> transforms_;
  std::map<std::string, std::vector<Ref<Object>>, std::less<>> multiTransforms_;
};
