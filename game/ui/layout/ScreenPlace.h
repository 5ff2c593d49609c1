#pragma once
// A place of the lobby or the machine screen: a box around its object, kept for features. It is a
// mount point under its object's name, and each of its seats is one under "Place/Seat":
//
//   <Object name="Notice"><ScreenPlace size="600 80" rule="FirstThatShows" seats="Toast, Winners"/>
//
// A feature takes its seat with a file in assets/templates/places/lobby or places/machine:
//
//   <Object name="Winners" base="jackpot/Winners">
//     <UIAttachToMountPoint idToAttachTo="Notice/Winners" resetPos="true"/></Object>
//
// It needs to know nothing of its neighbours: a seat is taken while something in it is drawn. To
// give way, switch off what is seen, or fade it to 0; sliding it out of the window isn't enough.
#include <string>
#include <vector>

#include "core/Enum.h"
#include "game/ui/layout/MountPoints.h"

class Panel;

bool DrawsAnything(const Object* object);  // itself or below

// FirstThatShows: the seats lie on each other, and the first one that is taken hides the rest.
// FromLeft, FromRight: those that are taken stand side by side, beginning at that end.
NAMED_ENUM(SeatRule, Fixed, FirstThatShows, FromLeft, FromRight)

class ScreenPlace : public UIMountPoint {
 public:
  static void Describe(ClassTable<ScreenPlace>& t);

  Vec2 size;
  SeatRule rule = SeatRule::Fixed;
  std::vector<std::string> seats;  // objects below it; made where the scene has none
  Vec2 seatSize;                   // of those that tell none; 0: the whole place
  float gap = 12;

  bool IsTaken() const;

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  void ShowFirst();
  void LineUp(float direction);

  std::vector<Ref<ScreenPlace>> seats_;
  Ref<Panel> veil_;  // of a seat that may have to give way
};
