#pragma once
// Pages to leaf through, with an arrow at each side and a dot for each page.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

// Lit or not.
class UIToggleState : public Component {
 public:
  static void Describe(ClassTable<UIToggleState>& t);
  std::vector<Ref<Object>> litObject;

  void ToggleStatus(bool lit);
  bool GetStatus() const { return !litObject.empty() && litObject[0] && litObject[0]->IsOn(); }
  void Destroy() { Owner()->Destroy(); }
};

class HelpDisplayBook : public Component {
 public:
  static void Describe(ClassTable<HelpDisplayBook>& t);
  std::vector<std::string> pageTemplates;
  std::string dotTemplate;
  Ref<Object> bookRoot, dotGrid, arrowLeft, arrowRight;
  bool refreshOnEnable = false;  // opens at the first page each time

  virtual void SetPage(int index, bool force = false);
  virtual void LoadPages();  // those that aren't there yet
  void PopulatePages(std::vector<std::string> templates);
  void PageLeft() { SetPage(currentPageIndex - 1); }
  void PageRight() { SetPage(currentPageIndex + 1); }
  int BookPagesCount() const { return static_cast<int>(bookPages.size()); }
  int CurrentPage() const { return currentPageIndex; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnStart() override { LoadPages(); }

 protected:
  struct PagePair {
    Ref<Object> m_page;
    Ref<UIToggleState> m_pageDot;
    void SetActive(bool on) const;
  };
  std::vector<PagePair> bookPages;
  int currentPageIndex = 0;
};

NAMED_ENUM(DisplayBookType, Paytable)

// Gives the book beside it the pages of the machine that is played.
class DisplayBookPopulator : public Component {
 public:
  static void Describe(ClassTable<DisplayBookPopulator>& t);
  DisplayBookType TypeToPopulateBook = DisplayBookType::Paytable;
  void OnStart() override;
};
