#include <gtest/gtest.h>

#include <algorithm>

#include "core/Signature.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/leagues/LeaguesManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/social/Censor.h"
#include "game/social/faces/AvatarSlot.h"
#include "game/social/graph/SocialDelegator.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/avatars/AvatarManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

constexpr int kStaff = 601;
using Profiles = ProfileServerController;
constexpr NoticeName kSocialNotices[] = {kProfileResponse,
                                         kFollowsResponse,
                                         kWallPostResponse,
                                         kBlockedResponse,
                                         kDonationsResponse,
                                         kMyProfileUpdateRecieved,
                                         Profiles::FAILURE_NOTIFICATION,
                                         Profiles::HEADLINES_UPDATE_NOTIFICATION,
                                         Profiles::CONVERSATION_UPDATE_NOTIFICATION};

struct SocialListener : Component {
  static void Describe(ClassTable<SocialListener>& t) {
    for (NoticeName name : kSocialNotices) t.Call(name, &SocialListener::Hear);
  }
  void OnCreated() override {
    Owner()->KeepAcrossLoads();
    for (NoticeName name : kSocialNotices) NotificationCenter::AddObserver(this, name);
  }
  void Hear(const Notification& notice) { heard.push_back(notice); }
  std::vector<Notification> heard;
};
REGISTER_COMPONENT(SocialListener, Component)

// The real game, known to the real server.
class SocialWorld : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
    listener = Object::Make("Listener")->Add<SocialListener>();
  }
  void TearDown() override { InboxSlots::CanShowProfileWindow.Restore(); }

  // The first notice of that name that follows, or the graph's first. The game asks things too.
  Notification After(const std::function<void()>& act, const char* name = "") {
    listener->heard.clear();
    act();
    auto isIt = [&](const Notification& notice) {
      return !*name ? notice.data.Has("success") : notice.name == name;
    };
    EXPECT_TRUE(PlayUntil([&] { return std::ranges::any_of(listener->heard, isIt); })) << name;
    auto found = std::ranges::find_if(listener->heard, isIt);
    return found == listener->heard.end() ? Notification() : *found;
  }
  bool Succeeds(const std::function<void()>& act) { return After(act).data.Get<bool>("success"); }

  void MeetAnna() {
    annaUser =
        AskServer("POST", "/api/users", Json::MakeMap({{"device", "anna"}}))["user"]["id"].AsText();
    anna = AskServer("POST", "/api/profiles/",
                     Json::MakeMap(
                         {{"id", annaUser},
                          {"profile", Json::MakeMap({{"name", "Anna'); --"}})}}))["profile"]["m_id"]
               .AsInt();
    ASSERT_GT(anna, kStaff);
  }
  Json ByAnna(const std::string& about, Json values = {}) const {
    values.Set("user_id", annaUser);
    values.Set("membership_id", about);
    return values;
  }

  LocalServer server;
  WholeGame game{{.server = server.url}};
  SocialListener* listener = nullptr;
  std::string annaUser;
  int anna = 0;
};

class SocialGraph : public SocialWorld {
 protected:
  static SocialManager& Social() { return *SocialManager::Instance(); }
  std::shared_ptr<PlayerProfile> Fetch(const std::string& id) {
    if (auto cached = Social().GetCachedProfile(id)) cached->needToUpdate = true;
    EXPECT_TRUE(Succeeds([&] { Social().GetPlayerProfile(id); }));
    return Social().GetCachedProfile(id);
  }
};

