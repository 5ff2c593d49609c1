/*
 * Turns part of each win into a donation for the chosen donee, within a limit that depends on VIP
 * level. ContributeDonation takes the credits at once and gathers them in pendingDonationToPlayer;
 * Queue turns them into packs in pendingDonationList, from where they are sent. Wins from free
 * spins wait in the first until CommitFreeSpinDonation or RetryFreeSpinDonation decides about
 * them. Both amounts are stored together, so credits already taken survive a restart. Choosing
 * another donee first settles what waits for the old one.
 */
#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/leagues/LeaguesManager.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/player/ZuzEdara.h"
#include "game/social/donations/ADonationsHandler.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ThisServer.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kPendingKey = "donations_pending";

std::string DoneeKey() { return ThisServer::Key("donor_target_id"); }

ADonationsHandler::Multipliers MultipliersOfVersion2() {
  ADonationsHandler::Multipliers table{0, 0.1_d, 0.25_d, 0.5_d, 0.75_d, 1, 1.5_d, 2.5_d, 5, 7.5_d};
  // Levels 0 to 9 are listed above; from 10 on the multiplier equals the level, so level 12 may
  // give 12 packs.
  for (int level = 10; level < std::ssize(table); ++level) table[level] = level;
  return table;
}

// Double or nothing offers what the player has kept.
void TakeFromStake(const Decimal& donation) {
  Decimal& stake = Game::ZuzEdara::last_awarded_amount;
  // Never below zero: 50 from a stake of 500 leaves 450, 50 from a stake of 30 leaves 0.
  stake = std::max(stake - donation, Decimal());
}

}  // namespace

DonationsHandler_v2::DonationsHandler_v2() : ADonationsHandler(2, MultipliersOfVersion2()) {}

// Stored data is loaded before the first sync. That request tells the server which serials have
// arrived, and the answer is checked against them.
void ADonationsHandler::Init() {
  LoadPending();
  LoadUncollectedRewardsAndProfiles();
  SyncDonations();
}

bool ADonationsHandler::IsAvailable() const {
  return KnobsModel::enableDonation() && !Player::Instance().isTroll &&
         LeaguesManager::Instance() && LeaguesManager::FeatureCanBeShown() &&
         !AdventureModeManager::MachineRunning();
}

bool PendingDonation::IsFor(int member) const {
  // Donations of another account on this device stay in the list, but they count for nothing and
  // aren't sent until that account is back.
  return TargetId == member && Giver == Player::Instance().id;
}

// --- the limit

Decimal ADonationsHandler::BaseMonthlyDonationLimit() const {
  // Clamped because the level is an index into the table. With a multiplier of 0.25 and a pack of
  // 1,000,000 credits the limit is 250,000.
  const int level = std::clamp(VipHandler::GetActualVIPLevel(), 0, kHighestLevel);
  return MaxDonationMultiplier[level] * Donations25Manager::BasePackSize();
}

Decimal ADonationsHandler::GetDonationPercentOfBasePack(int id) const {
  Decimal share;
  // The result is in packs, not credits. The first list that knows the donee gives the server's
  // total; its order must match the one in OnDonateResponse.
  for (const Donations* list : {&clubMembers, &donors, &online, &prevDonations}) {
    if (auto known = list->find(id); known != list->end()) {
      share = known->second.total;
      break;
    }
  }
  // Adds what the server hasn't confirmed: a total of 0.25 and a pending 0.05 make 0.3. Credits
  // still in pendingDonationToPlayer are not included.
  for (const PendingDonation& pending : pendingDonationList) {
    if (pending.IsFor(id)) share += pending.Donation;
  }
  return share;
}

Decimal ADonationsHandler::GetDonationPercentOfMonthlyLimit(int id, int vipLevel) const {
  const Decimal limit = MonthlyDonationLimit(vipLevel);
  // No limit counts as fully used, which avoids a division by zero and makes such a donee
  // impossible to choose.
  if (limit.Sign() <= 0) return 1;
  return std::min(Donations25Manager::ToCredits(GetDonationPercentOfBasePack(id)) / limit,
                  Decimal(1));
}

