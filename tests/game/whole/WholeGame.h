#pragma once
// The whole game without a window, started as a player starts it. It is a Stage:
//
//   WholeGame game;                       a new player, without a server
//   ASSERT_TRUE(game.EnterLobby());
//   game.SetLevel(20);
//   ASSERT_TRUE(game.EnterMachine("Knight"));
//   ASSERT_TRUE(game.Spin());
//   ASSERT_TRUE(game.Tap("Paytable"));
//   EXPECT_EQ(game.Complaints(), "");
#include <string>

#include "runtime/app/Stage.h"

class WholeGame : public Stage {
 public:
  struct Options {
    std::string server = "http://127.0.0.1:1";  // where nobody answers; see LocalServer.h
    std::string save = "";                      // a file of preferences; none: in memory
  };
  WholeGame() : WholeGame(Options()) {}
  explicit WholeGame(const Options& options);  // the player is loaded, the lobby still to come

  // From wherever the player is, until the curtain is up. Windows in the way are closed; those that
  // greet the player there stay open. False when the way is barred.
  bool EnterLobby();
  bool EnterMachine(const std::string& name);  // by its folder's name, locked or not
  bool EnterLeagues();  // from the lobby; needs a server, and a level that has them
  bool CloseWindows();  // by the back key, else by their buttons
  bool Spin();          // by the button, until the reels stand and the engine is idle

  void SetLevel(int level);
  static bool InLobby();
  static bool InMachine();
  bool WaitForTheCurtain();
};
