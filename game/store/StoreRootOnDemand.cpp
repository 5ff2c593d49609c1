/*
 * Loads the store's tree below an object that outlives scene changes, and fixes the choice between
 * its two layouts at that moment.
 */
#include "game/store/StoreRootOnDemand.h"

#include <chrono>

#include "core/Log.h"
#include "game/app/logs/D.h"
#include "game/storage/KnobsModel.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(StoreRootOnDemand, Component)

class StoreInstance : public Component {};  // marks the store's tree
REGISTER_COMPONENT(StoreInstance, Component)

bool StoreRootOnDemand::UseOldStore() { return made_ ? isOld_ : !KnobsModel::useNewStore(); }

void StoreRootOnDemand::OnCreated() {
  using namespace std::chrono;
  const auto began = steady_clock::now();
  // Must come before made_ is set: from then on UseOldStore answers from isOld_, and would return
  // its initial true instead of asking the knobs.
  isOld_ = UseOldStore();
  made_ = this;
  Owner()->KeepAcrossLoads();
  Object* store = Template::Make(isOld_ ? "store/StoreRoot" : "store/StoreRootNew", Owner());
  if (store) store->SetName("Store (instanced)");
  if (Logger::Store) {
    Log::Info(Format("StoreRootOnDemand: Took {0:##,##0} millis to load",
                     {duration_cast<milliseconds>(steady_clock::now() - began).count()}));
  }
}
