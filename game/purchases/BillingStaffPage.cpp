// Lets the staff give the stand-in store its troubles.
#include "core/Text.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/bridge/PurchasesBridge.h"
#include "game/staff/StaffPage.h"
#include "platform/billing/BillingPlugin.h"

// Building this static object hands over the page, so nothing here has to be called by name. The
// list of faults is read from the enum itself, and a new member appears in it unasked.
static const StaffOptions billingOptions("DebugOptions_Billing", [](StaffPage& page) {
  page.Title("Billing").ListedUnder("ENG HACKS", 2);
  page.Category("Stand-in store");
  std::vector<std::string> faults;
  for (const auto& [name, value] : NamesOf(BillingFault{}).Members()) faults.push_back(name);
  // The parsed value is dereferenced unchecked because the names on offer are the enum's own.
  page.Choice(
      "Fault", faults, [] { return EnumName(BillingPlugin::fault); },
      [](std::string name) { BillingPlugin::fault = *ParseEnum<BillingFault>(name); });
  page.Toggle("Trust the user", &GooglePurchasesBridge::TrustUser);
  page.Button("Report what is owned", [] { InAppPurchasesManager::Instance()->QueryHistory(); });
});
