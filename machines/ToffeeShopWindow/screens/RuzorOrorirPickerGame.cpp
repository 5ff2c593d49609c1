#include "machines/ToffeeShopWindow/screens/RuzorOrorirPickerGame.h"

#include <algorithm>
#include <span>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "machines/ToffeeShopWindow/RuzorOrorirMachine.h"
#include "machines/ToffeeShopWindow/screens/RuzorOrorirTopUI.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

constexpr const char* kSweetPicker = "RuzorOrorirPickerGame";
constexpr int kSweetKinds = 4, kSweetsOfAKind = 3;

void ShuffleSweets(std::span<int> sweets) {
  for (int& sweet : sweets) {
    std::swap(sweet, sweets[Random::Looks().Next(static_cast<int>(sweets.size()))]);
  }
}

RuzorOrorirMachine& PickedFor() { return dynamic_cast<RuzorOrorirMachine&>(PlayedMachine()); }

}  // namespace

class RuzorOrorirPickerItem : public Component {
 public:
  static void Describe(ClassTable<RuzorOrorirPickerItem>& t) {
    using Self = RuzorOrorirPickerItem;
    t.Field("jackpotSprites", &Self::jackpotSprites).Field("bGHighlight", &Self::bGHighlight);
    t.Field("cover", &Self::cover).Field("content", &Self::content);
  }
  std::vector<Ref<Sprite>> jackpotSprites;
  Ref<Object> bGHighlight, content;
  Ref<Button> cover;
  bool isClicked = false;
  int jackpot = -1;

  void ResetIteam() {
    isClicked = false;
    Show(-1);
    bGHighlight->SetActive(false);
  }
  void ShowJackpot(int which) {
    Show(which);
    jackpotSprites[which]->colour = isClicked ? Colour() : Colour{0.5f, 0.5f, 0.5f, 0.5f};
  }
  void ShowHighLight() { bGHighlight->SetActive(true); }

 private:
  void Show(int which) {
    jackpot = which;
    for (int k = 0; k < std::ssize(jackpotSprites); ++k) jackpotSprites[k]->SetActive(k == which);
    cover->SetActive(which < 0);
    content->SetActive(which >= 0);
  }
};
REGISTER_COMPONENT(RuzorOrorirPickerItem, Component)
REGISTER_COMPONENT(RuzorOrorirPickerGame, BaseMachineAnimationEffects)

void RuzorOrorirPickerGame::Describe(ClassTable<RuzorOrorirPickerGame>& t) {
  using Self = RuzorOrorirPickerGame;
  t.Field("itemTemplate", &Self::itemTemplate, "template");
  t.Field("pickerIteamsRoot", &Self::pickerIteamsRoot).Field("pickerGame", &Self::pickerGame);
  t.Field("won", &Self::won).Field("wonLabel", &Self::wonLabel);
  t.Field("jackpotWinSound", &Self::jackpotWinSound);
  t.Field("pickerPickSound", &Self::pickerPickSound);
}

void RuzorOrorirPickerGame::Init() {
  for (int i = 1; i <= kSweetKinds * kSweetsOfAKind; ++i) {
    Object* made = Template::Make(itemTemplate, pickerIteamsRoot);
    made->SetName(Str("Sweet ", FormatNumber(i, "00")));
    auto* item = made->Get<RuzorOrorirPickerItem>();
    item->cover->onClick.Add(item, [this, item] { OnItemClicked(*item); });
    pickerIteams.emplace_back(item);
  }
  pickerGame->SetActive(false);
}

std::vector<int> RuzorOrorirPickerGame::SetWinPoses(int winJackpot) {
  std::vector<int> others;
  for (int jackpot = 0; jackpot < kSweetKinds; ++jackpot) {
    if (jackpot != winJackpot) others.push_back(jackpot);
  }
  // Before the winning tap no other may come more than twice.
  std::vector<int> poses = others;
  poses.insert(poses.end(), others.begin(), others.end());
  ShuffleSweets(poses);
  poses.insert(poses.end(), others.begin(), others.end());

  const int winningTap = 3 + Random::Looks().Next(5);
  ShuffleSweets(std::span(poses).subspan(winningTap - 2));
  poses.insert(poses.begin() + winningTap - 2, winJackpot);
  for (int places : {winningTap - 1, winningTap}) {
    poses.insert(poses.begin() + Random::Looks().Next(places), winJackpot);
  }
  return poses;
}

void RuzorOrorirPickerGame::StartPickerGame() {
  IsInPickerGame = true;
  SlotsEngine::Instance()->AddOverlay(kSweetPicker);
  FullScreenSlots::GoFullScreen(kSweetPicker, true, true);
  won->SetActive(false);
  pickerGame->SetActive(true);
  pickerGame->SetScale(Vec3{1, 0, 1});
  Tween::Scale(pickerGame, 1, 0.45f).Ease(Ease::BackOut);
  for (RuzorOrorirPickerItem* item : pickerIteams) item->ResetIteam();
  winJackpot = PickedFor().WinKJackpotIndex();
  winPoses = SetWinPoses(winJackpot);
  currentSelectIteamIndex = 0;
  jackpotAudioSource.Stop();
  jackpotAudioSource = SlotsSoundManager::PlaySFX(jackpotWinSound, {.loop = true});
}

void RuzorOrorirPickerGame::OnItemClicked(RuzorOrorirPickerItem& item) {
  if (item.jackpot >= 0) return;
  SlotsSoundManager::PlaySFX(pickerPickSound);
  item.isClicked = true;
  item.ShowJackpot(winPoses[currentSelectIteamIndex++]);
  CheckPlayerWin();
}

void RuzorOrorirPickerGame::CheckPlayerWin() {
  auto next = winPoses.begin() + currentSelectIteamIndex;
  if (std::count(winPoses.begin(), next, winJackpot) < kSweetsOfAKind) return;
  for (RuzorOrorirPickerItem* item : pickerIteams) {
    if (!item->isClicked) {
      item->ShowJackpot(*next++);
    } else if (item->jackpot == winJackpot) {
      item->ShowHighLight();
    }
  }
  wonLabel->SetText(FormatNumber(PickedFor().minigameHitCreditValue, Game::numberFormatInt));
  won->SetActive(true);
  Scenes::Find<RuzorOrorirTopUI>(Inactive::Include)->SetJackpotWin();
  Start(ClosePickerGame());
}

Routine RuzorOrorirPickerGame::ClosePickerGame() {
  co_await Seconds(1);
  FullScreenSlots::GoFullScreen(kSweetPicker, false, false);
  co_await Finished(Tween::Scale(pickerGame, Vec3{1, 0, 1}, 0.5f).Ease(Ease::BackIn));
  SlotsEngine::Instance()->RemoveOverlay(kSweetPicker);
  IsInPickerGame = false;
  jackpotAudioSource.Stop();
  PickedFor().UpdateWildsSinceJackpotAfterPickerGame();
  pickerGame->SetActive(false);
}
