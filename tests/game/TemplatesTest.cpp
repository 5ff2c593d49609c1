#include <gtest/gtest.h>

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Picture.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

namespace {

// By what the marker of a field says that its text names.
bool Exists(const std::string& kind, const std::string& name) {
  if (name.empty()) return true;
  if (kind == "picture") return static_cast<bool>(Picture::Find(name));
  if (kind == "sound") return Sound::Exists(name);
  if (kind == "template") return Template::Exists(name);
  if (kind == "text") return Localization::Get(name, "none") != "none";
  return true;
}

void CheckNames(Component* component, const std::string& path) {
  for (const ClassInfo* type = component->Class(); type; type = type->base) {
    for (const FieldInfo& field : type->Fields()) {
      std::string name = field.marker.empty() ? "" : field.text(component);
      EXPECT_TRUE(Exists(field.marker, name))
          << path << ": " << type->name << "." << field.name << " names no " << field.marker
          << " \"" << name << "\"";
    }
  }
}

// Names every unknown class, field, operation, picture, sound and text style of every template.
TEST(TemplatesTest, EveryTemplateKnowsWhatItNames) {
  for (const std::string& path : Template::List("")) {
    Stage stage(320, 180);
    Object* made = Template::MakeLoose(path);
    ASSERT_TRUE(made) << path << "\n" << stage.Complaints();
    for (Component* component : made->GetAllBelow<Component>(Inactive::Include)) {
      CheckNames(component, path);
      if (Widget* widget = component->AsWidget()) widget->NaturalSize();  // looks up what it shows
      if (auto* label = dynamic_cast<Label*>(component); label && !label->Key().empty()) {
        EXPECT_EQ(label->Text(), "")
            << path << ": a text of its own hides that of " << label->Key();
      }
      component->Call("Check");  // what clips and the like name themselves
    }
    made->DestroyNow();
    EXPECT_EQ(stage.Complaints(), "") << path;
  }
}

}  // namespace
