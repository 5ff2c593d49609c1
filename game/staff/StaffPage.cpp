/*
 * Gathers rows of staff options from many tables into named pages. Constructing a StaffOptions
 * only notes a page and its fill function; the first Find on a company device runs them all, joins
 * tables of the same page, links pages to their parents and sorts the rows. The builder methods
 * return the row or page, so that a table can chain further settings.
 */
#include "game/staff/StaffPage.h"

#include <algorithm>
#include <map>

#include "game/app/config/CompanyDevices.h"

namespace {

struct Table {
  const char* page;
  void (*fill)(StaffPage&);
};

std::vector<Table>& Tables() {
  // Being local, it exists as soon as the first StaffOptions needs it, whatever order static
  // objects are set up in.
  static std::vector<Table> tables;
  return tables;
}

}  // namespace

StaffOptions::StaffOptions(const char* page, void (*fill)(StaffPage&)) {
  Tables().push_back({page, fill});
}

StaffOption& StaffOption::Sort(int place) {
  sort = place;
  return *this;
}

// lowest must not be above highest, as Change passes both to std::clamp.
StaffOption& StaffOption::Range(double lowest, double highest, double by) {
  min = lowest;
  max = highest;
  step = by;
  return *this;
}

void StaffOption::Change(const Json& value) const {
  if (kind == Kind::Number) {
    // The present value is the fallback, and the result is kept in range: with 0 to 10, a 12
    // writes 10.
    write(std::clamp(value.AsDecimal(read().AsDecimal()), Decimal(min), Decimal(max)));
  } else if (write && (kind != Kind::Choice || std::ranges::count(choices, value.AsText()) > 0)) {
    write(value);
  }
}

const StaffPage* StaffPage::Find(std::string_view name) {
  if (!CompanyDevices::CompanyDevice()) return nullptr;
  // Built once and kept, so the pointers handed out stay good; a table registered later is not
  // seen.
  static const auto pages = [] {
    std::map<std::string, StaffPage, std::less<>> all{{kMain, {}}};
    for (const Table& table : Tables()) {
      StaffPage rows;
      table.fill(rows);
      all[table.page].Take(std::move(rows));
    }
    for (auto& [pageName, page] : all) {
      if (page.parent_.empty()) continue;
      page.link_.page = pageName;
      if (page.link_.label.empty()) page.link_.label = page.title_;
      // This may create the parent's page in the middle of the loop, which a std::map allows
      // without upsetting its iterators.
      all[page.parent_].options_.push_back(page.link_);
    }
    // A second loop, because a page can be sorted only when all links to it are in. A page without
    // a parent gets kMain here, too late to be listed there.
    for (auto& [pageName, page] : all) {
      if (page.parent_.empty() && pageName != kMain) page.parent_ = kMain;
      page.Arrange();
    }
    return all;
  }();
  auto found = pages.find(name);
  return found == pages.end() ? nullptr : &found->second;
}

// Tables come in the order of linking; the one with the title speaks for the page.
void StaffPage::Take(StaffPage table) {
  // After the swap the titled table's rows come first and the earlier ones follow.
  if (!table.title_.empty()) std::swap(*this, table);
  options_.insert(options_.end(), table.options_.begin(), table.options_.end());
}

void StaffPage::Arrange() {
  std::map<std::string, std::size_t> places;
  // emplace ignores a category that it already has, so categories keep the order of first
  // appearance: A, B, A gives A place 0 and B place 1.
  for (const StaffOption& option : options_) places.emplace(option.category, places.size());
  std::ranges::stable_sort(options_, {}, [&](const StaffOption& option) {
    return std::pair(places[option.category], option.sort);
  });
}

StaffPage& StaffPage::Title(std::string title) {
  title_ = std::move(title);
  return *this;
}

StaffPage& StaffPage::ListedUnder(std::string category, int sort, std::string label,
                                  std::string parent) {
  link_ = {StaffOption::Kind::Link, std::move(category), std::move(label), sort};
  parent_ = std::move(parent);
  return *this;
}

StaffPage& StaffPage::OnlyIf(std::function<bool()> isAvailable, std::string refusal) {
  isAvailable_ = std::move(isAvailable);
  refusal_ = std::move(refusal);
  return *this;
}

StaffOption& StaffPage::Add(StaffOption::Kind kind, std::string label) {
  // Finish a row through this reference before adding the next, as growth may move the rows.
  return options_.emplace_back(StaffOption{kind, category_, std::move(label)});
}

StaffOption& StaffPage::Button(std::string label, std::function<void()> press) {
  StaffOption& option = Add(StaffOption::Kind::Button, std::move(label));
  option.press = std::move(press);
  return option;
}

StaffOption& StaffPage::Link(std::string label, std::string page) {
  StaffOption& option = Add(StaffOption::Kind::Link, std::move(label));
  option.page = std::move(page);
  return option;
}

StaffOption& StaffPage::Value(std::string label, std::function<std::string()> read) {
  StaffOption& option = Add(StaffOption::Kind::Value, std::move(label));
  option.read = std::move(read);
  return option;
}

StaffOption& StaffPage::Toggle(std::string label, std::function<bool()> read,
                               std::function<void(bool)> write) {
  StaffOption& option = Add(StaffOption::Kind::Toggle, std::move(label));
  option.read = std::move(read);
  option.write = [write](const Json& value) { write(value.AsBool()); };
  return option;
}

StaffOption& StaffPage::Toggle(std::string label, bool* flag) {
  // The flag must live as long as the pages, which are never taken down before the program ends.
  return Toggle(std::move(label), [flag] { return *flag; }, [flag](bool on) { *flag = on; });
}

StaffOption& StaffPage::Number(std::string label, std::function<Decimal()> read,
                               std::function<void(Decimal)> write) {
  StaffOption& option = Add(StaffOption::Kind::Number, std::move(label));
  option.read = std::move(read);
  option.write = [write](const Json& value) { write(value.AsDecimal()); };
  return option;
}

StaffOption& StaffPage::Choice(std::string label, std::vector<std::string> choices,
                               std::function<std::string()> read,
                               std::function<void(std::string)> write) {
  StaffOption& option = Text(std::move(label), std::move(read), std::move(write));
  // The changed kind makes Change accept only values on the list.
  option.kind = StaffOption::Kind::Choice;
  option.choices = std::move(choices);
  return option;
}

StaffOption& StaffPage::Text(std::string label, std::function<std::string()> read,
                             std::function<void(std::string)> write) {
  StaffOption& option = Add(StaffOption::Kind::Text, std::move(label));
  option.read = std::move(read);
  option.write = [write](const Json& value) { write(value.AsText()); };
  return option;
}
