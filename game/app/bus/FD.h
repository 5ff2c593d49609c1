#pragma once
// The feature delegator: one part of the game uses an optional feature without knowing its manager.
// A manager registers with what others may call; callers name it and give the answer that holds
// while the feature is missing, switched off or fails.
//
//   FD::RegisterManager(this).Action("FriendsCount", &SocialManager::FriendsCount);
//   int friends = FD::Execute<int>("SocialManager", "FriendsCount", 0);
#include <any>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/Convert.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class Json;

// A manager whose feature may be missing, locked or out of season.
class IFeature {
 public:
  virtual bool IsAvailable() const = 0;

 protected:
  ~IFeature() = default;
};

class FeatureActions {
 public:
  using Arguments = std::vector<std::any>;

  template <class T, class R, class... Args>
  FeatureActions& Action(std::string name, R (T::*method)(Args...)) {
    actions_[std::move(name)] = {sizeof...(Args), [method](Component* manager, const Arguments& a) {
                                   return Call(static_cast<T*>(manager), method, a,
                                               std::index_sequence_for<Args...>());
                                 }};
    return *this;
  }

 private:
  friend class FD;
  struct Entry {
    std::size_t parameters;
    std::function<std::any(Component*, const Arguments&)> call;
  };

  template <class T, class R, class... Args, std::size_t... I>
  static std::any Call(T* manager, R (T::*method)(Args...), const Arguments& arguments,
                       std::index_sequence<I...>) {
    if (arguments.size() != sizeof...(Args)) throw std::invalid_argument("too many arguments");
    if constexpr (std::is_void_v<R>) {
      (manager->*method)(To<std::decay_t<Args>>(arguments[I]).value()...);
      return {};
    } else {
      return std::any((manager->*method)(To<std::decay_t<Args>>(arguments[I]).value()...));
    }
  }

  std::map<std::string, Entry, std::less<>> actions_;
};

class FD {
 public:
  using Arguments = FeatureActions::Arguments;

  // The first of a class counts until it is gone.
  template <class T>
  static FeatureActions& RegisterManager(T* manager) {
    return Register(manager, manager);
  }
  static void DeRegisterManager(std::string_view manager);
  static bool IsAvailable(std::string_view manager);
  static Component* GetManager(std::string_view manager);  // available or not

  // The default also answers when the action has none or another kind of result.
  template <class U>
  static U Execute(std::string_view manager, std::string_view actionName, U defaultValue,
                   const Arguments& actionParams = {}) {
    std::any result = Run(manager, actionName, actionParams);
    U* answer = std::any_cast<U>(&result);
    return answer ? std::move(*answer) : std::move(defaultValue);
  }
  static void Execute(std::string_view manager, std::string_view actionName,
                      const Arguments& actionParams = {}) {
    Run(manager, actionName, actionParams);
  }

  // Hears every result of the action; a result of another kind as an empty value.
  template <class U>
  static void AddListener(std::string_view manager, std::string_view actionName,
                          const Living* owner, std::function<void(U)> listener) {
    Listeners(manager, actionName).Add(owner, [listener](const std::any& result) {
      const U* answer = std::any_cast<U>(&result);
      listener(answer ? *answer : U());
    });
  }
  static void RemoveListener(std::string_view manager, std::string_view actionName,
                             const Living* owner) {
    Listeners(manager, actionName).Remove(owner);
  }

  // The "features" section of the remote settings: which managers are switched off, by name.
  //   {"SocialManager": {"a": {"allUsers": false, "v": 412}}}    staff only, from version 412 on
  static void ApplyFeatures(const Json& features);
  static bool IsFeatureEnabled(const Json& config);

 private:
  static FeatureActions& Register(Component* manager, IFeature* feature);
  static std::any Run(std::string_view manager, std::string_view actionName,
                      const Arguments& actionParams);
  static Signal<const std::any&>& Listeners(std::string_view manager, std::string_view actionName);
};
