// What lies under and over the symbols of Bayou Paddle Wheels: the tiles of the low ones, the
// captions of wild and bonus, and the golden wheels of the overlay.
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolBackground.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/view/MachineLook.h"
#include "machines/BayouPaddleWheels/MossaloonSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// Puts a tile behind the low symbols. TileOf makes the choice for both the standing symbol and the
// spinning strip, so the two agree.
class MossaloonSymbolBackground : public SymbolBackground {
 public:
  static void Describe(ClassTable<MossaloonSymbolBackground>& t) {
    t.Field("bgSprite", &MossaloonSymbolBackground::bgSprite);
  }
  Ref<Sprite> bgSprite;

  void Init() override { SetActive(false); }
  void SetBackground(const std::string& spriteName, int depth) override {
    const std::string tile = TileOf(spriteName);
    // Two switches are in play: enabled says whether this symbol has a tile, active follows
    // whether the symbol itself is on. Without a tile the old picture and place are left as they
    // were, since nothing draws them.
    bgSprite->SetEnabled(!tile.empty());
    if (tile.empty()) return;
    bgSprite->SetPicture(MachineLook::Picture(tile));
    bgSprite->depth = depth - 5;
    const Object* symbol = reelSymbol->sprite->Owner();
    bgSprite->SetActive(symbol->IsOn());
    bgSprite->Owner()->SetPosition(symbol->Position());
    bgSprite->Owner()->SetScale(symbol->Scale());
  }
  void SetColor(const Colour& colour) override { bgSprite->colour = colour; }
  void SetAlpha(float alpha) override { bgSprite->SetAlpha(alpha); }
  std::string SpinningTile(const std::string& spriteName) const override {
    return TileOf(spriteName);
  }

 private:
  // The comparison is by text, so the length has to be checked first: "012" would otherwise fall
  // between "01" and "02". "03" gets a tile, "wi" gets none. The free spin tile is for symbols in
  // a strip or a win box; elsewhere, as in the pay table, it stays "bg" even during free spins.
  std::string TileOf(const std::string& spriteName) const {
    if (spriteName.size() != 2 || spriteName < "00" || spriteName > "05") return "";
    const bool isOnReels =
        reelSymbol->Mode == ReelSymbolMode::INSTRIP || reelSymbol->Mode == ReelSymbolMode::INWINBOX;
    return isOnReels && PlayedMachine().spinType == SpinType::FREESPIN ? "fbg" : "bg";
  }
};
REGISTER_COMPONENT(MossaloonSymbolBackground, Component)

// One that doesn't ride on its reel must go when that starts.
class MossaloonSymbolCoin : public Component {
 public:
  static void Describe(ClassTable<MossaloonSymbolCoin>& t) {
    t.Call(kSlotsEngineSpinStarted, &MossaloonSymbolCoin::OnSpinStarted);
  }
  // Copied from the symbol by the decoration's Init. Until then it is NONE, which counts as not
  // riding on a reel.
  ReelSymbolMode Mode = ReelSymbolMode::NONE;

  void OnCreated() override { NotificationCenter::AddObserver(this, kSlotsEngineSpinStarted); }
  void OnSpinStarted() {
    if (Mode != ReelSymbolMode::INSTRIP) SetActive(false);
  }
};
REGISTER_COMPONENT(MossaloonSymbolCoin, Component)

class MossaloonSymbolDecoration : public SymbolDecoration {
 public:
  static void Describe(ClassTable<MossaloonSymbolDecoration>& t) {
    using D = MossaloonSymbolDecoration;
    t.Field("Coin", &D::Coin).Field("WildTxt", &D::WildTxt).Field("BonusTxt", &D::BonusTxt);
  }
  Ref<Sprite> Coin, WildTxt, BonusTxt;

  void Init() override {
    // In a win box it stays put while the symbol dances.
    if (reelSymbol->Mode == ReelSymbolMode::INWINBOX) {
      // The new parent is that of the symbol's own object, so movement and scaling of the symbol
      // no longer reach the coin.
      Coin->Owner()->SetParent(reelSymbol->Owner()->Parent());
    }
    Coin->Get<MossaloonSymbolCoin>()->Mode = reelSymbol->Mode;
    HideAllElements();
  }

  // The captions follow the sprite name, but the coin follows the overlay at the symbol's reel and
  // row, so any symbol can carry one. Another kind of machine, or a pay table, shows none of the
  // three.
  void SetDecoration(const std::string& spriteName, int depth) override {
    const auto* rules = dynamic_cast<MossaloonSlotMachine*>(machine());
    if (!rules || reelSymbol->IsInPayTablePage || reelSymbol->Mode == ReelSymbolMode::INPAYTABLE) {
      return HideAllElements();
    }
    constexpr int kOverNeighbours = 70;  // even while they dance
    // The captions lie one step under the coin: at depth 10 they get 79 and the coin 80.
    WildTxt->depth = BonusTxt->depth = depth + kOverNeighbours - 1;
    Coin->depth = depth + kOverNeighbours;
    WildTxt->SetActive(spriteName == "wi");
    BonusTxt->SetActive(spriteName == "bo");
    Coin->SetActive(rules->GetJPReelSymbol(reelSymbol->reelPosX, reelSymbol->reelPosY) ==
                    MachineFront::SYMBOL_JACKPOT);
  }

  // The drum is short, so it carries every third place of the overlay's strip.
  std::vector<Sprite*> SpinningParts(const std::string& spriteName, int place) const override {
    std::vector<Sprite*> parts;
    if (spriteName == "wi") parts.push_back(WildTxt);
    if (spriteName == "bo") parts.push_back(BonusTxt);
    const auto* rules = dynamic_cast<MossaloonSlotMachine*>(machine());
    if (rules && rules->spinType == SpinType::NORMAL &&
        rules->GetJPReelSymbol(reelSymbol->reelPosX, -1 - 3 * place) ==
            MachineFront::SYMBOL_JACKPOT) {
      parts.push_back(Coin);
    }
    return parts;
  }

  // Parts that are hidden are passed over. The turn is relative, so it adds to the angle the coin
  // has already: four stops make a full circle.
  void OnReelColunmStop() override {
    for (Sprite* part : {Coin.Get(), WildTxt.Get(), BonusTxt.Get()}) {
      if (part->Owner()->IsOn()) Tween::PunchScale(part->Owner(), {0.25f, 0.25f, 0}, 0.4f, 4);
    }
    if (Coin->Owner()->IsOn()) Tween::Turn(Coin->Owner(), -90, 0.6f).Relative();
  }

  void HideAllElements() override {
    for (Sprite* part : {Coin.Get(), WildTxt.Get(), BonusTxt.Get()}) part->SetActive(false);
  }
};
REGISTER_COMPONENT(MossaloonSymbolDecoration, Component)
