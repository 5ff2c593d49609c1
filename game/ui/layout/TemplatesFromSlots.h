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
  bool attachAsChild = true;                 // else at the top of the scene
  bool attachUsingUpdatedParenting = false;  // all that lies in it takes this object's layer
  FilterMode tagFilterMode = FilterMode::None;
  std::vector<std::string> tagFilter;

  virtual void Init();
  bool IsComplete() const override { return initialized_; }
  void LoadAll();  // what isn't there yet
  Component* FindStrictlyTypeNamedTemplate(std::string_view className) const;
  bool ExistStrictlyTypeNamedTemplate(std::string_view className) const;
  // The component that is there, else that of the template of its name; none, and an error, when
  // there is no such template.
  Component* LoadStrictlyTypeNamedTemplate(const std::string& className,
                                           bool allowMultiple = false);
  Component* LoadFromTemplate(const std::string& path, std::string_view className);  // always anew

  void OnCreated() override;

 protected:
  virtual void OnLoadedAsset(Object* made);  // before it wakes

 private:
  bool ShouldLoadAsset(const Object& made) const;
  void Attach(Object* made, std::string_view path);
  bool initialized_ = false;
};

class TemplatesFromFolder : public TemplatesFromSlots {};
