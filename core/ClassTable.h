#pragma once
// Every class that is reached by name has one table: its fields and its operations. The table
// serves templates, messages, delayed calls, events of buttons and clips, stored records and debug
// dumps alike.
//
//   // Wallet.h
//   struct Wallet {
//     static void Describe(ClassTable<Wallet>& t);
//     Decimal coins;
//     void Clear();
//   };
//
//   // Wallet.cpp
//   REGISTER_CLASS(Wallet)
//   void Wallet::Describe(ClassTable<Wallet>& t) {
//     t.Field("coins", &Wallet::coins, "player_coins").Call("Clear", &Wallet::Clear);
//   }
//
// Include this header in .cpp files only; headers need no more than core/ClassTableFwd.h.
#include <any>
#include <bit>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Convert.h"

// What a template may write into a field.
enum class FieldKind { Value, Reference, ReferenceList, Event };

template <class M>
inline constexpr FieldKind kFieldKind = FieldKind::Value;

// What `set` reads back; a type may lend another form of itself, as references do.
template <class M>
std::any ToAny(const M& value) {
  if constexpr (requires { TextForm<M>::Lend(value); })
    return TextForm<M>::Lend(value);
  else
    return value;
}

struct FieldInfo {
  std::string name;
  std::string marker;  // for the reader of the table: a preference key, a server key, or what the
                       // field's text names ("picture", "sound", "template"), which tests look up
  FieldKind kind = FieldKind::Value;
  // False when the value can't be read as the field's type; the field then keeps its own.
  std::function<bool(void* object, const std::any& value)> set;
  std::function<std::any(const void* object)> get;
  std::function<std::string(const void* object)> text;
};

// Reads and writes fields of one type, wherever they lie.
template <class M>
struct FieldAccess {
  static bool Set(void* field, const std::any& value) {
    auto typed = To<M>(value);
    if (typed) *static_cast<M*>(field) = *std::move(typed);
    return typed.has_value();
  }
  static std::any Get(const void* field) { return ToAny<M>(*static_cast<const M*>(field)); }
  static std::string Text(const void* field) { return WriteText<M>(*static_cast<const M*>(field)); }
};
// Compiled once, in ClassTable.cpp.
extern template struct FieldAccess<bool>;
extern template struct FieldAccess<int>;
extern template struct FieldAccess<float>;
extern template struct FieldAccess<Decimal>;
extern template struct FieldAccess<std::string>;

struct OperationInfo {
  std::string name;
  bool takesArgument = false;
  // False when the operation wants an argument that the value can't give.
  std::function<bool(void* object, const std::any& argument)> call;
};

class ClassInfo {
 public:
  std::string name;
  const ClassInfo* base = nullptr;
  void* (*make)() = nullptr;  // none for an abstract class
  unsigned hooks = ~0u;       // which hooks of a component the class overrides

  const std::vector<FieldInfo>& Fields() const { return fields_; }  // its own, not its bases'
  // Also find what the bases have.
  const FieldInfo* FindField(std::string_view fieldName) const;
  const OperationInfo* FindOperation(std::string_view operationName) const;
  bool Is(const ClassInfo* other) const;

  static const ClassInfo* Find(std::string_view className);
  static const ClassInfo* Of(std::type_index type);
  template <class T>
  static const ClassInfo* Of() {
    return Of(typeid(T));
  }
  static std::vector<const ClassInfo*> All();

 private:
  template <class T>
  friend class ClassTable;
  friend struct ClassRegistrar;

  void Add(FieldInfo field);
  void Add(FieldInfo field, std::ptrdiff_t offset, bool (*set)(void*, const std::any&),
           std::any (*get)(const void*), std::string (*text)(const void*));
  void Add(OperationInfo operation);

  std::vector<FieldInfo> fields_;
  std::vector<OperationInfo> operations_;
  std::type_index baseType_ = typeid(void);
  void (*describe_)(ClassInfo&) = nullptr;
  void Complete() const;
};

