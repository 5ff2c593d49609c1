#include "game/social/people/PlayerStanding.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/player/VipTiers.h"
#include "game/social/graph/PlayerMember.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/ui/text/MetricSystem.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(PlayerStanding, Component)

void PlayerStanding::Describe(ClassTable<PlayerStanding>& t) {
  using S = PlayerStanding;
  t.Field("level", &S::level).Field("levelText", &S::levelText).Field("vipText", &S::vipText);
  t.Field("vipTier", &S::vipTier).Field("deedText", &S::deedText).Field("name", &S::name);
}

void PlayerStanding::Show(const PlayerMember& member, const std::string& deed) {
  auto* profiles = ProfilesManager::PROFILES();
  const int id = member.me && profiles ? profiles->MyProfile()->ServerId
                                       : ParseInt(member.MemberId()).value_or(0);
  Show(id, member.vip, deed);
}

void PlayerStanding::Show(int serverId, int vipLevel, const std::string& deed) {
  const auto* profiles = ProfilesManager::PROFILES();
  const ProfileRef known = profiles ? profiles->KnownProfile(serverId) : nullptr;
  level->SetActive(known != nullptr);
  if (known) levelText->SetText(Str(known->Level));
  vipText->SetText(VipLevelEasyFontDisplay::Text(vipLevel));
  vipTier->UpdateSprite(VipTiers::GetTierNameFromVipLevel(vipLevel));
  std::string told = deed;
  if (told.empty() && known && known->BiggestWin() > 0) {
    told = Format(Localization::Localize("people_biggest_win"),
                  {MetricSystem::Abbreviate(known->BiggestWin())});
  }
  deedText->SetText(told);
  if (!deedText->Owner()->IsOn()) return;  // something else stands in its place
  if (!nameAt_) nameAt_ = name->Position().y;
  name->SetPosition(Vec2{name->Position().x, told.empty() ? 0 : *nameAt_});
}
