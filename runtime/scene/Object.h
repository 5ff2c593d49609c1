#pragma once
// A thing in a scene: a name, a place in the tree and in space, and components that do the work.
//
// An object is active when it and all above it are switched on and its scene is loaded. Activating
// runs OnCreated (the first time) and OnEnabled of its components inside the call, in the order in
// which they were added, parents before children; deactivating runs OnDisabled likewise. An object
// may switch itself off or destroy itself inside any hook.
#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/math/Geometry.h"
#include "runtime/scene/Layer.h"
#include "runtime/scene/Ref.h"

class Component;
class ClassInfo;
class Scene;

enum class Inactive { Skip, Include };

class Object final : public Living {
 public:
  // Active, without components; at the root of the active scene when no parent is given.
  static Object* Make(std::string name, Object* parent = nullptr);
  // In no scene, so that nothing in it wakes until it gets a parent or goes to the root.
  static Object* MakeLoose(std::string name);
  ~Object();

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  ::Layer Layer() const { return layer_; }
  void SetLayer(::Layer layer, bool withChildren = false);
  std::string Path() const;  // "Lobby/Top/Balance"

  // --- the tree
  Object* Parent() const { return parent_; }
  const std::vector<Object*>& Children() const { return children_; }
  int Index() const;  // among its siblings
  void SetIndex(int index);
  // What is put below a destroyed object goes with it.
  void SetParent(Object* parent, bool keepWorldPose = false);
  void MoveToRoot(bool keepWorldPose = false);     // of the active scene
  void KeepAcrossLoads();                          // leaves its parent and survives scene loads
  bool IsBelow(const Object* other) const;         // or the same
  Object* Child(std::string_view path) const;      // "Panel/Title"; inactive ones too
  Object* FindBelow(std::string_view name) const;  // anywhere below, nearest first, by name or path

  // --- activity
  bool IsOn() const { return on_; }          // its own switch
  bool IsActive() const { return active_; }  // and all above it
  void SetActive(bool on);
  void SetActiveWithChildren(bool on);  // every object below gets the same switch

  // --- components
  template <class T>
  T* Add() {
    auto component = std::make_unique<T>();
    T* added = component.get();
    Adopt(std::move(component));
    return static_cast<T*>(Ref<T>(added).Get());
  }
  Component* Add(const ClassInfo* type);  // none for what is no component
  Component* Add(std::string_view className);
  template <class T>
  T* Get() const;  // the first of that type, or of a type derived from it
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  T* GetAbove() const;  // in this object or the nearest above it
  template <class T>
  T* GetBelow(Inactive inactive = Inactive::Skip) const;  // in this object or below it
  template <class T>
  std::vector<T*> GetAllBelow(Inactive inactive = Inactive::Skip) const;
  Component* Get(const ClassInfo* type) const;
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

  // --- messages: every component that has an operation of that name, if the object is active
  int Send(std::string_view operation, const std::any& argument = {});
  int SendToAllBelow(std::string_view operation, const std::any& argument = {});
  // The first component that has the operation, active or not: what buttons and clips are bound to.
  bool Call(std::string_view operation, const std::any& argument = {});

  // --- the end
  void Destroy(float seconds = 0);  // at the end of the frame, or after that time
  void DestroyNow();
  bool IsDestroyed() const { return destroyed_; }

  // --- place
  Vec3 Position() const { return position_; }
  Vec3 Turn() const { return turn_; }  // degrees
  Vec3 Scale() const { return scale_; }
  void SetPosition(Vec3 position);
  void SetPosition(Vec2 position) { SetPosition(Vec3(position, position_.z)); }
  void SetTurn(Vec3 turn);
  void SetTurn(float degrees) { SetTurn(Vec3(turn_.x, turn_.y, degrees)); }
  void SetScale(Vec3 scale);
  void SetScale(float scale) { SetScale(Vec3(scale, scale, scale)); }
  const Affine& World() const;
  Vec3 WorldPosition() const { return World().origin; }
  Vec3 WorldScale() const { return World().Scale(); }
  void SetWorldPosition(Vec3 position);
  void SetWorldPose(const Affine& pose);
  Vec3 ToWorld(Vec3 local) const { return World().Point(local); }
  Vec3 ToLocal(Vec3 world) const { return World().Inverse().Point(world); }

 private:
  friend class Scenes;
  friend class Component;
  friend class Template;
  friend class Frame;
  explicit Object(std::string name);
  void Adopt(std::unique_ptr<Component> component);
  void Detach();
  void Attach(Object* parent, Scene* scene);
  void Refresh();  // brings `active_` in line with what is above
  void Activate();
  void Deactivate();
  bool Wake(Component* component, unsigned activation);
  void TellDestroyed();
  void DieWithAllBelow();
  void InvalidatePose();

  std::string name_, tag_;
  ::Layer layer_;
  bool on_ = true, active_ = false, destroyed_ = false;
  mutable bool poseValid_ = false;
  unsigned activations_ = 0;  // tells an activation that the object was switched meanwhile
  Object* parent_ = nullptr;
  Scene* scene_ = nullptr;  // of a root
  std::vector<Object*> children_;
  std::vector<std::unique_ptr<Component>> components_;
  Vec3 position_, turn_, scale_{1, 1, 1};
  mutable Affine world_;
};

#include "runtime/scene/Component.h"  // whoever has an object uses its components
