/*
 * Trades donations with the server: asks for news, sends what the player gives and pays out what
 * others gave. SyncDonations asks, and OnSyncResponse spreads the answer over the player lists,
 * the multipliers and uncollectedDonations before it notifies the UI. Outgoing donations wait in
 * pendingDonationList until PutDonation sends them and OnDonateResponse settles them. Incoming
 * ones wait in uncollectedDonations until CollectDonations turns them into credits. Both stores
 * are kept in Preferences, with the keys and serials that stop a repeated message from counting
 * twice after a restart.
 */
#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/leagues/LeaguesManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/social/donations/ADonationsHandler.h"
#include "game/social/donations/DonationReceivedWindow.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kUncollectedKey = "pp_uncollected_donation";
constexpr const char* kDonorProfilesKey = "pp_uncllctd_dnr_prfl";
constexpr const char* kSerialsKey = "donation_serials";
constexpr const char* kReceivedFromKey = "donation_received_ids";
constexpr const char* kDonatedToKey = "donor_to_ids";

std::string MyId() { return std::string(Trim(Player::Instance().id)); }
std::string MyPath() { return Str("/api/donations/", MyId()); }

// A missing answer becomes a null Json. The handlers below use "not null" as the default for
// "success", so null counts as failure, while a body without that field counts as success.
Json Body(const JsonDictionary& answer) { return answer.IsNone() ? Json() : answer.getData(); }

int MyMemberId() {
  auto* profiles = ProfilesManager::PROFILES();
  return profiles ? profiles->MyProfile()->ServerId : 0;
}

void PostUpdate() {
  NotificationCenter::PostNotification(nullptr, Donations25Manager::NOTIFICATION_DONOR_UPDATE);
}

// Adds a player to a stored list of everybody, and answers how many there are.
int Remember(const char* key, int id) {
  // The list is written only when the id is new. Nothing is flushed here; that is left to a later
  // Preferences::Save.
  Json people = Json::Parse(Preferences::GetText(key));
  if (!std::ranges::count(people.Items(), Json(id))) {
    people.Add(id);
    Preferences::Set(key, people.Write());
  }
  return static_cast<int>(people.Size());
}

}  // namespace

// --- asking for news

void ADonationsHandler::OnSceneLoaded() {
  if (!GameLevelLoadLogic::InLobby() && !GameLevelLoadLogic::InGame()) return;
  CommitFreeSpinDonation();  // the player has left their results behind
  UpdateDonationsProgression();
}

void ADonationsHandler::OnAppPause(bool paused) {
  // Purchases and ads can pause the app as well. Those pauses are ignored in both directions, so
  // neither sends nor syncs.
  if (InAppPurchasesManager::inPurchaseIntent() ||
      InterstitialAdsManager::ShowingVideoOrInterstitial) {
    return;
  }
  // On leaving, only the player's own donations are sent. News is asked for on return.
  paused ? SendPending() : UpdateDonationsProgression();
}

void ADonationsHandler::UpdateDonationsProgression() {
  SyncDonations();
  SendPending();
}

std::vector<Json::Entry> ADonationsHandler::SyncParameters() const {
  std::vector<Json::Entry> parameters;
  if (VipHandler::IsStatusBoostLTOActive()) {
    parameters.emplace_back("boost_lvl", VipHandler::GetVIPLevel());
  }
  return parameters;
}

// One at a time, so that no late answer lists again what another has brought.
void ADonationsHandler::SyncDonations() {
  if (MyId().empty()) return;
  // Calls that come while a request is under way are merged: three of them still lead to one
  // further request, made once the answer is in.
  if (isSyncing_) {
    syncAgain_ = true;
    return;
  }
  isSyncing_ = true;
  std::vector<Json::Entry> parameters = SyncParameters();
  // The id is kept for the answer, because another player may be signed in by then and the serials
  // must be struck from the right set.
  const std::string me = MyId();
  // A copy, not a reference. Serials that arrive during the request, say with the answer to a
  // thank-you message, are not in it and so stay to be told next time. A set of 4 and 9 is sent as
  // "4,9".
  const std::set<int> told = receivedSerials[me];  // the server forgets them
  std::vector<std::string> seen;
  for (int serial : told) seen.push_back(Str(serial));
  if (!seen.empty()) parameters.emplace_back("seen", Join(seen, ","));
  auto answered = [this, me, told](const std::string&, const JsonDictionary& answer) {
    // Cleared before the answer is read, so that a sync started by whoever hears the update goes
    // out at once instead of being put off.
    isSyncing_ = false;
    const Json news = Body(answer);
    // After a failure the serials stay, and the next request tells them again.
    if (news["success"].AsBool(!news.IsNone())) {
      for (int serial : told) receivedSerials[me].erase(serial);
    }
    OnSyncResponse(news);
    if (std::exchange(syncAgain_, false)) SyncDonations();
  };
  JsonApiRequester::Instance().DoGet(MyPath(), answered, {.owner = this, .parameters = parameters});
}

