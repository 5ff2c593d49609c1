/*
 * Makes objects from the templates of a folder and hangs them under its owner or at the top of the
 * scene. LoadAll takes the whole folder through the tag filter, while the calls by class name look
 * for a component below the owner first and make its template only if needed. Both ways meet in
 * Attach, which readies the new object before giving it its parent.
 */
#include "game/ui/layout/TemplatesFromSlots.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/data/SlotsResources.h"
#include "game/app/logs/D.h"
#include "game/ui/windows/CanvasMonolithWindow.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(TemplatesFromSlots, Component)
REGISTER_COMPONENT(TemplatesFromFolder, TemplatesFromSlots)

void TemplatesFromSlots::Describe(ClassTable<TemplatesFromSlots>& t) {
  t.Field("folder", &TemplatesFromSlots::folder);
  t.Field("loadAllOnAwake", &TemplatesFromSlots::loadAllOnAwake);
  t.Field("attachAsChild", &TemplatesFromSlots::attachAsChild);
  t.Field("attachUsingUpdatedParenting", &TemplatesFromSlots::attachUsingUpdatedParenting);
  t.Field("tagFilterMode", &TemplatesFromSlots::tagFilterMode);
  t.Field("tagFilter", &TemplatesFromSlots::tagFilter);
}

void TemplatesFromSlots::OnCreated() {
  StaticSceneLoadProgress::AddInitComponent(this);
  if (loadAllOnAwake) Init();
  // Set even if nothing was to be loaded, since IsComplete reports it to the scene's loading
  // progress. From here on Init does nothing; LoadAll still loads.
  initialized_ = true;
}

void TemplatesFromSlots::Init() {
  if (!initialized_) LoadAll();
  initialized_ = true;
}

bool TemplatesFromSlots::ShouldLoadAsset(const Object& made) const {
  if (tagFilterMode == FilterMode::None) return true;
  bool listed = std::ranges::find(tagFilter, made.Tag()) != tagFilter.end();
  // With Exclude and "Debug" in the filter, an object tagged Debug is listed and is turned down,
  // and others pass. An empty filter lets nothing through under Include and everything under
  // Exclude.
  return listed == (tagFilterMode == FilterMode::Include);
}

static std::string TemplateName(std::string_view path) {
  // Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole path is the name.
  return std::string(path.substr(path.rfind('/') + 1));
}

static std::string PathIn(const std::string& folder, std::string_view name) {
  return folder.empty() ? std::string(name) : Str(folder, "/", name);
}

void TemplatesFromSlots::LoadAll() {
  for (const std::string& path : SlotsResources::LoadAll(folder)) {
    // This keeps a second call from making duplicates, and it works because Attach names each
    // child after its template. Objects at the top of the scene have no such check.
    if (attachAsChild && Owner()->Child(TemplateName(path))) continue;
    Object* made = Template::MakeLoose(path);
    if (!made) continue;
    // The tag can be read only from a made object, so one that is turned down is made first and
    // destroyed at once.
    if (!ShouldLoadAsset(*made))
      made->DestroyNow();
    else if (attachAsChild)
      Attach(made, path);
    else
      made->MoveToRoot();
  }
}

void TemplatesFromSlots::Attach(Object* made, std::string_view path) {
  made->SetName(TemplateName(path));
  if (attachUsingUpdatedParenting) made->SetLayer(Owner()->Layer(), true);
  OnLoadedAsset(made);
  // The parent comes last, so that name, layer and OnLoadedAsset are done before the object joins
  // the scene below its owner.
  made->SetParent(Owner());
}

void TemplatesFromSlots::OnLoadedAsset(Object* made) {
  made->SetLayer((Owner()->Parent() ? Owner()->Parent() : Owner())->Layer());
  if (Contains(folder, "CanvasMonoliths")) made->GetOrAdd<CanvasMonolithWindow>();
}

// Searches depth first and leaves out the starting object. Children already destroyed are passed
// over with all below them.
static Component* FindClassBelow(const Object* object, const ClassInfo* type) {
  for (const Object* child : object->Children()) {
    if (child->IsDestroyed()) continue;
    if (Component* own = child->Get(type)) return own;
    if (Component* below = FindClassBelow(child, type)) return below;
  }
  return nullptr;
}

Component* TemplatesFromSlots::FindStrictlyTypeNamedTemplate(std::string_view className) const {
  const ClassInfo* type = ClassInfo::Find(className);
  return type ? FindClassBelow(Owner(), type) : nullptr;
}

bool TemplatesFromSlots::ExistStrictlyTypeNamedTemplate(std::string_view className) const {
  return FindStrictlyTypeNamedTemplate(className) || Template::Exists(PathIn(folder, className));
}

Component* TemplatesFromSlots::LoadStrictlyTypeNamedTemplate(const std::string& className,
                                                             bool allowMultiple) {
  Component* there = allowMultiple ? nullptr : FindStrictlyTypeNamedTemplate(className);
  return there ? there : LoadFromTemplate(PathIn(folder, className), className);
}

// Neither the tag filter nor attachAsChild matters here: the object always goes below the owner.
// An unknown class ends in the same error as a missing template.
Component* TemplatesFromSlots::LoadFromTemplate(const std::string& path,
                                                std::string_view className) {
  const ClassInfo* type = ClassInfo::Find(className);
  Ref<Object> made = type && Template::Exists(path) ? Template::MakeLoose(path) : nullptr;
  if (!made) {
    D::LogClientError(Str("There is no template ", path, " for ", className,
                          ": nothing was loaded, it may exist under some other window root"));
    return nullptr;
  }
  Attach(made, path);
  // The reference is tested again because the object may have been destroyed while it was being
  // attached.
  return made ? made->Get(type) : nullptr;
}
