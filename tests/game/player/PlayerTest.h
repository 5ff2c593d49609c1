#pragma once
// A game without a window, played as any variant.
#include "game/app/config/GameNames.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "tests/game/app/AppTest.h"

class PlayerTest : public AppTest {
 protected:
  PlayerTest() {
    SetVariant("Skarnholt");
    Game::double_xp_spins = 0;
    Economy::rubySymbolsPerSpinPercent = 0;  // what another variant may have left
  }
  ~PlayerTest() override { SetVariant("Skarnholt"); }

  static void SetVariant(std::string_view name) {
    auto edition = ParseEnum<CanopexGames::GameNames>(name);
    GlobalGameNames::currentGame = edition ? GlobalGameNames::GameNames::Canopex
                                           : ParseEnum<GlobalGameNames::GameNames>(name).value();
    CanopexGames::currentGame = edition.value_or(CanopexGames::GameNames::None);
    Economy::setLevel(1, true);
  }
  // As after closing and opening the game.
  static Player& Restart() {
    Player& player = Player::Instance();
    player.Load();
    return player;
  }
};
