/*
 * Keeps the list of orders in memory and in one JSON file, and lets the two change only together.
 * Place and Mark edit a copy of the list and pass it to Commit, which writes the file first and
 * takes over the copy only if that worked. Each successful Commit replaces the list, so a pointer
 * from Find, Place or Mark is good only until the next change.
 */
#include "platform/billing/OrderBook.h"

#include <algorithm>
#include <random>

#include "core/DateTime.h"
#include "core/File.h"
#include "core/Log.h"
#include "core/Text.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "platform/billing/Receipt.h"

namespace {

constexpr std::size_t kOrdersKept = 500;              // and all that are owned
constexpr std::int64_t kEndOfTime = 253402300800000;  // the year 10000

std::string OrderFile() { return Device::DataFolder() + "/billing.json"; }
std::int64_t NowInMilliseconds() { return std::int64_t(SystemClock::UtcNow().ToUnix() * 1000); }

}  // namespace

// A subscription goes by its age alone, whatever its consumed flag says: 7 days are 604,800,000
// ms, and at exactly that age it is no longer owned. Other orders are owned until consumed, even
// while their payment is pending.
bool BillingOrder::IsOwned() const {
  if (!isSubscription) return !isConsumed;
  return NowInMilliseconds() - purchaseTime < kSubscriptionDays * 86'400'000LL;
}

Json BillingOrder::Report() const {
  Json report = Json::MakeMap({{"orderId", "STANDIN." + token},
                               {"packageName", "com.skarnholt.slots"},
                               {"sku", sku},
                               {"purchaseTime", purchaseTime},
                               {"purchaseState", isPaid ? 1 : 2},
                               {"purchaseToken", token}});
  // The receipt is written out before the other fields join the report, so the signature covers
  // just the six above. Acknowledging an order later leaves its receipt and signature as they
  // were.
  const std::string receipt = report.Write();
  report.Set("type", isSubscription ? "subs" : "inapp");
  report.Set("isAcknowledged", isAcknowledged);
  report.Set("originalJson", receipt);
  report.Set("signature", SealOfReceipt(receipt));
  return report;
}

OrderBook::OrderBook() {
  if (!LocalFile::Exists(OrderFile())) return;
  const std::optional<std::string> text = LocalFile::Read(OrderFile());
  const Json file = Json::Parse(text.value_or(""));
  auto isOrder = [](const Json& order) { return order["token"].IsText(); };
  const bool isWhole = file.IsList() && std::ranges::all_of(file.Items(), isOrder);
  // A file that can't be read leaves text empty and closes the book without touching the file. A
  // damaged one keeps the book open only if it could be put aside, since the Commit below writes
  // over its place.
  isOpen_ = text && (isWhole || LocalFile::KeepDamaged(OrderFile()));
  if (!isOpen_) Log::Error("The store can't read its book, and sells nothing until the next start");
  for (const Json& order : file.Items()) {
    if (!isOrder(order)) continue;
    const Decimal time = order["time"].AsDecimal();
    const bool isTime = time > 0 && time < kEndOfTime;
    // A time out of range becomes 0, which makes a subscription long run out but leaves any other
    // order owned until it is consumed.
    orders_.push_back({order["sku"].AsText(), order["token"].AsText(), isTime ? time.ToInt64() : 0,
                       order["subscription"].AsBool(), order["paid"].AsBool(),
                       order["acknowledged"].AsBool(), order["consumed"].AsBool()});
  }
  if (!isWhole) Commit(orders_);  // what could be read of it
}

bool OrderBook::Owns(const std::string& sku) const {
  return std::ranges::any_of(
      orders_, [&](const BillingOrder& order) { return order.sku == sku && order.IsOwned(); });
}

const BillingOrder* OrderBook::Find(const std::string& token) const {
  auto order = std::ranges::find(orders_, token, &BillingOrder::token);
  return order == orders_.end() ? nullptr : &*order;
}

const BillingOrder* OrderBook::Place(const std::string& sku, bool isSubscription, bool isPaid) {
  std::vector<BillingOrder> orders = orders_;
  // The list runs from old to new, so this finds the oldest order that is used up or run out. If
  // all 500 are still owned none is dropped, and the list grows past the limit.
  auto spent = std::ranges::find_if_not(orders, &BillingOrder::IsOwned);
  if (orders.size() >= kOrdersKept && spent != orders.end()) orders.erase(spent);
  std::random_device dice;  // the game's own may be seeded, and a token must never come twice
  orders.push_back({sku, Str(dice(), "-", dice()), NowInMilliseconds(), isSubscription, isPaid});
  return Commit(std::move(orders)) ? &orders_.back() : nullptr;
}

const BillingOrder* OrderBook::Mark(const std::string& token, bool BillingOrder::* state) {
  std::vector<BillingOrder> orders = orders_;
  auto order = std::ranges::find(orders, token, &BillingOrder::token);
  if (order == orders.end()) return nullptr;
  (*order).*state = true;
  return Commit(std::move(orders)) ? Find(token) : nullptr;
}

bool OrderBook::Commit(std::vector<BillingOrder> orders) {
  Json file = Json::MakeList();
  for (const BillingOrder& order : orders) {
    file.Add(Json::MakeMap({{"sku", order.sku},
                            {"token", order.token},
                            {"time", order.purchaseTime},
                            {"subscription", order.isSubscription},
                            {"paid", order.isPaid},
                            {"acknowledged", order.isAcknowledged},
                            {"consumed", order.isConsumed}}));
  }
  // The check for an open book comes first, so that a file which couldn't be read is never
  // overwritten.
  if (!isOpen_ || !LocalFile::Write(OrderFile(), file.Write())) return false;
  SyncFolder(Device::DataFolder());  // the new file's name, too, outlasts a power cut
  orders_ = std::move(orders);
  return true;
}
