#pragma once
// Another player as the social layer knows them, and the two kinds with something attached. Member
// ids are texts here, and the player's own is always "me".
#include <memory>
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "core/Json.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/lists/DynamicGrid.h"
#include "runtime/widgets/PlainText.h"

NAMED_ENUM(PlayerMemberType, NONE, WALLPOSTS, FRIENDS, FOLLOWING, FOLLOWERS)

class PlayerMember : public IProfileCellData {
 public:
  static constexpr const char* kMe = "me";

  std::string MemberId() const { return memberId.empty() && me ? kMe : memberId; }
  int Avatar() const { return avatar; }
  void SetAvatar(int index);  // -1 keeps the face, or gives one by the member's id
  AvatarLook Look() const;    // for an AvatarSlotCanvas

  void LoadData(const JsonDictionary& data) override;
  void CopyFrom(const PlayerMember& other);  // but for `isNew` and the achievement level
  virtual Json encode() const;
  PlayerMember Clone() const;
  virtual std::string ToString() const;
  bool operator==(const PlayerMember& other) const { return MemberId() == other.MemberId(); }

  std::string memberId, fbid;
  PlainText name;
  bool me = false;
  bool isNew = false;  // a friend, follower or post that the player hasn't seen
  int vip = 0;
  int vipPointsRewarded = 0;  // that this member has gifted to the player
  int AchievementLevel = 0;

 protected:
  void CopyFromCache(const std::string& id);  // stays without an id when nobody has that one

  int avatar = -1;
};
using PlayerMembers = std::vector<std::shared_ptr<PlayerMember>>;

// The member is the poster.
class WallPost : public PlayerMember {
 public:
  void LoadData(const JsonDictionary& data) override;
  std::string ToString() const override;
  DateTime Posted() const;  // UTC

  PlainText message;
  Decimal timestamp;  // Unix seconds
};

class Donor : public PlayerMember {
 public:
  void LoadData(const JsonDictionary& data) override;
  void LoadFromLocal(const JsonDictionary& data);  // what encode wrote
  Json encode() const override;

  Decimal donation;
  bool isCollected = false;

 private:
  void ReadDonation(const JsonDictionary& data);
};
