/*
 * Deals seven cards in random order, judges each pick and hands the final multiplier to
 * MysteryBoxController. Init has to run before the window shows, since OnEnabled starts Deal at
 * once. A tapped card calls ClickCard first and UpdateMulti when it has turned, so the label
 * follows the score with a delay. Picks are taken while Deal is still running, and isDealt_ and
 * isOver_ keep it and GameOver in step.
 */
#include "game/goals/mystery_box/MysteryBoxMiniGame.h"

#include <numeric>

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/engine/machine/RandomSet.h"
#include "game/goals/mystery_box/MysteryBoxController.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(MysteryBoxMiniGame, Component)
void MysteryBoxMiniGame::Describe(ClassTable<MysteryBoxMiniGame>& t) {
  using Self = MysteryBoxMiniGame;
  t.Field("cardSpawnParent", &Self::cardSpawnParent);
  t.Field("sharedCardParticleSystem", &Self::sharedCardParticleSystem);
  t.Field("rewardText", &Self::rewardText).Field("multiText", &Self::multiText);
  t.Field("revealAllHackButton", &Self::revealAllHackButton);
  t.Call("RevealAllHack", &Self::RevealAllHack).Call("OnBackKey", &Self::OnBackKey);
}

void MysteryBoxMiniGame::Init(const Decimal& baseReward) {
  selectedCards.clear();
  isDealt_ = isOver_ = false;
  for (auto& card : myBoxCards) {
    if (card) card->Owner()->Destroy();
    card = nullptr;
  }
  rewardText->SetText(FormatNumber(baseReward, "#,##"));
  multiText->SetText("0X");
  revealAllHackButton->SetActive(CompanyDevices::CompanyDevice());
}

Routine MysteryBoxMiniGame::Deal() {
  constexpr float kStep = 236;
  std::vector<int> potentialValues(cards);
  std::iota(potentialValues.begin(), potentialValues.end(), 1);
  for (int place = 0; place < cards; ++place) {
    // The draw is a place among the values still left, so no value comes twice. If place 2 takes
    // the 3 first, place 2 of the rest is the 4; the last card draws from 0 to 0.
    const auto drawn = potentialValues.begin() + RandomSet::singleInRange(0, cards - place - 1);
    const int value = *drawn;
    potentialValues.erase(drawn);
    auto* card = Template::Make("mystery_box/Card", cardSpawnParent)->Get<MysteryBoxCard>();
    // The middle card, place 3, stands at 0 and the outer ones at -708 and 708.
    card->Owner()->SetPosition(Vec3(kStep * static_cast<float>(place - cards / 2), 0, 0));
    card->Init(value, this);
    // Has to follow Init, which clears the flag.
    card->revealed = isOver_;  // a quick player has ended the game already
    myBoxCards[value - 1] = card;
    Sound::Play("cards/turn");
    co_await card->SpawnCard();
  }
  isDealt_ = true;
}

bool MysteryBoxMiniGame::ClickCard(int cardValue) {
  // The list only rises, so its last entry is the best so far. The picks 2, 5, 3 add up to 7: the
  // 3 ends the game but takes nothing away. The first pick counts whatever it is.
  const bool counts = selectedCards.empty() || cardValue > selectedCards.back();
  if (counts) selectedCards.push_back(cardValue);
  MysteryBoxController::OnCardTurned(curMulti());
  if (!counts || cardValue == cards) Start(GameOver());
  return counts;
}

int MysteryBoxMiniGame::curMulti() const {
  return std::reduce(selectedCards.begin(), selectedCards.end());
}

void MysteryBoxMiniGame::UpdateMulti() {
  multiText->SetText(Str(curMulti(), "X"));
  // A punch cut short leaves the label at an odd size, and the next would start from there.
  Tween::Kill(multiText->Owner());
  multiText->Owner()->SetScale(1);
  Tween::PunchScale(multiText->Owner(), Vec3(0.35f, 0.35f, 0), 0.4f);
}

Particles* MysteryBoxMiniGame::getSharedParticleSystem() { return sharedCardParticleSystem; }

Routine MysteryBoxMiniGame::GameOver() {
  isOver_ = true;
  for (const auto& card : myBoxCards) {
    if (card) card->revealed = true;
  }
  // The loop below uses every card without a null test, so all seven have to be on the table.
  co_await Until([this] { return isDealt_; });
  co_await Seconds(0.6f);
  for (const auto& card : myBoxCards) {
    if (!card->getClicked()) co_await card->RevealMe();
  }
  co_await Seconds(1.2f);
  MysteryBoxController::Instance()->GetFinalMulti(curMulti());
  SetActive(false);
}

// The game can't be left, so the key plays on: it turns the next card from the left.
void MysteryBoxMiniGame::OnBackKey() {
  // Goes by the order on the table. In myBoxCards the cards lie by value, and the key would turn 1
  // to 7 in turn and win all 28.
  for (auto* card : cardSpawnParent->GetAllBelow<MysteryBoxCard>()) {
    if (!card->revealed) return card->OnClick();
  }
}

void MysteryBoxMiniGame::RevealAllHack() {
  for (const auto& card : myBoxCards) {
    // Cards not dealt yet are null. The numbers show without the cards being turned, so they can
    // still be picked.
    if (card && CompanyDevices::CompanyDevice()) card->RevealValueHack();
  }
}
