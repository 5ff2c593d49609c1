/*
 * Leafs through pages made from templates, with a lit dot for the page that shows. A page and its
 * dot share one index in bookPages, and changes of page go through SetPage, which limits the index
 * and sets pages, dots and arrows together. DisplayBookPopulator can hand over the played
 * machine's pages before or after the book has started: PopulatePages drops what was there, and a
 * later LoadPages finds nothing left to make.
 */
#include "game/lobby/help/HelpDisplayBook.h"

#include <algorithm>

#include "core/Log.h"
#include "game/lobby/help/PaytableDefinition.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(UIToggleState, Component)
void UIToggleState::Describe(ClassTable<UIToggleState>& t) {
  t.Field("litObject", &UIToggleState::litObject);
  t.Call("ToggleStatus", &UIToggleState::ToggleStatus).Call("Destroy", &UIToggleState::Destroy);
}

void UIToggleState::ToggleStatus(bool lit) {
  for (const Ref<Object>& object : litObject) {
    if (object) object->SetActive(lit);
  }
}

REGISTER_COMPONENT(HelpDisplayBook, Component)
void HelpDisplayBook::Describe(ClassTable<HelpDisplayBook>& t) {
  using Self = HelpDisplayBook;
  t.Field("pageTemplates", &Self::pageTemplates).Field("bookRoot", &Self::bookRoot);
  t.Field("dotTemplate", &Self::dotTemplate, "template").Field("dotGrid", &Self::dotGrid);
  t.Field("arrowLeft", &Self::arrowLeft).Field("arrowRight", &Self::arrowRight);
  t.Field("refreshOnEnable", &Self::refreshOnEnable);
  t.Call("PageLeft", &Self::PageLeft).Call("PageRight", &Self::PageRight);
}

void HelpDisplayBook::PagePair::SetActive(bool on) const {
  if (m_page) m_page->SetActive(on);
  if (m_pageDot) m_pageDot->ToggleStatus(on);
}

void HelpDisplayBook::OnCreated() {
  arrowLeft->Get<Button>()->onClick.Add(this, [this] { PageLeft(); });
  arrowRight->Get<Button>()->onClick.Add(this, [this] { PageRight(); });
}

void HelpDisplayBook::OnEnabled() {
  if (refreshOnEnable) SetPage(0, true);
}

void HelpDisplayBook::PopulatePages(std::vector<std::string> templates) {
  for (const PagePair& pair : bookPages) {
    if (pair.m_page) pair.m_page->DestroyNow();
    if (pair.m_pageDot) pair.m_pageDot->Owner()->DestroyNow();
  }
  // With the list empty, LoadPages begins again at template 0.
  bookPages.clear();
  pageTemplates = std::move(templates);
  LoadPages();
}

void HelpDisplayBook::LoadPages() {
  if (bookPages.size() >= pageTemplates.size()) return;
  // The number of pairs is also the index of the next template. A pair is added even if its page
  // or dot could not be made, which keeps the indices in step and lets the loop end.
  while (bookPages.size() < pageTemplates.size()) {
    Object* page = Template::Make(pageTemplates[bookPages.size()], bookRoot);
    Object* dot = Template::Make(dotTemplate, dotGrid);
    bookPages.push_back({page, dot ? dot->Get<UIToggleState>() : nullptr});
  }
  // Forced, because the index may already be 0 while the new pages and dots have yet to be
  // switched.
  SetPage(0, true);
}

void HelpDisplayBook::SetPage(int index, bool force) {
  int last = BookPagesCount() - 1;
  // With three pages, PageRight on the last one asks for 3, gets 2 and returns below. With no
  // pages last is -1 and so is the index, which hides both arrows when forced.
  index = std::min(std::max(index, 0), last);
  if (index == currentPageIndex && !force) return;
  for (int i = 0; i <= last; ++i) bookPages[i].SetActive(i == index);
  currentPageIndex = index;
  arrowLeft->SetActive(index > 0);
  arrowRight->SetActive(index < last);
}

REGISTER_COMPONENT(DisplayBookPopulator, Component)
void DisplayBookPopulator::Describe(ClassTable<DisplayBookPopulator>& t) {
  t.Field("TypeToPopulateBook", &DisplayBookPopulator::TypeToPopulateBook);
}

void DisplayBookPopulator::OnStart() {
  auto* book = Get<HelpDisplayBook>();
  if (!book || TypeToPopulateBook != DisplayBookType::Paytable) {
    return Log::Error("Failed to populate HelpDisplayBook with pages.");
  }
  book->PopulatePages(PaytableDefinition::Current().pages);
}
