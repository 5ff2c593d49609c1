/*
 * Runs delayed work as routines on the single AsyncExecution object, so stopping that object's
 * routines drops whatever is pending. When Instance() gives none, requests are ignored.
 */
#include "game/app/time/AsyncExecution.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AsyncExecution, Component)

namespace {
// An owner that is gone and one never given both leave the Ref empty; `owned` tells them apart.
Routine AfterSeconds(Ref<const Living> owner, bool owned, std::function<void()> callback,
                     float when) {
  co_await Seconds(when);
  if (callback && (!owned || owner)) callback();
}

Routine WaitFrames(int frames, std::function<void()> action) {
  while (frames-- > 0) co_await NextFrame();
  action();
}
}  // namespace

void AsyncExecution::Async(const Living* owner, std::function<void()> callback, float when) {
  if (AsyncExecution* here = Instance()) {
    here->Start(AfterSeconds(owner, true, std::move(callback), when));
  }
}

void AsyncExecution::Async(std::function<void()> callback, float when) {
  if (AsyncExecution* here = Instance()) {
    here->Start(AfterSeconds(nullptr, false, std::move(callback), when));
  }
}

void AsyncExecution::HaltActions() {
  // This also drops the items that MultiAsync still has waiting.
  if (AsyncExecution* here = Instance()) here->StopAll();
}

// MultiAsync spreads its items by this delay: 7 items at 3 a frame make 2 frames, where items 0 to
// 2 and 6 get delay 0, and 3 to 5 get delay 1.
void AsyncExecution::AfterFrames(int frames, std::function<void()> action) {
  if (AsyncExecution* here = Instance()) here->Start(WaitFrames(frames, std::move(action)));
}
