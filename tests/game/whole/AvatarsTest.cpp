/*
 * Checks that photographs fetched from a local server reach the right avatar, even when answers
 * come late, fail or belong to a row that has since been reused or destroyed. The pictures differ
 * in width, so a width tells whose photograph is shown.
 */
#include <gtest/gtest.h>

#include "game/net/ImageRequest.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/avatars/FacebookAvatarHelper.h"
#include "platform/Device.h"
#include "runtime/draw/Pixels.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// The server has photographs of Anna, 10 wide, and of Bo, 20 wide.
class Avatars : public testing::Test {
 protected:
  void SetUp() override {
    std::string file = Device::DataFolder() + "/photograph.png";
    for (auto [id, width] : {std::pair{"anna", 10}, {"bo", 20}}) {
      ASSERT_TRUE(LocalFile::Write(file, "") && Pixels(width, width).SavePng(file));
      server.AddFile(Str("people/", id, "/picture"), LocalFile::Read(file).value());
    }
    // Requests made before the server is known to be reachable could fail for that reason alone.
    ASSERT_TRUE(PlayUntil([] { return JsonApiRequester::Instance().Reachable(); }));
  }
  // Asks for each id in turn and waits for its answer. A failure counts as one too, or "nobody"
  // would hold the test up until the wait gives out.
  static void AwaitAnswers(std::initializer_list<const char*> ids) {
    for (const char* id : ids) {
      bool answered = false;
      FacebookAvatarHelper::RequestProfilePic(
          id, [&](const std::string&, Picture) { answered = true; }, [&] { answered = true; });
      ASSERT_TRUE(PlayUntil([&] { return answered; }));
    }
  }
  // Must stay above the game, whose initialiser reads its url.
  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(Avatars, ALateAnswerNeverLandsInAnothersRow) {
  auto* face = game.Make("lists/Avatar")->Get<AvatarSlotCanvas>();
  auto* gone = game.Make("lists/Avatar")->Get<AvatarSlotCanvas>();
  AwaitAnswers({"bo"});
  gone->Setup({1, "anna", true});
  // The row goes while its request is open, so the answer finds no one to show it.
  gone->Owner()->DestroyNow();
  // One row is set up three times in a burst; the last id, "bo", must win over answers that arrive
  // afterwards.
  for (const char* id : {"anna", "nobody", "bo"}) face->Setup({1, id, true});
  AwaitAnswers({"anna", "nobody"});
  EXPECT_TRUE(face->facebookImage->IsActive());
  // 20 is Bo's width; Anna's would be 10.
  EXPECT_EQ(face->facebookImage->Shown().Size().x, 20);
  face->Setup({-2, "bo", false});
  EXPECT_FALSE(face->facebookImage->IsActive());
  EXPECT_EQ(face->avatarImage->Picture(), "avatars/0");
}

TEST_F(Avatars, APhotographTakesTheSpritesPlaceAndOnlyThePlayersOwnIsKept) {
  using Widgets = FacebookAvatarHelperWidgets;
  // Makes Anna the player's own, which is why just her picture is expected in the local store
  // below.
  Player::Instance().properties.offline_fb_id = "anna";
  auto show = [](std::initializer_list<const char*> ids) {
    auto* avatar = Object::Make("Avatar", Object::Make("Row"))->Add<Sprite>();
    for (const char* id : ids) Widgets::ReplaceAvatarWithProfilePic(avatar, id);
    return avatar;
  };
  // Gives 0 unless the photograph is there and the sprite it replaces is hidden.
  auto width = [](Sprite* avatar) {
    Object* photograph = avatar->Owner()->Parent()->Child("fbprofilepic");
    return photograph && !avatar->IsOn() ? photograph->Get<Sprite>()->Shown().Size().x : 0;
  };
  Sprite *first = show({"anna"}), *second = show({"anna"}), *failed = show({"nobody"});
  Sprite* reused = show({"nobody", "anna", "bo"});
  AwaitAnswers({"anna", "bo", "nobody"});
  // Two rows that ask for the same picture both get it: 10 + 10.
  EXPECT_EQ(width(first) + width(second), 20);
  EXPECT_EQ(width(reused), 20);
  EXPECT_TRUE(failed->IsOn());
  EXPECT_TRUE(ImageRequest::ImageInLocal("fbavatar_anna"));
  EXPECT_FALSE(ImageRequest::ImageInLocal("fbavatar_bo"));
}

}  // namespace
