/*
 * Acts as an app store whose orders are kept in book_. The game's calls return at once; a routine
 * does the work and the result goes as a message to receiver_, the one named by the latest call.
 * init must come first, for Connect opens the connection that the others check, and then settles
 * pending payments for as long as the plugin lives. A purchase runs through Sell and Checkout into
 * the book, and Settle later marks it as consumed or acknowledged. The fault picks the place where
 * this breaks off.
 */
#include "platform/billing/BillingPlugin.h"

#include <algorithm>

#include "core/Text.h"
#include "platform/billing/BillingSheet.h"
#include "platform/plugins/PluginMessages.h"
#include "runtime/Resources.h"
#include "runtime/app/AppLife.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

namespace {

constexpr float kSecondsDead = 30, kSecondsBetweenClearings = 5, kSecondsOfPayment = 0.5f;

const Json& ProductOnSale(const std::string& sku) {
  return Resources::ReadJson("store/products.json")[sku];
}
std::string PriceTextOf(const Json& product) {
  // Divided as a Decimal, so no cent is lost: 499 becomes "$4.99".
  return FormatNumber(Decimal(product["cents"].AsInt()) / 100, "$#,##0.00");
}

}  // namespace

REGISTER_COMPONENT(BillingPlugin, Component)

BillingPlugin& BillingPlugin::instance() {
  static Ref<BillingPlugin> plugin;
  // The Ref is empty at first and again once the object is destroyed; either way a new plugin is
  // made.
  if (!plugin) {
    plugin = Object::Make("BillingPlugin")->Add<BillingPlugin>();
    plugin->Owner()->KeepAcrossLoads();
  }
  return *plugin.Get();
}

void BillingPlugin::OnDestroyed() {
  // Sell ends with the plugin and cannot lift its own pause, which would leave the game paused for
  // good.
  if (isSelling_) AppLife::SetPaused(AppLife::Reason::Covered, false);
}

void BillingPlugin::init(const std::string&, std::string receiver) {
  receiver_ = std::move(receiver);
  // A second init only changes the receiver. Connect never finishes, so there is just one loop of
  // clearings.
  if (!connection_.IsRunning()) connection_ = Start(Connect());
}

Routine BillingPlugin::Connect() {
  // While the store is unavailable the game gets no answer at all, not even a refusal.
  co_await Until([this] { return book_.IsOpen() && fault != BillingFault::Unavailable; });
  co_await Latency();
  isConnected_ = true;
  Answer("BillingSupported", {});
  while (true) {
    co_await Seconds(kSecondsBetweenClearings);
    if (isConnected_ && fault != BillingFault::StaysPending) ClearPayments();
  }
}

void BillingPlugin::ClearPayments() {
  // Walks over a copy, because Mark changes the book's own orders.
  for (const BillingOrder& order : std::vector(book_.Orders())) {
    const BillingOrder* paid =
        order.isPaid ? nullptr : book_.Mark(order.token, &BillingOrder::isPaid);
    // Told only once the book has marked it. An order that could not be marked stays unpaid and is
    // tried again five seconds later.
    if (paid) Answer("PurchaseSucceeded", Json::MakeList({paid->Report()}));
  }
}

// The connection is lost for thirty seconds and then announced like a new one. Calls that check it
// in between fail with kDisconnected or its message.
Routine BillingPlugin::Die() {
  isConnected_ = false;
  co_await Seconds(kSecondsDead);
  isConnected_ = true;
  Answer("BillingSupported", {});
}

void BillingPlugin::queryInventory(std::vector<std::string> products,
                                   std::vector<std::string> subscriptions) {
  // Merges both lists without doubles. Which list a product came from does not matter, as its type
  // is read from the product itself.
  for (std::string& sku : subscriptions) {
    if (std::ranges::find(products, sku) == products.end()) products.push_back(std::move(sku));
  }
  Start(ListProducts(std::move(products)));
}

Routine BillingPlugin::ListProducts(std::vector<std::string> skus) {
  co_await Latency();
  // Checked after the delay, since the connection may have died meanwhile.
  if (!isConnected_) {
    PluginMessages::Send(receiver_, "queryInventoryFailed", "The store is not connected");
    co_return;
  }
  Json details = Json::MakeList();
  for (const std::string& sku : skus) {
    const Json& product = ProductOnSale(sku);
    // An unknown product is left out of the answer; the others are still listed.
    if (product.IsNone()) continue;
    // A cent is 10000 micros: 499 gives "4990000". The LL keeps prices above 214748 cents from
    // overflowing an int.
    details.Add(Json::MakeMap({{"sku", sku},
                               {"title", product["title"]},
                               {"description", product["title"]},
                               {"type", product["subscription"].AsBool() ? "subs" : "inapp"},
                               {"price", PriceTextOf(product)},
                               {"price_currency_code", "USD"},
                               {"price_amount_micros", Str(product["cents"].AsInt() * 10000LL)}}));
  }
  Answer("QueryInventorySucceeded", details);
}

Routine BillingPlugin::ReportOwned() {
  co_await Latency();
  Json owned = Json::MakeList();
  for (const BillingOrder& order : book_.Orders()) {
    if (order.IsOwned()) owned.Add(order.Report());
  }
  // Uses the same message as a new purchase, so the receiver must bear hearing of an order twice.
  // When nothing is owned it hears nothing.
  if (isConnected_ && owned.Size() > 0) Answer("PurchaseSucceeded", owned);
}

