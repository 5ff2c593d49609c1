// Everybody on the server writes markup wherever he may: each screen that shows others shows it
// letter by letter.
#include <gtest/gtest.h>
#include <sqlite3.h>

#include <filesystem>
#include <functional>

#include "core/Text.h"
#include "core/Utf8.h"
#include "game/bonuses/friendship/FriendshipPrizeWindow.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/player/Player.h"
#include "game/social/donations/UIDonationsPopup.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/inbox/UIProfileConversationPopup.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/screen/UIPlayerProfileHandler.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

constexpr const char *kMarkup = "[F00BAA]", *kColour = "#F00BAA";  // which the game hasn't

class OthersWords : public testing::Test {
 protected:
  OthersWords() {
    sqlite3* data;
    sqlite3_open((folder + "/data.db").c_str(), &data);
    sqlite3_busy_timeout(data, 10000);
    for (const auto& [table, column] : {std::pair("profiles", "name"),
                                        {"profiles", "hometown"},
                                        {"league_members", "name"},
                                        {"league_clubs", "name"},
                                        {"league_clubs", "motto"}}) {
      const std::string sql = Format("UPDATE {0} SET {1} = '{2}' || {1}", {table, column, kMarkup});
      EXPECT_EQ(sqlite3_exec(data, sql.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << sql;
    }
    sqlite3_close(data);
  }
  ~OthersWords() override { std::filesystem::remove_all(folder); }

  // Whether the markup can be read below an object.
  bool CanBeRead(const char* where) {
    const Object* place = game.Find(where);
    for (Label* label : place ? place->GetAllBelow<Label>() : std::vector<Label*>()) {
      std::string letters;
      for (const auto& glyph : LayOut(*label).glyphs) letters += Encode(glyph.code);
      if (Contains(letters, kMarkup)) return true;
    }
    return false;
  }
  // The labels that took it for their own.
  static std::string Deceived() {
    const Colour colour = *TextForm<Colour>::Read(kColour);
    std::string deceived;
    for (Label* label : Scenes::FindAll<Label>()) {
      const TextBlock block = LayOut(*label);
      if (std::ranges::count(block.glyphs, colour, &TextBlock::Glyph::colour)) {
        deceived += label->Text() + "\n";
      }
    }
    return deceived;
  }
  static TextBlock LayOut(const Label& label) {
    return Canvas::LayOut(label.Text(), label.CurrentStyle(), Align::Left);
  }

  struct Screen {
    const char* place;
    std::function<void()> open;
    bool liesBehind = false;  // the one before it
  };
  void Tour(const std::vector<Screen>& screens) {
    for (const auto& [place, open, liesBehind] : screens) {
      SCOPED_TRACE(place);
      ASSERT_TRUE(liesBehind || game.CloseWindows());
      open();
      EXPECT_TRUE(PlayUntil([&] { return CanBeRead(place); }, 5000));
      game.Wait(1);
      TakePicture(Str("words-", place));
      EXPECT_EQ(Deceived(), "");
    }
  }
  template <class Window>
  static void Show() {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<Window>(128);
  }

  static LeaguesDataController& Clubs() { return *LeaguesManager::DAO(); }
  static ProfileServerController& Profiles() { return *ProfilesManager::PROFILES(); }
  static ProfileRef Fetch(int member) {
    ProfileRef got;
    Profiles().GetProfile(member, [&](ProfileRef profile) { got = profile; });
    EXPECT_TRUE(PlayUntil([&] { return got != nullptr; }));
    return got;
  }

  const std::string folder = Str(testing::TempDir(), "others-words-", getpid());
  LocalServer server{Json::MakeMap({{"release_events", true}}), folder};
  WholeGame game{{.server = server.url}};
};

}  // namespace

TEST_F(OthersWords, AreNoMarkupOnAnyScreen) {
  game.SetLevel(22);
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(PlayUntil([] {
    return LeaguesManager::Instance() && !Clubs().GuildsToJoin().empty() &&
           Profiles().MyProfile()->ServerId != 0;
  }));
  const auto clubs = Clubs().GuildsToJoin();
  const auto open = std::ranges::find(clubs, false, &Guild::InviteRequired);
  ASSERT_NE(open, clubs.end());
  Clubs().JoinGuild((*open)->Id());
  ASSERT_TRUE(PlayUntil([] { return Clubs().MyGuild() != nullptr; }));
  AskServer("POST", Str("/api/profiles/", Player::Instance().id, "/inbox/"),
            Json::MakeMap({{"m_id", 7}, {"message", "[F00BAA]Hello!"}}));
  SocialManager::Instance()->WallPost("7", "[F00BAA]Hello!");

  Tour(
      {{"OpenLeagues", [] {}},
       {"Slide",
        [] {
          ProgressiveJackpot::requestResponse(Json::Parse(
              R"({"success": true, "standard": {"last_win_value": 5, "last_win_machine": "[F00BAA]Reef",
                   "last_win_membership": {"name": "[F00BAA]Ada", "m_id": 3}}})"));
        }},
       {"OnlinePlayersPopup", [this] { PlayUntil([this] { return game.Tap("OpenOnline"); }, 20); }},
       {"PlayerProfileWindow", [] { PlayerProfileWindow::Show(Fetch(7)); }},
       {"UIPlayerProfileHandler", [] { UIPlayerProfileHandler::ShowPlayerProfile("7"); }},
       {"ProfileRow", [this] { game.Tap("Tabs/WallPost"); }, true},
       {"BlockPlayerQuestion", [this] { game.Tap("Others/Block"); }, true},
       {"ConversationRow",
        [this] {
          for (const char* key : {"Escape", "Escape"}) game.Press(key), game.Wait(1);
          game.Tap("OpenProfile");
          game.Wait(1);
          game.Tap("Tabs/Inbox");
        }},
       {"UIProfileConversationPopup", [this] { game.Tap("ConversationRow"); }, true},
       {"UIDonationsPopup", [] { Show<UIDonationsPopup>(); }},
       {"FriendshipPrizeWindow",
        [] {
          const PrizeFriend ada{Json::MakeMap({{"name", "[F00BAA]Ada"}})};
          CanvasWindowManager::Instance()->GetWindow<FriendshipPrizeWindow>()->Setup(true, ada);
          Show<FriendshipPrizeWindow>();
        }},
       {"ReleaseEventFinalStandingsPopup", [] {
          ConnectionlessPopupManager::EnableWindow("ReleaseEventFinalStandingsPopup", 1, true);
        }}});
  ASSERT_TRUE(game.CloseWindows() && game.EnterLeagues());
  Tour({{"Members", [this] { game.Tap("MemberTabs/MembersTab"); }},
        {"Chat", [this] { game.Tap("MemberTabs/ChatTab"); }},
        {"Chat",
         [this] {
           Clubs().MyGuild()->log.emplace_back("[F00BAA]Ada| left the Club.");
           game.Tap("ShowLog");
         }},
        {"Standings", [this] { game.Tap("MyTier"); }},
        {"LeaguesUIGuildInfoPopup",
         [] { LeaguesUIMainManager::Instance()->ShowGuildInfoPopup(Clubs().MyGuild()->Id()); }}});
}