// Also reads the answer to the thank-you message in CollectDonations. A failed answer is passed to
// OnSyncEnded and changes none of the lists here.
void ADonationsHandler::OnSyncResponse(const Json& answer) {
  const bool succeeded = answer["success"].AsBool(!answer.IsNone());
  OnSyncEnded(succeeded);
  if (!succeeded) return;
  for (auto [key, list] : {std::pair{"club", &clubMembers},
                           {"donors", &donors},
                           {"online", &online},
                           {"given", &prevDonations}}) {
    // A list that the answer leaves out keeps its old contents. The player's own entry is taken
    // out of each updated list, so that nobody is offered themselves as donee.
    if (!answer.Has(key)) continue;
    list->Update(answer[key]);
    list->RemoveDonation(MyMemberId());
  }
  // An empty list under this key clears the suggestions; a missing key leaves them alone.
  if (answer.Has("suggested")) suggested.clear();
  for (const Json& id : answer["suggested"].Items()) suggested.push_back(id.AsInt());
  // Comes before the uncollected donations, because ReadUncollected looks for the donors' profiles
  // here and requests those it can't find.
  donationProfiles.Update(answer["memberships"]);
  if (answer["uncollected"].Size() > 0) ReadUncollected(answer["uncollected"]);
  ReadEconomy(answer["economy"]);
  PostUpdate();
}

void ADonationsHandler::ReadEconomy(const Json& economy) {
  // An entry such as {"vip": 3, "max_d": 0.5} sets level 3 to half a pack. Without "vip" the level
  // becomes -1, which SetMultiplier ignores.
  for (const Json& entry : economy.Items()) SetMultiplier(entry["vip"].AsInt(-1), entry["max_d"]);
}

void ADonationsHandler::SetMultiplier(int vipLevel, const Json& multiplier) {
  // A missing multiplier reads as -1 and leaves the table's value in place. Zero is accepted and
  // means that this level may give nothing. The level is checked too, since it becomes an index.
  const Decimal value = multiplier.AsDecimal(-1);
  if (vipLevel >= 0 && vipLevel <= kHighestLevel && value >= 0) {
    MaxDonationMultiplier[vipLevel] = value;
  }
}

// --- sending

void ADonationsHandler::SendPending() {
  // The set names each donee once, however many entries wait for them. Entries of another giver
  // are passed over in PutDonation, because IsFor compares the giver too.
  std::set<int> donees;
  for (const PendingDonation& pending : pendingDonationList) donees.insert(pending.TargetId);
  for (int donee : donees) PutDonation(donee);
}

// One at a time for each donee. One that got no answer goes again under the same key, by which the
// server counts it once.
void ADonationsHandler::PutDonation(int targetId) {
  // Takes the oldest entry for this donee. While that one is on its way, the later ones wait;
  // OnDonateResponse calls again when it is settled.
  auto next = std::ranges::find_if(
      pendingDonationList, [&](const PendingDonation& pending) { return pending.IsFor(targetId); });
  if (next == pendingDonationList.end() || next->isOnItsWay || MyId().empty() ||
      !JsonApiRequester::Instance().Reachable()) {
    return;
  }
  // An empty key means never sent. The key is stored before the request leaves, so that after a
  // crash the retry carries the same key. From here on Queue adds nothing more to the entry, and
  // its amount stays as sent.
  if (next->Key.empty()) {
    next->Key = Str(static_cast<long long>(GameClock::UtcNow().ToUnix()), "-",
                    Random(Random::SeedFromClock()).Bits());
    StorePending();
  }
  next->isOnItsWay = true;
  // A number arrives with seven digits, a text with all.
  Json body = Json::MakeMap({{"m_id", Str(targetId)},
                             {"amount", next->Donation},
                             {"donation", next->Donation.ToText()},
                             {"key", next->Key}});
  if (VipHandler::IsStatusBoostLTOActive()) body.Set("boost_lvl", VipHandler::GetVIPLevel());
  CompletePut(body, *next);
  // Holds the key rather than an iterator or reference, because the list can grow or shrink before
  // the answer comes.
  auto answered = [this, key = next->Key](const std::string&, const JsonDictionary& answer) {
    OnDonateResponse(key, Body(answer));
  };
  JsonApiRequester::Instance().DoPut(MyPath(), body, answered, {.owner = this});
}

