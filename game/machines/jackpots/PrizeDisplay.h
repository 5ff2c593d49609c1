#pragma once
// What a prize shows: an amount, or the name of one of four jackpots. Tables roll it by its number.
enum class PrizeDisplay {
  NOTHING,
  CREDIT_VALUE,
  MINI_BONUS_LABEL,
  MINOR_BONUS_LABEL,
  MAJOR_JACKPOT_LABEL,
  GRAND_JACKPOT_LABEL
};
