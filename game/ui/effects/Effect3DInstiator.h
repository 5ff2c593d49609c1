#pragma once
// The base of widgets that show an effect of their own while they are active, and keep the machine
// from spinning meanwhile.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Effect3DInstiator : public Component {
 public:
  static void Describe(ClassTable<Effect3DInstiator>& t);
  std::string effectTemplate;
  Object* effect3DInstance();  // made on first use

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { DestroyEffect(); }

 protected:
  virtual const char* overlayName() const { return "Effect3DInstiator"; }
  virtual void OnInstantiatedEffect3D() {}
  void DestroyEffect();  // the next showing makes a fresh one

 private:
  Ref<Object> effect_;
};
