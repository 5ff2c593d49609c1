#include "game/app/bus/OnDataReadySubscriber.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(OnDataReadySubscriber, Component)
void OnDataReadySubscriber::Describe(ClassTable<OnDataReadySubscriber>& t) {
  t.Call(kDataReady, &OnDataReadySubscriber::OnDataReady);
}

void OnDataReadySubscriber::OnCreated() {
  NotificationCenter::AddObserver(this, kDataReady);
  InitializeSelf();
}

void OnDataReadySubscriber::InitializeSelf() {
  if (!std::exchange(initialized_, true)) DoAwake();
}

void OnDataReadySubscriber::OnDataReady() {
  if (initialized_) DoOnDataReady();
}