class SocialInbox : public SocialWorld {
 protected:
  void SetUp() override {
    SocialWorld::SetUp();
    Begin();
    After([] { Service().SendMyProfile(); }, kMyProfileUpdateRecieved);
  }
  // Also as after a restart: only the preferences are left.
  void Begin() {
    if (auto* running = ProfilesManager::Instance()) running->Owner()->DestroyNow();
    listener->heard.clear();
    Object::Make("Profiles")->Add<ProfilesManager>();
    ProfilesManager::Instance()->SetEnabled(false);  // the tests poll
  }
  static ProfileServerController& Service() { return *ProfilesManager::PROFILES(); }
  void Poll() {
    After([] { Service().GetHeadlines(); }, Profiles::HEADLINES_UPDATE_NOTIFICATION);
  }
  void Open(int partner) {
    After([&] { Service().GetConversation(partner); }, Profiles::CONVERSATION_UPDATE_NOTIFICATION);
  }
  static Json Gifts(const char* list) {
    return Json::MakeMap({{"inbox_gifts", Json::Parse(list)}});
  }
  bool ServerHasUnclaimed() {
    const Json answer =
        AskServer("GET", Str("/api/profiles/", Player::Instance().id, "/inbox/?m_id=601"));
    return Contains(answer.Write(), "false");
  }
};

TEST(SocialSignature, CoversTheValuesInTheOrderOfTheirKeys) {
  EXPECT_EQ(
      SignatureOf(Json::Parse(R"({"z": "c", "fields": ["x"], "a": "a", "hsh": 1, "m": "b"})"), ""),
      "900150983cd24fb0d6963f7d28e17f72");  // of "abc"
}

TEST(SocialCensor, MasksWholeWords) {
  Stage stage;
  EXPECT_EQ(Censor::CensorText("Oh SHIT, Scunthorpe"), "Oh ****, Scunthorpe");
  for (auto [entry, text, masked] : std::initializer_list<std::array<const char*, 3>>{
           {"bad", "bad BAD badge", "*** *** badge"},
           {"b?d", "bed béd bead", "*** *** bead"},
           {"bad*", "badly bad apple", "***** *** apple"},
           {"*bad", "bad notbad", "*** notbad"},
           {"a.b", "a.b axb", "*** axb"},
           {"*", "so", "so"},
           {"bad", "", ""}}) {
    Censor::Instance()->CensoredWords = {{std::string(entry)}};
    EXPECT_EQ(Censor::CensorText(text), masked) << entry;
  }
}

