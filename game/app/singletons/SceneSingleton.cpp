/*
 * Only reports the surplus singleton, with both paths; OnCreated destroys its object right after
 * this returns.
 */
#include "game/app/singletons/SceneSingleton.h"

#include "core/Log.h"
#include "core/Text.h"

void WarnOfSecondSingleton(const Component* second, const Component* first) {
  Log::Warning(Str(second->ClassName(), " on ", second->Owner()->Path(),
                   " destroys itself: there is one on ", first->Owner()->Path()));
}
