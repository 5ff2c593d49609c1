/*
 * Runs the bound operations in their order first, then the handlers added by code. The conversions
 * replace or list the bindings alone, since handlers have no text form.
 */
#include "runtime/scene/Event.h"

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Describe.h"

void Event::Clear() {
  bindings_.clear();
  handlers_.Clear();
}

void Event::Fire() {
  // A handler may destroy the owner of this event: work on a copy.
  std::vector<Binding> bindings = bindings_;
  Signal<> handlers = handlers_;
  for (const Binding& binding : bindings) {
    // A target that has gone is passed over in silence; one that is there but lacks the operation
    // is worth a warning.
    if (!binding.target) continue;
    if (!binding.target->Call(binding.operation, binding.argument)) {
      Log::WarnOnce(Str("Nothing on ", binding.target->Path(), " can ", binding.operation));
    }
  }
  handlers.Emit();
}

std::optional<Event> TextForm<Event>::From(const std::any& value) {
  auto* bindings = std::any_cast<std::vector<Event::Binding>>(&value);
  if (!bindings) return std::nullopt;
  Event event;
  event.SetBindings(*bindings);
  return event;
}

std::string TextForm<Event>::Write(const Event& event) {
  std::string text;
  for (const Event::Binding& binding : event.Bindings()) {
    // Two bindings come out as "#Shop.Open; #Click.Play".
    text += (text.empty() ? "#" : "; #") + (binding.target ? binding.target->Path() : "") + "." +
            binding.operation;
  }
  return text;
}
