/*
 * Turns VIP levels into tier names, pictures and benefit texts. Levels become tiers through
 * VipTiers, and the larger displays hand the tier on to VipTiersTextLabel and VipTiersSprite,
 * which build the style and picture names. The displays differ in whether they show the earned
 * level or the one lifted by the boost. They also differ in when they refresh: on being enabled,
 * on kDataReady, on a preview notice or with each UpdateLogic.
 */
#include "game/vip/VipTierDisplays.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/player/VipHandler.h"
#include "game/vip/VipPreviewer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

void WriteVipLabel(Label* label, const std::string& text) {
  if (label) label->SetText(text);
}

VipBenefitTexts::VipBenefitTexts(int level) {
  const VipLevelRow& gives = VipHandler::Benefits(level);
  auto say = [](const char* key, const Decimal& percent) {
    return Format(Localization::Localize(key), {percent});
  };
  // The purchase percentage goes into two wordings, this one and the store's, so both always show
  // the same number.
  coinPurchases = say("vipBenefits_coin_upper", gives.purchase_pct);
  storePurchases = say("plus_vip_store_purchases_upper", gives.purchase_pct);
  loginBonus = say("plus_vip_login_bonus_upper", gives.login_pct);
  vipPoints = say("plus_vip_points_bonus_upper", gives.vip_pct);
  cashBack = say("vipBenefits_cashback_upper", gives.cashback_pct);
}

// --- VipTiersTextLabel

REGISTER_COMPONENT(VipTiersTextLabel, Component)
void VipTiersTextLabel::Describe(ClassTable<VipTiersTextLabel>& t) {
  t.Field("AutoUpdateForPlayer", &VipTiersTextLabel::AutoUpdateForPlayer);
  // The notice runs OnEnabled again, so a label that was enabled before the data came is rewritten
  // when they are ready.
  t.Call(kDataReady, &VipTiersTextLabel::OnEnabled);
}

void VipTiersTextLabel::OnCreated() {
  // A label that does not follow the player needs no notice; it changes when something calls
  // UpdateText.
  if (AutoUpdateForPlayer) NotificationCenter::AddObserver(this, kDataReady);
}

void VipTiersTextLabel::OnEnabled() {
  if (AutoUpdateForPlayer) UpdateText(VipTiers::GetTierNameFromVipLevel(VipHandler::GetVIPLevel()));
}

void VipTiersTextLabel::UpdateText(TierName tierName) {
  auto* label = Get<Label>();
  if (!label) return;
  // The enumerator's name is both the key of the style and the text: quartz gives the style
  // "vip-quartz" and the text "QUARTZ". Renaming a tier therefore needs the style renamed with it.
  label->SetStyle("vip-" + EnumName(tierName));
  label->SetText(ToUpper(EnumName(tierName)));
}

// --- VipTiersSprite

REGISTER_COMPONENT(VipTiersSprite, Component)
void VipTiersSprite::Describe(ClassTable<VipTiersSprite>& t) {
  t.Field("AutoUpdateForPlayer", &VipTiersSprite::AutoUpdateForPlayer);
  t.Field("ignoreStatusBoost", &VipTiersSprite::ignoreStatusBoost);
  t.Field("crest", &VipTiersSprite::crest).Call(kDataReady, &VipTiersSprite::OnEnabled);
}

void VipTiersSprite::OnCreated() {
  if (AutoUpdateForPlayer) NotificationCenter::AddObserver(this, kDataReady);
}

void VipTiersSprite::OnEnabled() {
  if (!AutoUpdateForPlayer) return;
  // ignoreStatusBoost is true by default, so unless a template says otherwise the sprite shows the
  // earned tier, while VipTiersTextLabel shows the lifted one.
  int level = ignoreStatusBoost ? VipHandler::EarnedLevel() : VipHandler::GetVIPLevel();
  UpdateSprite(VipTiers::GetTierNameFromVipLevel(level));
}

void VipTiersSprite::UpdateSprite(TierName tierName) {
  // The pictures are found by the tier's name: quartz needs "vip/crest_quartz" and
  // "vip/text_quartz".
  if (crest) crest->SetPicture("vip/crest_" + EnumName(tierName));
  if (auto* lettering = Get<Sprite>()) {
    lettering->SetPicture("vip/text_" + EnumName(tierName));
    // Follows SetPicture, so that the fit is made for the new lettering and not for the previous
    // tier's.
    lettering->FitPicture();
  }
}

// --- VipTiersPlate