// Settles a sent donation in one of three ways. Failure without "m_id" leaves it in the list for
// the next SendPending, failure with "m_id" is a refusal and returns the credits, and success
// books it. An answer whose key is no longer listed does nothing.
void ADonationsHandler::OnDonateResponse(const std::string& key, const Json& answer) {
  Donations25Manager::AddLog("answer " + answer.Write());
  auto sent = std::ranges::find(pendingDonationList, key, &PendingDonation::Key);
  if (sent == pendingDonationList.end()) return;
  const bool succeeded = answer["success"].AsBool(!answer.IsNone());
  if (!succeeded && !answer.Has("m_id")) {
    sent->isOnItsWay = false;
    return;
  }
  // Copied because the erase destroys the entry. The shorter list is stored before anything is
  // booked or returned, so a restart can't send or refund this donation a second time.
  const PendingDonation donation = *sent;
  pendingDonationList.erase(sent);
  StorePending();
  if (!succeeded) return GiveBack(donation);

  const int donee = donation.TargetId;
  if (const auto record = DonationModel::Decode(answer["donation"])) {
    Donations* list = &prevDonations;
    // The last match wins, so club members come before donors, and donors before those online;
    // prevDonations takes the rest. GetDonationPercentOfBasePack searches in the same order, so it
    // finds the record that is written here.
    for (Donations* other : {&online, &donors, &clubMembers}) {
      if (other->contains(donee)) list = other;
    }
    list->AddDonation(*record, false);
    // Reports the total from the server's record, not the size of this one donation, with the
    // relation noted when the donation was queued.
    TrackDonationComplete(donee, record->total, donation.Relation);
  }
  PlayerProperties& its = Player::Instance().properties;
  // The larger number stays, because the stored list can be shorter than the player's record: with
  // 12 on record and 1 in the list, it remains 12.
  its.totalUserDonatedTo = std::max(its.totalUserDonatedTo, Remember(kDonatedToKey, donee));
  its.totalDonationsSent += Donations25Manager::ToCredits(donation.Donation);
  PostUpdate();
  PutDonation(donee);  // what has gathered meanwhile
}

// The server has refused this donee for good.
void ADonationsHandler::GiveBack(const PendingDonation& donation) {
  // Returned untracked, as ContributeDonation took them untracked. The entry holds packs, so they
  // are turned back into credits first.
  Player::Instance().AddCredits(Donations25Manager::ToCredits(donation.Donation),
                                Events::DO_NOT_TRACK);
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  // Drops the donee if still chosen, so that the next spins don't take credits for somebody who is
  // refused.
  if (DonorTarget() == donation.TargetId) SelectDonorTarget(kNobody);
  UpdateDonationsProgression();
  PostUpdate();
}

// --- what others have given

bool ADonationsHandler::ReadyToCollect() const {
  // Donations are held in packs, and without a pack size they have no worth in credits.
  return !uncollectedDonations.empty() && Donations25Manager::BasePackSize().Sign() > 0;
}

void ADonationsHandler::ReadUncollected(const Json& list) {
  for (const Json& data : list.Items()) {
    const auto received = DonationModel::Decode(data);
    if (!received || received->donation.Sign() <= 0) continue;
    // Without a serial the server lists it once.
    if (data.Has("serial") && !receivedSerials[MyId()].insert(data["serial"].AsInt()).second) {
      continue;
    }
    DonationModel& held = uncollectedDonations[received->id];
    // Gifts from one donor add up while the total is replaced: 0.5 held and 0.25 new make 0.75,
    // with the newest total.
    held = {received->id, received->total, held.donation + received->donation};
    if (GetProfileFromDonationId(received->id) || !ProfilesManager::PROFILES()) continue;
    // The profile may come after the handler is gone, hence the Ref. If the donation has been
    // collected meanwhile, the save drops the profile again unless it is the donee's.
    ProfilesManager::PROFILES()->GetProfile(
        received->id, [self = Ref<ADonationsHandler>(this)](const ProfileRef& profile) {
          if (!self) return;
          self->backupProfiles.AddProfile(profile->ServerId, profile);
          self->SaveUncollectedRewardsAndProfiles();
        });
  }
  // Donations and serials go out in the same save. Stored apart, a restart in between could lose a
  // gift or count it twice.
  SaveUncollectedRewardsAndProfiles();
}

void ADonationsHandler::LoadUncollectedRewardsAndProfiles() {
  backupProfiles.Update(Json::Parse(Preferences::GetText(kDonorProfilesKey)));
  uncollectedDonations.Update(Json::Parse(Preferences::GetText(kUncollectedKey)), true);
  const Json serials = Json::Parse(Preferences::GetText(kSerialsKey));
  // Serials are grouped by player id, so accounts that share a device don't hide each other's
  // donations.
  for (const auto& [id, list] : serials.Entries()) {
    for (const Json& serial : list.Items()) receivedSerials[id].insert(serial.AsInt());
  }
}

