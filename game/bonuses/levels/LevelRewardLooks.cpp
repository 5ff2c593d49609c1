#include "game/bonuses/levels/LevelRewardLooks.h"

#include "core/EnumTable.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/player/Game.h"

namespace LevelRewardLooks {
namespace {

using enum LevelUpRewardType;
using enum StarRewardType;

struct Look {
  const char *icon, *longKey, *shortKey;
};
constexpr EnumTable<LevelUpRewardType, Look> kLooks{
    {FREE_COINS, {"ui/coin", "free_coins_upper", "free_coins_upper"}},
    {SECRET_GIFT, {"levels/gift", "secret_gift_upper", "secret_gift_upper"}},
    {STATUS_BOOST, {"sales/icon-vipstatusboost", "status_boost_upper", "status_boost_upper"}},
    {FREE_VIP_POINTS, {"sales/icon_VIP", "free_vip_points_upper", "vip_points_upper"}},
    {FREE_PERK, {"sales/lto_star", "free_perk_upper", "free_perk_upper"}},
    {STAR_JACKPOT_SPIN,
     {"sales/icon_wheel", "playerlevel_star_jackpot_spin_upper",
      "playerlevel_jackpot_spin_upper"}}};

constexpr EnumTable<StarRewardType, const char*> kRanks{
    {MEGA_STAR, "mega"}, {MAJOR_STAR, "major"}, {MINOR_STAR, "minor"}, {MINI_STAR, "mini"}};

}  // namespace

std::string Icon(LevelUpRewardType kind) { return kLooks[kind].icon; }
std::string LongName(LevelUpRewardType kind) {
  return Localization::Localize(kLooks[kind].longKey);
}
std::string ShortName(LevelUpRewardType kind) {
  return Localization::Localize(kLooks[kind].shortKey);
}

std::string Star(StarRewardType star) { return Str("levels/star-", kRanks[star]); }
std::string StarOfLevel(int level) {
  return Star(PlayerLevelUpController::UseStarJackpot()
                  ? PlayerLevelUpEconomy::GetStarRewardTypeForLevel(level)
                  : StarRewardType::MAJOR_STAR);
}
std::string Slice(StarRewardType star) { return Str("levels/slice-", kRanks[star]); }
std::string JackpotName(StarRewardType star) {
  return Localization::Localize(Str(kRanks[star], "_jackpot_upper"));
}

std::string Amount(const Decimal& amount) { return FormatNumber(amount, Game::numberFormatInt); }

}  // namespace LevelRewardLooks