REGISTER_COMPONENT(VipTiersPlate, Component)
void VipTiersPlate::Describe(ClassTable<VipTiersPlate>& t) {
  t.Field("VIPLevelLabel", &VipTiersPlate::VIPLevelLabel);
  t.Field("VIPTiersLabel", &VipTiersPlate::VIPTiersLabel);
  t.Field("tierName", &VipTiersPlate::tierName);
}

void VipTiersPlate::UpdateVIPPlate() {
  // A tier that begins at level 0 is still shown as "VIP 1".
  WriteVipLabel(VIPLevelLabel, Str("VIP ", std::max(1, VipTiers::GetMinLevelForTier(tierName))));
  if (VIPTiersLabel) VIPTiersLabel->UpdateText(tierName);
}

// --- the level alone

REGISTER_COMPONENT(VipLevelEasyFontDisplay, Component)
void VipLevelEasyFontDisplay::Describe(ClassTable<VipLevelEasyFontDisplay>& t) {
  t.Call(kDataReady, &VipLevelEasyFontDisplay::Refresh);
}

void VipLevelEasyFontDisplay::OnCreated() { NotificationCenter::AddObserver(this, kDataReady); }

std::string VipLevelEasyFontDisplay::Text(int level) {
  return Str(Localization::Localize("vip_upper"), " ", level);
}

void VipLevelEasyFontDisplay::Refresh() {
  // The earned level, so a running boost does not raise the number.
  WriteVipLabel(Get<Label>(), Text(VipHandler::EarnedLevel()));
}

// --- VipTierStatusDisplayControl

REGISTER_COMPONENT(VipTierStatusDisplayControl, Component)
void VipTierStatusDisplayControl::Describe(ClassTable<VipTierStatusDisplayControl>& t) {
  using Self = VipTierStatusDisplayControl;
  t.Field("NormalStatusEnableObject", &Self::NormalStatusEnableObject);
  t.Field("NormalStatusTierSprite", &Self::NormalStatusTierSprite);
  t.Field("BoostedStatusEnableObject", &Self::BoostedStatusEnableObject);
  t.Field("BoostedStatusNormalTierSprite", &Self::BoostedStatusNormalTierSprite);
  t.Field("BoostedStatusBoostedTierSprite", &Self::BoostedStatusBoostedTierSprite);
  t.Call(kUpdateVipPreviewFromSelection, &Self::UpdateVipPreviewFromSelection);
}

void VipTierStatusDisplayControl::OnCreated() {
  NotificationCenter::AddObserver(this, kUpdateVipPreviewFromSelection);
}

void VipTierStatusDisplayControl::UpdateVipPreviewFromSelection(const Notification& notice) {
  // Levels of 0 and below are dropped here, because DetermineAndUpdate would take a negative one
  // as a request for the player's own level.
  if (int level = notice.data.Get<int>("VIPLevel"); level > 0) DetermineAndUpdate(level);
}

void VipTierStatusDisplayControl::DetermineAndUpdate(int vipLevel) {
  // A template without the normal object has only the pair to show, so it counts as boosted even
  // when no boost runs.
  bool boosted = VipHandler::IsStatusBoostLTOActive() || !NormalStatusEnableObject;
  if (NormalStatusEnableObject) NormalStatusEnableObject->SetActive(!boosted);
  if (BoostedStatusEnableObject) BoostedStatusEnableObject->SetActive(boosted);

  // Starts from the earned level, since the boosted sprite below already goes one tier up. The
  // lifted level would count the boost twice.
  if (vipLevel < 0) vipLevel = VipHandler::EarnedLevel();
  TierName tier = VipTiers::GetTierNameFromVipLevel(vipLevel);
  if (NormalStatusTierSprite) NormalStatusTierSprite->UpdateSprite(tier);
  if (BoostedStatusNormalTierSprite) BoostedStatusNormalTierSprite->UpdateSprite(tier);
  if (BoostedStatusBoostedTierSprite) {
    BoostedStatusBoostedTierSprite->UpdateSprite(VipTiers::GetNextHighestTierName(vipLevel));
  }
}

// --- VipLobbyButton

REGISTER_COMPONENT(VipLobbyButton, FrameSkipper)
void VipLobbyButton::Describe(ClassTable<VipLobbyButton>& t) {
  t.Field("tier", &VipLobbyButton::tier).Field("level", &VipLobbyButton::level);
}

void VipLobbyButton::UpdateLogic() {
  // Neither reference is checked, so a template has to fill in both the tier and the level.
  tier->UpdateSprite(VipTiers::GetTierNameFromVipLevel(VipHandler::EarnedLevel()));
  level->Refresh();
}