TEST_F(SocialWorld, TheShippedGameHasNamesAndFaces) {
  EXPECT_EQ(Split(Player::Instance().properties.profile_name, ' ').size(), 2u);
  const AvatarManager& avatars = *AvatarManager::Instance();
  Object* face = Object::Make("Face");
  auto* sprite = face->Add<Sprite>();
  auto* slot = face->Add<AvatarSlot>();
  for (int index = 0; index < 25; ++index) {  // all that the server gives
    slot->SetAvatarSprite(index, "");
    EXPECT_EQ(sprite->Picture(), AvatarSlotCanvas::GetAvatarSpriteByID(index));
    EXPECT_EQ(avatars.GetIndexFromSprite(sprite->Picture()), index);
  }
  EXPECT_EQ(avatars.GetSpriteFromIndex(25) + avatars.GetSpriteFromIndex(-3), "");
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(SocialGraph, TwoPlayersBecomeFriendsWriteDonateAndBlock) {
  MeetAnna();
  Player::Instance().properties.best_balance = 1234567890123.5_d;
  const std::string name = Player::Instance().properties.profile_name, her = Str(anna);
  Fetch("me");
  EXPECT_EQ(Fetch("me")->name, name);
  const std::string mine = SocialManager::MemberId();

  AskServer("POST", "/api/social/follows", ByAnna(mine));
  AskServer("POST", "/api/social/wall_posts", ByAnna(mine, Json::MakeMap({{"message", "Hi ö"}})));
  AskServer("POST", "/api/social/donations", ByAnna(mine, Json::MakeMap({{"amount", "700"}})));
  const auto own = Fetch("me");
  EXPECT_EQ(own->GetRelation(her), "follower");
  ASSERT_EQ(own->wallPosts.size(), 1u);
  EXPECT_EQ(own->wallPosts[0]->name.Raw() + own->wallPosts[0]->message.Raw(), "Anna'); --Hi ö");
  ASSERT_EQ(own->monthlyDonors.size(), 1u);
  EXPECT_EQ(own->lifetimeDonationReceivedByPlayer, 700);
  EXPECT_EQ(Social().stats().NewActivity(), 2);
  Social().stats().MarkAsSeen(PlayerMemberType::FOLLOWERS, her);
  EXPECT_EQ(Social().stats().NewActivity(), 1);

  EXPECT_TRUE(Succeeds([&] { Social().FollowMember(her); }));
  EXPECT_EQ(FD::Execute<int>("SocialManager", "FriendsCount", 0), 1);
  EXPECT_TRUE(Fetch(her)->IsFriend("me"));
  const Json friends =
      AskServer("GET", Str("/api/profiles/", Player::Instance().id, "/online/"))["frnds"];
  ASSERT_EQ(friends.Size(), 1u);
  EXPECT_EQ(friends[0]["m_id"].AsInt(), anna);
  EXPECT_TRUE(Succeeds([&] { Social().DeleteWallPost("me", own->wallPosts[0]->timestamp); }));
  EXPECT_TRUE(Fetch("me")->wallPosts.empty());

  EXPECT_TRUE(Succeeds([&] { Social().BlockMember(her); }));
  EXPECT_EQ(Fetch("me")->blocked().size(), 1u);
  EXPECT_EQ(Social().FriendsCount(), 0);
  const Json barred = ByAnna(mine, Json::MakeMap({{"message", "Hey"}, {"amount", "1"}}));
  for (const char* object : {"follows", "wall_posts", "donations"}) {
    EXPECT_TRUE(AskServer("POST", Str("/api/social/", object), barred).Has("errors")) << object;
  }
  EXPECT_TRUE(Succeeds([&] { Social().UnblockMember(her); }));
  EXPECT_EQ(Fetch("me")->GetRelation(her), "Other");
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(SocialGraph, TheServerChecksRights) {
  MeetAnna();
  EXPECT_TRUE(Succeeds([] { Social().WallPost("7", "Mine"); }));
  const Decimal posted = Fetch("7")->wallPosts.at(0)->timestamp;
  const Json erase = ByAnna("7", Json::MakeMap({{"timestamp", posted}}));
  EXPECT_TRUE(AskServer("DELETE", Str("/api/social/wall_posts/", posted, "?",
                                      JsonApiRequester::ToGetParams(erase.Entries())))
                  .Has("errors"));
  EXPECT_TRUE(AskServer("PUT", "/api/social/profile", ByAnna("7", Json::MakeMap({{"name", "X"}})))
                  .Has("errors"));
  const auto seven = Fetch("7");
  EXPECT_TRUE(seven->wallPosts.size() == 1 && seven->name != "X" && seven->followersCount() == 0);
}

TEST_F(SocialGraph, AProfileIsAskedForAnewWhenItIsOldOrTheClockWasSetBack) {
  for (const auto& [minutes, isRecent] : {std::pair(1, true), {10, false}, {-60, false}}) {
    Fetch("7");
    SystemClock::Advance(TimeSpan::Minutes(minutes));
    EXPECT_EQ(Social().GetPlayerProfile("7") != nullptr, isRecent) << minutes;
  }
  SystemClock::Thaw();
}

TEST_F(SocialGraph, AScreenHearsTheEndOfEveryRequestOnce) {
  SocialDelegator* screen = SocialDelegator::Get(listener);
  std::vector<bool> results;
  screen->onProfile.Add(listener, [&](bool success, auto) { results.push_back(success); });
  int member = 0;
  for (std::string trouble : {"cut", "malformed", "error", "late", "gone"}) {
    server.Set(Json::MakeMap({{"trouble", trouble}}));
    if (trouble == "gone") JsonApiRequester::Instance().SetServerURL("http://127.0.0.1:1");
    JsonApiRequester::Instance().SetReachable(true);
    results.clear();
    const std::string id = Str(++member);
    After([&] { screen->GetProfile(id), screen->GetProfile(id); });
    EXPECT_EQ(results, std::vector{trouble == "late"}) << trouble;
  }
  results.clear();
  screen->GetProfile("99");  // known to be out of reach
  screen->GetProfile("4");   // came late, and is still fresh
  EXPECT_EQ(results, (std::vector{false, true}));
}

TEST_F(SocialGraph, SimulatedPlayersAreOnline) {
  SocialDelegator* screen = SocialDelegator::Get(listener);
  PlayerMembers online;
  screen->onOnlinePlayers.Add(listener, [&](bool, const PlayerMembers& all) { online = all; });
  screen->GetOnlinePlayers();
  ASSERT_TRUE(PlayUntil([&] { return !online.empty(); }));
  EXPECT_GT(online.size(), 5u);
  EXPECT_EQ(Social().OnlineMembersCount, static_cast<int>(online.size()));
  EXPECT_EQ(online[0]->name, Player::Instance().properties.profile_name);
  Fetch("me");
  EXPECT_TRUE(Succeeds([&] { Social().BlockMember(online[1]->MemberId()); }));
  EXPECT_EQ(Social().OnlinePlayer().value().size(), online.size() - 1);
}

TEST_F(SocialGraph, AnUnknownMemberCostsOnlyTheirOwnEntry) {
  const SocialRequest request(SocialAction::GET, SocialObject::profile, "me", {});
  EXPECT_TRUE(Succeeds([&] {
    Social().ProcessRequest(request, Json::Parse(R"({"success": true, "membership": {"me": true},
        "related_memberships": [null, {"m_id": "5", "name": "Five"}], "followers": ["5", "6"],
        "wall_posts": [{"poster": "6"}, 3, {"poster": "5", "message": "Hi"}]})"));
  }));
  const auto own = Social().GetCachedProfile("me");
  EXPECT_EQ(own->wallPosts.size(), 1u);
  EXPECT_EQ(own->followers().size(), 1u);
}

TEST_F(SocialInbox, TheProfileGoesWithTheSyncAndLosesNothing) {
  PlayerProperties& its = Player::Instance().properties;
  EXPECT_NE(its.profile_name, "Player");
  Service().MyProfile()->Name = PlainText("Lucky Me");
  its.biggest_win = 5;
  After([&] { Service().SendMyProfile(), its.biggest_win = 9; }, kMyProfileUpdateRecieved);
  EXPECT_EQ(its.biggest_win, 9);
  EXPECT_EQ(its.profile_name, "Lucky Me");

  its.profile_name = "Stale";
  Begin();
  ServerHandler::RequestDataFlush();
  EXPECT_TRUE(PlayUntil([&] {
    ServerHandler::RequestDataFlush();
    return its.profile_name == "Lucky Me";
  }));

  ProfileRef me, other;
  Service().GetProfile(Service().MyProfile()->ServerId, [&](ProfileRef got) { me = got; });
  Service().MyProfile()->Hometown = PlainText("Elsewhere");  // the answer is older
  EXPECT_TRUE(PlayUntil([&] { return me != nullptr; }));
  EXPECT_EQ(Service().MyProfile()->Hometown, "Elsewhere");
  EXPECT_FALSE(Service().GetProfile(7, [&](ProfileRef got) { other = got; }));
  bool listed = false;
  Service().GetOnlinePlayers([&] { listed = true; });
  ASSERT_TRUE(PlayUntil([&] { return other && listed; }));
  EXPECT_EQ(Service().GetProfile(7), other);
  EXPECT_EQ(Service().GetOnlinePlayersList("all").at(0), Service().MyProfile());
  EXPECT_TRUE(Service().GetOnlinePlayersList("friends").empty());
}

TEST_F(SocialInbox, TheMembersOfAClubAreThePeopleOfTheProfiles) {
  bool isKnown = false;
  LeaguesManager::DAO()->GetGuildAndMembers(200, [&](bool known) { isKnown = known; });
  ASSERT_TRUE(PlayUntil([&] { return isKnown; }));
  const auto members = LeaguesManager::DAO()->GetGuild(200)->GetMembers();
  ASSERT_GE(members.size(), 5u);
  for (const GuildMemberRef& member : members) {
    ProfileRef profile;
    Service().GetProfile(member->Id(), [&](ProfileRef got) { profile = got; });
    ASSERT_TRUE(PlayUntil([&] { return profile != nullptr; }));
    EXPECT_EQ(profile->Name, member->name);
    EXPECT_EQ(profile->GuildServerId, 200);
  }
}

TEST_F(SocialInbox, MessagesAreUnreadUntilTheirConversationIsFetched) {
  MeetAnna();
  const Json hello = Json::MakeMap({{"m_id", Service().MyProfile()->ServerId}, {"message", "Hi"}});
  AskServer("POST", Str("/api/profiles/", annaUser, "/inbox/"), hello);
  After([] { Service().SendPrivateMessage(7, "Hello?"); },
        Profiles::CONVERSATION_UPDATE_NOTIFICATION);
  Poll();
  EXPECT_EQ(Service().GetUnreadConversationCount(), 1);
  EXPECT_TRUE(Service().NewMessageFromSender(anna));
  EXPECT_EQ(game.Complaints(), "") << "member 7 has not written yet";
  AskServer("POST", Str("/api/profiles/", Player::Instance().id, "/inbox/"),  // as donations do
            Json::MakeMap({{"m_id", anna}, {"message", "Thanks!"}}));
  Poll();
  EXPECT_TRUE(Service().NewMessageFromSender(anna)) << "who gave thanks has not read it";
  Open(anna);
  EXPECT_EQ(Service().GetUnreadConversationCount(), 0);

  Json letter = Json::MakeMap({{"sndr", anna}, {"gift", "credits"}, {"value", "5"}});
  letter.Set("time", "2099-01-01T00:00:00Z");  // as the clock was once
  for (bool claimed : {false, true}) {
    letter.Set("claimed", claimed);
    EXPECT_EQ(Service().MessageIsUnread(*Message::Decode(letter)), !claimed);
  }

  server.Set(Json::MakeMap({{"time_shift", 3600}}));
  Open(7);  // the simulated answer
  ASSERT_EQ(Service().KnownConversation(7).size(), 2u);
  EXPECT_EQ(Service().KnownConversation(7)[1].SenderId, 7);
  Begin();
  Poll();
  EXPECT_EQ(Service().GetUnreadConversationCount(), 0);

  EXPECT_TRUE(Succeeds([&] { SocialManager::Instance()->BlockMember(Str(anna)); }));
  EXPECT_TRUE(AskServer("POST", Str("/api/profiles/", annaUser, "/inbox/"), hello).Has("errors"));
}

TEST_F(SocialInbox, AGiftOutlivesBadAnswersAndARestartAndPaysOnce) {
  InboxSlots::CanShowProfileWindow.Replace([] { return true; });
  Json settings = Gifts(R"([{"id": 1, "gift": "credits", "value": 5000},
      {"id": 2, "gift": "credits", "value": 5000}, {"id": 3, "gift": "vip_points", "value": 70},
      {"id": 4, "gift": "perk", "value": {"perk": 28, "value": 60}},
      {"id": 5, "gift": "credits", "value": "many"}, {"id": 6, "gift": "newbie_gift"}])");
  const Decimal before = Player::Instance().credits();
  for (const char* trouble : {"cut", "malformed", "error"}) {
    settings.Set("trouble", trouble);
    server.Set(settings);
    After([] { Service().GetConversation(kStaff); }, Profiles::FAILURE_NOTIFICATION);
  }
  settings.Remove("trouble");
  server.Set(settings);
  EXPECT_TRUE(ServerHasUnclaimed());  // an answer that the game never saw
  Open(kStaff);
  Open(kStaff);
  EXPECT_EQ(Player::Instance().vipPoints(), 70);
  EXPECT_EQ(Service().KnownConversation(kStaff).size(), 4u);

  Begin();
  const auto waiting = Service().AwardList();
  ASSERT_EQ(waiting.size(), 3u);
  Service().CollectAward(waiting[0]);
  Service().CollectAllAwards(waiting);
  Open(kStaff);
  EXPECT_TRUE(Service().AwardList().empty());
  EXPECT_EQ(Player::Instance().credits(), before + 10000);
  EXPECT_TRUE(TimedSalesHandler::IsTimedSaleActive(static_cast<SaleType>(28)));
}

TEST_F(SocialInbox, APowerPlayWaitsForAClub) {
  game.SetLevel(20);
  Player::Instance().SetCredits(1'000'000'000);
  const LeaguesManager& leagues = *LeaguesManager::Instance();
  ASSERT_TRUE(PlayUntil([&] { return leagues.InitialResponseSuccess; }, 3000));
  server.Set(Gifts(R"([{"gift": "perk", "value": {"perk": 41, "value": 30}}])"));
  Open(kStaff);
  ASSERT_EQ(Service().AwardList().size(), 1u);
  const Message gift = Service().AwardList()[0];
  EXPECT_FALSE(Service().CollectAward(gift));
  EXPECT_TRUE(Service().AwardListContainsAward(gift));

  LeaguesManager::DAO()->PurchaseGuild(3, "Owls", "", false, 0, {});
  ASSERT_TRUE(PlayUntil([] { return LeaguesManager::DAO()->MyGuild() != nullptr; }));
  EXPECT_TRUE(Service().CollectAward(gift));
  EXPECT_TRUE(Service().AwardList().empty());
  EXPECT_NEAR(leagues.PowerPlay.SecondsLeft(), 30 * 60, 60);
}

TEST_F(SocialInbox, WhatNeedsNoButtonComesWithoutOpeningTheInbox) {
  InboxSlots::CanShowProfileWindow.Replace([] { return true; });
  server.Set(Gifts(R"([{"gift": "vip_points", "value": 70}])"));
  Poll();
  EXPECT_EQ(Player::Instance().vipPoints(), 70);
  EXPECT_EQ(Service().GetUnreadConversationCount(), 1);
  EXPECT_TRUE(PlayUntil([&] { return !ServerHasUnclaimed(); }, 50));
}

TEST_F(SocialInbox, AGiftWhoseLetterIsNoLongerListedNeedsNoButton) {
  const Decimal before = Player::Instance().credits();
  Service().AddUncollectedAwards({*Message::Decode(Json::MakeMap(
      {{"sndr", 7}, {"gift", "credits"}, {"value", "5000"}, {"time", "2026-10-24T20:00:01Z"}}))});
  Poll();
  EXPECT_TRUE(Service().AwardList().empty());
  EXPECT_EQ(Player::Instance().credits(), before + 5000);
}

TEST_F(SocialInbox, WithoutTheWindowAGiftIsGrantedOnceAndReported) {
  InboxSlots::CanShowProfileWindow.Replace([] { return false; });
  server.Set(Gifts(R"([{"gift": "credits", "value": 5000}])"));
  const Decimal before = Player::Instance().credits();
  const Json stale = AskServer("GET", Str("/api/profiles/", Player::Instance().id, "/inbox/"));
  Poll();
  EXPECT_TRUE(PlayUntil([&] { return !ServerHasUnclaimed(); }, 50));
  Begin();
  Service().ProcessHeadlines(stale);
  EXPECT_EQ(Player::Instance().credits(), before + 5000);
  EXPECT_EQ(Service().GetUnreadConversationCount(), 0);
}

}  // namespace