bool ADonationsHandler::IsDoneeMaxedOut() const {
  return GetDonationPercentOfMonthlyLimit(DonorTarget(), DonorTargetVipLevel()) >= 1;
}

// --- the donee

int ADonationsHandler::DonorTarget() const { return Preferences::GetInt(DoneeKey(), kNobody); }

void ADonationsHandler::SelectDonorTarget(int id, int vipLevel, bool pityDonee) {
  const bool isKnown = !Trim(Player::Instance().id).empty();  // by a server, which passes it on
  // A donee at the limit is refused without a word, so callers must look at DonorTarget
  // afterwards. Choosing nobody is always allowed.
  if (id != kNobody && (!isKnown || GetDonationPercentOfMonthlyLimit(id, vipLevel) >= 1)) return;
  CommitFreeSpinDonation();  // what waits is still for the old one
  PutDonation(DonorTarget());
  // Must run before the new id is stored, because version 3 still reports on the old donee through
  // DonorTarget.
  OnSelecting(id, vipLevel, pityDonee);
  Preferences::Set(DoneeKey(), id);
  // Keeps the new donee's profile for the next start; it also flushes the id just set.
  SaveUncollectedRewardsAndProfiles();
  NotificationCenter::PostNotification(nullptr, Donations25Manager::NOTIFICATION_DONOR_UPDATE);
}

void ADonationsHandler::SelectNoTargetIfCurrentlyMaxxed() {
  if (DonorTarget() != kNobody && IsDoneeMaxedOut()) SelectDonorTarget(kNobody);
}

ProfileRef ADonationsHandler::GetProfileFromDonationId(int id) const {
  const ProfileRef profile = donationProfiles.Find(id);
  // The server's latest profile goes before the stored one, which may be out of date.
  return profile ? profile : backupProfiles.Find(id);
}

std::vector<ProfileRef> ADonationsHandler::GetProfiles(FilterType type) const {
  struct Candidate {
    ProfileRef profile;
    Decimal share;
  };
  std::vector<Candidate> candidates;
  auto add = [&](int id) {
    const ProfileRef profile = donationProfiles.Find(id);
    // A member whose profile hasn't come with a sync can't be shown and is left out.
    if (!profile) return;
    const Decimal share = GetDonationPercentOfMonthlyLimit(id, profile->VipLevel);
    // Suggestions leave out donees who can't receive more; the other lists keep them.
    if (type != DONATIONLESS || share < 1) candidates.push_back({profile, share});
  };
  if (type == DONATIONLESS) {
    for (int id : suggested) add(id);
  } else {
    for (const auto& [id, record] : type == DONORS   ? donors
                                    : type == ONLINE ? online
                                                     : clubMembers) {
      add(id);
    }
  }
  // Those who have got all come last.
  std::ranges::stable_sort(candidates, [](const Candidate& a, const Candidate& b) {
    // Highest share first, with a full one counted as -1: shares of 0.2, 1 and 0.7 come out as
    // 0.7, 0.2, 1. Equal shares keep their order.
    return (a.share < 1 ? a.share : -1) > (b.share < 1 ? b.share : -1);
  });
  std::vector<ProfileRef> profiles;
  for (Candidate& candidate : candidates) profiles.push_back(std::move(candidate.profile));
  return profiles;
}

// --- spins

void ADonationsHandler::ContributeDonation(const Decimal& creditsPayout, bool isFreeSpin) {
  if (!IsAvailable() || creditsPayout.Sign() <= 0 || DonorTarget() < 1 || IsDoneeMaxedOut()) return;
  OnContributing();
  // The waiting credits are added by hand, as the share doesn't contain them. Otherwise a run of
  // free spins could pass the limit.
  const Decimal given = Donations25Manager::ToCredits(GetDonationPercentOfBasePack(DonorTarget())) +
                        pendingDonationToPlayer;
  const Decimal left = MonthlyDonationLimit(DonorTargetVipLevel()) - given;
  // With a limit of 250,000 and 249,000 given, a share of 3,000 is cut to 1,000. The outer max
  // covers a negative rest, which can arise when the limit has dropped.
  donationLastSpin = std::max(std::min((creditsPayout * DonationAmount).Round(), left), Decimal());
  if (donationLastSpin.IsZero()) return;

  // From here the credits are gone from the balance and exist only as a donation, so each way out
  // below must store them.
  Player::Instance().AddCredits(-donationLastSpin, Events::DO_NOT_TRACK);
  pendingDonationToPlayer += donationLastSpin;
  TakeFromStake(donationLastSpin);
  SlotsGameSessionEventTracker::creditsDonated += donationLastSpin;
  Donations25Manager::AddLog(Format(
      "{0:#,##0} of {1:#,##0} credits for {2}{3}",
      {donationLastSpin, creditsPayout, DonorTarget(), isFreeSpin ? ", after free spins" : ""}));
  // Free spins may still be played again, so their share is stored but neither queued nor sent.
  if (isFreeSpin) return StorePending();
  Queue();
  OnQueued();
  UpdateDonationsProgression();
}

