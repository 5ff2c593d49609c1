#include "game/ui/windows/TemplatesFromSlots.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/logs/D.h"
#include "game/ui/windows/WindowLoader.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(TemplatesFromSlots, Component)

void TemplatesFromSlots::Describe(ClassTable<TemplatesFromSlots>& t) {
  t.Field("folder", &TemplatesFromSlots::folder);
  t.Field("loadAllOnAwake", &TemplatesFromSlots::loadAllOnAwake);
  t.Field("tagFilterMode", &TemplatesFromSlots::tagFilterMode);
  t.Field("tagFilter", &TemplatesFromSlots::tagFilter);
}

void TemplatesFromSlots::OnCreated() {
  StaticSceneLoadProgress::AddInitComponent(this);
  if (loadAllOnAwake) Init();
  initialized_ = true;
}

void TemplatesFromSlots::Init() {
  if (!initialized_) LoadAll();
  initialized_ = true;
}

bool TemplatesFromSlots::ShouldLoadAsset(const Object& made) const {
  if (tagFilterMode == FilterMode::None) return true;
  bool listed = std::ranges::find(tagFilter, made.Tag()) != tagFilter.end();
  return listed == (tagFilterMode == FilterMode::Include);
}

void TemplatesFromSlots::LoadAll() {
  for (const std::string& path : Template::List(folder)) {
    std::string name = path.substr(path.rfind('/') + 1);
    if (Owner()->Child(name)) continue;
    Object* made = Template::MakeLoose(path);
    if (!made) continue;
    if (!ShouldLoadAsset(*made)) {
      made->DestroyNow();
      continue;
    }
    made->SetName(name);
    made->SetParent(Owner());
    OnLoadedAsset(made);
  }
}

bool TemplatesFromSlots::ExistStrictlyTypeNamedTemplate(std::string_view className) const {
  return WindowLoader::Find(Owner(), className) || Template::Exists(Str(folder, "/", className));
}

Component* TemplatesFromSlots::LoadStrictlyTypeNamedTemplate(const std::string& className) {
  if (Component* there = WindowLoader::Find(Owner(), className)) return there;
  std::string path = Str(folder, "/", className);
  Object* made = Template::Exists(path) ? Template::Make(path, Owner()) : nullptr;
  if (!made) {
    D::LogClientError(Str("There is no template ", path, " for ", className));
    return nullptr;
  }
  made->SetName(className);
  OnLoadedAsset(made);
  return made->Get(ClassInfo::Find(className));
}
