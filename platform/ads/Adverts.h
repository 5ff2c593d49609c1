#pragma once
// What the stand-in network shows (templates/ads): each advert praises one of the game's machines.
#include <vector>

#include "core/ClassTableFwd.h"
#include "platform/ads/AdNetwork.h"

// Fills the screen: three reels land on the machine's hero. It ends by itself.
class Advert : public Component {
 public:
  static void Describe(ClassTable<Advert>& t);
  static Advert* Showing() { return showing_; }

  void Play(AdFormat format, AdFault fault);
  void Skip();  // a video at any time, for nothing; an interstitial once it has a close button
  bool IsOver() const { return isOver_; }
  bool WasWatched() const { return wasWatched_; }
  Signal<> onTapped;

 private:
  Object* Part(std::string_view name) const { return Owner()->FindBelow(name); }
  Routine Run(AdFormat format, AdFault fault);
  Routine SpinReels(std::vector<AdSubject> subjects);
  void Tap();

  static inline Ref<Advert> showing_;
  bool isOver_ = false, wasWatched_ = false;
};

// The strip at the top. It turns to another machine now and then, and when it is tapped.
class BannerAdvert : public Component {
 public:
  static void Describe(ClassTable<BannerAdvert>& t);
  Signal<> onTapped;

  void OnEnabled() override;
  void OnLateFrame() override { TakePlace(); }

 private:
  void TakePlace();
  Routine Rotate();
  void Tap();
};