void ADonationsHandler::CommitFreeSpinDonation() {
  // Queue divides by the pack size. Without one, or without a donee, the credits stay put for a
  // later call.
  if (pendingDonationToPlayer.Sign() <= 0 || DonorTarget() < 1 ||
      Donations25Manager::BasePackSize().Sign() <= 0) {
    return;
  }
  TakeFromStake(pendingDonationToPlayer);  // their results have just made it the whole total
  Queue();
  UpdateDonationsProgression();
}

void ADonationsHandler::RetryFreeSpinDonation() {
  if (pendingDonationToPlayer.Sign() <= 0) return;
  // Empties the amount while handing it back, so a second call returns nothing.
  Player::Instance().AddCredits(std::exchange(pendingDonationToPlayer, 0), Events::DO_NOT_TRACK);
  StorePending();
}

// Until a donation is first sent, the next ones for the same donee join it.
void ADonationsHandler::Queue() {
  const Decimal packs =
      std::exchange(pendingDonationToPlayer, 0) / Donations25Manager::BasePackSize();
  const std::string relation = GetPlayerRelationship(DonorTarget());
  auto open = std::ranges::find_if(pendingDonationList, [&](const PendingDonation& pending) {
    // An entry with a key has been sent at least once. Its amount must not change, since the
    // server counts that key once and would miss the addition.
    return pending.IsFor(DonorTarget()) && pending.Key.empty();
  });
  if (open == pendingDonationList.end()) {
    pendingDonationList.push_back(
        {.TargetId = DonorTarget(), .Relation = relation, .Giver = Player::Instance().id});
    // Found anew, because push_back may move the list and invalidate the iterator.
    open = pendingDonationList.end() - 1;
  }
  open->Donation += packs;
  StorePending();
}

// --- what the player has paid and nobody has yet

void ADonationsHandler::StorePending() const {
  // Amounts are written as text to keep all digits. isOnItsWay isn't stored, so whatever was under
  // way at the end is sent again under its old key.
  Json list = Json::MakeList();
  for (const PendingDonation& pending : pendingDonationList) {
    list.Add(Json::MakeMap({{"m_id", pending.TargetId},
                            {"amount", pending.Donation.ToText()},
                            {"relation", pending.Relation},
                            {"key", pending.Key},
                            {"giver", pending.Giver}}));
  }
  const Json all = Json::MakeMap({{"list", list}, {"waiting", pendingDonationToPlayer.ToText()}});
  Preferences::Set(kPendingKey, all.Write());
  Preferences::Save();
}

void ADonationsHandler::LoadPending() {
  const Json stored = Json::Parse(Preferences::GetText(kPendingKey));
  for (const Json& entry : stored["list"].Items()) {
    const Decimal amount = entry["amount"].AsDecimal();
    // Entries without a positive amount are dropped. One without a giver is taken to be the
    // current player's.
    if (amount.Sign() <= 0) continue;
    pendingDonationList.push_back({.TargetId = entry["m_id"].AsInt(kNobody),
                                   .Donation = amount,
                                   .Relation = entry["relation"].AsText(),
                                   .Key = entry["key"].AsText(),
                                   .Giver = entry["giver"].AsText(Player::Instance().id)});
  }
  // Of free spins whose results were never closed. It is queued in the first scene.
  pendingDonationToPlayer = std::max(stored["waiting"].AsDecimal(), Decimal());
}
