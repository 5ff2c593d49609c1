#pragma once
// Texts by key where a label's own `key` isn't enough: with values in their places, as the hint of
// an input, or as the name of a sprite. They follow a change of the language.
//
//   <Label text="{0} FREE SPINS"/><UILocalize key="x_free_spins" keyParams="10"/>
#include <optional>
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

class Label;
class Sprite;

// What they have in common.
class KeyedText : public Component {
 public:
  static void Describe(ClassTable<KeyedText>& t);
  std::string key;
  std::vector<std::string> keyParams;  // for {0}, {1} ...
  bool localizeKeyParams = false;      // each of them is a key, too

  virtual void Localize() = 0;
  void OnLocalize();
  void OnStart() override;
  void OnEnabled() override;

 protected:
  void TakeLanguage(const std::string& ownText);  // which serves as the key when all else lacks
  std::optional<std::string> returnKey() const;   // none without a translation
  std::string Filled(const std::string& text) const;

 private:
  std::string mLanguage;
  bool mStarted = false;
};

// Without a translation, what the object shows is filled in.
class UILocalize : public KeyedText {
 public:
  static void Describe(ClassTable<UILocalize>& t);
  bool easyFont = false;  // any kind of label is found without it

  void Localize() override;
  static void updateLabel(Label* label, Sprite* sprite, const std::string& text);
};

// The base: a key, and values for its places.
class CanvasLocalizeComponent : public KeyedText {
 public:
  void Localize() override;
  virtual std::string getCurrentText() const = 0;
  virtual void updateLabel(const std::string& text) = 0;

 private:
  std::string defaultString;
};

// For the label beside it.
class CanvasLocalizeText : public CanvasLocalizeComponent {
 public:
  std::string getCurrentText() const override;
  void updateLabel(const std::string& text) override;
};

// Writes once for each language, and when asked.
class UILocalizeParams : public Component {
 public:
  static void Describe(ClassTable<UILocalizeParams>& t);
  std::string Key;
  std::vector<std::string> Params;

  void refreshLabel();
  void OnLocalize();
  void OnEnabled() override { OnLocalize(); }

 private:
  std::string defaultString;
  std::optional<std::string> mLanguage;
};
