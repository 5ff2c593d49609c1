#pragma once
// A symbol of experience that has landed flies to the level's bar, and pours its rubies into it.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class FlyingExpSymbolHandler : public SelfGeneratingSingleton<FlyingExpSymbolHandler> {
 public:
  static void Describe(ClassTable<FlyingExpSymbolHandler>& t);

  std::string flyingEffect = "flights/Experience";

  void CreateFlyingEffect(int reel, int pos);  // to the object tagged "RubyExpBar"
  void OnAnimationEnd(float delay);
  void End();  // a new level may be reached now, unless more spins wait
};
