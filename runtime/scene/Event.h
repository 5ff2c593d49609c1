#pragma once
// Something that a widget, tween or clip reports. Templates bind operations to it, code adds
// handlers:
//   <Button onClick="#Shop.Open(3); #Click.Play"/>      button->onClick.Add(this, [this] { ... });
// "#Shop.Open(3)" calls the first component of the object named Shop that has an operation Open;
// without "#Name." the component's own object is meant.
#include <any>
#include <optional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Signal.h"

class Event {
 public:
  struct Binding {
    Ref<Object> target;
    std::string operation;
    std::any argument;
  };

  void Add(const Living* owner, std::function<void()> handler) {
    handlers_.Add(owner, std::move(handler));
  }
  void Remove(const Living* owner) { handlers_.Remove(owner); }
  void Bind(Binding binding) { bindings_.push_back(std::move(binding)); }
  void SetBindings(std::vector<Binding> bindings) { bindings_ = std::move(bindings); }
  const std::vector<Binding>& Bindings() const { return bindings_; }
  void Clear();
  bool Empty() const { return bindings_.empty() && handlers_.Empty(); }
  void Fire();

 private:
  std::vector<Binding> bindings_;
  Signal<> handlers_;
};
