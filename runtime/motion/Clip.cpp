/*
 * Turns the XML of a clip into tracks of timed keys and a list of timed calls, and keeps one Clip
 * for each file found. Find looks up the file and has Read parse it the first time; Read hands
 * every attribute of an Object to ReadKeys. Values stay text here, as what a field accepts is
 * known only once a ClipRun binds the clip to objects. A key, ease or element that can't be read
 * is logged, and the rest of the clip is still built.
 */
#include "runtime/motion/Clip.h"

#include <algorithm>
#include <map>
#include <memory>
#include <pugixml.hpp>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Resources.h"

namespace {

// "0: 0.5; 0.3: 1.2 BackOut" gives the key 0.5 with the clip's own ease and the key 1.2 with
// BackOut.
std::vector<Clip::Key> ReadKeys(std::string_view text, Ease ease, const std::string& where) {
  std::vector<Clip::Key> keys;
  for (std::string_view part : Split(text, ';')) {
    if (Trim(part).empty()) continue;
    std::size_t colon = part.find(':');
    auto time = ParseFloat(Trim(part.substr(0, colon)));
    if (colon == part.npos || !time) {
      Log::Error(Str(where, ": a key is \"time: value\", not \"", Trim(part), "\""));
      continue;
    }
    std::string_view value = Trim(part.substr(colon + 1));
    Clip::Key key{*time, std::string(value), ease};
    std::size_t blank = value.rfind(' ');
    std::string_view last = blank == value.npos ? "" : value.substr(blank + 1);
    // A last word that reads as a number belongs to the value, so "0: 10 20" keeps its 20.
    if (auto own = ParseEnum<Ease>(last); own && !ParseFloat(last)) {
      key.ease = *own;
      key.value = Trim(value.substr(0, blank));
    }
    keys.push_back(std::move(key));
  }
  // Later steps take the last key for the latest and search by time. Keys of the same time stay as
  // written, which makes a jump from one to the other.
  std::ranges::stable_sort(keys, {}, &Clip::Key::time);
  return keys;
}

}  // namespace

Clip Clip::Read(std::string_view xml, std::string name) {
  Clip clip;
  // Built before the name is moved away below.
  std::string source = Str("clips/", name);
  clip.name = std::move(name);
  pugi::xml_document document;
  pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
  if (!result) Log::Error(Str(source, " at ", result.offset, ": ", result.description()));
  pugi::xml_node root = document.document_element();
  clip.loop = root.attribute("loop").as_bool();
  std::string_view easeName = root.attribute("ease").as_string("SineInOut");
  auto ease = ParseEnum<Ease>(easeName);
  if (!ease) Log::Error(Str(source, ": no ease ", easeName));
  for (const pugi::xml_node& part : root.children()) {
    std::string_view kind = part.name();
    if (kind == "Object") {
      std::string object = part.attribute("name").as_string();
      for (const pugi::xml_attribute& field : part.attributes()) {
        if (std::string_view(field.name()) == "name") continue;
        std::string where = Str(source, ", ", object, " ", field.name());
        auto keys = ReadKeys(field.value(), ease.value_or(Ease::SineInOut), where);
        if (keys.empty()) continue;
        clip.length = std::max(clip.length, keys.back().time);
        clip.tracks.push_back({object, field.name(), std::move(keys)});
      }
    } else if (kind == "Call") {
      clip.calls.push_back({part.attribute("at").as_float(), part.attribute("call").as_string()});
      clip.length = std::max(clip.length, clip.calls.back().time);
    } else if (part.type() == pugi::node_element) {
      Log::Error(Str(source, ": a clip has no ", kind));
    }
  }
  std::ranges::stable_sort(clip.calls, {}, &Call::time);
  // A written length wins over the latest key or call. With keys up to 1 and a length of 1.5, the
  // last values are held for another half second.
  clip.length = root.attribute("length").as_float(clip.length);
  return clip;
}

const Clip* Clip::Find(std::string_view name) {
  static std::map<std::string, std::unique_ptr<Clip>, std::less<>> clips;
  std::string path = Str("clips/", name, ".xml");
  std::string file = Resources::FindFile(path).value_or("");
  if (file.empty()) {
    Log::WarnOnce(Str("No clip ", name));
    return nullptr;
  }
  // Kept by the file that was found, not by the name, so a name that leads to another file later
  // gets a clip of its own. Entries are never removed, for a ClipRun refers to its clip and to the
  // texts of its keys.
  std::unique_ptr<Clip>& clip = clips[file];
  if (!clip) {
    clip = std::make_unique<Clip>(Read(Resources::ReadText(path).value_or(""), std::string(name)));
  }
  return clip.get();
}
