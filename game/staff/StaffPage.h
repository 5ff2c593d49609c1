#pragma once
// A page of the staff console is a table of options, which one generic panel shows. A feature
// brings its own in a file of its own, and may add rows to another's page in the same way:
//
//   static const StaffOptions adsOptions("DebugOptions_Ads", [](StaffPage& page) {
//     page.Title("Ads").ListedUnder("QA Hacks", 13);
//     page.Category("Non-Buyer Score");
//     page.Value("current", [] { return Str(AdsNonBuyerScore::Score()); });
//     page.Button("+10", [] { NudgeScore(10); });
//     page.Category("Switches");
//     page.Toggle("Hack", &AdsNonBuyerScore::HackEnabled).Sort(2);
//   });
//
// Tables are filled once, when the console first asks, and never on a player's device. Rows keep no
// values: the panel reads them again after every action and every ValueChanged::Notify, and
// four times a second.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Json.h"
#include "core/Slot.h"

struct StaffOption {
  enum class Kind { Button, Link, Value, Toggle, Number, Choice, Text };

  StaffOption& Sort(int place);  // lower ones stand first within their category; 0 by default
  StaffOption& Range(double lowest, double highest, double by = 1);  // of a number

  // For the panel. A number is kept within its range; a choice that isn't offered is ignored.
  void Change(const Json& value) const;

  Kind kind;
  std::string category, label;
  int sort = 0;
  std::function<void()> press;  // of a button
  std::function<Json()> read;   // a flag, a Decimal or a text
  std::function<void(const Json&)> write;
  double min = -1e15, max = 1e15, step = 1;
  std::vector<std::string> choices;
  std::string page;  // that a link opens
};

class StaffPage {
 public:
  static constexpr const char* kMain = "GildmoorDebugOptionsMain";
  static const StaffPage* Find(std::string_view name);  // none on a player's device

  // --- what the page is
  StaffPage& Title(std::string title);
  // Gives it a link on the main page, or on `parent`, which its back button returns to. The label
  // is the title unless one is given.
  StaffPage& ListedUnder(std::string category, int sort, std::string label = {},
                         std::string parent = kMain);
  // Otherwise it doesn't open, and the refusal shows if there is one.
  StaffPage& OnlyIf(std::function<bool()> isAvailable, std::string refusal = {});

  // --- its rows, which join the category that was named last
  void Category(std::string category) { category_ = std::move(category); }
  StaffOption& Button(std::string label, std::function<void()> press);
  StaffOption& Link(std::string label, std::string page);
  StaffOption& Value(std::string label, std::function<std::string()> read);
  StaffOption& Toggle(std::string label, std::function<bool()> read,
                      std::function<void(bool)> write);
  StaffOption& Toggle(std::string label, bool* flag);
  StaffOption& Number(std::string label, std::function<Decimal()> read,
                      std::function<void(Decimal)> write);
  StaffOption& Choice(std::string label, std::vector<std::string> choices,
                      std::function<std::string()> read, std::function<void(std::string)> write);
  StaffOption& Text(std::string label, std::function<std::string()> read,
                    std::function<void(std::string)> write);

  // --- for the panel
  const std::string& Title() const { return title_; }
  const std::string& Parent() const { return parent_; }  // empty for the main page
  bool IsAvailable() const { return !isAvailable_ || isAvailable_(); }
  const std::string& Refusal() const { return refusal_; }
  // Category by category, those of the table with the title first, and sorted within each.
  const std::vector<StaffOption>& Options() const { return options_; }

 private:
  StaffOption& Add(StaffOption::Kind kind, std::string label);
  void Take(StaffPage table);
  void Arrange();

  std::string title_, parent_, refusal_, category_;
  std::function<bool()> isAvailable_;
  StaffOption link_{StaffOption::Kind::Link};
  std::vector<StaffOption> options_;
};

// Joins a table to the page of that name.
struct StaffOptions {
  StaffOptions(const char* page, void (*fill)(StaffPage&));
};

// What a row may ask of the console, which stands far above.
struct StaffSlots {
  static inline constinit Slot<void(const std::string& message, float seconds)> DisplayMessage;
  static inline constinit Slot<void()> HidePanel;
  static inline constinit Slot<bool()> TakeBackKey;  // true when the key has shut the console
  // The staff have moved the clock by whole days: for features that kDataReady doesn't renew.
  static inline constinit SlotList<void()> DaysShifted;
  // A window of text; a live one asks again while it shows.
  static inline constinit Slot<void(const std::string& title, std::function<std::string()> text,
                                    bool live)>
      ShowHud;
};
