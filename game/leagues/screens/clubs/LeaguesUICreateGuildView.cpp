#include "game/leagues/screens/clubs/LeaguesUICreateGuildView.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/LeaguesAvatarManager.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "game/player/Player.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(LeaguesUIGuildAvatarSelect, Component)
REGISTER_COMPONENT(LeaguesUICreateGuildView, Component)

// --- the crests

void LeaguesUIGuildAvatarSelect::Describe(ClassTable<LeaguesUIGuildAvatarSelect>& t) {
  using S = LeaguesUIGuildAvatarSelect;
  t.Field("cell", &S::cell, "template").Field("mark", &S::mark);
  t.Field("imageSprite", &S::imageSprite).Field("editGuildView", &S::editGuildView);
}

void LeaguesUIGuildAvatarSelect::OnCreated() {
  for (int id = 0; id < LeaguesUIGuildAvatarHandler::kAvatars; ++id) {
    Object* made = Template::Make(cell, Owner());
    if (!made) return;
    made->Get<Sprite>()->SetPicture(LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(id));
    made->Get<Button>()->onClick.Add(this, [this, id] { Choose(id); });
    cells_.emplace_back(made);
  }
}

void LeaguesUIGuildAvatarSelect::Choose(int avatarId) {
  chosen_ = avatarId;
  imageSprite->SetPicture(LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(avatarId));
  if (editGuildView) editGuildView->UpdateCreateButton();
}

void LeaguesUIGuildAvatarSelect::OnLateFrame() {
  if (chosen_ < std::ssize(cells_)) mark->SetWorldPosition(cells_[chosen_]->WorldPosition());
}

// --- the form

std::string LeaguesUICreateGuildView::GetDropdownName(TierName tier) {
  return tier == TierName::quartz ? Localization::Localize("clubs_vip_none")
                                  : ToUpper(EnumName(tier));
}

void LeaguesUICreateGuildView::Describe(ClassTable<LeaguesUICreateGuildView>& t) {
  using V = LeaguesUICreateGuildView;
  t.Field("editClubMode", &V::editClubMode).Field("avatars", &V::avatars);
  t.Field("nameInputField", &V::nameInputField).Field("mottoInputField", &V::mottoInputField);
  t.Field("vipReqDropdown", &V::vipReqDropdown).Field("vipTierName", &V::vipTierName);
  t.Field("inviteOnlyDropDown", &V::inviteOnlyDropDown);
  t.Field("createClubButton", &V::createClubButton).Field("errorTooltip", &V::errorTooltip);
  t.Field("notEnoughCoinsGroup", &V::notEnoughCoinsGroup);
  t.Field("generalErrorMessage", &V::generalErrorMessage);
  t.Call("CreateClubButtonPressed", &V::CreateClubButtonPressed);
  t.Call(kDataReady, &V::OnDataReady).Call(kMyGuildUpdate, &V::UpdateCreateButton);
}

void LeaguesUICreateGuildView::OnCreated() {
  nameInputField->onChange.Add(this, [this] {
    errorTooltip->SetActive(false);
    UpdateCreateButton();
  });
  mottoInputField->onChange.Add(this, [this] { UpdateCreateButton(); });
  inviteOnlyDropDown->OnTabEnabled.Add(this, [this](int) { UpdateCreateButton(); });
  vipReqDropdown->OnTabEnabled.Add(this, [this](int tier) {
    vipTierName->SetText(GetDropdownName(VipTiers::GetTierName(tier)));
    UpdateCreateButton();
  });
}

void LeaguesUICreateGuildView::OnStart() {
  NotificationCenter::AddObserver(this, kDataReady);
  if (editClubMode) {
    NotificationCenter::AddObserver(this, kMyGuildUpdate);
    return PopulateCurrentClubData();
  }
  vipReqDropdown->EnableTab(0);
  inviteOnlyDropDown->EnableTab(0);
  avatars->Choose(Random::Looks().Next(LeaguesUIGuildAvatarHandler::kAvatars));
}

