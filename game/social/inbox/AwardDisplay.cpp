#include "game/social/inbox/AwardDisplay.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/player/Game.h"
#include "game/sales/perks/LimitedTimePerksDisplay.h"
#include "game/social/profiles/ProfilesManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(AwardDisplay, Component)

void AwardDisplay::Describe(ClassTable<AwardDisplay>& t) {
  using Self = AwardDisplay;
  t.Field("title", &Self::title).Field("description", &Self::description);
  t.Field("customMessage", &Self::customMessage).Field("button", &Self::button);
  t.Field("coinSprite", &Self::coinSprite).Field("perkSprite", &Self::perkSprite);
  t.Call("CollectAward", &Self::CollectAward);
}

void AwardDisplay::SetupAward(const Message& message, bool fromAdmin, bool fromMe) {
  curr_msg = message;
  from_admin = fromAdmin;
  from_me = fromMe;
  RefreshDisplay();
}

void AwardDisplay::RefreshDisplay() {
  title->SetText(ConstructAwardTitle(curr_msg.AwardType));
  coinSprite->SetActive(curr_msg.AwardType == MessageAwardType::COINS);
  perkSprite->SetActive(curr_msg.AwardType != MessageAwardType::COINS);
  perkSprite->SetPicture(PictureOf(curr_msg.AwardType));
  description->SetText(GetAwardAmountOrText());
  customMessage->SetText(curr_msg.MessageText);
  customMessage->SetActive(!curr_msg.MessageText.empty());
  button->SetActive(curr_msg.AwardType != MessageAwardType::NONE && !curr_msg.InstantCollect);
  button->SetUsable(!AlreadyCollected());
  button->SetText(GetButtonText());
}

std::string AwardDisplay::ConstructAwardTitle(MessageAwardType type) {
  using enum MessageAwardType;
  switch (type) {
    case COINS:
      return Localization::Localize("awrd_title_coin");
    case PERK:
      return Localization::Localize("awrd_title_perk");
    case VIP_POINTS:
      return Localization::Localize("awrd_title_vip_pts");
    case SPIN_CHANCES:
      return Localization::Localize("awrd_title_spin_chances");
    case NO_ADS:
      return Localization::Localize("awrd_title_no_ads");
    case VAULT:
      return Localization::Localize("awrd_title_vault");
    case NONE:
      break;
  }
  return Localization::Localize("awrd_title_failure");
}

std::string AwardDisplay::PictureOf(MessageAwardType type) {
  return "people/award-" + ToLower(EnumName(type));
}

std::string AwardDisplay::GetAwardAmountOrText() const {
  using enum MessageAwardType;
  const std::string amount = FormatNumber(curr_msg.GiftAmount, Game::numberFormatInt);
  switch (curr_msg.AwardType) {
    case NONE:
      return "";
    case PERK:
      return Replace(LimitedTimePerksDisplay::getPerkName(static_cast<SaleType>(curr_msg.PerkType)),
                     "\n", " ");
    case VIP_POINTS:
      return Format(Localization::Localize("awrd_vip_pts"), {amount});
    case SPIN_CHANCES:
      return Str("+ ", amount, " ", Localization::Localize("spins"));
    case NO_ADS:
      return Localization::Localize("awrd_no_ads");
    case COINS:
    case VAULT:
      break;
  }
  return amount;
}

bool AwardDisplay::AlreadyCollected() const {
  const auto* profiles = ProfilesManager::PROFILES();
  return from_me || !profiles || !profiles->AwardListContainsAward(curr_msg);
}

std::string AwardDisplay::GetButtonText() const {
  if (from_me) return Localization::Localize("sent_upper");
  if (AlreadyCollected()) return Localization::Localize("collected");
  return curr_msg.AwardType == MessageAwardType::PERK ? Localization::Localize("start_perk_upper")
                                                      : Localization::Localize("COLLECT");
}

// The conversation's window makes the coins fly, in the step that grants them.
void AwardDisplay::CollectAward() {
  if (AlreadyCollected()) return;
  if (!ProfilesManager::PROFILES()->CollectAward(curr_msg)) {
    customMessage->SetText(Localization::Localize("awrd_needs_club"));
    return customMessage->SetActive(true);
  }
  curr_msg.Claimed = true;
  curr_msg.PendingToCollect = false;
  if (curr_msg.AwardType == MessageAwardType::COINS) {
    NotificationCenter::PostNotification(this, OnAwardCollected, {{"coins", curr_msg.GiftAmount}});
  } else {
    Sound::Play("gifts/unwrap");
  }
  RefreshDisplay();
}
