#pragma once
// The rules of donations: a quarter of each win goes to a player of the player's choice, the donee,
// up to a monthly limit that grows with the VIP level; and what others have given is collected.
//
//   ADonationsHandler* donations = Donations25Manager::Handler();
//   donations->SelectDonorTarget(profile->ServerId, profile->VipLevel);
//
// Every change posts Donations25Manager::NOTIFICATION_DONOR_UPDATE. No coin is lost on its way: a
// donation is stored in the frame that takes it, until the server has confirmed it, and what is
// received until it is collected. The versions of the server's protocol are the classes below.
//
// DonationsHandler.cpp has the rules, DonationsExchange.cpp the server, and what was received.
#include <array>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/social/donations/Donations.h"
#include "game/social/profiles/Profile.h"
#include "runtime/scene/Ref.h"

// Taken from the player, and not yet confirmed by the server.
struct PendingDonation {
  bool IsFor(int member) const;  // of the server that is asked now

  int TargetId = -1;
  Decimal Donation;      // grows until it is first sent
  std::string Relation;  // of the donee to the player
  std::string Key;       // by which the server knows it again; empty until it is sent
  std::string Giver;     // the player's id on the donee's server
  bool isOnItsWay = false;
};

class ADonationsHandler : public Living {
 public:
  enum FilterType { DONORS, ONLINE, DONATIONLESS, CLUB };
  static constexpr Decimal DonationAmount = 0.25_d;  // of each win
  static constexpr int kNobody = -1;
  static constexpr int kHighestLevel = 100;
  using Multipliers = std::array<Decimal, kHighestLevel + 1>;  // by VIP level

  virtual ~ADonationsHandler() = default;
  void Init();
  const int DonationVersion;

  // --- the donee, one on each server, as it numbers its players by itself
  virtual bool IsAvailable() const;
  int DonorTarget() const;  // kNobody: none
  virtual int DonorTargetVipLevel() const { return -1; }
  ProfileRef GetDonorTargetProfile() const { return GetProfileFromDonationId(DonorTarget()); }
  // A player who has been given the month's limit is refused. `pityDonee`: we suggested this one.
  void SelectDonorTarget(int id, int vipLevel = 0, bool pityDonee = false);
  void SelectNoTargetIfCurrentlyMaxxed();
  std::vector<ProfileRef> GetProfiles(FilterType type) const;  // to choose from, by share
  ProfileRef GetProfileFromDonationId(int id) const;

  // --- the limit, for each donee, in credits
  Decimal BaseMonthlyDonationLimit() const;
  virtual Decimal MonthlyDonationLimit(int /*vipLevel*/) const {
    return BaseMonthlyDonationLimit();
  }
  Decimal GetDonationPercentOfBasePack(int id) const;                    // with what is on its way
  Decimal GetDonationPercentOfMonthlyLimit(int id, int vipLevel) const;  // 0 to 1
  bool IsDoneeMaxedOut() const;                                          // the current one

  // --- spins. What free spins give waits until their results are closed, or is given back.
  void ContributeDonation(const Decimal& creditsPayout, bool isFreeSpin);
  void CommitFreeSpinDonation();
  void RetryFreeSpinDonation();
  Decimal donationLastSpin;  // credits, of the last spin that gave any

  // --- the server
  void SyncDonations();
  void UpdateDonationsProgression();  // asks for news, and sends all that is pending
  void PutDonation(int targetId);
  void OnSyncResponse(const Json& answer);  // none: it failed
  void OnSceneLoaded();
  void OnAppPause(bool paused);

  // --- what others have given
  const Donations& UncollectedDonations() const { return uncollectedDonations; }
  bool ReadyToCollect() const;
  void ShowCollectableDonation(ProfileRef donor = nullptr);  // none: the first
  // Those of these players, whatever has come in since they were shown; each once.
  void CollectDonations(const std::vector<int>& givers, bool doThank,
                        const std::string& thankMessage);

  // --- analytics
  virtual void TrackCurrentDornorTarget() {}  // when the player is done with a donee
  virtual void DescribePlayer(Json& /*user*/) const {}

 protected:
  ADonationsHandler(int version, const Multipliers& multipliers)
      : DonationVersion(version), MaxDonationMultiplier(multipliers) {}

  // What another version does besides.
  virtual void OnSelecting(int /*id*/, int /*vipLevel*/, bool /*pityDonee*/) {}
  virtual void OnContributing() {}
  virtual void OnQueued() {}
  virtual std::string GetPlayerRelationship(int id) const;
  virtual std::vector<Json::Entry> SyncParameters() const;
  virtual void CompletePut(Json& /*body*/, const PendingDonation& /*donation*/) const {}
  virtual void OnSyncEnded(bool /*succeeded*/) {}
  virtual void ReadEconomy(const Json& economy);
  virtual void TrackReceivedDonation(int id, const Decimal& credits);

  static void TrackDonationComplete(int receiver, const Decimal& packs,
                                    const std::string& relation);
  void SetMultiplier(int vipLevel, const Json& multiplier);

  Multipliers MaxDonationMultiplier;
  Donations clubMembers, donors, online, prevDonations;  // what the player gave each this month

 private:
  void OnDonateResponse(const std::string& key, const Json& answer);
  void Queue();  // what waits, for the current donee
  void StorePending() const;
  void LoadPending();
  void SendPending();
  void GiveBack(const PendingDonation& donation);
  void ReadUncollected(const Json& list);
  void LoadUncollectedRewardsAndProfiles();
  void SaveUncollectedRewardsAndProfiles();

  Donations uncollectedDonations;
  std::vector<int> suggested;
  Profiles donationProfiles, backupProfiles;  // of the lists; of those who are stored
  std::vector<PendingDonation> pendingDonationList;
  Decimal pendingDonationToPlayer;  // credits of free spins
  // Stored here, which the server hasn't heard yet; by the player's id on it.
  std::map<std::string, std::set<int>> receivedSerials;
  bool isSyncing_ = false, syncAgain_ = false;
};

class DonationsHandler_v2 : public ADonationsHandler {
 public:
  DonationsHandler_v2();
};

// Limits depend on the donee's level too, the club may switch donations off, and analytics hear of
// each donee when the player is done with them. No server speaks it yet.
class DonationsHandler_v3 : public ADonationsHandler {
 public:
  DonationsHandler_v3();

  bool IsAvailable() const override;
  Decimal MonthlyDonationLimit(int vipLevel) const override;
  int DonorTargetVipLevel() const override;
  void TrackCurrentDornorTarget() override;
  void DescribePlayer(Json& user) const override;
  Decimal LifeTimeDonationRecived() const;  // credits

 protected:
  void OnSelecting(int id, int vipLevel, bool pityDonee) override;
  void OnContributing() override { didDonationNewTarget = true; }
  void OnQueued() override;
  std::string GetPlayerRelationship(int id) const override;
  std::vector<Json::Entry> SyncParameters() const override;
  void CompletePut(Json& body, const PendingDonation& donation) const override;
  void OnSyncEnded(bool succeeded) override;
  void ReadEconomy(const Json& economy) override;
  void TrackReceivedDonation(int id, const Decimal& credits) override;

 private:
  bool donationV3Enabled = true;  // as the server said last
  bool didDonationNewTarget = false, donatingToDonationless = false;
};
