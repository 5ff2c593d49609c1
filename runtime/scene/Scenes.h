#pragma once
// The scenes that are loaded. A scene is a template (assets/templates/scenes/NAME.xml) whose top
// objects become its roots. One scene is the active one, where new objects go.
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "runtime/scene/Object.h"
#include "runtime/scene/Signal.h"

class Scene {
 public:
  const std::string& Name() const { return name_; }
  const std::vector<Object*>& Roots() const { return roots_; }

 private:
  friend class Scenes;
  friend class Object;
  void Close();

  std::string name_;
  std::vector<Object*> roots_;
  bool closing_ = false;  // what is still made in it never wakes
};

// A load that spreads over frames. It stops at 0.9 until it may activate.
class SceneLoad {
 public:
  float Progress() const { return progress_; }
  bool IsDone() const { return done_; }
  bool mayActivate = true;

 private:
  friend class Scenes;
  std::string name_;
  float progress_ = 0;
  bool done_ = false;
  std::vector<Ref<Object>> roots_;
};

class Scenes {
 public:
  // Replaces all loaded scenes after the calls of this frame.
  static void Load(std::string name);
  static std::shared_ptr<SceneLoad> LoadBeside(std::string name);
  static bool IsLoaded(std::string_view name);
  static bool Exists(std::string_view name);
  static const std::string& ActiveName();
  static void SetActive(std::string_view name);
  static std::vector<Scene*> Loaded();  // with the one of the objects that survive loads

  static Signal<const std::string&>& OnLoaded();  // every load, the first and those beside included
  static Signal<const std::string&>& OnUnloaded();

  // --- finding things, active ones unless told otherwise
  template <class T>
  static T* Find(Inactive inactive = Inactive::Skip) {
    for (Component* component : Candidates(typeid(T), &IsA<T>, inactive)) {
      return dynamic_cast<T*>(component);
    }
    return nullptr;
  }
  template <class T>
  static std::vector<T*> FindAll(Inactive inactive = Inactive::Skip) {
    std::vector<T*> all;
    for (Component* component : Candidates(typeid(T), &IsA<T>, inactive)) {
      all.push_back(dynamic_cast<T*>(component));
    }
    return all;
  }
  static Component* FindClass(std::string_view className, Inactive inactive = Inactive::Skip);
  static Object* FindTag(std::string_view tag);
  static std::vector<Object*> FindAllTag(std::string_view tag);
  static Object* FindNamed(std::string_view nameOrPath, Inactive inactive = Inactive::Skip);

 private:
  friend class Frame;
  friend class Object;
  template <class T>
  static bool IsA(const Component* component) {
    return dynamic_cast<const T*>(component) != nullptr;
  }
  static std::vector<Component*> Candidates(const std::type_info& type,
                                            bool (*matches)(const Component*), Inactive inactive);
  static Scene* ActiveScene();
  static Scene* KeptScene();
  static void CarryOut();  // what was asked for during the frame
  static void CloseAll();
};
