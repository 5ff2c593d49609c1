#pragma once
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;
class Layout;
class ScrollView;
class Tweener;

// A header in a list that opens and shuts its contents, and brings them into view; lists/Section.
class CollapsableSection : public Component {
 public:
  static void Describe(ClassTable<CollapsableSection>& t);

  bool collapsed = true;
  bool containsDragPanel = true;  // it lies in a ScrollView
  Ref<Object> toggleActive;
  Ref<Button> headerToggle;
  Ref<Layout> contentsTable;
  Ref<Tweener> sign;  // forward while it is open
  float springStrength = 1.25f;
  bool halfOffset = true;

  void OnToggle();
  Object* AddChildToContents(const std::string& templatePath);
  void ClearContent();
  void Recenter(const Object* target, bool onlySpringDown);
  ScrollView* draggablePanel();

  void OnCreated() override;
};