template <class T>
class ClassTable {
 public:
  explicit ClassTable(ClassInfo& info) : info_(info) {}

  template <class M, class C>
  ClassTable& Field(const char* name, M C::* member, const char* marker = "") {
    using Access = FieldAccess<M>;
    // A pointer to a member is the member's place in the object.
    const auto offset = std::bit_cast<std::ptrdiff_t>(static_cast<M T::*>(member));
    info_.Add({name, marker, kFieldKind<M>}, offset, Access::Set, Access::Get, Access::Text);
    return *this;
  }

  // A field behind a getter and a setter, for what must take effect when it is written.
  template <class R, class C, class D, class V, class S>
  ClassTable& Field(const char* name, R (C::*get)() const, S (D::*set)(V),
                    const char* marker = "") {
    using Value = std::remove_cvref_t<V>;
    FieldInfo field{name, marker, kFieldKind<Value>};
    field.set = [set](void* object, const std::any& value) {
      auto typed = To<Value>(value);
      if (typed) (static_cast<T*>(object)->*set)(*std::move(typed));
      return typed.has_value();
    };
    field.get = [get](const void* object) {
      return ToAny<Value>((static_cast<const T*>(object)->*get)());
    };
    field.text = [get](const void* object) {
      return WriteText<Value>(Value((static_cast<const T*>(object)->*get)()));
    };
    info_.Add(std::move(field));
    return *this;
  }

  template <class R, class C>
  ClassTable& Call(const char* name, R (C::*method)()) {
    info_.Add(OperationInfo{name, false, [method](void* object, const std::any&) {
                              (static_cast<T*>(object)->*method)();
                              return true;
                            }});
    return *this;
  }
  template <class R, class C, class A>
  ClassTable& Call(const char* name, R (C::*method)(A)) {
    info_.Add(OperationInfo{name, true, [method](void* object, const std::any& argument) {
                              using Value = std::remove_cvref_t<A>;
                              if constexpr (std::is_reference_v<A>) {  // passed on without a copy
                                if (auto* same = std::any_cast<const Value*>(&argument)) {
                                  (static_cast<T*>(object)->*method)(**same);
                                  return true;
                                }
                              }
                              auto typed = To<Value>(argument);
                              if (typed) (static_cast<T*>(object)->*method)(*std::move(typed));
                              return typed.has_value();
                            }});
    return *this;
  }

 private:
  ClassInfo& info_;
};

struct ClassRegistrar {
  ClassRegistrar(const char* name, std::type_index type, std::type_index base, void* (*make)(),
                 void (*describe)(ClassInfo&), unsigned hooks = ~0u);

  template <class T, class Base>
  static ClassRegistrar Make(const char* name, unsigned hooks = ~0u) {
    void* (*make)() = nullptr;
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
      make = []() -> void* { return new T(); };
    }
    auto describe = [](ClassInfo& info) {
      // A class without a table of its own inherits Describe for another type.
      if constexpr (requires(ClassTable<T>& table) { T::Describe(table); }) {
        ClassTable<T> table(info);
        T::Describe(table);
      }
    };
    return ClassRegistrar(name, typeid(T), typeid(Base), make, describe, hooks);
  }
};

#define REGISTER_CLASS_1(Type) REGISTER_CLASS_2(Type, void)
#define REGISTER_CLASS_2(Type, Base) \
  static const ClassRegistrar registered##Type = ClassRegistrar::Make<Type, Base>(#Type);
#define REGISTER_CLASS_PICK(a, b, macro, ...) macro
// REGISTER_CLASS(Type) or REGISTER_CLASS(Type, Base), in the .cpp of the class.
#define REGISTER_CLASS(...) \
  REGISTER_CLASS_PICK(__VA_ARGS__, REGISTER_CLASS_2, REGISTER_CLASS_1, )(__VA_ARGS__)
