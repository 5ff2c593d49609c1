/*
 * Draws what lies behind and on top of a reel symbol: a coloured tile for the better symbols, and
 * on stars the prize of their cell. SetBackground and SetDecoration both choose by the sprite name
 * they are given; the decoration then looks up the cell in the machine's starPrizes and passes the
 * prize to the label. PlayedBrassfell is the way to the machine's state, here and in the other
 * screens.
 */
#include "machines/BrassStarRailway/screens/BrassfellSymbols.h"

#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolBackground.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/view/MachineLook.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(BrassfellPrizeLabel, Component)
REGISTER_COMPONENT(BrassfellCollectLastSymbolFX, Component)

const BrassfellSlotMachine* PlayedBrassfell() {
  return dynamic_cast<const BrassfellSlotMachine*>(&PlayedMachine());
}

void BrassfellPrizeLabel::Describe(ClassTable<BrassfellPrizeLabel>& t) {
  t.Field("value", &BrassfellPrizeLabel::value).Field("jackpot", &BrassfellPrizeLabel::jackpot);
}

void BrassfellPrizeLabel::Show(const BrassfellSlotMachine::Prize& prize) {
  using enum PrizeDisplay;
  constexpr const char* kBadges[] = {"jackpot_mini", "jackpot_minor", "jackpot_major",
                                     "jackpot_grand"};
  // Needs the four jackpot kinds to follow each other from mini to grand, in the order of the
  // badges, and the other kinds to come before them. Mini gives 0 and grand 3; a negative number
  // means no badge.
  const int badge = static_cast<int>(prize.display) - static_cast<int>(MINI_BONUS_LABEL);
  value->SetActive(prize.display == CREDIT_VALUE);
  jackpot->SetActive(badge >= 0);
  if (prize.display == CREDIT_VALUE)
    value->SetText(MetricSystem::Abbreviate(prize.value, 3, true, false));
  if (badge >= 0) jackpot->SetSprite(kBadges[badge]);
}

void BrassfellCollectLastSymbolFX::Describe(ClassTable<BrassfellCollectLastSymbolFX>& t) {
  t.Call("OnAnimationComplete", &BrassfellCollectLastSymbolFX::OnAnimationComplete);
}

void BrassfellCollectLastSymbolFX::OnAnimationComplete() {
  // Runs at the end of each beat: the count goes from 3 to 2 and then 1 with a restart, and at 0
  // the effect switches itself off.
  if (--playTimers_ <= 0) return SetActive(false);
  for (Tweener* tweener : Owner()->GetAllBelow<Tweener>()) tweener->Restart(true);
}

namespace {

// A coloured tile behind the better symbols.
class BrassfellSymbolBackground : public SymbolBackground {
  void Init() override { SetActive(false); }

  void SetBackground(const std::string& spriteName, int depth) override {
    static constexpr struct Tile {
      std::string_view symbol, sprite;
      Colour colour;
    } kTiles[] = {{"07", "high_bg", {1, 0, 0, 1}},
                  {"08", "high_bg", {1, 0, 1, 1}},
                  {"09", "high_bg", {0, 1, 0, 1}},
                  {"10", "high_bg", {0, 0, 1, 1}},
                  {"wi", "wild_bg", {}},
                  {"bo", "wild_bg", {0, 0, 0, 1}},
                  {"sc", "sc_bg", {}},
                  {"mg", "mg_bg", {}}};
    const Tile* tile = std::ranges::find(kTiles, spriteName, &Tile::symbol);
    const Sprite& symbol = *reelSymbol->sprite;
    Sprite& ground = *Get<Sprite>();
    SetActive(symbol.Owner()->IsOn());
    ground.SetEnabled(tile != std::end(kTiles));
    // Past this line tile points to a row of the table; for a symbol without one it is the table's
    // end and must not be read.
    if (!ground.IsOn()) return;
    ground.SetPicture(MachineLook::Picture(tile->sprite));
    ground.colour = tile->colour;
    ground.depth = depth - 5;
    ground.size = symbol.size;
    const bool isStar = spriteName == "sc" || spriteName == "mg";
    const Vec3 scale = symbol.Owner()->Scale();
    // A star's tile is smaller than the star, in height more than in width: a scale of 1 by 1
    // becomes 0.95 by 0.87.
    Owner()->SetScale(isStar ? Vec3{scale.x * 0.95f, scale.y * 0.87f, 1} : scale);
    Owner()->SetPosition(symbol.Owner()->Position());
  }
  void SetColor(const Colour& colour) override { Get<Sprite>()->colour = colour; }
  void SetAlpha(float alpha) override { Get<Sprite>()->SetAlpha(alpha); }
};

// The prize on a star.
class BrassfellSymbolScMgDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<BrassfellSymbolScMgDecoration>& t) {
    t.Field("silverStars", &BrassfellSymbolScMgDecoration::silverStars);
    t.Field("goldenStars", &BrassfellSymbolScMgDecoration::goldenStars);
  }
  Colour silverStars, goldenStars;  // around the amounts on them

 private:
  void Init() override { SetActive(false); }

  void SetDecoration(const std::string& spriteName, int depth) override {
    SetActive(reelSymbol->sprite->Owner()->IsOn());
    const BrassfellSlotMachine* brassfell = PlayedBrassfell();
    const int reel = reelSymbol->reelPosX, row = reelSymbol->reelPosY;
    // Only rows of the grid have prizes: with 3 rows, a symbol at row -1 or 3 shows none. The
    // machine is tested first, as it is null when another one is played.
    const bool isOnReels = brassfell && reelSymbol->Mode != ReelSymbolMode::INPAYTABLE &&
                           row >= 0 && row < brassfell->numberOfRows;
    if (!isOnReels || (spriteName != "sc" && spriteName != "mg")) return HideAllElements();
    BrassfellPrizeLabel& prize = *Get<BrassfellPrizeLabel>();
    prize.Show(brassfell->starPrizes[reel][row]);
    prize.value->depth = prize.jackpot->depth = depth;
    TextStyle style = prize.value->CurrentStyle();
    style.outlineColour = spriteName == "sc" ? silverStars : goldenStars;
    prize.value->SetOwnStyle(style);
    // The same label serves later symbols, so a fade left by an earlier SetAlpha has to be undone.
    SetAlpha(1);
  }
  void SetAlpha(float alpha) override {
    Get<BrassfellPrizeLabel>()->value->SetAlpha(alpha);
    Get<BrassfellPrizeLabel>()->jackpot->SetAlpha(alpha);
  }
  // Counts on a default Prize being neither an amount nor a jackpot, so that Show turns both parts
  // off.
  void HideAllElements() override { Get<BrassfellPrizeLabel>()->Show({}); }
};

}  // namespace

REGISTER_COMPONENT(BrassfellSymbolBackground, Component)
REGISTER_COMPONENT(BrassfellSymbolScMgDecoration, Component)
