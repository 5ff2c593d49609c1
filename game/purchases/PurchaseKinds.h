#pragma once
// The enumerations of a purchase. All are stored by number: add at the end only.
#include "core/Enum.h"

// What a purchase tells the steps that grant it.
NAMED_ENUM(PurchaseCommands, Show_Store_After_Receipts, Do_Not_Fast_Lane, Show_Remove_Ads_Message,
           Process_Multiplier_Wheel, Process_Sale, Show_Sale_After_Store, Track_200_Percent_Sale,
           Do_Not_Add_VIP_Bonus, Do_Not_Add_To_Vault, LarkholmChallenge_More_Time, Do_Rebuy_Bonus,
           Do_Sweepstakes_Draw, Recoup_Purchased, Do_HousePrize_Reset, Add_30_Percent_Credits,
           CashBack_LastChance_Purchased, Promo_Code_Package, Waterfall_Package, Process_Comps,
           Tournament_Offer)

// Where in the game a purchase was started.
NAMED_ENUM(TrackerPurchasePoints, Resumed, Store_Lobby_Button, More_Lobby_Button, Sale_Lobby,
           Bonus_Wheel, Second_Jackpot, More_Spins, Store_Game_Button, Sale_Game, Multiplier_Wheel,
           Chain_Bonus, Pyramid, Remove_Ads, Scratchard, Twinvale, Respin_Freespin, Perk_Banner,
           Larkholm, Top_Up_Credits, Rebuy_Bonus_Main_Button, Rebuy_Bonus_Store_Button,
           Recoup_Your_Losses, Vault_Lobby_button, Vault_Game_Button, Tournament_Jackpot_2nd_Chance,
           Tournament_Loss_Aversion, Auto_Sale_Popup_Lobby, Auto_Sale_Popup_Game,
           Auto_Store_Popup_OOC, Daily_Goals_Popup, Sale_Club, Renew_Perk, Perk_Banner_Renew,
           VipTier_Lobby_Button, Sweepstakes_Draw_Again_Button, Sweepstakes_Draw_Now_Button,
           CasinoBrennick_Game_Ticket, CasinoBrennick_Game_Spins, CasinoBrennick_Game_Reset,
           CasinoBrennick_Game_NoSpins, VIP_Status_Boost, Hour_Power_Bonus_Wheel,
           Racetrack_You_Lost_Popup, Leagues_Add_Event_Button, Leagues_Contribution_Popup_Tooltip,
           Leagues_Settings_Dropdown, Leagues_Create_Club_Tooltip, VIP_Status_Boost_LevelUp,
           Vault_Game_Tooltip_Cash, Vault_Game_Tooltip_Reset, House_Prize_Reset, Promo_Code_Upsell,
           VIPStatusTier_Status_Boost, StoreGiftButton_BonusMenu, CashBack_LastChance,
           Leagues_ProMembership_Bonus_Menu, Leagues_ProMembership_Renew, Quick_Buy,
           Leagues_ProMembership_Score_Card, Leagues_ProMembership_My_Member,
           Leagues_ProMembership_Other_Member, Top_Up_Status_Boost, Comps_Wheel,
           Adventure_sale_popup_button, Adventure_store_plus_button, Adventure_multiplier_wheel,
           Adventure_the_vault_icon, Adventure_respin_freespins, Adventure_OOC_sale_popup,
           Adventure_OOC_store_popup, Adventure_daily_goals_store, Insurance_Policy,
           Store_Button_Fantasy_Adventure_Map, Adventure_Mode_Low_Credits, Adventure_Mode_Top_Up,
           Leagues_Home_League_Pro, power_play_upsell, remove_ads_control_gameplay,
           League_Pro_Membership_From_Free_Trial, League_Pro_Membership_Main_League_Page,
           Remove_ads_game_scene)

NAMED_ENUM(ScratchCardType, NONE, INSTANT_BONUS_UPSELL, FREE_CREDITS_1, FREE_CREDITS_2,
           FREE_CREDITS_3, FREE_CREDITS_4, FREE_CREDITS_5, FREE_CREDITS_6, FREE_CREDITS_7,
           FREE_CREDITS_8)

NAMED_ENUM(ReceiptType, PURCHASE, AWARD, GIFT)
