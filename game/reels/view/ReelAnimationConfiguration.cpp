/*
 * Binds the settings of reel movement to their names in the file and loads them into a fresh
 * record.
 */
#include "game/reels/view/ReelAnimationConfiguration.h"

#include "core/ClassTable.h"
#include "core/Json.h"
#include "game/app/data/JsonRecord.h"
#include "runtime/Resources.h"

REGISTER_CLASS(ReelAnimationConfiguration)

void ReelAnimationConfiguration::Describe(ClassTable<ReelAnimationConfiguration>& t) {
  using Config = ReelAnimationConfiguration;
  // normalSpinTimeIncrements and scatterSpinTimeIncrements are not bound here, so they keep the
  // values given in the header whatever the file says.
  t.Field("windUpAmt", &Config::windUpAmt).Field("windUpTime", &Config::windUpTime);
  t.Field("staggerTime", &Config::staggerTime).Field("windUpEaseType", &Config::windUpEaseType);
  t.Field("spinSpeed", &Config::spinSpeed);
  t.Field("spinSpeedRandomize", &Config::spinSpeedRandomize);
  t.Field("spinTime", &Config::spinTime).Field("spinTimeIncrement", &Config::spinTimeIncrement);
  t.Field("decelerationTime", &Config::decelerationTime);
  t.Field("decelerationCurve", &Config::decelerationCurve);
  t.Field("accelerationCurve", &Config::accelerationCurve);
  t.Field("stopBounceCurve", &Config::stopBounceCurve);
  t.Field("stopBounceTime", &Config::stopBounceTime);
  t.Field("nudgeTime", &Config::nudgeTime);
}

ReelAnimationConfiguration ReelAnimationConfiguration::Load() {
  ReelAnimationConfiguration config;
  // Read anew at each call; the caller gets a copy of its own, so changing it affects nobody else.
  JsonRecord::Read(config, Resources::ReadJson("reels/animation.json"));
  return config;
}
