#pragma once
// A component that sets itself up once and then reacts to every kDataReady: after the start,
// after each scene load and after each answer of the server.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class OnDataReadySubscriber : public Component {
 public:
  static void Describe(ClassTable<OnDataReadySubscriber>& t);

  void OnCreated() override;
  void InitializeSelf();  // for an object that is still asleep
  void OnDataReady();

 protected:
  virtual void DoAwake() {}
  virtual void DoOnDataReady() {}

 private:
  bool initialized_ = false;
};
