/*
 * Keeps the object tree and carries activity, hooks, messages, destruction and poses through it. A
 * parent owns its children; a root is listed by its scene. A change of parent or scene goes
 * through Attach, which relinks the object, invalidates its pose and calls Refresh; that starts
 * Activate or Deactivate when the wanted activity differs from the present one, and these pass the
 * change down by refreshing the children. Hooks run inside these calls and may switch, move or
 * destroy objects, so the loops around them go by index or over copied references. World poses are
 * computed on demand and cached.
 */
#include "runtime/scene/Object.h"

#include <algorithm>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Running.h"
#include "runtime/scene/Scenes.h"

Object::Object(std::string name) : name_(std::move(name)) {}

Object::~Object() {
  // The destructor of a child does not unlink it from its parent, so the list stays unchanged
  // while it is walked.
  for (Object* child : children_) delete child;
}

Object* Object::Make(std::string name, Object* parent) {
  Object* object = MakeLoose(std::move(name));
  object->Attach(parent, parent ? nullptr : Scenes::ActiveScene());
  if (parent) object->layer_ = parent->layer_;
  return object;
}

Object* Object::MakeLoose(std::string name) { return new Object(std::move(name)); }

void Object::SetLayer(::Layer layer, bool withChildren) {
  layer_ = layer;
  if (!withChildren) return;
  for (Object* child : children_) child->SetLayer(layer, true);
}

std::string Object::Path() const { return parent_ ? parent_->Path() + "/" + name_ : name_; }

// --- the tree

int Object::Index() const {
  const std::vector<Object*>* siblings = parent_  ? &parent_->children_
                                         : scene_ ? &scene_->roots_
                                                  : nullptr;
  // A loose object has neither parent nor scene, hence no siblings, and reports 0.
  if (!siblings) return 0;
  return static_cast<int>(std::find(siblings->begin(), siblings->end(), this) - siblings->begin());
}

void Object::SetIndex(int index) {
  std::vector<Object*>* siblings = parent_  ? &parent_->children_
                                   : scene_ ? &scene_->roots_
                                            : nullptr;
  if (!siblings) return;
  siblings->erase(std::find(siblings->begin(), siblings->end(), this));
  // The object is already taken out here, so the index counts among the others: with three
  // siblings the size is 2, and SetIndex(5) becomes 2, the last place.
  index = std::clamp(index, 0, static_cast<int>(siblings->size()));
  siblings->insert(siblings->begin() + index, this);
}

// At most one of `parent_` and `scene_` is set. Activity is not touched here; Attach brings it in
// line once the new place is known.
void Object::Detach() {
  if (parent_) std::erase(parent_->children_, this);
  if (scene_) std::erase(scene_->roots_, this);
  parent_ = nullptr;
  scene_ = nullptr;
}

void Object::Attach(Object* parent, Scene* scene) {
  if (destroyed_) return;
  Detach();
  parent_ = parent;
  scene_ = scene;
  if (parent) parent->children_.push_back(this);
  if (scene) scene->roots_.push_back(this);
  // The pose goes invalid before Refresh, because hooks run by Refresh may already ask for World()
  // in the new place.
  InvalidatePose();
  Refresh();
}

void Object::SetParent(Object* parent, bool keepWorldPose) {
  if (parent == parent_) return;
  if (parent && parent->destroyed_) return DestroyNow();
  if (parent && parent->IsBelow(this)) {
    Log::Error(Str("Can't put ", Path(), " below ", parent->Path()));
    return;
  }
  // The pose must be taken before Attach changes the parent it is computed from. Attach may run
  // hooks that destroy this object, so the reference is asked before the pose is written back.
  Affine pose = World();
  Ref<Object> self = this;
  Attach(parent, parent ? nullptr : Scenes::ActiveScene());
  if (keepWorldPose && self) SetWorldPose(pose);
}

void Object::MoveToRoot(bool keepWorldPose) {
  // A root stays in the scene it is in, even if that is not the active one.
  if (scene_) return;
  Affine pose = World();
  Ref<Object> self = this;
  Attach(nullptr, Scenes::ActiveScene());
  if (keepWorldPose && self) SetWorldPose(pose);
}

// The local pose is kept, not the world pose: a child at x=5 below a parent at x=10 ends up at
// x=5.
void Object::KeepAcrossLoads() { Attach(nullptr, Scenes::KeptScene()); }

bool Object::IsBelow(const Object* other) const {
  for (const Object* object = this; object; object = object->parent_) {
    if (object == other) return true;
  }
  return false;
}

