/*
 * Joins objects through a shared table from id to mount point. A point enters itself on creation
 * and again at its start, then emits mountPointStart; whoever still waits listens to that signal
 * and tries again. An attaching object also tries at its own creation and start, so either side
 * may come first. Once attached, it stops listening.
 */
#include "game/ui/layout/MountPoints.h"

#include <map>

#include "runtime/scene/Describe.h"

static std::map<std::string, Ref<UIMountPoint>, std::less<>> mountPointDictionary;

// --- UIMountPoint

REGISTER_COMPONENT(UIMountPoint, Component)
void UIMountPoint::Describe(ClassTable<UIMountPoint>& t) {
  t.Field("id", &UIMountPoint::id).Call("forceMount", &UIMountPoint::forceMount);
}

Object* UIMountPoint::Find(std::string_view id) {
  auto found = mountPointDictionary.find(id);
  // An entry can outlive its component, in which case the Ref is empty and the id counts as free.
  return found != mountPointDictionary.end() && found->second ? found->second->Owner() : nullptr;
}

void UIMountPoint::cacheMountPoint() {
  if (!Find(id)) mountPointDictionary[id] = this;
}

void UIMountPoint::forceMount() { UIAttachToMountPoint::mountPointStart.Emit(); }

void UIMountPoint::OnStart() {
  cacheMountPoint();  // the one that had its id may have gone since
  forceMount();
}

void UIMountPoint::OnDestroyed() {
  // Only the point that holds the id removes it; a second one with the same id leaves the first in
  // place.
  if (Find(id) == Owner()) mountPointDictionary.erase(id);
}

// --- UIAttachToMountPoint

REGISTER_COMPONENT(UIAttachToMountPoint, Component)
void UIAttachToMountPoint::Describe(ClassTable<UIAttachToMountPoint>& t) {
  t.Field("idToAttachTo", &UIAttachToMountPoint::idToAttachTo)
      .Field("resetScale", &UIAttachToMountPoint::resetScale)
      .Field("customScale", &UIAttachToMountPoint::customScale)
      .Field("resetPos", &UIAttachToMountPoint::resetPos)
      .Field("positionOffset", &UIAttachToMountPoint::positionOffset)
      .Call("tryAttach", &UIAttachToMountPoint::tryAttach);
}

void UIAttachToMountPoint::OnCreated() {
  // Listening starts before the first try, so a point that starts later is still heard.
  mountPointStart.Add(this, [this] { tryAttach(); });
  attachToMountAwake.Emit(Owner());
  tryAttach();
}

void UIAttachToMountPoint::OnStart() {
  attachToMountStart.Emit(Owner());
  tryAttach();
}

// Does nothing while the point is absent, and nothing after the first success. Mount can be called
// directly to attach again, and it ignores the flag.
void UIAttachToMountPoint::tryAttach() {
  if (attached || !UIMountPoint::Find(idToAttachTo)) return;
  attached = true;  // first: the move may wake this very component
  mountPointStart.Remove(this);
  Mount();
  attachToMountSuccess.Emit(Owner());
}

bool UIAttachToMountPoint::Mount() {
  Object* point = UIMountPoint::Find(idToAttachTo);
  if (!point) return false;
  // The parent changes first, because the scale and position set below are meant relative to the
  // mount point.
  Owner()->SetParent(point, true);
  if (resetScale) Owner()->SetScale(customScale);
  if (resetPos) Owner()->SetPosition(positionOffset);
  return true;
}
