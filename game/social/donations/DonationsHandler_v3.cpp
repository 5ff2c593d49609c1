/*
 * Version 3 of the donation rules, as overrides of the shared handler. The limit also shrinks with
 * the donee's VIP level, which is stored beside the chosen id. The feature is available only while
 * the latest sync has succeeded. Completed donations are also reported per donee, either when the
 * donee is full or when another is chosen, and didDonationNewTarget keeps that to one report.
 * Everything else, from taking credits to sending them, runs in the base class and reaches this
 * code through its hooks.
 */
#include <algorithm>

#include "game/leagues/LeaguesManager.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/social/donations/ADonationsHandler.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ThisServer.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kLifetimeKey = "LifeTimeDonationRecived";

std::string DoneeLevelKey() { return ThisServer::Key("donor_target_vipLevel"); }

ADonationsHandler::Multipliers MultipliersOfVersion3() {
  constexpr struct {
    int fromLevel;
    Decimal multiplier;
  } kSteps[] = {{1, 0.1_d}, {2, 0.25_d}, {3, 0.5_d},  {6, 0.75_d}, {10, 1},  {15, 1.5_d},
                {25, 2},    {35, 5},     {45, 7.5_d}, {55, 10},    {75, 20}, {100, 50}};
  ADonationsHandler::Multipliers table{};
  for (const auto& step : kSteps) {
    // Each step fills the table to its end and the next overwrites the upper part, so the steps
    // must rise. Level 7 gets 0.1, 0.25, 0.5 and finally 0.75; level 0 stays at zero.
    std::fill(table.begin() + step.fromLevel, table.end(), step.multiplier);
  }
  return table;
}

}  // namespace

DonationsHandler_v3::DonationsHandler_v3() : ADonationsHandler(3, MultipliersOfVersion3()) {}

bool DonationsHandler_v3::IsAvailable() const {
  // Hidden until a sync has succeeded, and hidden again when one fails. The DAO is checked before
  // its profile is read.
  return donationV3Enabled && ADonationsHandler::IsAvailable() && LeaguesManager::DAO() &&
         LeaguesManager::DAO()->MyProfile()->donationsEnabled;
}

// Each level that the donee is below the player takes a hundredth off.
Decimal DonationsHandler_v3::MonthlyDonationLimit(int vipLevel) const {
  // A player at level 30 may give a donee at level 10 (10 + 100 - 30) / 100 = 0.8 of the base
  // limit. An equal or higher donee gets all of it. One a hundred levels below gets zero, which
  // the base class treats as already full.
  const Decimal share = Decimal(vipLevel + 100 - VipHandler::GetVIPLevel()) / 100;
  return std::clamp(share, Decimal(), Decimal(1)) * BaseMonthlyDonationLimit();
}

int DonationsHandler_v3::DonorTargetVipLevel() const {
  // Falls back to level 1 when no level has been stored.
  return Preferences::GetInt(DoneeLevelKey(), 1);
}

void DonationsHandler_v3::OnSelecting(int id, int vipLevel, bool pityDonee) {
  // DonorTarget still names the old donee here. The report needs the old relation as well, so it
  // comes before the flags below change.
  if (id != DonorTarget()) TrackCurrentDornorTarget();
  Preferences::Set(DoneeLevelKey(), vipLevel);
  donatingToDonationless = pityDonee;
  didDonationNewTarget = false;
}

void DonationsHandler_v3::OnQueued() {
  // The queued amount already counts towards the limit, so the report goes out with the spin that
  // fills it, without waiting for the server.
  if (IsDoneeMaxedOut()) TrackCurrentDornorTarget();
}

std::string DonationsHandler_v3::GetPlayerRelationship(int id) const {
  // The flag belongs to the current choice and applies whatever id is asked about.
  return donatingToDonationless ? "Donationless" : ADonationsHandler::GetPlayerRelationship(id);
}

// --- the server

std::vector<Json::Entry> DonationsHandler_v3::SyncParameters() const {
  std::vector<Json::Entry> parameters = ADonationsHandler::SyncParameters();
  parameters.emplace(parameters.begin(), "version", DonationVersion);
  return parameters;
}

void DonationsHandler_v3::CompletePut(Json& body, const PendingDonation& donation) const {
  // The relation from the time of queueing, which can differ from the one the lists would give
  // now.
  body.Set("relation", donation.Relation);
  body.Set("version", DonationVersion);
}

void DonationsHandler_v3::OnSyncEnded(bool succeeded) { donationV3Enabled = succeeded; }

// Only the multipliers, from level 1 on.
void DonationsHandler_v3::ReadEconomy(const Json& economy) {
  // The position gives the level: the first number is for level 1, the second for level 2. Level 0
  // keeps its value, and SetMultiplier drops positions beyond the highest level.
  for (int i = 0; i < std::ssize(economy.Items()); ++i) SetMultiplier(i + 1, economy[i]);
}

// --- analytics

void DonationsHandler_v3::TrackCurrentDornorTarget() {
  // Cleared before reporting, so that filling a donee and then leaving them yields one report.
  if (!didDonationNewTarget) return;
  didDonationNewTarget = false;
  TrackDonationComplete(DonorTarget(), GetDonationPercentOfBasePack(DonorTarget()),
                        GetPlayerRelationship(DonorTarget()));
}

Decimal DonationsHandler_v3::LifeTimeDonationRecived() const {
  // Missing or unreadable text counts as zero.
  return Decimal::ParseOr(Preferences::GetText(kLifetimeKey), 0);
}

void DonationsHandler_v3::TrackReceivedDonation(int id, const Decimal& credits) {
  ADonationsHandler::TrackReceivedDonation(id, credits);
  // Stored as text so that large sums keep their digits. CollectDonations flushes it after its
  // loop.
  Preferences::Set(kLifetimeKey, (LifeTimeDonationRecived() + credits).ToText());
}

void DonationsHandler_v3::DescribePlayer(Json& user) const {
  // Adds nothing to the description while donations are off, so the lifetime sum appears only
  // together with the "Donations" mark.
  if (!KnobsModel::enableDonation() || !donationV3Enabled || Player::Instance().isHacker) return;
  user.Set("Donations", true);
  user.Set("Lifetime Donations Received", LifeTimeDonationRecived());
}
