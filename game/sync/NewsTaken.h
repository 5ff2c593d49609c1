#pragma once
// A server lists what a player is given until a request tells the number of the latest that the
// game has, so that no lost answer loses any:
//
//   request.Set("news", news.Latest());
//   if (news.Take(answer["news"])) ...  // store all of it in this frame: the number is
//
// Each server numbers by itself, and knows the player by an id of its own.
#include <string>

#include "core/Json.h"

class NewsTaken {
 public:
  explicit constexpr NewsTaken(const char* name) : name_(name) {}

  int Latest() const;
  // {"after", "till"}, where none stands for a server that doesn't number. False for what has been
  // taken already, as two answers may cross.
  bool Take(const Json& numbers) const;
  void BeginAnew() const;  // as another member, who has been told of none here

 private:
  std::string Key() const;
  const char* name_;  // of the preference
};
