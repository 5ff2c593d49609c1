/*
 * Two signs that are filled in different ways. The event sign counts for itself, when it is
 * enabled and whenever the club or its events change. The member's sign holds no logic of its own
 * and shows what its owner passes to SetUp.
 */
#include "game/leagues/screens/events/EventSigns.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIEventNotif, Component)
REGISTER_COMPONENT(LeaguesUIEventMvpGridItem, Component)

void LeaguesUIEventNotif::Describe(ClassTable<LeaguesUIEventNotif>& t) {
  using N = LeaguesUIEventNotif;
  t.Field("eventNotifObject", &N::eventNotifObject);
  t.Field("incompleteEventCount", &N::incompleteEventCount);
  // Observers are registered by notice name alone, so each notice observed in OnCreated needs its
  // entry here to reach a method.
  t.Call(kMyGuildUpdate, &N::UpdateEventNotif);
  t.Call(kLeagueEventUpdate, &N::UpdateEventNotif);
}

void LeaguesUIEventNotif::OnCreated() {
  eventNotifObject->SetActive(false);
  NotificationCenter::AddObserver(this, kMyGuildUpdate);
  NotificationCenter::AddObserver(this, kLeagueEventUpdate);
}

void LeaguesUIEventNotif::UpdateEventNotif() {
  const auto* events = LeaguesManager::EVENTS_API();
  // Without an events API the count is 0, which hides the sign just as a club with no unfinished
  // events does.
  const std::size_t count = events ? events->GetSortedIncompleteEvents().size() : 0;
  eventNotifObject->SetActive(count > 0);
  incompleteEventCount->SetText(Str(count));
}

void LeaguesUIEventMvpGridItem::Describe(ClassTable<LeaguesUIEventMvpGridItem>& t) {
  using I = LeaguesUIEventMvpGridItem;
  t.Field("avatar", &I::avatar).Field("userNameText", &I::userNameText);
  t.Field("contributionText", &I::contributionText);
}

void LeaguesUIEventMvpGridItem::SetUp(int avatarId, const PlainText& playerName,
                                      const Decimal& contribution) {
  avatar->Setup({avatarId});
  userNameText->SetText(playerName);
  contributionText->SetText(MetricSystem::Abbreviate(contribution));
}
