// Rows and badges of lists that look otherwise today.
#include "game/bonuses/cards/CardViews.h"
#include "game/social/people/PlayerGridItem.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// A package's cards as so many icons.
class CardCollectionDisplayInStoreOld : public CardCollectionDisplayInStore {
 public:
  static void Describe(ClassTable<CardCollectionDisplayInStoreOld>& t) {
    t.Field("cardIcons", &CardCollectionDisplayInStoreOld::cardIcons);
  }
  std::vector<Ref<Object>> cardIcons;

 private:
  void Show(const PurchasePack& pack) override { ShowFirstMarks(cardIcons, pack.amount); }
};
REGISTER_COMPONENT(CardCollectionDisplayInStoreOld, CardCollectionDisplayInStore)

// A player's row with the VIP level and tier of the profile; a club's member shows neither.
class AmbassadorRecruitGridItem : public PlayerGridItem {
 public:
  static void Describe(ClassTable<AmbassadorRecruitGridItem>& t) {
    t.Field("vipLevel", &AmbassadorRecruitGridItem::vipLevel);
    t.Field("vipTier", &AmbassadorRecruitGridItem::vipTier);
  }
  Ref<Label> vipLevel;
  Ref<VipTiersTextLabel> vipTier;

 protected:
  void UpdateMoreFromProfile() override {
    vipLevel->SetActive(curr_profile != nullptr);
    vipTier->SetActive(curr_profile != nullptr);
    if (!curr_profile) return;
    vipLevel->SetText(VipLevelEasyFontDisplay::Text(curr_profile->VipLevel));
    vipTier->UpdateText(VipTiers::GetTierNameFromVipLevel(curr_profile->VipLevel));
  }
};
REGISTER_COMPONENT(AmbassadorRecruitGridItem, PlayerGridItem)
