#pragma once
// A unique_ptr to a class of which only a base is known, whose owner can be copied all the same.
// What is assigned goes into the object that is there, so that pointers to it stay good.
#include <memory>
#include <utility>

template <class Base>
class Held {
 public:
  template <class Class>
  Held(std::unique_ptr<Class> object)
      : object_(std::move(object)),
        copy_([](const Base& from) -> std::unique_ptr<Base> {
          return std::make_unique<Class>(static_cast<const Class&>(from));
        }),
        assign_([](Base& to, const Base& from) {
          static_cast<Class&>(to) = static_cast<const Class&>(from);
        }) {}
  Held(const Held& other)
      : object_(other.copy_(*other)), copy_(other.copy_), assign_(other.assign_) {}
  Held& operator=(const Held& other) {
    assign_(**this, *other);
    return *this;
  }

  Base* get() const { return object_.get(); }
  Base& operator*() const { return *object_; }
  Base* operator->() const { return get(); }

 private:
  std::unique_ptr<Base> object_;
  std::unique_ptr<Base> (*copy_)(const Base&);
  void (*assign_)(Base&, const Base&);
};
