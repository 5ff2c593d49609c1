/*
 * Spins small reels of numbers over the cells whose value is not zero and brings each to rest on
 * that value. The controller sorts the cells into groups by value and runs one routine that sets
 * the flags startslow and startStop in each reel. The reels act on these flags in their own frame
 * updates, and the routine polls ActuralStoped to learn when a group is done. A scroller must be
 * reset before it is shown, since the reset gives it its destination and a fresh state.
 */
#include "machines/BayouPaddleWheels/screens/MossaloonScrollers.h"

#include <algorithm>
#include <map>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/BayouPaddleWheels/MossaloonSlotMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

// Speed stays below 51,000, as the last gain comes under 50,000 and is at most 1,000. That is less
// than NUMBERSGAP, so at most one number crosses the middle in a frame and a single wrap is
// enough.
void MossaloonNumberReel::Step() {
  constexpr int kFastest = 50'000, kCrawl = 2'000, kBrake = 500;
  auto accelerateBy = [this](int by) { acceleration = std::clamp(acceleration + by, 400, 1000); };
  if (ActuralStoped) return;
  height -= moveSpeed;
  if (height < 0) {
    // The match is kept once made. A stop asked for above crawling speed could be matched early,
    // and the brake would then begin wherever the reel reaches the crawl. A destination that is
    // not in kNumbers would leave it crawling on.
    matched |= startStop && kNumbers[curNum] == destination;
    curNum = (curNum + 1) % static_cast<int>(kNumbers.size());
    height += NUMBERSGAP;
  }
  if (!startslow) {
    if (startStop || moveSpeed >= kFastest) return;
    moveSpeed += acceleration;
    accelerateBy(1);
  } else if (moveSpeed > kCrawl) {
    accelerateBy(-5);
    moveSpeed = std::max(moveSpeed - acceleration, kCrawl);
  } else if (matched) {
    // From the crawl the speed goes 2,000, 1,500, 1,000, 500, 0. After the crossing frame the reel
    // moves 3,000 more, so the destination rests 3,001 to 5,000 past the middle, at most 11 units
    // with a gap of 130.
    moveSpeed = std::max(moveSpeed - kBrake, 0);
    ActuralStoped = moveSpeed == 0;
  }
}

// --- one scroller

REGISTER_COMPONENT(MossaloonScroller, Component)
void MossaloonScroller::Describe(ClassTable<MossaloonScroller>& t) {
  using S = MossaloonScroller;
  t.Field("numberTrs", &S::numberTrs).Field("gap", &S::gap).Field("popup", &S::popup);
  t.Field("mask", &S::mask).Field("flashIngFrame", &S::flashIngFrame);
  t.Field("numberGo", &S::numberGo);
}

void MossaloonScroller::ResetNumberTrans(int destination) {
  // The fields not named here return to their defaults, so speed, flags and match of an earlier
  // run are gone.
  reel = {.destination = destination};
  popup->SetActive(false);
  numberGo->SetActive(true);  // behind its mask, which Show opens
  PlaceNumbers();
}

void MossaloonScroller::Show() {
  mask->SetActive(true);
  showUp_ = true;
}

void MossaloonScroller::OnFrame() {
  if (!showUp_) return;
  reel.Step();
  PlaceNumbers();
}

// Lays the numbers in a ring around curNum, half below and half above, which needs an even count.
// With six numbers, curNum 0 and step -3 the index is 3. At height 30,000 and gap 130, curNum
// stands at 65, the one before it at -65.
void MossaloonScroller::PlaceNumbers() {
  const int count = static_cast<int>(numberTrs.size());
  const float past = static_cast<float>(reel.height) / MossaloonNumberReel::NUMBERSGAP;
  for (int step = -count / 2; step < count / 2; ++step) {
    numberTrs[(reel.curNum + step + count) % count]->SetPosition(
        Vec2{0, gap * (static_cast<float>(step) + past)});
  }
}

void MossaloonScroller::StartPopupAnimation() {
  popup->SetText(Str(reel.destination));
  popup->SetActive(true);
  numberGo->SetActive(false);
  flashIngFrame->SetActive(false);
}

void MossaloonScroller::OnDisabled() {
  showUp_ = false;
  mask->SetActive(false);
  flashIngFrame->SetActive(true);
}

// --- all of them

REGISTER_COMPONENT(MossaloonScrollerController, Component)
void MossaloonScrollerController::Describe(ClassTable<MossaloonScrollerController>& t) {
  t.Field("scroller", &MossaloonScrollerController::scroller, "template");
  t.Field("onStopped", &MossaloonScrollerController::onStopped);
}

// Scrollers are made once for each cell that needs a look and reused later. The map is ordered by
// value, so the groups come out smallest first and equal values stop together.
void MossaloonScrollerController::OnEnabled() {
  const auto& machine = dynamic_cast<MossaloonSlotMachine&>(PlayedMachine());
  std::map<int, Group> byValue;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      Ref<MossaloonScroller>& one = scrollerMatrix_[reel][row];
      if (!one) one = Template::Make(scroller, Owner())->Get<MossaloonScroller>();
      const int value = machine.fgSymbolValues[reel][row];
      one->SetActive(false);
      if (value == 0) continue;
      const Object* cell = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row)->Owner();
      one->Owner()->SetWorldPosition(cell->WorldPosition());
      // The scale is set relative to this object, so its own world scale is divided out: a cell at
      // 0.5 under an owner at 0.25 gives 2.
      one->Owner()->SetScale(cell->WorldScale().x / Owner()->WorldScale().x);
      one->ResetNumberTrans(value);
      one->SetActive(true);
      byValue[value].push_back(one);
    }
  }
  std::vector<Group> groups;
  for (const auto& [value, group] : byValue) groups.push_back(group);
  Start(ShowNumberPanel(groups));
}

// The groups come by value because the routine goes on after OnEnabled has returned and its local
// vector is gone. With no groups, onStopped still fires, after five seconds of waiting.
Routine MossaloonScrollerController::ShowNumberPanel(std::vector<Group> groups) {
  co_await Seconds(1);
  Sound::Play("reels/start");
  for (const Group& group : groups) {
    for (MossaloonScroller* one : group) one->Show();
  }
  co_await Seconds(1);
  for (const Group& group : groups) {
    for (MossaloonScroller* one : group) one->reel.startslow = true;
    co_await Seconds(0.3f);
  }
  // Gives the reels time to fall to the crawl before a stop is asked for, as Step needs.
  co_await Seconds(3);
  float pitch = 1;
  for (const Group& group : groups) {
    for (MossaloonScroller* one : group) one->reel.startStop = true;
    while (!std::ranges::all_of(group, [](const auto& one) { return one->reel.ActuralStoped; })) {
      co_await Seconds(0.1f);
    }
    for (const Ref<MossaloonScroller>& one : group) {
      co_await Seconds(0.05f);
      one->StartPopupAnimation();
      Sound::Play("machines/BayouPaddleWheels/bell", {.pitch = pitch});
    }
    pitch *= 1.122f;  // a tone up
    co_await Seconds(0.3f);
  }
  onStopped.Fire();
}
