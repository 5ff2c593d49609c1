#include "runtime/sound/Score.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "core/Text.h"

namespace {

constexpr int kMostNotes = 50000;
constexpr float kMostBeats = 4000;

// clang-format off
constexpr std::string_view kInstruments[128] = {
    "acoustic-grand-piano", "bright-acoustic-piano", "electric-grand-piano", "honky-tonk-piano",
    "electric-piano-1", "electric-piano-2", "harpsichord", "clavinet", "celesta", "glockenspiel",
    "music-box", "vibraphone", "marimba", "xylophone", "tubular-bells", "dulcimer", "drawbar-organ",
    "percussive-organ", "rock-organ", "church-organ", "reed-organ", "accordion", "harmonica",
    "tango-accordion", "nylon-guitar", "steel-guitar", "jazz-guitar", "clean-guitar",
    "muted-guitar", "overdriven-guitar", "distortion-guitar", "guitar-harmonics", "acoustic-bass",
    "finger-bass", "pick-bass", "fretless-bass", "slap-bass-1", "slap-bass-2", "synth-bass-1",
    "synth-bass-2", "violin", "viola", "cello", "contrabass", "tremolo-strings",
    "pizzicato-strings", "harp", "timpani", "strings", "slow-strings", "synth-strings-1",
    "synth-strings-2", "choir-aahs", "voice-oohs", "synth-voice", "orchestra-hit", "trumpet",
    "trombone", "tuba", "muted-trumpet", "french-horn", "brass", "synth-brass-1", "synth-brass-2",
    "soprano-sax", "alto-sax", "tenor-sax", "baritone-sax", "oboe", "english-horn", "bassoon",
    "clarinet", "piccolo", "flute", "recorder", "pan-flute", "blown-bottle", "shakuhachi",
    "whistle", "ocarina", "square-lead", "saw-lead", "calliope-lead", "chiff-lead", "charang-lead",
    "voice-lead", "fifths-lead", "bass-lead", "new-age-pad", "warm-pad", "polysynth-pad",
    "choir-pad", "bowed-pad", "metallic-pad", "halo-pad", "sweep-pad", "rain", "soundtrack",
    "crystal", "atmosphere", "brightness", "goblins", "echoes", "sci-fi", "sitar", "banjo",
    "shamisen", "koto", "kalimba", "bagpipe", "fiddle", "shanai", "tinkle-bell", "agogo",
    "steel-drums", "woodblock", "taiko", "melodic-tom", "synth-drum", "reverse-cymbal",
    "fret-noise", "breath-noise", "seashore", "bird", "telephone", "helicopter", "applause",
    "gunshot"};
// clang-format on

struct Named {
  std::string_view name;
  int number;
};

constexpr Named kDrumKits[] = {{"drums", 0},       {"room-drums", 8},   {"electronic-drums", 24},
                               {"jazz-drums", 32}, {"brush-drums", 40}, {"orchestra-drums", 48}};

constexpr Named kOwn[] = {{"blip", Score::Blip},       {"tick", Score::Tick},
                          {"thud", Score::Thud},       {"coin", Score::Coin},
                          {"sparkle", Score::Sparkle}, {"sweep", Score::Sweep},
                          {"riser", Score::Riser}};

constexpr Named kDrums[] = {
    {"kick", 36},     {"rim", 37},      {"snare", 38},     {"clap", 39},       {"low-tom", 41},
    {"hat", 42},      {"foot-hat", 44}, {"tom", 45},       {"open-hat", 46},   {"crash", 49},
    {"high-tom", 50}, {"ride", 51},     {"ride-bell", 53}, {"tambourine", 54}, {"splash", 55},
    {"cowbell", 56},  {"bongo", 60},    {"low-bongo", 61}, {"conga", 63},      {"low-conga", 64},
    {"shaker", 70},   {"guiro", 73},    {"claves", 75},    {"wood-block", 76}, {"triangle", 81}};

struct Quality {
  std::string_view name;
  std::array<int, 5> tones;  // above the root, -1 for none
};
constexpr Quality kQualities[] = {
    {"", {0, 4, 7, -1, -1}},     {"m", {0, 3, 7, -1, -1}},     {"7", {0, 4, 7, 10, -1}},
    {"maj7", {0, 4, 7, 11, -1}}, {"m7", {0, 3, 7, 10, -1}},    {"6", {0, 4, 7, 9, -1}},
    {"m6", {0, 3, 7, 9, -1}},    {"9", {0, 4, 7, 10, 14}},     {"maj9", {0, 4, 7, 11, 14}},
    {"m9", {0, 3, 7, 10, 14}},   {"add9", {0, 4, 7, 14, -1}},  {"sus2", {0, 2, 7, -1, -1}},
    {"sus4", {0, 5, 7, -1, -1}}, {"7sus4", {0, 5, 7, 10, -1}}, {"dim", {0, 3, 6, -1, -1}},
    {"m7b5", {0, 3, 6, 10, -1}}, {"aug", {0, 4, 8, -1, -1}}};

constexpr std::array<int, 7> kMajor = {0, 2, 4, 5, 7, 9, 11};
constexpr std::array<int, 7> kMinor = {0, 2, 3, 5, 7, 8, 10};
constexpr std::array<int, 7> kDominant = {0, 2, 4, 5, 7, 9, 10};

struct Bad {
  int line;
  std::string what;
};

struct Word {
  std::string_view text;
  int line;
};
using Words = std::vector<Word>;

struct Chord {
  float start;
  int root;  // 0 to 11
  const Quality* quality;
};

template <std::size_t N>
std::optional<int> Find(const Named (&names)[N], std::string_view name) {
  for (const Named& named : names) {
    if (named.name == name) return named.number;
  }
  return std::nullopt;
}

// The tone at the front of a text ("F#4" leaves "4"): 0 to 11.
std::optional<int> TakeTone(std::string_view& text) {
  constexpr int kTones[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
  if (text.empty() || text[0] < 'A' || text[0] > 'G') return std::nullopt;
  int tone = kTones[text[0] - 'A'];
  text.remove_prefix(1);
  if (text.starts_with('#')) {
    text.remove_prefix(1);
    return (tone + 1) % 12;
  }
  if (text.starts_with('b')) {
    text.remove_prefix(1);
    return (tone + 11) % 12;
  }
  return tone;
}

class Reader {
 public:
  Score Read(std::string_view text, Score::Form form) {
    std::vector<Words> lines = Lines(text);
    if (form == Score::Form::Encore) {
      auto encore = std::find_if(lines.begin(), lines.end(), IsEncore);
      if (encore == lines.end()) throw Bad{1, "it has no encore"};
      encoreTempo_ = EncoreTempo(*encore);
    }
    for (const Words& line : lines) ReadLine(line);
    if (score_.parts.empty()) throw Bad{1, "it has no part"};
    float end = 0;
    for (const Score::Part& part : score_.parts) {
      for (const Score::Note& note : part.notes) end = std::max(end, note.start + note.length);
    }
    // A loop runs over whole beats, so that its rhythm holds over the seam.
    if (score_.loop) end = Seconds(std::max(1.f, std::ceil(longest_ - 0.01f)));
    score_.seconds = score_.loop ? end : end + score_.tail;
    return std::move(score_);
  }

 private:
  // What a part is told before its notes, and where its notes have got to.
  struct Pen {
    Score::Part* part;
    float loudness = 0.75f, strum = 0, hold = 0.95f;
    int from = 60;
    float beat = 0, bar = 0, length = 1;  // where it is, where its bar began
    int shift = 0;
  };

  static std::vector<Words> Lines(std::string_view text) {
    std::vector<Words> lines;
    int number = 0;
    for (std::string_view line : Split(text, '\n')) {
      ++number;
      Words words;
      std::size_t at = 0;
      while ((at = line.find_first_not_of(" \t\r", at)) != line.npos) {
        std::size_t end = std::min(line.find_first_of(" \t\r", at), line.size());
        if (line[at] == '#') break;
        words.push_back({line.substr(at, end - at), number});
        at = end;
      }
      if (words.empty()) continue;
      if (line[0] == ' ' || line[0] == '\t') {
        if (lines.empty()) throw Bad{number, "nothing stands above it to continue"};
        lines.back().insert(lines.back().end(), words.begin(), words.end());
      } else {
        lines.push_back(std::move(words));
      }
    }
    return lines;
  }

  static bool IsEncore(const Words& words) { return words[0].text == "encore"; }
  static float EncoreTempo(const Words& words) { return Number(words, 1, 20, 400); }

  void ReadLine(const Words& words) {
    std::string_view key = words[0].text;
    if (key == "part") return ReadPart(words);
    int line = words[0].line;
    if (IsEncore(words)) {
      if (score_.hasEncore) throw Bad{line, "there are two encores"};
      EncoreTempo(words);
      score_.hasEncore = true;
      return;
    }
    if (!score_.parts.empty()) throw Bad{line, Str("\"", key, "\" must stand before the parts")};
    if (key == "tempo") {
      float tempo = Number(words, 1, 20, 400);
      tempo_ = encoreTempo_.value_or(tempo);
    } else if (key == "beats") {
      beats_ = Number(words, 1, 1, 16);
    } else if (key == "swing") {
      swing_ = Number(words, 1, 0.3f, 0.8f);
    } else if (key == "level") {
      score_.level = Number(words, 1, -40, 12);
    } else if (key == "tail") {
      score_.tail = Number(words, 1, 0, 10);
    } else if (key == "reverb") {
      score_.reverb = Number(words, 1, 0, 1);
      if (words.size() > 2) score_.reverbSeconds = Number(words, 2, 0.1f, 8);
    } else if (key == "loop") {
      score_.loop = true;
    } else if (key == "fanfare") {
      score_.fanfare = true;
    } else if (key == "key") {
      ReadKey(words);
    } else if (key == "chords") {
      ReadChords(words);
    } else if (key == "phrase") {
      if (words.size() < 3) throw Bad{line, "a phrase needs a name and notes"};
      if (words[1].text == "chord" || Find(kDrums, words[1].text)) {
        throw Bad{line, Str("a phrase can't be called ", words[1].text)};
      }
      // Only what was written before can be used, so phrases never run in circles.
      for (std::size_t i = 2; i < words.size(); ++i) {
        if (words[i].text == words[1].text) throw Bad{words[i].line, "a phrase can't hold itself"};
      }
      if (!phrases_.emplace(words[1].text, Words(words.begin() + 2, words.end())).second) {
        throw Bad{line, Str("there are two phrases ", words[1].text)};
      }
    } else {
      throw Bad{line, Str("nothing is called \"", key, "\"")};
    }
  }

  static float Number(const Words& words, std::size_t index, float low, float high) {
    if (index >= words.size()) {
      throw Bad{words.back().line, Str(words.back().text, " needs a number")};
    }
    std::optional<float> value = ParseFloat(words[index].text);
    if (!value || !(*value >= low && *value <= high)) {
      throw Bad{words[index].line, Str(words[index - 1].text, " must be a number from ", low,
                                       " to ", high, ", not \"", words[index].text, "\"")};
    }
    return *value;
  }

  void ReadKey(const Words& words) {
    std::string_view tone = words.size() == 3 ? words[1].text : "";
    std::optional<int> root = TakeTone(tone);
    std::string_view mode = words.back().text;
    if (!root || !tone.empty() || (mode != "major" && mode != "minor")) {
      throw Bad{words[0].line, "a key is written like \"C major\" or \"F# minor\""};
    }
    key_ = *root;
    scale_ = mode == "major" ? kMajor : kMinor;
  }

  void ReadChords(const Words& words) {
    float length = beats_;
    for (std::size_t i = 1; i < words.size(); ++i) {
      if (words[i].text == "|") continue;
      std::string_view name = words[i].text;
      TakeLength(name, words[i].line, length);
      std::optional<int> root = TakeTone(name);
      const Quality* quality = std::find_if(std::begin(kQualities), std::end(kQualities),
                                            [&](const Quality& q) { return q.name == name; });
      if (!root || quality == std::end(kQualities)) {
        throw Bad{words[i].line, Str("no chord is called \"", words[i].text, "\"")};
      }
      chords_.push_back({chordBeats_, *root, quality});
      chordBeats_ += length;
    }
  }

  // Cuts ":1/2" off a word.
  static void TakeLength(std::string_view& word, int line, float& length) {
    std::size_t colon = word.find(':');
    if (colon == word.npos) return;
    std::string_view text = word.substr(colon + 1);
    word = word.substr(0, colon);
    std::size_t slash = text.find('/');
    std::optional<float> top = ParseFloat(text.substr(0, slash));
    std::optional<float> bottom = slash == text.npos ? 1 : ParseFloat(text.substr(slash + 1));
    float beats = top && bottom && *bottom > 0 ? *top / *bottom : 0;
    if (!(beats > 0 && beats <= 256)) throw Bad{line, Str("\"", text, "\" is no length in beats")};
    length = beats;
  }

  void ReadPart(const Words& words) {
    if (words.size() < 2) throw Bad{words[0].line, "a part needs an instrument"};
    Score::Part part;
    std::string_view name = words[1].text;
    const std::string_view* sampled = std::find(kInstruments, std::end(kInstruments), name);
    std::optional<int> number = ParseInt(name);
    if (std::optional<int> own = Find(kOwn, name)) {
      part.source = Score::Source::Own;
      part.instrument = *own;
    } else if (std::optional<int> kit = Find(kDrumKits, name)) {
      part.source = Score::Source::Drums;
      part.instrument = *kit;
    } else if (sampled != std::end(kInstruments)) {
      part.instrument = static_cast<int>(sampled - kInstruments);
    } else if (number && *number >= 0 && *number < 128) {
      part.instrument = *number;
    } else {
      throw Bad{words[1].line, Str("no instrument is called \"", name, "\"")};
    }

    Pen pen{&part};
    std::size_t i = 2;
    for (; i < words.size(); i += 2) {
      std::string_view key = words[i].text;
      if (key == "volume") {
        part.volume = Number(words, i + 1, 0, 4);
      } else if (key == "pan") {
        part.pan = Number(words, i + 1, -1, 1);
      } else if (key == "reverb") {
        part.reverb = Number(words, i + 1, 0, 4);
      } else if (key == "lowpass") {
        part.lowpass = Number(words, i + 1, 50, 20000);
      } else if (key == "loudness") {
        pen.loudness = Number(words, i + 1, 1, 100) / 100;
      } else if (key == "strum") {
        pen.strum = Number(words, i + 1, 0, 1);
      } else if (key == "hold") {
        pen.hold = Number(words, i + 1, 0.02f, 4);
      } else if (key == "from" && i + 1 < words.size()) {
        pen.from = static_cast<int>(Key(words[i + 1].text, words[i + 1].line));
      } else {
        break;
      }
    }
    if (i >= words.size()) throw Bad{words[0].line, "the part has no notes"};
    Play(Words(words.begin() + static_cast<long>(i), words.end()), pen);
    if (score_.hasEncore && !encoreTempo_) return;  // it waits for the encore
    longest_ = std::max(longest_, pen.beat);
    score_.parts.push_back(std::move(part));
  }

  // Writes a row of words into the part.
  void Play(const Words& words, Pen& pen) {
    for (std::size_t i = 0; i < words.size(); ++i) {
      auto [text, line] = words[i];
      if (text == "(") {
        std::size_t end = Closing(words, i);
        std::string_view count = words[end].text.substr(1);
        std::optional<int> times = count.empty() ? 1 : ParseInt(count);
        if (!times || *times < 1 || *times > 1000) {
          throw Bad{words[end].line, Str("\"", count, "\" is no number of times")};
        }
        Words inner(words.begin() + static_cast<long>(i) + 1,
                    words.begin() + static_cast<long>(end));
        float length = pen.length;
        for (int time = 0; time < *times; ++time) {
          Play(inner, pen);
          pen.length = length;
        }
        i = end;
      } else if (text[0] == ')') {
        throw Bad{line, "\")\" without a \"(\""};
      } else if (text == "|") {
        float bars = pen.beat / beats_;
        if (std::abs(bars - std::round(bars)) * beats_ > 0.01f) {
          throw Bad{line, Str("the bar has ", pen.beat - pen.bar, " beats, not ", beats_)};
        }
        pen.bar = pen.beat;
      } else if (!PlayPhrase(text, line, pen)) {
        PlayNote(text, line, pen);
      }
      if (pen.beat > kMostBeats) throw Bad{line, "the piece is too long"};
    }
  }

  static std::size_t Closing(const Words& words, std::size_t open) {
    int depth = 0;
    for (std::size_t i = open; i < words.size(); ++i) {
      if (words[i].text == "(") ++depth;
      if (words[i].text[0] == ')' && --depth == 0) return i;
    }
    throw Bad{words[open].line, "\"(\" is never closed"};
  }

  bool PlayPhrase(std::string_view text, int line, Pen& pen) {
    std::size_t hat = text.find('^');
    auto phrase = phrases_.find(text.substr(0, hat));
    if (phrase == phrases_.end()) return false;
    Pen inner = pen;
    if (hat != text.npos) {
      std::optional<int> shift = ParseInt(text.substr(hat + 1));
      if (!shift || std::abs(*shift) > 48) throw Bad{line, Str("can't shift by \"", text, "\"")};
      inner.shift += *shift;
    }
    Play(phrase->second, inner);
    pen.beat = inner.beat;
    pen.bar = inner.bar;
    return true;
  }

  void PlayNote(std::string_view word, int line, Pen& pen) {
    float loudness = pen.loudness;
    if (std::size_t mark = word.find('!'); mark != word.npos) {
      std::optional<int> percent = ParseInt(word.substr(mark + 1));
      if (!percent || *percent < 1 || *percent > 100) {
        throw Bad{line, Str("the loudness in \"", word, "\" must be from 1 to 100")};
      }
      loudness = static_cast<float>(*percent) / 100;
      word = word.substr(0, mark);
    }
    TakeLength(word, line, pen.length);
    float start = Seconds(pen.beat);
    float length = (Seconds(pen.beat + pen.length) - start) * pen.hold;
    float beat = pen.beat;
    pen.beat += pen.length;
    if (word == "-") return;

    std::size_t tilde = word.find('~');
    std::vector<float> keys = Keys(word.substr(0, tilde), line, beat, pen);
    std::vector<float> ends = keys;
    if (tilde != word.npos) {
      ends = Keys(word.substr(tilde + 1), line, beat, pen);
      if (ends.size() != keys.size()) throw Bad{line, "a glide needs as many notes at its end"};
    }
    for (std::size_t i = 0; i < keys.size(); ++i) {
      float late = pen.strum * static_cast<float>(i);
      pen.part->notes.push_back(
          {start + late, std::max(length - late, 0.02f), keys[i], ends[i], loudness});
    }
    written_ += static_cast<int>(keys.size());
    if (written_ > kMostNotes) throw Bad{line, "the piece has too many notes"};
  }

  std::vector<float> Keys(std::string_view word, int line, float beat, const Pen& pen) const {
    std::vector<float> keys;
    for (std::string_view name : Split(word, '+')) {
      if (name == "chord") {
        std::vector<float> voiced = Voice(ChordAt(beat, line), pen.from + pen.shift);
        keys.insert(keys.end(), voiced.begin(), voiced.end());
      } else if (std::optional<int> step = ParseInt(name)) {
        if (*step < 1 || *step > 28) throw Bad{line, Str("no step ", *step)};
        keys.push_back(static_cast<float>(Step(ChordAt(beat, line), *step, pen.from) + pen.shift));
      } else if (std::optional<int> drum = Find(kDrums, name);
                 drum && pen.part->source == Score::Source::Drums) {
        keys.push_back(static_cast<float>(*drum));
      } else {
        keys.push_back(Key(name, line) + static_cast<float>(pen.shift));
      }
    }
    return keys;
  }

  // A chord as a hand would take it: its tones close together, and none of them a semitone apart.
  static std::vector<float> Voice(const Chord& chord, int from) {
    std::vector<float> keys;
    for (int tone : chord.quality->tones) {
      if (tone < 0 || (tone == 0 && chord.quality->tones[4] > 0)) continue;
      keys.push_back(static_cast<float>(from + ((chord.root + tone - from) % 12 + 12) % 12));
    }
    std::sort(keys.begin(), keys.end());
    for (std::size_t i = 0; i + 1 < keys.size(); ++i) {
      if (keys[i + 1] - keys[i] == 1) keys[i] += 12;
    }
    std::sort(keys.begin(), keys.end());
    return keys;
  }

  static float Key(std::string_view name, int line) {
    std::string_view rest = name;
    std::optional<int> tone = TakeTone(rest);
    std::optional<int> octave = ParseInt(rest);
    if (!tone || !octave || *octave < 0 || *octave > 9) {
      throw Bad{line, Str("no note is called \"", name, "\"")};
    }
    // "Cb4" is the B below C4, "B#4" the C above B4.
    int crossing = name.starts_with("Cb") ? -12 : name.starts_with("B#") ? 12 : 0;
    return static_cast<float>(12 * (*octave + 1) + *tone + crossing);
  }

  const Chord& ChordAt(float beat, int line) const {
    if (chords_.empty()) throw Bad{line, "a step or \"chord\" needs a line \"chords\""};
    float inside = std::fmod(beat + 0.001f, chordBeats_);
    auto next = std::find_if(chords_.begin(), chords_.end(),
                             [&](const Chord& chord) { return chord.start > inside; });
    return *std::prev(next);
  }

  int Step(const Chord& chord, int step, int from) const {
    // The key's own scale, begun at the chord's root; the chord's tones then go before it.
    std::array<int, 7> steps = kDominant;
    for (std::size_t i = 0; i < 7; ++i) {
      if ((key_ + scale_[i]) % 12 != chord.root) continue;
      for (std::size_t j = 0; j < 7; ++j) steps[j] = (scale_[(i + j) % 7] - scale_[i] + 12) % 12;
    }
    const std::array<int, 5>& tones = chord.quality->tones;
    steps[2] = tones[1];
    steps[4] = tones[2];
    if (tones[3] > 0 && tones[3] < 12) steps[6] = tones[3];
    int root = from + ((chord.root - from) % 12 + 12) % 12;
    return root + steps[static_cast<std::size_t>((step - 1) % 7)] + (step - 1) / 7 * 12;
  }

  float Seconds(float beat) const {
    float whole = std::floor(beat + 0.001f), part = std::max(beat - whole, 0.f);
    part = part < 0.5f ? part * 2 * swing_ : swing_ + (part - 0.5f) * 2 * (1 - swing_);
    return (whole + part) * 60 / tempo_;
  }

  Score score_;
  float tempo_ = 120, beats_ = 4, swing_ = 0.5f;
  std::optional<float> encoreTempo_;  // when the encore is what is read
  int key_ = 0;
  std::array<int, 7> scale_ = kMajor;
  std::vector<Chord> chords_;
  float chordBeats_ = 0;
  std::map<std::string_view, Words> phrases_;
  float longest_ = 0;
  int written_ = 0;
};

}  // namespace

std::optional<Score> Score::Read(std::string_view text, std::string* error, Form form) {
  try {
    return Reader().Read(text, form);
  } catch (const Bad& bad) {
    if (error) *error = Str("line ", bad.line, ": ", bad.what);
    return std::nullopt;
  }
}
