/*
 * Keeps the loaded scenes, finds objects and components in them and carries out loads. Load and
 * LoadBeside only note what is wanted; CarryOut then closes, builds and opens scenes and emits the
 * signals. Component searches among active objects read buckets by class, which Index and Unindex
 * keep up to date, while the other searches walk the trees from the scenes' roots. CloseAll takes
 * down waiting loads and scenes alike.
 */
#include "runtime/scene/Scenes.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Running.h"
#include "runtime/scene/Template.h"

namespace {

// KeptScene makes the first entry, so it must run before another scene is pushed: loops that start
// at 1 count on it.
std::vector<std::unique_ptr<Scene>> scenes;  // the first is that of the kept objects
std::string activeName;
std::string requested;
std::vector<std::shared_ptr<SceneLoad>> loads;

// Components of active objects by class, and which classes answer to a wanted type.
std::unordered_map<std::type_index, Roster*> bucketOf;
// Buckets are never removed or reordered, since a bucket's index here is also its index in each
// list of matchesOf.
std::vector<std::unique_ptr<Roster>> buckets;
enum class Match : std::uint8_t { Unknown, No, Yes };
std::unordered_map<std::type_index, std::vector<Match>> matchesOf;

}  // namespace

void Running::Index(Component* component) {
  Roster*& bucket = bucketOf[typeid(*component)];
  if (!bucket) {
    buckets.push_back(std::make_unique<Roster>(Roster{3}));
    bucket = buckets.back().get();
  }
  // Closes up the holes once they pass a quarter: of 8 places, 2 holes stay and 3 are swept.
  // Candidates hands out a copy, so its callers may add components as they go.
  bucket->Sweep();
  bucket->Join(component);
}

// Must run while the component still has its full class: within a base's destructor typeid names
// the base, and the wrong bucket would be searched.
void Running::Unindex(Component* component) {
  auto found = bucketOf.find(typeid(*component));
  if (found != bucketOf.end()) found->second->Leave(component);
}

// With Include the trees are walked, parents before children; otherwise the buckets are read,
// class by class in order of joining. So the first hit, which Find returns, need not be the first
// in the tree.
std::vector<Component*> Scenes::Candidates(const std::type_info& type,
                                           bool (*matches)(const Component*), Inactive inactive) {
  std::vector<Component*> found;
  if (inactive == Inactive::Include) {
    auto visit = [&](auto& self, const Object* object) -> void {
      for (const auto& component : object->components_) {
        if (!component->IsDestroyed() && matches(component.get())) found.push_back(component.get());
      }
      for (const Object* child : object->children_) self(self, child);
    };
    for (const auto& scene : scenes) {
      for (const Object* root : scene->roots_) visit(visit, root);
    }
    return found;
  }
  std::vector<Match>& known = matchesOf[type];
  known.resize(buckets.size());
  for (std::size_t i = 0; i < buckets.size(); ++i) {
    if (known[i] == Match::No) continue;
    for (Component* component : buckets[i]->components) {
      if (!component) continue;
      // All in a bucket share one class, so the first component's answer holds for the rest and is
      // remembered. A bucket with nothing but holes stays Unknown and is asked again next time.
      if (known[i] == Match::Unknown) known[i] = matches(component) ? Match::Yes : Match::No;
      if (known[i] == Match::No) break;
      if (!component->IsDestroyed()) found.push_back(component);
    }
  }
  return found;
}

Component* Scenes::FindClass(std::string_view className, Inactive inactive) {
  const ClassInfo* wanted = ClassInfo::Find(className);
  if (!wanted) return nullptr;
  for (Component* component : Candidates(typeid(Component), &IsA<Component>, inactive)) {
    if (component->Class() && component->Class()->Is(wanted)) return component;
  }
  return nullptr;
}

// Goes depth first, and visit returns true to end the whole walk. With Skip, an inactive object
// hides everything below it. Roots are walked in place, so visit must not add or remove any.
static void VisitObjects(auto&& visit, Inactive inactive) {
  auto walk = [&](auto& self, Object* object) -> bool {
    if (inactive == Inactive::Skip && !object->IsActive()) return false;
    if (visit(object)) return true;
    for (Object* child : object->Children()) {
      if (self(self, child)) return true;
    }
    return false;
  };
  for (const auto& scene : scenes) {
    for (Object* root : scene->Roots()) {
      if (walk(walk, root)) return;
    }
  }
}

Object* Scenes::FindTag(std::string_view tag) {
  Object* found = nullptr;
  VisitObjects([&](Object* o) { return o->Tag() == tag && (found = o); }, Inactive::Skip);
  return found;
}

std::vector<Object*> Scenes::FindAllTag(std::string_view tag) {
  std::vector<Object*> found;
  VisitObjects(
      [&](Object* o) {
        if (o->Tag() == tag) found.push_back(o);
        return false;
      },
      Inactive::Skip);
  return found;
}

