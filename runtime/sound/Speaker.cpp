#include "runtime/sound/Speaker.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>
#include <utility>

namespace {

template <class Function>
Function Extension(ALCdevice* device, const char* name) {
  return reinterpret_cast<Function>(alcGetProcAddress(device, name));
}

void Ignore(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/,
            const char* /*format*/, ...) {}

// Where there is no sound card, the libraries below would fill the terminal with their search for
// one. They are loaded at run time, so we have no headers of theirs.
void QuietTheSearch() {
  setenv("ALSOFT_LOGLEVEL", "0", 0);
  using SetHandler = int (*)(decltype(&Ignore));
  void* alsa = dlopen("libasound.so.2", RTLD_LAZY);
  void* setHandler = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr;
  if (setHandler) reinterpret_cast<SetHandler>(setHandler)(Ignore);
}

// Many sounds at once are louder than each: without it, they would be cut off at full scale.
constexpr float kHeadroom = 0.71f;
// At a side both channels come from one speaker.
constexpr float kLessAtTheSides = 0.3f;

}  // namespace

struct Speaker::Card {
  ALCdevice* device;
  ALCcontext* context;
};

std::unique_ptr<Speaker> Speaker::Open(Output output) {
  ALCdevice* device = nullptr;
  std::vector<ALCint> wishes;
  if (output == Output::Memory) {
    auto open = Extension<LPALCLOOPBACKOPENDEVICESOFT>(nullptr, "alcLoopbackOpenDeviceSOFT");
    if (open) device = open(nullptr);
    wishes = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT};
  } else {
    QuietTheSearch();
    device = alcOpenDevice(nullptr);
  }
  if (!device) return nullptr;
  wishes.insert(wishes.end(), {ALC_FREQUENCY, Samples::kRate, 0});
  ALCcontext* context = alcCreateContext(device, wishes.data());
  if (!context || !alcMakeContextCurrent(context)) {
    if (context) alcDestroyContext(context);
    alcCloseDevice(device);
    return nullptr;
  }
  return std::unique_ptr<Speaker>(new Speaker(std::make_unique<Card>(device, context)));
}

Speaker::Speaker(std::unique_ptr<Card> card) : card_(std::move(card)) {}

Speaker::~Speaker() {
  // The next speaker may be open already.
  if (alcGetCurrentContext() == card_->context) alcMakeContextCurrent(nullptr);
  alcDestroyContext(card_->context);
  alcCloseDevice(card_->device);
}

unsigned Speaker::Keep(const Samples& samples) {
  // Asks the card what it holds: its error flag is shared between threads.
  ALuint sound = 0;
  alGenBuffers(1, &sound);
  alBufferData(sound, AL_FORMAT_STEREO16, samples.values.data(),
               static_cast<ALsizei>(samples.values.size() * 2), Samples::kRate);
  ALint size = 0;
  alGetBufferi(sound, AL_SIZE, &size);
  if (size > 0) return sound;
  alDeleteBuffers(1, &sound);
  return 0;
}

bool Speaker::Drop(unsigned sound) {
  alDeleteBuffers(1, &sound);
  return !alIsBuffer(sound);
}

unsigned Speaker::Start(unsigned sound, const Tone& tone, bool loop) {
  ALuint voice = 0;
  alGenSources(1, &voice);
  if (!voice) return 0;
  alSourcei(voice, AL_BUFFER, static_cast<ALint>(sound));
  alSourcei(voice, AL_LOOPING, loop);
  Change(voice, tone);
  alSourcePlay(voice);
  return voice;
}

void Speaker::Change(unsigned voice, const Tone& tone) {
  float pan = std::clamp(tone.pan, -1.f, 1.f);
  float volume = std::clamp(tone.volume, 0.f, 1.f) * (1 - kLessAtTheSides * std::abs(pan));
  alSourcef(voice, AL_GAIN, volume);
  alSourcef(voice, AL_PITCH, std::clamp(tone.pitch, 0.05f, 8.f));
  // Both channels turn around the listener together, so that a sound keeps its width.
  constexpr float kThird = std::numbers::pi_v<float> / 6;
  float turn = pan * 2 * kThird;
  float angles[] = {kThird - turn, -kThird - turn};
  alSourcefv(voice, AL_STEREO_ANGLES, angles);
}

void Speaker::Pause(unsigned voice, bool paused) {
  paused ? alSourcePause(voice) : alSourcePlay(voice);
}

void Speaker::Seek(unsigned voice, float seconds) { alSourcef(voice, AL_SEC_OFFSET, seconds); }

std::optional<float> Speaker::Position(unsigned voice) const {
  ALint state = AL_STOPPED;
  ALfloat seconds = 0;
  alGetSourcef(voice, AL_SEC_OFFSET, &seconds);
  alGetSourcei(voice, AL_SOURCE_STATE, &state);
  if (state == AL_STOPPED) return std::nullopt;
  return seconds;
}

void Speaker::Stop(unsigned voice) {
  // The mixer needs a moment to glide to silence.
  alSourcef(voice, AL_GAIN, 0);
  endings_.push_back({voice, 4});
}

void Speaker::LetEnd(unsigned voice) {
  alSourcei(voice, AL_LOOPING, AL_FALSE);
  endings_.push_back({voice, -1});
}

void Speaker::SetVolume(float volume) { alListenerf(AL_GAIN, kHeadroom * std::max(volume, 0.f)); }

void Speaker::Suspend(bool suspended) {
  const char* name = suspended ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
  // Both have the same form.
  if (auto change = Extension<LPALCDEVICEPAUSESOFT>(card_->device, name)) change(card_->device);
}

void Speaker::Step() {
  std::erase_if(endings_, [](Ending& ending) {
    ALint state = AL_STOPPED;
    alGetSourcei(ending.voice, AL_SOURCE_STATE, &state);
    if (ending.steps > 0) --ending.steps;
    if (ending.steps != 0 && state == AL_PLAYING) return false;
    alDeleteSources(1, &ending.voice);
    return true;
  });
}

bool Speaker::IsLost() const {
  ALCint connected = ALC_TRUE;
  alcGetIntegerv(card_->device, ALC_CONNECTED, 1, &connected);
  return !connected;
}

Samples Speaker::Record(int frames) {
  Samples samples;
  samples.values.resize(static_cast<std::size_t>(frames) * 2);
  if (auto render = Extension<LPALCRENDERSAMPLESSOFT>(card_->device, "alcRenderSamplesSOFT")) {
    render(card_->device, samples.values.data(), frames);
  }
  return samples;
}
