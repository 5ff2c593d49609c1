#pragma once
// A reference that knows when its target is gone: it then reads as none. Objects and components are
// never kept in any other way; plain pointers serve only within a call.
#include <cstddef>
#include <cstdint>
#include <type_traits>

class Living {
 public:
  Living(const Living&) = delete;
  Living& operator=(const Living&) = delete;

 protected:
  Living();
  ~Living() { Die(); }
  void Die();  // every reference reads as none from here on

 private:
  template <class>
  friend class Ref;
  std::uint32_t slot_;
  std::uint32_t generation_;
  static std::uint32_t* generations;
};

[[noreturn]] void ThrowGone();

template <class T>
class Ref {
 public:
  constexpr Ref() = default;
  constexpr Ref(std::nullptr_t) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(U* target) : target_(target) {
    if (target) {
      const Living* living = target;
      slot_ = living->slot_;
      generation_ = living->generation_;
    }
  }
  template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
  Ref(const Ref<U>& other) : Ref(other.Get()) {}

  T* Get() const {
    return target_ && Living::generations[slot_] == generation_ ? target_ : nullptr;
  }
  operator T*() const { return Get(); }
  // Using a target that is gone is an error of the caller's, logged where the hook or call ends.
  T* operator->() const {
    T* target = Get();
    if (!target) ThrowGone();
    return target;
  }
  T& operator*() const { return *operator->(); }

 private:
  T* target_ = nullptr;
  std::uint32_t slot_ = 0;
  std::uint32_t generation_ = 0;
};
