#include "machines/MoleCartMine/screens/DavuZivoTNTSybmolControl.h"

#include "core/Random.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/MoleCartMine/DavuZivoSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(DavuZivoTNTSybmolControl, BaseMachineReelsBorderAnimationEffects)

void DavuZivoTNTSybmolControl::Describe(ClassTable<DavuZivoTNTSybmolControl>& t) {
  using Self = DavuZivoTNTSybmolControl;
  t.Field("itemTemplate", &Self::itemTemplate).Field("stickerTemplate", &Self::stickerTemplate);
  t.Field("smallExplosionTemplate", &Self::smallExplosionTemplate);
  t.Field("symbolRoot", &Self::symbolRoot).Field("vidavezoRoot", &Self::vidavezoRoot);
  t.Field("cartTransform", &Self::cartTransform).Field("startEndPosX", &Self::startEndPosX);
}

namespace {

using Landing = DavuZivoSlotMachine::WildLanding;

constexpr int kReelThatCallsTheCart = 4;
constexpr float kCartStep = 0.3f, kFall = 0.55f, kBlast = 0.15f;
constexpr struct {
  int reel, row;
} kAround[] = {{0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}};

const DavuZivoSlotMachine& Mine() { return dynamic_cast<DavuZivoSlotMachine&>(PlayedMachine()); }

Vec3 MiddleOf(int reel, int row) {
  return SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1);
}

}  // namespace

void DavuZivoTNTSybmolControl::Init() {
  instance_ = this;
  cartTransform->SetActive(false);
  ReelsManager::Instance()->onPostspinAnims.Add(this, [this] { reelsStand_ = true; });
  Start(ShowFirstItems());
}

Routine DavuZivoTNTSybmolControl::ShowFirstItems() {
  co_await Seconds(0.2f);
  co_await Until([] { return SymbolPositionManager::Instance()->IsReady(); });
  for (int reel = 0; reel < Mine().numberOfReels && reelsStand_; ++reel) ShowItems(reel);
}

void DavuZivoTNTSybmolControl::Show(Ref<Object>& part, const std::string& path, Object* parent,
                                    Vec3 world) {
  if (!part) part = Template::Make(path, parent);
  part->SetLayer(Owner()->Layer(), true);
  part->SetActive(false);  // so that it plays anew
  part->SetWorldPosition(world);
  part->SetActive(true);
}

void DavuZivoTNTSybmolControl::ShowItems(int reel) {
  for (int row = 0; row < Mine().numberOfRows; ++row) {
    if (Mine().GetSymbol(reel, row) != DavuZivoSlotMachine::SYMBOL_TNT) continue;
    Show(cells_[reel][row].item, itemTemplate, symbolRoot, MiddleOf(reel, row));
  }
}

void DavuZivoTNTSybmolControl::OnSlotsEngine_SpinStarted(const Notification&) {
  reelsStand_ = false;
  for (auto& reel : cells_) {
    for (Cell& cell : reel) {
      for (Object* part : {cell.item, cell.sticker, cell.explosion}) {
        if (part) part->SetActive(false);
      }
    }
  }
}

void DavuZivoTNTSybmolControl::OnEngineReelStopping(const Notification& notice) {
  const int reelNumber = notice.Get(kEngineReelStopping);
  ShowItems(reelNumber - 1);
  if (reelNumber == kReelThatCallsTheCart && Mine().HasDrops()) rolling_ = Start(RollCart());
}

// A reel's sticks fall when the cart has reached the next.
Routine DavuZivoTNTSybmolControl::RollCart() {
  const int reels = Mine().numberOfReels;
  cartTransform->SetPosition(Vec2{-startEndPosX, cartTransform->Position().y});
  cartTransform->SetActive(true);
  CarMoveAudio =
      SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("CartRolling"), {.loop = true});
  for (int reel = 0; reel <= reels; ++reel) {
    // The last reel may spin long, and nothing can land on it meanwhile.
    while (reel == reels && !reelsStand_) co_await NextFrame();
    const float x =
        reel == reels ? startEndPosX : cartTransform->Parent()->ToLocal(MiddleOf(reel, 0)).x;
    co_await Finished(Tween::MoveX(cartTransform, x, kCartStep).Ease(Ease::Linear));
    for (int row = 0; row < Mine().numberOfRows && reel > 0; ++row) {
      const Landing landing = Mine().wildLandings[reel - 1][row];
      if (landing != Landing::Wild && landing != Landing::BigWild) continue;
      Start(DropSticker(reel - 1, row, landing == Landing::BigWild));
    }
  }
  cartTransform->SetActive(false);
  CarMoveAudio.Stop();
}

Routine DavuZivoTNTSybmolControl::DropSticker(int reel, int row, bool big) {
  ++falling_;
  Ref<Object>& sticker = cells_[reel][row].sticker;
  Show(sticker, stickerTemplate, vidavezoRoot, cartTransform->WorldPosition());
  sticker->SetScale(big ? 1.5f : 1);
  sticker->SetTurn(0);
  Tween::Turn(sticker, Random::Looks().Range(2850, 5440), 0.7f);
  co_await Finished(Tween::MoveInWorld(sticker, MiddleOf(reel, row), kFall).Ease(Ease::QuadIn));
  sticker->SetActive(false);
  co_await Explode(reel, row);
  for (const auto& step : kAround) {
    const int x = reel + step.reel, y = row + step.row;
    const bool inside = x >= 0 && x < Mine().numberOfReels && y >= 0 && y < Mine().numberOfRows;
    if (!big || !inside) continue;
    while (x == Mine().numberOfReels - 1 && !reelsStand_) co_await NextFrame();
    co_await Explode(x, y);
  }
  --falling_;
}

Routine DavuZivoTNTSybmolControl::Explode(int reel, int row) {
  Cell& cell = cells_[reel][row];
  Show(cell.explosion, smallExplosionTemplate, symbolRoot, MiddleOf(reel, row));
  constexpr float kCovers = 0.25f;  // seconds in which one blast hides the next
  if (!blast_ || blast_.Position() > kCovers)
    blast_ = SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("VidavezoExplosion"));
  co_await Seconds(kBlast);
  if (cell.item) cell.item->SetActive(false);
  WinBoxes::Instance()->HideWinBox(reel, row, true);
  ReelsManager::Instance()->GetSymbolObject(reel, row)->SetSprite("wi", true, true);
}
