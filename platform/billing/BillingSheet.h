#pragma once
// The stand-in store's question, over all windows (templates/billing/Sheet.xml). It doesn't look
// like the game, as it speaks for the store, and it says that no money is charged.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class BillingSheet : public Component {
 public:
  static void Describe(ClassTable<BillingSheet>& t);
  static BillingSheet* Showing() { return showing_; }

  enum class Choice { None, Buy, Cancel };
  void Offer(const std::string& title, const std::string& price, bool isSubscription);
  Choice Chosen() const { return chosen_; }  // the first answer counts
  void Buy();
  void Cancel();

  Routine ShowOutcome(bool isPaid);  // else the payment is pending
  Routine Leave();                   // and it is gone

 private:
  Object* Part(std::string_view name) const { return Owner()->FindBelow(name); }

  static inline Ref<BillingSheet> showing_;
  Choice chosen_ = Choice::None;
};
