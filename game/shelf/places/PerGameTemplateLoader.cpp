/*
 * Fills a screen with the templates that lists name. On creation a loader takes the lists it was
 * given or, having none, makes the template that holds the current game's lists and gathers them
 * from it. Each named template is then made, its mount points are cached and its own attacher is
 * tried. Loaders that track existing objects share one record of them, while each keeps its own
 * list of what it made for mounting by force later.
 */
#include "game/shelf/places/PerGameTemplateLoader.h"

#include <map>
#include <ranges>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/ui/layout/MountPoints.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(PerGameTemplateLoadList, Component)
void PerGameTemplateLoadList::Describe(ClassTable<PerGameTemplateLoadList>& t) {
  t.Field("description", &PerGameTemplateLoadList::description)
      .Field("templatePrefix", &PerGameTemplateLoadList::templatePrefix)
      .Field("subPath", &PerGameTemplateLoadList::subPath)
      .Field("templateList", &PerGameTemplateLoadList::templateList);
}

REGISTER_COMPONENT(PerGameTemplateLoader, Component)
void PerGameTemplateLoader::Describe(ClassTable<PerGameTemplateLoader>& t) {
  t.Field("templateListsToLoad", &PerGameTemplateLoader::templateListsToLoad)
      .Field("listNameToLoad", &PerGameTemplateLoader::listNameToLoad)
      .Field("keepTrackOfExisting", &PerGameTemplateLoader::keepTrackOfExisting)
      .Call("doForceMount", &PerGameTemplateLoader::doForceMount)
      .Call("doDestroyAllAttachers", &PerGameTemplateLoader::doDestroyAllAttachers);
}

void PerGameTemplateLoader::doResourceLoad() {
  templateListsToLoad.clear();
  Object* lists =
      Template::Make(Str(listNameToLoad, "_", AppConfigs::Get().appConfig.gamePathName), Owner());
  if (!lists) return;
  for (auto* list : lists->GetAllBelow<PerGameTemplateLoadList>(Inactive::Include)) {
    templateListsToLoad.emplace_back(list);
  }
}

void PerGameTemplateLoader::doLoad() {
  // Shared by all loaders and kept after they are gone. An entry whose object has been destroyed
  // reads as empty, so that template can be made again.
  static std::map<std::string, Ref<Object>> existingObjects;
  if (templateListsToLoad.empty()) doResourceLoad();
  for (const PerGameTemplateLoadList* list : templateListsToLoad) {
    if (!list) continue;
    for (const std::string& name : list->templateList) {
      // Ends the whole load, not just this name. If A is gone and B lives, a list of A, B, C makes
      // A and then stops; C and the later lists are left out.
      if (keepTrackOfExisting && existingObjects[name]) return;
      Object* made = Template::Make(Str(list->subPath, "/", name));
      if (!made) continue;
      instantiated_.emplace_back(made);
      if (keepTrackOfExisting) existingObjects[name] = made;
      for (auto* point : made->GetAllBelow<UIMountPoint>(Inactive::Include)) {
        point->cacheMountPoint();
      }
      // Tries only an attacher on the made object itself; doForceMount also reaches those below
      // it.
      if (auto* attacher = made->Get<UIAttachToMountPoint>()) attacher->tryAttach();
    }
  }
}

void PerGameTemplateLoader::doForceMount() {
  for (const Object* made : instantiated_) {
    if (!made) continue;
    for (auto* attacher : made->GetAllBelow<UIAttachToMountPoint>(Inactive::Include)) {
      attacher->Mount();
    }
  }
}

void PerGameTemplateLoader::doDestroyAllAttachers() {
  std::vector<Ref<Object>> attachers;  // one may lie below another
  for (auto* found : Scenes::FindAll<UIAttachToMountPoint>())
    attachers.emplace_back(found->Owner());
  for (Object* object : attachers | std::views::reverse) {
    // Destroying one object can take another in this list with it. The Ref then reads as empty,
    // where a plain pointer would dangle.
    if (!object) continue;
    Log::Info("Destroying: " + object->Name());
    object->DestroyNow();
  }
}
