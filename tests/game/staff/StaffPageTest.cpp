#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/staff/StaffPage.h"

namespace {

Decimal speed = 8;
std::string flavour = "sweet";

const StaffOptions guestRows("TestPage", [](StaffPage& page) {
  page.Category("Guest");
  page.Choice(
      "Flavour", {"sweet", "sour"}, [] { return flavour; }, [](std::string to) { flavour = to; });
  page.Category("Own");
  page.Button("First", [] {}).Sort(-1);
});

const StaffOptions ownRows("TestPage", [](StaffPage& page) {
  page.Title("Testing").ListedUnder("Tests", 3).OnlyIf([] { return speed > 2; }, "Too slow");
  page.Category("Own");
  page.Number("Speed", [] { return speed; }, [](Decimal to) { speed = to; }).Range(2, 30, 2);
});

TEST(StaffPageTest, TablesJoinIntoPagesOnAStaffDeviceOnly) {
  CompanyDevices::ReturnType(false);
  EXPECT_FALSE(StaffPage::Find(StaffPage::kMain));
  CompanyDevices::ReturnType(true);
  const auto& links = StaffPage::Find(StaffPage::kMain)->Options();
  auto link = std::ranges::find(links, "Testing", &StaffOption::label);
  ASSERT_NE(link, links.end());

  const StaffPage& page = *StaffPage::Find(link->page);
  std::string rows;
  for (const StaffOption& row : page.Options()) rows += Str(row.category, "/", row.label, " ");
  ASSERT_EQ(rows, "Own/First Own/Speed Guest/Flavour ");
  EXPECT_EQ(page.Parent(), StaffPage::kMain);

  page.Options()[1].Change(-5);
  EXPECT_EQ(speed, 2);
  EXPECT_FALSE(page.IsAvailable());
  for (const char* choice : {"sour", "salty"}) page.Options()[2].Change(choice);
  EXPECT_EQ(flavour, "sour");
}

}  // namespace
