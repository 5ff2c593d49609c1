#pragma once
// Spins the items of the GridLayout beside it like a reel: one that leaves at the far end comes
// back at the near one with the next record.
//
//   scroller->ReSet(prizes, false);
//   scroller->StartSpin(12, 3, [this] { Pay(); });
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "runtime/motion/Tween.h"

struct ScrollerIteamData {
  virtual ~ScrollerIteamData() = default;
};

class ScrollerIteam : public Component {
 public:
  virtual void SetUp(const ScrollerIteamData& data) = 0;
};

class Scroller : public Component {
 public:
  static void Describe(ClassTable<Scroller>& t);
  std::vector<Ref<ScrollerIteam>> ScrollingItems;
  std::deque<Ref<ScrollerIteam>> ScrollingItemsList;  // as they stand now
  bool isWindStart = false, isWindEnd = false;        // draws back first; overshoots
  float windStart = 0, windStartTime = 0.5f, windEnd = 0, windEndTime = 0.5f;
  bool scrollHorizontal = true, invertScroll = false;  // to the right or up, unless inverted
  float itemSpace = 0;
  bool isScrolling = false;

  using OnWrapped = std::function<void(ScrollerIteam*)>;
  void Init();
  void Init(OnWrapped wrapped);
  void Init(OnWrapped wrapped, bool horizontal);
  void Init(OnWrapped wrapped, bool horizontal, bool invert);
  void SetWind(float start, float end) { windStart = start, windEnd = end; }
  // The records are handed out in a circle. Winds of 0 or less stay as they are.
  template <class Record>
  void ReSet(const std::vector<Record>& records, bool invert, float windStartDis = -1,
             float windEndDis = -1) {
    iteamsmData.clear();
    for (const Record& record : records) iteamsmData.push_back(std::make_unique<Record>(record));
    Rewind(invert, windStartDis, windEndDis);
  }
  void StartSpin(int scrollCount, float duration, std::function<void()> callback = {});
  void UpdatePosition(float totalDistance);
  int iteamCount() const { return static_cast<int>(ScrollingItems.size()); }

 private:
  void Rewind(bool invert, float windStartDis, float windEndDis);
  void Move(ScrollerIteam* item, float forward) const;
  void HandRecord(ScrollerIteam* item);
  void Wrap();

  std::vector<std::unique_ptr<ScrollerIteamData>> iteamsmData;
  std::size_t iteamDataIndex = 0;
  float movedDistance = 0, movedItemSpace = 0;  // in this spin; since the last wrap
  OnWrapped onScrolledIteam;
  Tween spin_;
};
