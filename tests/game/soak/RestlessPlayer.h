#pragma once
// Somebody who taps whatever can be tapped, never waits, buys and thinks twice, sets the clock,
// loses the network, plays on slow computers that fall asleep, hides the window, and leaves or is
// killed at any moment. What he finds wrong he writes down:
//
//   Diary& diary = Diary::Shared();
//   LiveUntilKilled(diary, "/tmp/evening", 7, 1000);   false when something was wrong
//   LiveUntilKilled(diary, "/tmp/evening", 8, 1000);   and goes on from there
//
// Each life ends with a power cut: what was written, but never synced, is gone.
//
// His books add up every gain and price that the game names. They are saved with the balance, in
// one write, so they must come to it after every kill.
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/Decimal.h"
#include "core/Random.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Time.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/soak/Books.h"
#include "tests/game/whole/WholeGame.h"

class PaidPrices;

// What outlives the process that plays.
struct Diary {
  static Diary& Shared();  // with the processes that are forked from now on
  std::string LastTapped() const;

  std::atomic<int> taps, rests, faults, notes;
  std::atomic<bool> isDying;      // a kill that was meant
  std::int64_t clock;             // in ticks
  Decimal leftWith = -1;          // his credits as he left; negative after a kill
  std::uint16_t tapped[1 << 16];  // how often, by the path of what was tapped
  char tappedLast[8][160];        // a ring
};

// In a process of its own, in which the player must die or leave. All faults go to the terminal.
bool LiveAlone(Diary& diary, std::uint64_t seed, const std::function<void()>& life);
// Such a life; it ends by itself after at most that many taps and half as many.
bool LiveUntilKilled(Diary& diary, const std::string& folder, std::uint64_t seed, int taps);

class RestlessPlayer {
 public:
  struct Options {
    std::string folder;  // of the save, the store's book and the server's data
    std::uint64_t seed = 1;
    bool online = true;                         // with a server of his own
    std::string server = "http://127.0.0.1:1";  // else; others may play there too
    // Of a new player, who is rich. No machine waits for 20; with 0 he begins as everybody does.
    int level = 20;
  };
  RestlessPlayer(Diary& diary, const Options& options);
  ~RestlessPlayer();

  void Play(int taps);
  // At any of the next taps or writes to the disk; now and then he quits.
  void DieWithin(int taps);
  // Ends what runs, as a patient player would, closes what is open, and looks at the books.
  void ComesToRest();

 protected:
  int Any(int count) { return choice_.Next(count); }
  void Report(const std::string& fault);
  void HearComplaints();
  bool IsAtRest();  // else he does something about it
  void SetServer();
  void TapSomething();
  void Die();

  Diary& diary_;
  std::optional<WholeGame> game_;
  std::unique_ptr<Books> books_;
  Ref<PaidPrices> prices_;
  bool leaves_ = false;  // instead of a kill

 private:
  struct Habit {
    int weight;
    void (RestlessPlayer::*act)();
  };
  static const Habit kHabits[];

  void Act();
  void TapAnywhere();
  void PressBack();
  void Spin();
  void HoldSpin();
  void ChangeBet();
  void Drag();
  void Write();
  void GoSomewhere();
  void HaveLuck();
  void EndLuck();
  void SetClock();
  void TroubleServer();
  void TroubleStore();
  void LeaveForAMoment();
  void CloseTheLid();
  void ChangeComputer();
  void TurnWindow();
  void ChangePurse();

  bool Tap(Object* object);
  void Click(Vec2 pixel, int frames = 1);  // that the hand stays down
  void Note(const std::string& tapped);
  void CheckBooks();
  bool IsExpected(std::string_view complaint) const;
  std::string WhatRuns() const;
  void StopServer();
  void RunServer(const std::string& trouble);
  void Leave();

  const Options options_;
  Random choice_;
  std::optional<LocalServer> server_;
  std::string trouble_;
  bool isServerUp_ = true;
  double serverTroubledUntil_ = 0, storeTroubledUntil_ = 0;  // by the real clock and the game's
  std::string machineBefore_;                                // the one that he left last
  int dieAt_ = -1;
  int stepsOfPicture_ = 1;  // more on a slow computer
  double secondsOfStep_ = Time::kStep;
};
