#pragma once
// A popup's own copy of the scene's balance, without the way to the store, and where wanted exactly
// over the real one. It is hidden until SetStatViewActive.
//   <StatViewReplicator matchStatScreenPosition="true"/>
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class CurrencyStatView;
class WorldToScreenSpaceAnchor;

class StatViewReplicator : public Component {
 public:
  static void Describe(ClassTable<StatViewReplicator>& t);

  Ref<Object> StatViewDuplicateParent;  // itself, unless told otherwise
  bool matchStatScreenPosition = false;
  bool holdDisplayValue = false;         // at first
  bool fullyDestroyStoreButtons = true;  // those without a picture of their own
  bool disableStoreButtons = true;

  Ref<Object> StatViewDuplicateObject;  // none in a scene without a balance
  Ref<CurrencyStatView> StatViewDuplicate;

  Object* CurrentSceneStatView();
  void Init();
  // A held copy keeps its number for a moment, while the popup that brings a reward comes in.
  void SetStatViewActive(bool active, bool holdValueBeforeEnable);
  void QuickUpdateStatView();

  void OnCreated() override { Init(); }
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void MakeCopy(Object* display);
  void PlaceOver(Object* display);
  void DisarmStoreButtons();
  void ReleaseHold();

  Ref<WorldToScreenSpaceAnchor> StatsViewAnchor;
  Ref<Object> _currencyStatView;
  Ref<Object> copied_;  // goes with its scene, which may come again under the same name
  Vec3 lastMatchedPosition;
};
