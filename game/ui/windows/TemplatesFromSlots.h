#pragma once
// Fills its object with the templates of a folder, when the scene opens or one at a time by the
// class that each is named after.
//   <TemplatesFromSlots folder="toasts" tagFilterMode="Exclude" tagFilter="Debug"/>
// Popups and canvas windows have managers of their own (ConnectionlessPopupManager.h).
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/scenes/StaticSceneLoadProgress.h"

NAMED_ENUM(FilterMode, None = 0, Include = 10, Exclude = 20)

class TemplatesFromSlots : public Component, public SceneInitComponent {
 public:
  static void Describe(ClassTable<TemplatesFromSlots>& t);
  std::string folder;
  bool loadAllOnAwake = true;
  FilterMode tagFilterMode = FilterMode::None;
  std::vector<std::string> tagFilter;

  virtual void Init();
  bool IsComplete() const override { return initialized_; }
  void LoadAll();  // what isn't there yet
  bool ExistStrictlyTypeNamedTemplate(std::string_view className) const;
  // The component that is there, else that of the template of its name; none, and an error, when
  // there is no such template.
  Component* LoadStrictlyTypeNamedTemplate(const std::string& className);

  void OnCreated() override;

 protected:
  virtual void OnLoadedAsset(Object* /*made*/) {}

 private:
  bool ShouldLoadAsset(const Object& made) const;
  bool initialized_ = false;
};