Object* Object::Child(std::string_view path) const {
  const Object* at = this;
  for (std::string_view name : Split(path, '/')) {
    // The first living child of that name is taken at each step, without going back: if the first
    // of two "Panel" siblings has no "Title", "Panel/Title" gives none.
    auto found = std::find_if(at->children_.begin(), at->children_.end(), [&](Object* child) {
      return child->name_ == name && !child->destroyed_;
    });
    if (found == at->children_.end()) return nullptr;
    at = *found;
  }
  return const_cast<Object*>(at);
}

Object* Object::FindBelow(std::string_view name) const {
  // Goes level by level. Child() looks one step below each object of a level, so a direct child is
  // found before a deeper one, even if the deeper one lies in an earlier branch.
  std::vector<const Object*> level = {this}, next;
  while (!level.empty()) {
    for (const Object* object : level) {
      if (Object* found = object->Child(name)) return found;
      next.insert(next.end(), object->children_.begin(), object->children_.end());
    }
    level.swap(next);
    next.clear();
  }
  return nullptr;
}

// --- activity

void Object::SetActive(bool on) {
  if (on_ == on || destroyed_) return;
  on_ = on;
  Refresh();
}

void Object::SetActiveWithChildren(bool on) {
  Ref<Object> self = this;
  SetActive(on);
  // The hooks run by SetActive may have destroyed this object. The children are copied only
  // afterwards, and one that is moved away during the loop still gets the switch.
  if (!self) return;
  std::vector<Ref<Object>> children(children_.begin(), children_.end());
  for (const Ref<Object>& child : children) {
    if (child) child->SetActiveWithChildren(on);
  }
}

void Object::Refresh() {
  // A child follows its parent's present activity, a root its scene, and a loose object is never
  // active. Nothing happens when the result is unchanged, so Refresh may be called at any time.
  bool active = on_ && !destroyed_ && (parent_ ? parent_->active_ : scene_ && !scene_->closing_);
  if (active == active_) return;
  if (active)
    Activate();
  else
    Deactivate();
}

// Created and enabled for one component. False when its hooks switched the object meanwhile.
bool Object::Wake(Component* component, unsigned activation) {
  Running::Index(component);
  if (!std::exchange(component->created_, true)) {
    Guarded(component, "OnCreated", [&] { component->OnCreated(); });
  }
  // If OnCreated switched the object, the count has moved on and enabling is left to the newer
  // activation. The component's own switch can also keep it from being enabled.
  if (activations_ == activation && component->on_) component->Enable();
  return activations_ == activation;
}

void Object::Activate() {
  active_ = true;
  // Each activation and deactivation takes a new number. If this one is 1 and a hook switches the
  // object off and on again, the count is 3; the inner calls have done the work, so this one must
  // stop. The flag `active_` alone would look unchanged.
  unsigned activation = ++activations_;
  for (std::size_t i = 0; i < components_.size(); ++i) {
    if (!components_[i]->destroyed_ && !Wake(components_[i].get(), activation)) return;
  }
  std::vector<Ref<Object>> children(children_.begin(), children_.end());
  for (const Ref<Object>& child : children) {
    // A child that a hook moved elsewhere was already refreshed by its own Attach.
    if (child && child->parent_ == this) child->Refresh();
    if (activations_ != activation) return;
  }
}

void Object::Deactivate() {
  // Set before the hooks and the walk down, since the children read it in Refresh to learn that
  // they are to go inactive too.
  active_ = false;
  unsigned activation = ++activations_;
  for (std::size_t i = 0; i < components_.size(); ++i) {
    components_[i]->Sleep();
    if (activations_ != activation) return;
  }
  std::vector<Ref<Object>> children(children_.begin(), children_.end());
  for (const Ref<Object>& child : children) {
    if (child && child->parent_ == this) child->Refresh();
    if (activations_ != activation) return;
  }
}

// --- components

void Object::Adopt(std::unique_ptr<Component> adopted) {
  Component* component = adopted.get();
  // Owner and class are set before Wake, whose hooks may already use them. Without a class the
  // component still works, but the look-up by ClassInfo passes it over.
  component->owner_ = this;
  component->class_ = ClassInfo::Of(typeid(*component));
  if (!component->class_) {
    Log::WarnOnce(Str("Component without REGISTER_COMPONENT: ", typeid(*component).name()));
  }
  components_.push_back(std::move(adopted));
  // In an inactive object the component waits for Activate to wake it.
  if (active_) Wake(component, activations_);
}

Component* Object::Add(const ClassInfo* type) {
  static const ClassInfo* componentClass = ClassInfo::Of<Component>();
  // An unknown class name, a class that is no component and one without a `make` function all give
  // none.
  if (!type || !type->Is(componentClass) || !type->make) return nullptr;
  // Every component has Component as its first base, at the same address.
  auto* component = static_cast<Component*>(type->make());
  Adopt(std::unique_ptr<Component>(component));
  return component;
}

