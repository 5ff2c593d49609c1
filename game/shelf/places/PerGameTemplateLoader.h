#pragma once
// Makes the templates that a list names, and fits them into the screen's mount points. Each variant
// of the game has a list of its own: the template `listNameToLoad` + "_Skarnholt".
//
//   <PerGameTemplateLoader listNameToLoad="LobbyList"/>
//   <PerGameTemplateLoadList subPath="hud" templateList="Balance, FreeCredits"/>   in that template
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class PerGameTemplateLoadList : public Component {
 public:
  static void Describe(ClassTable<PerGameTemplateLoadList>& t);
  std::string description, templatePrefix;  // for those who write the lists
  std::string subPath = "ui";
  std::vector<std::string> templateList;
};

class PerGameTemplateLoader : public Component {
 public:
  static void Describe(ClassTable<PerGameTemplateLoader>& t);
  using Lists = std::vector<Ref<PerGameTemplateLoadList>>;

  Lists templateListsToLoad;  // none: those of the variant's list
  std::string listNameToLoad;
  bool keepTrackOfExisting = false;  // stops at a template that a loader has made and that lives

  void doLoad();
  void doResourceLoad();
  void doForceMount();
  void doDestroyAllAttachers();
  const Lists& getComps() const { return templateListsToLoad; }
  const std::vector<Ref<Object>>& getInstantiated() const { return instantiated_; }

  void OnCreated() override { doLoad(); }

 private:
  std::vector<Ref<Object>> instantiated_;
};
