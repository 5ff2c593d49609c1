/*
 * Settles one double-or-nothing draw and keeps the statistics that decide whether a winning guess
 * is drawn again.
 */
#include "game/player/ZuzEdara.h"

#include "core/Random.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"

void Game::ZuzEdara::draw(int choice, bool is2X) {
  if (last_awarded_amount.IsZero()) return;
  PlayerProperties& stats = Player::Instance().properties;
  Decimal& games = is2X ? stats.twinvale_2x_total : stats.twinvale_4x_total;
  Decimal& wins = is2X ? stats.twinvale_2x_wins : stats.twinvale_4x_wins;
  games += 1;

  auto drawCard = [] { return 1 << Random::Rules().Next(4); };
  cardDrawn = drawCard();
  // This game is already counted, though not yet as a win: 5 wins in 10 earlier colour games give
  // 5/11, over 0.45.
  bool isLucky = wins / games > (is2X ? TwoMaxRatio : FourMaxRatio);
  if (isLucky && (choice & cardDrawn) != 0) cardDrawn = drawCard();
  if (cheat) cardDrawn = choice == BLACK ? SPADE : choice == RED ? HEART : choice;
  cardList.push_back(cardDrawn);

  if ((choice & cardDrawn) == 0) {
    last_awarded_amount = 0;
    return;
  }
  // The winnings stay in the stake, ready for the next draw.
  winLoss = last_awarded_amount *= choice == cardDrawn ? 4 : 2;
  wins += 1;
  GoalSlots::WonTwinvale(last_awarded_amount);
}
