#pragma once
// The streak jackpot's window: how far the streak has come, its prize once it is full, and after a
// miss the second chance. Closing that offer ends the streak.
#include <vector>

#include "game/app/bus/Notice.h"
#include "game/purchases/PurchaseModel.h"
#include "game/tournaments/rules/BYOCTournament.h"
#include "runtime/scene/Component.h"

class BYOCTourneyJackpot;
class Label;
class TournamentJackpotTrophyUI;
struct Notification;

class TournamentJackpotPopUp : public Component {
 public:
  static void Describe(ClassTable<TournamentJackpotPopUp>& t);

  // Neither opens it without a streak.
  static void ShowResult(const TournamentRef& finished) { Open(finished, false); }
  static void ShowProgress(const TournamentRef& running) { Open(running, true); }

  std::vector<Ref<TournamentJackpotTrophyUI>> jackpotTrophyUI;
  Ref<Object> jackpotGroup, completedShineGroup, infoTextGroup, collectButton, secondChanceButton,
      secondChanceGroup;
  Ref<Label> winningsLabel, multiplierLabel, tournamentJackpotLabel, lostPositionLabel,
      secondChanceInfoLabel, creditsAmountLabel, creditsPriceLabel;

  void OnCreated() override;
  void OnEnabled() override { SetupUI(); }

 private:
  static void Open(const TournamentRef& tourney, bool justShowProgress);
  BYOCTourneyJackpot* Streak() const;
  bool IsAboutAMiss() const;

  void SetupUI();
  void SetupInfoUI(const BYOCTourneyJackpot& streak);
  void SetupOverallUI(const BYOCTourneyJackpot& streak);
  void SetupSecondChanceUI();
  void ShowSecondChance(bool shown);

  void Collect();
  void SecondChance() { ShowSecondChance(true); }
  void SecondChancePurchaseSale();
  void OnPurchaseCompleted(const Notification& notice);
  void Back();
  void OnBackKey();
  void ClosePopup();

  TournamentRef byocTournament;
  PurchaseRef currentPackage;
  bool showFromUI = false, isPurchasing = false;
};

inline constexpr Notice<> kRefreshTournamentJackpotUI{"OnRefreshTournamentJackpotUI"};