void LeaguesUICreateGuildView::OnEnabled() {
  if (editClubMode) return PopulateCurrentClubData();
  createClubButton->SetText(Str(Localization::Localize("create_club_for_upper"), " ",
                                MetricSystem::Abbreviate(LeaguesEconomy::Numbers().CostToCreate)));
  UpdateCreateButton();
}

void LeaguesUICreateGuildView::OnDisabled() { errorTooltip->SetActive(false); }

void LeaguesUICreateGuildView::PopulateCurrentClubData() {
  const GuildRef club = LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
  if (!club) return;
  avatars->Choose(club->AvatarId);
  nameInputField->SetText(club->Name.Raw());
  mottoInputField->SetText(club->Motto.Raw());
  const auto tier = static_cast<int>(VipTiers::GetTierNameFromVipLevel(club->requiredVIPLevel));
  vipReqDropdown->EnableTab(std::min(tier, kVipChoices - 1));
  inviteOnlyDropDown->EnableTab(club->InviteRequired);
  UpdateCreateButton();
}

LeaguesUICreateGuildView::Draft LeaguesUICreateGuildView::Read() const {
  return {nameInputField->Text(), mottoInputField->Text(), avatars->Chosen(),
          VipTiers::GetMinLevelForTier(VipTiers::GetTierName(vipReqDropdown->ChosenTab())),
          inviteOnlyDropDown->ChosenTab() == 1};
}

bool LeaguesUICreateGuildView::CreateEditButtonInteractable() const {
  if (!editClubMode) return !isFounding_;
  const GuildRef club = LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
  if (!club) return false;
  const Draft draft = Read();
  return draft.name != club->Name || draft.motto != club->Motto ||
         draft.avatarId != club->AvatarId || draft.inviteRequired != club->InviteRequired ||
         draft.requiredVipLevel != club->requiredVIPLevel;
}

void LeaguesUICreateGuildView::UpdateCreateButton() {
  createClubButton->SetUsable(CreateEditButtonInteractable());
}

void LeaguesUICreateGuildView::CreateClubButtonPressed() {
  const Draft draft = Read();
  if (draft.name.empty()) {
    ShowError(Localization::Localize("club_name_required"));
  } else if (editClubMode) {
    Save(draft);
  } else if (Player::Instance().credits() >= LeaguesEconomy::Numbers().CostToCreate) {
    Found(draft);
  } else {
    ShowError({});
  }
}

void LeaguesUICreateGuildView::Save(const Draft& draft) {
  const GuildRef club = LeaguesManager::DAO()->MyGuild();
  if (!club) return;
  club->AvatarId = draft.avatarId;
  club->Name = PlainText(draft.name);
  club->Motto = PlainText(draft.motto);
  club->InviteRequired = draft.inviteRequired;
  club->requiredVIPLevel = draft.requiredVipLevel;
  LeaguesManager::DAO()->UpdateMyGuildInfo();
  UpdateCreateButton();
}

// On success the scene turns to the new club.
void LeaguesUICreateGuildView::Found(const Draft& draft) {
  isFounding_ = true;
  UpdateCreateButton();
  LeaguesManager::DAO()->PurchaseGuild(draft.avatarId, draft.name, draft.motto,
                                       draft.inviteRequired, draft.requiredVipLevel,
                                       [self = Ref<LeaguesUICreateGuildView>(this)](bool) {
                                         if (!self) return;
                                         self->isFounding_ = false;
                                         self->UpdateCreateButton();
                                       });
}

void LeaguesUICreateGuildView::ShowError(const std::string& message) {
  generalErrorMessage->SetText(message);
  generalErrorMessage->SetActive(!message.empty());
  notEnoughCoinsGroup->SetActive(message.empty());
  errorTooltip->SetActive(true);
}

void LeaguesUICreateGuildView::OnDataReady() {
  if (notEnoughCoinsGroup->IsActive() &&
      Player::Instance().credits() >= LeaguesEconomy::Numbers().CostToCreate) {
    errorTooltip->SetActive(false);
  }
}
