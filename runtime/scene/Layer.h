#pragma once
// Objects lie on named layers; cameras choose which they see. Up to 32 names.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

template <class T>
struct TextForm;

class Layer {
 public:
  constexpr Layer() = default;  // "Default"
  explicit Layer(std::string_view name);
  std::uint32_t Bit() const { return 1u << index_; }
  const std::string& Name() const;
  bool operator==(const Layer&) const = default;

 private:
  std::uint8_t index_ = 0;
};

template <>
struct TextForm<Layer> {
  static std::optional<Layer> Read(std::string_view text) { return Layer(text); }
  static std::string Write(const Layer& layer) { return layer.Name(); }
};
