#pragma once
// Single components by the name of their class. If one isn't there yet, a caller can leave a
// callback, or have it made: bare, or from the template of that name.
#include <functional>
#include <string>
#include <string_view>

#include "game/app/singletons/SelfGeneratingSingleton.h"

class InstantiatorManager : public SelfGeneratingSingleton<InstantiatorManager> {
 public:
  using Callback = std::function<void(Component*)>;

  // The first of a type counts; the object of a second is destroyed unless told otherwise.
  static void RegisterInstance(std::string_view typeId, Component* component,
                               bool destroyDuplicates = true,
                               bool parentToInstantiatorRoot = false);
  // One that is there comes back at once, and the callback isn't called.
  static Component* GetInstanceOfType(std::string_view typeId, bool createIfDoesntExist,
                                      const Living* owner = nullptr, Callback callback = {},
                                      bool parentToInstantiatorRoot = true);
  // Made from its template in the next frames; the callback tells when.
  static Component* GetInstanceOfTypeFromResources(std::string_view typeId,
                                                   bool createIfDoesntExist,
                                                   const Living* owner = nullptr,
                                                   Callback callback = {},
                                                   bool parentToInstantiatorRoot = true);
  static void RemoveCallback(std::string_view typeId, const Living* owner);

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  Routine Load(std::string typeId, bool parentToInstantiatorRoot);
  static void Adopt(Component* component);  // below the manager's object, which survives scenes
};
