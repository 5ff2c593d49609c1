#pragma once
// Mole Cart Mine. The mine cart: it rolls over the reels and drops dynamite wherever a wild lands.
// A fuse burns on every cell of TNT meanwhile, and a stick that hits one blows up the cells around
// it.
#include <string>

#include "game/engine/machine/Grid.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "runtime/sound/Sound.h"

class DavuZivoTNTSybmolControl : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<DavuZivoTNTSybmolControl>& t);
  static DavuZivoTNTSybmolControl* Instance() { return instance_; }

  std::string itemTemplate, smallExplosionTemplate, stickerTemplate;
  Ref<Object> symbolRoot, vidavezoRoot, cartTransform;
  float startEndPosX = 500;

  bool IsBusy() const { return rolling_.IsRunning() || falling_ > 0; }

  void Init() override;
  void OnSlotsEngine_SpinStarted(const Notification&) override;
  void OnEngineReelStopping(const Notification& notice) override;
  void OnDisabled() override { CarMoveAudio.Stop(); }

 private:
  struct Cell {
    Ref<Object> item, sticker, explosion;  // each made when it is first needed
  };

  Routine ShowFirstItems();
  void ShowItems(int reel);
  void Show(Ref<Object>& part, const std::string& path, Object* parent, Vec3 world);
  Routine RollCart();
  Routine DropSticker(int reel, int row, bool big);
  Routine Explode(int reel, int row);

  static inline Ref<DavuZivoTNTSybmolControl> instance_;
  Grid<Cell> cells_;
  RoutineHandle rolling_;
  SoundHandle CarMoveAudio, blast_;
  int falling_ = 0;  // sticks that haven't done their work
  bool reelsStand_ = true;
};
