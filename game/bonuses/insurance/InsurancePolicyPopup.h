#pragma once
// The one window of insurance, with three views: the offer (and how it works), the reminder in the
// last hours of the coverage, and the payout.
#include "core/ClassTableFwd.h"
#include "game/app/data/JsonDictionary.h"
#include "runtime/scene/Component.h"

class Label;

class InsurancePolicyOffer : public Component {
 public:
  static void Describe(ClassTable<InsurancePolicyOffer>& t);
  void Init(const JsonDictionary& deal);

 private:
  Ref<Label> creditsTop, creditsBottom, costTop, moreCoinsText;
  Ref<Object> newUser;
};

class InsurancePolicyPayout : public Component {
 public:
  static void Describe(ClassTable<InsurancePolicyPayout>& t);
  void Init(const Decimal& payout);
  void OnRedeem();

 private:
  Ref<Label> payoutValueText;
};

class InsurancePolicyReminder : public Component {
 public:
  static void Describe(ClassTable<InsurancePolicyReminder>& t);
  void Init(DateTime expireAt, const Decimal& insuredCredits);
  void OnEnabled() override { CallEvery("UpdateText", 0, 1); }
  void OnDisabled() override { CancelCalls(); }

 private:
  void UpdateText();
  Ref<Label> timeRemaining, creditInsurance;
  DateTime whenIExpire;
};

class InsurancePolicyPopup : public Component {
 public:
  static void Describe(ClassTable<InsurancePolicyPopup>& t);

  void DisplayOffer(const JsonDictionary& deal);
  void DisplayPayout();
  void DisplayReminder();
  void SetInfoPopup(bool status) { ShowOnly(status ? infoPopup.Get() : offer->Owner()); }
  void Purchase();
  void Close() { SetActive(false); }

 private:
  void OnBackKey();
  void ShowOnly(const Object* view);

  Ref<InsurancePolicyOffer> offer;
  Ref<InsurancePolicyPayout> payout;
  Ref<InsurancePolicyReminder> reminder;
  Ref<Object> infoPopup;
};
