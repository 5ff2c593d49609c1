#pragma once
// The base of records that travel as JSON. A model lists its keyed fields once, in order:
//
//   struct Pet : EncodableModel<Pet> {
//     static const Keys& KeyedFields();      // {{&Pet::name, "name"}, {&Pet::age, "age", "a"}}
//     std::string name;
//     int age = 0;
//   };
//
// Encode, Decode and Merge touch those fields alone.
#include <memory>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

#include "core/Json.h"
#include "runtime/widgets/PlainText.h"

enum class TemplateModel { Server, Preferences };

template <class Model>
struct EncodeToSource {
  std::variant<int Model::*, bool Model::*, std::string Model::*, PlainText Model::*,
               Decimal Model::*, Json Model::*>
      field;
  const char* serverName;
  const char* prefsName = nullptr;  // none: the server's

  const char* Key(TemplateModel keys) const {
    return keys == TemplateModel::Preferences && prefsName ? prefsName : serverName;
  }
};

namespace KeyedField {
// False for a value of the wrong kind. None clears a field, but is no decimal.
bool Read(const Json& value, int& field);
bool Read(const Json& value, bool& field);
bool Read(const Json& value, std::string& field);
bool Read(const Json& value, PlainText& field);
bool Read(const Json& value, Decimal& field);
bool Read(const Json& value, Json& map);
void LogSkipped(const std::exception& error);
}  // namespace KeyedField

template <class Model>
class EncodableModel {
 public:
  using Keys = std::vector<EncodeToSource<Model>>;

  // A new record; none, and a line in the log, when the object is malformed.
  static std::shared_ptr<Model> From(const Json& object,
                                     TemplateModel keys = TemplateModel::Server) {
    auto model = std::make_shared<Model>();
    try {
      model->Decode(object, keys);
    } catch (const std::invalid_argument& error) {
      KeyedField::LogSkipped(error);
      return nullptr;
    }
    return model;
  }

  Json Encode(TemplateModel destination = TemplateModel::Server) const {
    Json object = Json::MakeMap();
    EncodeIntoDictionary(object, destination);
    return object;
  }

  void EncodeIntoDictionary(Json& object, TemplateModel destination) const {
    for (const auto& keyed : Model::KeyedFields()) {
      const char* key = keyed.Key(destination);
      if (object.Has(key)) throw std::invalid_argument(std::string("a second ") + key);
      std::visit([&](auto field) { object.Set(key, static_cast<const Model&>(*this).*field); },
                 keyed.field);
    }
  }

  // A missing key leaves its field. Throws std::invalid_argument at a value of the wrong kind.
  void Decode(const Json& object, TemplateModel sourceModel = TemplateModel::Server) {
    if (!object.IsMap()) throw std::invalid_argument("no object");
    for (const auto& keyed : Model::KeyedFields()) {
      const Json* value = object.Find(keyed.Key(sourceModel));
      auto read = [&](auto field) {
        return KeyedField::Read(*value, static_cast<Model&>(*this).*field);
      };
      if (value && !std::visit(read, keyed.field)) {
        throw std::invalid_argument(std::string("a wrong ") + keyed.Key(sourceModel));
      }
    }
  }

  void Merge(const Model& model) {
    for (const auto& keyed : Model::KeyedFields()) {
      std::visit([&](auto field) { static_cast<Model&>(*this).*field = model.*field; },
                 keyed.field);
    }
  }
};
