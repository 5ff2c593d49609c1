#include "game/bonuses/levels/LevelRewardLooks.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/player/Game.h"

namespace LevelRewardLooks {
namespace {

const auto& LooksOf(LevelUpRewardType kind) {
  static constexpr struct {
    const char *icon, *longKey, *shortKey;
  } kLooks[] = {
      {"ui/coin", "free_coins_upper", "free_coins_upper"},
      {"levels/gift", "secret_gift_upper", "secret_gift_upper"},
      {"sales/icon-vipstatusboost", "status_boost_upper", "status_boost_upper"},
      {"sales/icon_VIP", "free_vip_points_upper", "vip_points_upper"},
      {"sales/lto_star", "free_perk_upper", "free_perk_upper"},
      {"sales/icon_wheel", "playerlevel_star_jackpot_spin_upper", "playerlevel_jackpot_spin_upper"},
  };
  return kLooks[static_cast<int>(kind)];
}

const char* RankOf(StarRewardType star) {
  constexpr const char* kRanks[] = {"mega", "major", "minor", "mini"};
  return kRanks[static_cast<int>(star)];
}

}  // namespace

std::string Icon(LevelUpRewardType kind) { return LooksOf(kind).icon; }
std::string LongName(LevelUpRewardType kind) {
  return Localization::Localize(LooksOf(kind).longKey);
}
std::string ShortName(LevelUpRewardType kind) {
  return Localization::Localize(LooksOf(kind).shortKey);
}

std::string Star(StarRewardType star) { return Str("levels/star-", RankOf(star)); }
std::string StarOfLevel(int level) {
  return Star(PlayerLevelUpController::UseStarJackpot()
                  ? PlayerLevelUpEconomy::GetStarRewardTypeForLevel(level)
                  : StarRewardType::MAJOR_STAR);
}
std::string Slice(StarRewardType star) { return Str("levels/slice-", RankOf(star)); }
std::string JackpotName(StarRewardType star) {
  return Localization::Localize(Str(RankOf(star), "_jackpot_upper"));
}

std::string Amount(const Decimal& amount) { return FormatNumber(amount, Game::numberFormatInt); }

}  // namespace LevelRewardLooks
