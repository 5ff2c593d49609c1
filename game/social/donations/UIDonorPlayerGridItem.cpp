#include "game/social/donations/UIDonorPlayerGridItem.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/social/donations/Donations25Manager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(UIDonorPlayerGridItem, PlayerGridItem)

void UIDonorPlayerGridItem::Describe(ClassTable<UIDonorPlayerGridItem>& t) {
  using T = UIDonorPlayerGridItem;
  t.Field("isDonatingBar", &T::isDonatingBar).Field("percentSlider", &T::percentSlider);
  t.Field("sliderBarToSwap", &T::sliderBarToSwap).Field("percentText", &T::percentText);
  t.Field("redBar", &T::redBar, "picture").Field("blueBar", &T::blueBar, "picture");
  t.Field("showPercent", &T::showPercent).Field("showMax", &T::showMax);
  t.Field("showDonating", &T::showDonating);
}

void UIDonorPlayerGridItem::UpdateMoreFromProfile() {
  const ADonationsHandler* donations = Donations25Manager::Handler();
  if (!donations) return;
  const int id = curr_profile ? curr_profile->ServerId : curGuildMember->GuildMemberId;
  const int level = curr_profile ? curr_profile->VipLevel : curGuildMember->vipLevel;
  const Decimal share = donations->GetDonationPercentOfMonthlyLimit(id, level);
  const bool isFull = share >= 1;

  if (isDonatingBar) isDonatingBar->SetActive(showDonating && id == donations->DonorTarget());
  if (sliderBarToSwap) sliderBarToSwap->SetPicture(isFull ? blueBar : redBar);
  if (percentSlider) percentSlider->SetValue(share.ToFloat());
  if (!percentText) return;
  if (isFull) {
    percentText->SetText(showMax ? Localization::Localize("donations_max") : "");
  } else {
    percentText->SetText(showPercent ? Str((share * 100).Round(), "%") : "");
  }
}
