#pragma once
// Objects of different templates find each other by an id, and one goes below the other, whichever
// comes first:
//
//   <Object name="Shelf"><UIMountPoint id="Shelf"/></Object>
//   <Object name="Vase"><UIAttachToMountPoint idToAttachTo="Shelf" resetPos="true"/></Object>
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class UIMountPoint : public Component {
 public:
  static void Describe(ClassTable<UIMountPoint>& t);
  static Object* Find(std::string_view id);  // none while there is no such point

  std::string id;

  void cacheMountPoint();  // of several with one id the first counts
  void forceMount();       // whoever still waits tries again

  void OnCreated() override { cacheMountPoint(); }
  void OnStart() override;
  void OnDestroyed() override;
};

class UIAttachToMountPoint : public Component {
 public:
  static void Describe(ClassTable<UIAttachToMountPoint>& t);
  static inline Signal<> mountPointStart;
  static inline Signal<Object*> attachToMountAwake, attachToMountStart, attachToMountSuccess;

  std::string idToAttachTo;
  bool resetScale = true;
  Vec3 customScale{1, 1, 1};
  bool resetPos = false;  // else it stays where it is on the screen
  Vec3 positionOffset;
  bool attached = false;

  void tryAttach();  // once
  bool Mount();      // again, too; false without the mount point

  void OnCreated() override;
  void OnStart() override;
};