Component* Object::Add(std::string_view className) { return Add(ClassInfo::Find(className)); }

Component* Object::Get(const ClassInfo* type) const {
  for (const auto& component : components_) {
    if (component->class_ && component->class_->Is(type) && !component->destroyed_) {
      return component.get();
    }
  }
  return nullptr;
}

// --- messages

int Object::Send(std::string_view operation, const std::any& argument) {
  int heard = 0;
  // A component that switches the object off in its operation ends the round, so those after it
  // don't hear the message.
  for (std::size_t i = 0; i < components_.size() && active_; ++i) {
    if (!components_[i]->destroyed_ && components_[i]->Call(operation, argument)) ++heard;
  }
  return heard;
}

int Object::SendToAllBelow(std::string_view operation, const std::any& argument) {
  if (!active_) return 0;
  int heard = Send(operation, argument);
  std::vector<Ref<Object>> children(children_.begin(), children_.end());
  for (const Ref<Object>& child : children) {
    if (child) heard += child->SendToAllBelow(operation, argument);
  }
  return heard;
}

bool Object::Call(std::string_view operation, const std::any& argument) {
  for (std::size_t i = 0; i < components_.size(); ++i) {
    if (!components_[i]->destroyed_ && components_[i]->Call(operation, argument)) return true;
  }
  return false;
}

// --- the end

void Object::Destroy(float seconds) { Running::DestroyLater(this, seconds); }

// The order matters. The flag comes first, so that a second call from a hook returns at once and
// Refresh can't activate the object again. Hooks run while references still work; only then is the
// object unlinked and are references to it made to read as none. Unlinking also ends the parent's
// ownership before Running gets the object, which may still have a hook on the stack.
void Object::DestroyNow() {
  if (destroyed_) return;
  destroyed_ = true;
  Deactivate();
  TellDestroyed();
  Detach();
  DieWithAllBelow();
  Running::Bury(std::unique_ptr<Object>(this));
}

// Marks and ends everything below as well, parents first. A child that a hook moved out during the
// deactivation is no longer below and lives on; once marked, it can't be moved, as Attach refuses
// destroyed objects.
void Object::TellDestroyed() {
  destroyed_ = true;
  Refresh();  // still active when one above it was in the middle of its deactivation
  for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->End();
  std::vector<Ref<Object>> children(children_.begin(), children_.end());
  for (const Ref<Object>& child : children) {
    if (child && child->parent_ == this) child->TellDestroyed();
  }
}

// Runs no hooks, so the plain lists can't change underneath. The destructors call Die again later,
// which does nothing the second time.
void Object::DieWithAllBelow() {
  for (const auto& component : components_) component->Die();
  for (Object* child : children_) child->DieWithAllBelow();
  Die();
}

// --- place

void Object::SetPosition(Vec3 position) {
  // Setting the same value again leaves the cached poses of the whole subtree valid.
  if (position == position_) return;
  position_ = position;
  InvalidatePose();
}

void Object::SetTurn(Vec3 turn) {
  if (turn == turn_) return;
  turn_ = turn;
  InvalidatePose();
}

void Object::SetScale(Vec3 scale) {
  if (scale == scale_) return;
  scale_ = scale;
  InvalidatePose();
}

// Below an invalid pose all are invalid, so the walk stops there.
void Object::InvalidatePose() {
  if (!poseValid_) return;
  poseValid_ = false;
  for (Object* child : children_) child->InvalidatePose();
}

const Affine& Object::World() const {
  if (!poseValid_) {
    Affine local = Affine::Make(position_, turn_, scale_);
    // Asking the parent first makes it valid too, which keeps the rule that nothing valid lies
    // below an invalid pose. With no turn and scale 1, a parent at x=10 and a child at x=5 give
    // x=15.
    world_ = parent_ ? parent_->World() * local : local;
    poseValid_ = true;
  }
  return world_;
}

void Object::SetWorldPosition(Vec3 position) {
  SetPosition(parent_ ? parent_->ToLocal(position) : position);
}

void Object::SetWorldPose(const Affine& pose) {
  // Undoes the parent's pose: below a parent at x=10, a wanted x=15 is stored as x=5. Position,
  // turn and scale are what is kept, since World() rebuilds the matrix from them.
  Affine local = parent_ ? parent_->World().Inverse() * pose : pose;
  position_ = local.origin;
  turn_ = local.Turn();
  scale_ = local.Scale();
  InvalidatePose();
}
