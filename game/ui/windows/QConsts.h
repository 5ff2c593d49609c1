#pragma once
// The places of windows in the queue (the lowest is shown first) and when after the start a feature
// comes up. Most windows take 128; what the player opens by a tap takes 1.
namespace QConsts {
inline constexpr int priority_fruits_payout = 0;
inline constexpr int priority_big_win = 4;
inline constexpr int FreeSpinResultsProxy = 5;
inline constexpr int priority_level_up = 6;
inline constexpr int priority_new_star = 7;
inline constexpr int priority_star_spin = 8;
inline constexpr int ReviewPromptWindow = 9;
inline constexpr int MultiplierWheel = 10;
inline constexpr int SaveProgressPopUp = 11;
inline constexpr int OutOfCreditsMessage = 20;
inline constexpr int SalesTrigger = 21;
inline constexpr int StoreQueuePlaceHolder = 22;
inline constexpr int GDPR = 50;
inline constexpr int ChooseABonus = 63;
inline constexpr int ItemsGranted_Taps = 90;
inline constexpr int LoginWelcome = 100;
inline constexpr int SaveProgressPopUp_lvl = 100;
inline constexpr int ErrorPopup = 100;
inline constexpr int LoadingScreen = 103;
inline constexpr int PerkGift = 105;
inline constexpr int Sales = 110;
inline constexpr int Awards = 111;
inline constexpr int DailyTreasure = 112;
inline constexpr int UIMoreGamesBonus = 113;
inline constexpr int HappyFridayPopup = 114;
inline constexpr int Sales_w_Deeplink = 115;
inline constexpr int ClubSummary = 116;
inline constexpr int Taps_Animation = 117;
inline constexpr int Events = 118;
inline constexpr int DailyGoals = 119;
inline constexpr int BetPrompt = 129;
inline constexpr int ClubsBanner = 145;
inline constexpr int ConsolationAwardPopup = 150;
inline constexpr int ClubChallenge = 155;
inline constexpr int StatusBoostWeekend = 160;
inline constexpr int rate_recommend_google = 198;
inline constexpr int DailyGoal_Banner = 199;
inline constexpr int BonusSpinUI = 200;
inline constexpr int ShowSceneTrigger = 300;

// Seconds after the start.
inline constexpr float Init_LoginManager = 1.5f;
inline constexpr float Init_Deeplink = 1.75f;
inline constexpr float Init_Sales_w_Deeplink = 2.0f;
inline constexpr float Init_Sales_Button = 2.12f;
inline constexpr float Init_DailyTreasure = 2.25f;
inline constexpr float Init_GameEvents = 2.4f;
inline constexpr float Init_VipFriday = 2.5f;
inline constexpr float Init_ClubsReport = 2.7f;
inline constexpr float Init_ClubChallenge = 2.9f;
inline constexpr float Init_WeekendBenefit = 3.0f;
}  // namespace QConsts
