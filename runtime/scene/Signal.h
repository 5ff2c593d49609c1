#pragma once
// A list of callbacks. Each belongs to an object or component and falls silent when that is gone;
// an error in one is logged and stops no other. Handlers may add and remove handlers meanwhile.
#include <functional>
#include <utility>
#include <vector>

#include "runtime/scene/Ref.h"

void LogHandlerError(const char* where);  // the exception in flight

template <class... Args>
class Signal {
 public:
  using Handler = std::function<void(Args...)>;

  void Add(const Living* owner, Handler handler) {
    handlers_.push_back({Ref<const Living>(owner), true, std::move(handler)});
  }
  void Remove(const Living* owner) {
    for (Entry& entry : handlers_) {
      if (entry.owner.Get() == owner) entry.live = false;
    }
  }
  void Clear() {
    for (Entry& entry : handlers_) entry.live = false;
  }
  bool Empty() const {
    for (const Entry& entry : handlers_) {
      if (entry.live && entry.owner) return false;
    }
    return true;
  }
  void Emit(Args... args) {
    ++depth_;
    for (std::size_t i = 0, count = handlers_.size(); i < count; ++i) {
      if (!handlers_[i].live || !handlers_[i].owner) continue;
      Handler handler = handlers_[i].handler;  // the list may grow under it
      try {
        handler(args...);
      } catch (...) {
        LogHandlerError("a signal's handler");
      }
    }
    if (--depth_ == 0) {
      std::erase_if(handlers_, [](const Entry& e) { return !e.live || !e.owner; });
    }
  }

 private:
  struct Entry {
    Ref<const Living> owner;
    bool live;
    Handler handler;
  };
  std::vector<Entry> handlers_;
  int depth_ = 0;
};