void BillingPlugin::purchaseProduct(std::string receiver, std::string sku) {
  receiver_ = std::move(receiver);
  Start(Sell(std::move(sku), false));
}

void BillingPlugin::subscribe(std::string receiver, std::string sku) {
  receiver_ = std::move(receiver);
  Start(Sell(std::move(sku), true));
}

// Refusals come at once and in this order; only a sale that passes them all pauses the app.
Routine BillingPlugin::Sell(std::string sku, bool isSubscription) {
  const Json& product = ProductOnSale(sku);
  if (!isConnected_ || fault == BillingFault::Unavailable) {
    Fail("PurchaseFailed", kDisconnected, "The store is not connected");
  } else if (isSelling_) {
    Fail("PurchaseFailed", kError, "Another purchase is under way");
  } else if (product.IsNone() || product["subscription"].AsBool() != isSubscription) {
    // Also the answer when a subscription is bought as a product, or the reverse.
    Fail("PurchaseFailed", kNoSuchItem, "No such product");
  } else if (book_.Owns(sku)) {
    Fail("PurchaseFailed", kOwned, "The product is owned already");
  } else {
    // Set before the first wait, so a second call in the same frame is already refused.
    isSelling_ = true;
    co_await NextFrame();  // the game's frame ends as it began
    AppLife::SetPaused(AppLife::Reason::Covered, true);
    // Checkout reports its own outcome. Whichever way it returns, the pause and isSelling_ are
    // undone below.
    co_await Checkout(sku, isSubscription);
    AppLife::SetPaused(AppLife::Reason::Covered, false);
    isSelling_ = false;
  }
}

Routine BillingPlugin::Checkout(std::string sku, bool isSubscription) {
  using Choice = BillingSheet::Choice;
  Ref<BillingSheet> sheet = Template::Make("billing/Sheet", Owner())->Get<BillingSheet>();
  sheet->Offer(ProductOnSale(sku)["title"].AsText(), PriceTextOf(ProductOnSale(sku)),
               isSubscription);
  co_await Until([&sheet] { return sheet->Chosen() != Choice::None; });

  const bool confirmed = sheet->Chosen() == Choice::Buy;
  if (confirmed) co_await Seconds(kSecondsOfPayment);
  // The fault strikes after the player has confirmed and the payment has seemed to run, but before
  // anything is booked.
  if (!confirmed || fault == BillingFault::Cancels) {
    co_await sheet->Leave();
    co_return Fail("PurchaseFailed", kCancelled, "Cancelled");
  }
  // Booked before any answer goes out, so the order exists even if the game never hears of it.
  const BillingOrder* order = book_.Place(sku, isSubscription, fault != BillingFault::StaysPending);
  if (!order) {
    co_await sheet->Leave();
    co_return Fail("PurchaseFailed", kError, "The order could not be stored");
  }
  // Copied now, as the waits below let other routines change the book, and the pointer may not
  // outlast that.
  const std::string token = order->token;
  const bool isPaid = order->isPaid;
  // The order stands, but the game gets no PurchaseSucceeded for it here. Die runs on its own, so
  // the app need not stay paused for its thirty seconds.
  if (fault == BillingFault::Dies) {
    co_await sheet->Leave();
    Start(Die());
    co_return;
  }
  co_await Latency();
  co_await sheet->ShowOutcome(isPaid);
  co_await sheet->Leave();
  // Looked up anew: a payment cleared while the sheet was open is reported as paid, though the
  // sheet showed isPaid as it was at the sale.
  Answer("PurchaseSucceeded", Json::MakeList({book_.Find(token)->Report()}));
}

void BillingPlugin::consumeProduct(std::string receiver, std::string token) {
  receiver_ = std::move(receiver);
  Start(Settle(std::move(token), &BillingOrder::isConsumed, "ConsumePurchase"));
}

void BillingPlugin::acknowledgeProduct(std::string receiver, std::string token) {
  receiver_ = std::move(receiver);
  Start(Settle(std::move(token), &BillingOrder::isAcknowledged, "AcknowledgePurchase"));
}

// Serves both consuming and acknowledging: state is the flag to set and answer the start of the
// message, so "ConsumePurchase" becomes "ConsumePurchaseSucceeded" or "ConsumePurchaseFailed".
Routine BillingPlugin::Settle(std::string token, bool BillingOrder::* state, std::string answer) {
  co_await Latency();
  const BillingOrder* order = book_.Find(token);
  if (!isConnected_) {
    Fail(answer + "Failed", kDisconnected, "The store is not connected");
  } else if (!order || !order->isPaid || !order->IsOwned()) {
    // An order whose payment is still pending counts as not owned.
    Fail(answer + "Failed", kNotOwned, "The product is not owned");
  } else if (fault == BillingFault::FailsToConsume || !book_.Mark(token, state)) {
    // FailsToConsume is tested first, so that Mark is not called and the order stays as it was.
    Fail(answer + "Failed", kError, "The order could not be stored");
  } else if (fault != BillingFault::ConsumesMutely) {
    // Under ConsumesMutely the order is marked, but nobody is told. That holds for acknowledging,
    // too.
    Answer(answer + "Succeeded", Json::MakeMap({{"responseCode", 0}, {"purchaseToken", token}}));
  }
}

void BillingPlugin::Answer(const std::string& operation, const Json& payload) const {
  PluginMessages::Send(receiver_, operation, payload.Write());
}

void BillingPlugin::Fail(const std::string& operation, Code code, const char* message) const {
  Answer(operation, Json::MakeMap({{"errorCode", int(code)}, {"message", message}}));
}