Object* Scenes::FindNamed(std::string_view nameOrPath, Inactive inactive) {
  // For "Shop/Door/Bell" the walk looks for a Shop and asks it for "Door/Bell". A Shop without
  // that child doesn't end the search; the next one is tried.
  std::size_t slash = nameOrPath.find('/');
  std::string_view first = nameOrPath.substr(0, slash);
  Object* found = nullptr;
  VisitObjects(
      [&](Object* o) {
        if (o->Name() != first) return false;
        Object* hit = slash == nameOrPath.npos ? o : o->Child(nameOrPath.substr(slash + 1));
        if (hit && (inactive == Inactive::Include || hit->IsActive())) found = hit;
        return found != nullptr;
      },
      inactive);
  return found;
}

// --- loading

Signal<const std::string&>& Scenes::OnLoaded() {
  static Signal<const std::string&> signal;
  return signal;
}
Signal<const std::string&>& Scenes::OnUnloaded() {
  static Signal<const std::string&> signal;
  return signal;
}

Scene* Scenes::KeptScene() {
  if (scenes.empty()) scenes.push_back(std::make_unique<Scene>());
  return scenes.front().get();
}

Scene* Scenes::ActiveScene() {
  Scene* kept = KeptScene();
  for (std::size_t i = 1; i < scenes.size(); ++i) {
    if (scenes[i]->name_ == activeName) return scenes[i].get();
  }
  return scenes.size() > 1 ? scenes[1].get() : kept;
}

const std::string& Scenes::ActiveName() { return activeName; }

void Scenes::SetActive(std::string_view name) {
  if (IsLoaded(name)) activeName = name;
}

std::vector<Scene*> Scenes::Loaded() {
  std::vector<Scene*> loaded;
  for (const auto& scene : scenes) loaded.push_back(scene.get());
  return loaded;
}

bool Scenes::IsLoaded(std::string_view name) {
  for (std::size_t i = 1; i < scenes.size(); ++i) {
    if (scenes[i]->name_ == name) return true;
  }
  return false;
}

bool Scenes::Exists(std::string_view name) { return Template::Exists(Str("scenes/", name)); }

// A second call before CarryOut replaces the first, and an empty name counts as no request.
void Scenes::Load(std::string name) { requested = std::move(name); }

std::shared_ptr<SceneLoad> Scenes::LoadBeside(std::string name) {
  loads.push_back(std::make_shared<SceneLoad>());
  loads.back()->name_ = std::move(name);
  return loads.back();
}

static void Open(Scene& scene, const std::vector<Ref<Object>>& roots, auto&& place) {
  for (const Ref<Object>& root : roots) {
    if (root) place(root.Get(), &scene);
  }
}

void Scene::Close() {
  closing_ = true;
  while (!roots_.empty()) roots_.front()->DestroyNow();
}

void Scenes::CarryOut() {
  auto place = [](Object* root, Scene* scene) { root->Attach(nullptr, scene); };

  if (!requested.empty()) {
    // Emptied before any hook runs, so a Load made meanwhile is kept for the next CarryOut.
    std::string name = std::exchange(requested, {});
    KeptScene();
    while (scenes.size() > 1) {
      scenes[1]->Close();
      const std::string closed = scenes[1]->name_;
      scenes.erase(scenes.begin() + 1);
      OnUnloaded().Emit(closed);
    }
    scenes.push_back(std::make_unique<Scene>());
    Scene& scene = *scenes.back();
    // Named and active before its tree is made, so ActiveScene already answers with it while the
    // template is built.
    scene.name_ = activeName = name;
    std::vector<Object*> made = Template::MakeScene(name);
    Open(scene, {made.begin(), made.end()}, place);
    OnLoaded().Emit(name);
  }

  // Beside the rest: first the tree, which wakes in a later frame once it may.
  for (std::size_t i = 0; i < loads.size(); ++i) {
    // A copy of the pointer, as a handler that calls LoadBeside may move the list. Each load takes
    // one step a pass: to 0.9 with its tree made, then, if mayActivate is set, to 1 with its scene
    // opened.
    std::shared_ptr<SceneLoad> load = loads[i];
    if (load->progress_ == 0) {
      std::vector<Object*> made = Template::MakeScene(load->name_);
      load->roots_.assign(made.begin(), made.end());
      load->progress_ = 0.9f;
    } else if (load->mayActivate) {
      KeptScene();
      scenes.push_back(std::make_unique<Scene>());
      scenes.back()->name_ = load->name_;
      if (activeName.empty()) activeName = load->name_;
      Open(*scenes.back(), load->roots_, place);
      load->progress_ = 1;
      load->done_ = true;
      OnLoaded().Emit(load->name_);
    }
  }
  std::erase_if(loads, [](const auto& load) { return load->done_; });
}

void Scenes::CloseAll() {
  // The roots of a load that isn't opened yet belong to no scene, so closing the scenes would miss
  // them.
  for (const auto& load : loads) {
    for (const Ref<Object>& root : load->roots_) {
      if (root) root->DestroyNow();
    }
  }
  loads.clear();
  requested.clear();
  // All are marked before any is emptied, so that what a hook makes in a scene further on doesn't
  // wake either.
  for (const auto& scene : scenes) scene->closing_ = true;
  auto isFull = [](const auto& scene) { return !scene->roots_.empty(); };
  while (std::any_of(scenes.begin(), scenes.end(), isFull)) {  // hooks may fill one anew
    for (const auto& scene : scenes) scene->Close();
  }
  scenes.clear();
  activeName.clear();
}