void ADonationsHandler::SaveUncollectedRewardsAndProfiles() {
  // Known at the next start too, before the server answers: the donors, and whom the player
  // supports.
  Profiles needed;
  needed.AddProfile(DonorTarget(), GetDonorTargetProfile());
  for (const auto& [id, record] : uncollectedDonations) {
    needed.AddProfile(id, GetProfileFromDonationId(id));
  }
  // Replaced only now, because the lookups above fall back on the old backupProfiles. Profiles
  // that nobody needs any longer disappear here.
  backupProfiles = std::move(needed);
  Json profiles = Json::MakeList(), serials = Json::MakeMap();
  for (const auto& [id, profile] : backupProfiles) profiles.Add(profile->Encode());
  for (const auto& [id, received] : receivedSerials) {
    // Looking up an id with [] leaves empty sets behind; these aren't worth storing.
    if (received.empty()) continue;
    Json list;
    for (int serial : received) list.Add(serial);
    serials.Set(id, list);
  }
  Preferences::Set(kUncollectedKey, uncollectedDonations.Save());
  Preferences::Set(kDonorProfilesKey, profiles.Write());
  Preferences::Set(kSerialsKey, serials.Write());
  Preferences::Save();
}

void ADonationsHandler::ShowCollectableDonation(ProfileRef donor) {
  if (!ReadyToCollect()) return;
  // Without a donor the first waiting donation is shown. If its profile hasn't arrived, a bare one
  // with just the id stands in.
  if (!donor) {
    const int id = uncollectedDonations.begin()->first;
    donor = GetProfileFromDonationId(id);
    if (!donor) donor = std::make_shared<Profile>(Profile{.ServerId = id});  // a stranger, so far
  }
  const auto held = uncollectedDonations.find(donor->ServerId);
  if (held == uncollectedDonations.end()) {
    return Log::Error(Str("No donation of member ", donor->ServerId, " waits to be collected."));
  }
  auto* windows = CanvasWindowManager::Instance();
  if (auto* window = windows->GetWindow<DonationReceivedWindow>()) {
    window->SetupWindow(donor, held->second);
    windows->ShowCanvasMonolith<DonationReceivedWindow>(128);
  }
}

void ADonationsHandler::CollectDonations(const std::vector<int>& givers, bool doThank,
                                         const std::string& thankMessage) {
  std::vector<std::string> thanked;
  for (int id : givers) {
    const auto held = uncollectedDonations.find(id);
    // Ids with nothing waiting are skipped, so an id given twice is paid once.
    if (held == uncollectedDonations.end()) continue;
    // Worked out before the erase, which destroys the record.
    const Decimal credits = Donations25Manager::ToCredits(held->second.donation);
    uncollectedDonations.erase(held);
    TrackReceivedDonation(id, credits);
    Player::Instance().AddCredits(credits, Events::DONATION);
    thanked.push_back(Str(id));
  }
  // One save after the loop covers the shortened list and the preferences that
  // TrackReceivedDonation has set.
  SaveUncollectedRewardsAndProfiles();
  Donations25Manager::AddLog("collected from " + Join(thanked, ", "));
  PostUpdate();
  if (!doThank || thanked.empty()) return;
  JsonApiRequester::Instance().DoPost(
      Str("/api/profiles/", MyId(), "/mass_message"),
      Json::MakeMap({{"message", thankMessage}, {"m_ids", Join(thanked, ",")}}),
      [this](const std::string&, const JsonDictionary& answer) { OnSyncResponse(Body(answer)); },
      {.owner = this});
}

// --- analytics

std::string ADonationsHandler::GetPlayerRelationship(int id) const {
  // The first match counts: a club member who is also a donor is reported as "Club Member".
  return clubMembers.contains(id) ? "Club Member"
         : donors.contains(id)    ? "Donor"
         : online.contains(id)    ? "Online"
                                  : "Not Implemented";
}

void ADonationsHandler::TrackReceivedDonation(int id, const Decimal& credits) {
  PlayerProperties& its = Player::Instance().properties;
  its.totalDonatedToUser = std::max(its.totalDonatedToUser, Remember(kReceivedFromKey, id));
  its.totalDonationsReceived += credits;
  ++its.num_donations_collected;
}

void ADonationsHandler::TrackDonationComplete(int receiver, const Decimal& packs,
                                              const std::string& relation) {
  if (!KnobsModel::enableTrackDonationsComplete()) return;
  const LeaguesDataController* leagues = LeaguesManager::DAO();
  TrackerManager::track(
      Events::DONATION_COMPLETE,
      Json::MakeMap({{"Donation Actual Amount", Donations25Manager::ToCredits(packs)},
                     {"Donation Sender ID", leagues ? leagues->MyId : -1},
                     {"Donation Receiver ID", receiver},
                     {"Relation", relation}}));
}
