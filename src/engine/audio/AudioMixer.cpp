/*
 * Turns the voices of all enabled sources into one stereo stream through an OpenAL loopback
 * device. Each update computes gain, pitch and direction per voice, mutes copies, keeps the
 * loudest within a limit and gives those a channel; the rest only move their cursors. Distance and
 * Doppler are worked out here, not by the library. Short clips play from one buffer, long ones
 * from a queue that workers refill. Rendering happens in the sound device's callback or, without a
 * device, at the end of each update, and passes through the same final filter and limiter.
 */
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/math/Math.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <SDL.h>

namespace engine {

namespace {

constexpr float SpeedOfSound = 343;
// Voices at or below this gain, about -66 dB, give up their channel.
constexpr float Inaudible = 0.0005f;

ALCdevice* s_Device = nullptr;
ALCcontext* s_Context = nullptr;
// Zero means that there is no device: then updates render by themselves and wait for decoding.
SDL_AudioDeviceID s_Output = 0;
bool s_HasLookedForOutput = false;
ALuint s_Room = 0, s_Echo = 0; ///< effect slot of all sounds, and its reverb

int s_Limit = 48;
// Silence puts them here with their buffers detached, and Start takes them before it makes new
// ones.
std::vector<ALuint> s_Free; ///< channels that mix nothing now
int s_Made = 0;
double s_Owed = 0; ///< frames not rendered yet
std::function<void(std::span<const float>)> s_Tap;

std::atomic<float> s_Cutoff = 0, s_Resonance = 0.7f; ///< read by the sound device's thread; 0: all tones pass

/// Master effects: the listener's low-pass and a soft limiter.
class Finish {
public:
    // Runs on interleaved stereo: even indices are left, odd ones right. The gain of 8 * 1.4 =
    // 11.2 also undoes the head room that Mix divides out.
    void operator()(std::span<float> mix) {
        const float cutoff = s_Cutoff, resonance = s_Resonance;
        // A cutoff of 0 leaves the old coefficients in place, so the filter keeps its tone while
        // it fades out.
        if (cutoff > 0 && (cutoff != m_Cutoff || resonance != m_Resonance))
            Tune(m_Cutoff = cutoff, m_Resonance = resonance);
        for (size_t i = 0; i < mix.size(); ++i) {
            constexpr float Loudness = 1.4f; ///< a phone's speaker is small; single sounds stay below the limiter
            constexpr float Blend = 0.02f;   ///< seconds; switched in at once, the low-pass clicks
            if (i % 2 == 0)
                m_Share = MoveTowards(m_Share, cutoff > 0 ? 1.0f : 0.0f, 1 / (Blend * float(AudioMixer::Rate)));
            float value = mix[i] * (AudioMixer::HeadRoom * Loudness);
            // A second-order filter with two stored values per channel. `first` needs the old
            // `second`, so it must be updated before it.
            auto& [first, second] = m_Past[i % 2];
            const float passed = m_In * value + first;
            first = 2 * m_In * value - m_Out1 * passed + second;
            second = m_In * value - m_Out2 * passed;
            value += (passed - value) * m_Share;
            // Up to 0.8 the signal is unchanged; above, it bends towards 1 without passing it. A
            // value of 1 becomes 0.8 + 0.2 * tanh(1), about 0.95.
            constexpr float Loud = 0.8f;
            const float above = std::abs(value) - Loud;
            mix[i] = above > 0 ? std::copysign(Loud + (1 - Loud) * std::tanh(above / (1 - Loud)), value) : value;
        }
    }

private:
    void Tune(float cutoff, float resonance) {
        // The cutoff stays below half the sample rate, where the filter would break down: at most
        // 0.45 * 44100 = 19845 Hz.
        const float turn = 2 * Pi * std::min(cutoff, AudioMixer::Rate * 0.45f) / AudioMixer::Rate;
        // `all` is the common divisor that normalises the coefficients; the lower bound on
        // resonance keeps `width` finite.
        const float width = std::sin(turn) / (2 * std::max(resonance, 0.1f)), all = 1 + width;
        m_In = (1 - std::cos(turn)) / 2 / all;
        m_Out1 = -2 * std::cos(turn) / all;
        m_Out2 = (1 - width) / all;
    }

    float m_Cutoff = 0, m_Resonance = 0;
    float m_Share = 0; ///< of the low-pass, which always runs
    float m_In = 0, m_Out1 = 0, m_Out2 = 0;
    std::array<std::pair<float, float>, 2> m_Past{};
};

void Render(float* into, int frames) {
    // Kept between calls, because the filter's memory and fade must continue from one block to the
    // next. Only one thread may render at a time; `s_Output` decides which.
    static Finish finish;
    alcRenderSamplesSOFT(s_Device, into, frames);
    finish({into, size_t(frames) * 2});
}

bool Open() {
    if (s_Context) return true;
    static bool hasFailed = false;
    // A failure is remembered, so it is logged once and not tried again each frame.
    if (hasFailed) return false;
    // The library's own limiter is off because Finish limits after the head room has been undone.
    const ALCint attributes[]{ALC_FORMAT_CHANNELS_SOFT,
                              ALC_STEREO_SOFT,
                              ALC_FORMAT_TYPE_SOFT,
                              ALC_FLOAT_SOFT,
                              ALC_FREQUENCY,
                              AudioMixer::Rate,
                              ALC_OUTPUT_LIMITER_SOFT,
                              ALC_FALSE,
                              ALC_HRTF_SOFT,
                              ALC_FALSE,
                              0};
    // A loopback device plays nothing by itself; it produces samples only when Render asks for
    // them.
    s_Device = alcLoopbackOpenDeviceSOFT(nullptr);
    s_Context = s_Device ? alcCreateContext(s_Device, attributes) : nullptr;
    if (!s_Context || !alcMakeContextCurrent(s_Context)) {
        Log::Error("Sounds cannot be mixed: {0}", alcGetString(s_Device, alcGetError(s_Device)));
        s_Context = nullptr;
        hasFailed = true;
        return false;
    }
    // Listen already puts distance and Doppler into gain and pitch; the library must not apply
    // them a second time.
    alDistanceModel(AL_NONE);
    alDopplerFactor(0);
    alGenAuxiliaryEffectSlots(1, &s_Room);
    alGenEffects(1, &s_Echo);
    alEffecti(s_Echo, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
    return true;
}

const struct AtExit {
    ~AtExit() {
        if (!s_Context) return;
        // The context must be released before it is destroyed, and destroyed before its device is
        // closed.
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(s_Context);
        alcCloseDevice(s_Device);
    }
} s_AtExit;

void LookForOutput() {
    // While no window is open the flag stays unset, so a later update tries again. After one real
    // attempt it is not repeated until quit.
    if (s_HasLookedForOutput || !Window::IsOpen() || Window::IsHeadless()) return;
    s_HasLookedForOutput = true;
    SDL_AudioSpec wanted{};
    wanted.freq = AudioMixer::Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = [](void*, Uint8* bytes, int size) {
        // A stereo float frame has 8 bytes, so a block of 1024 frames arrives as 8192 bytes.
        Render(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) s_Output = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!s_Output)
        Log::Warning("No sound device: {0}", SDL_GetError());
    else
        SDL_PauseAudioDevice(s_Output, 0);
}

void ApplyRoom(const Ref<AudioListener>& ears) {
    const Ref<AudioLowPass> pass = ears ? ears->FindComponent<AudioLowPass>() : nullptr;
    const bool isMuffled = pass && pass->IsActiveAndEnabled();
    s_Resonance = isMuffled ? pass->m_Resonance : 0.7f;
    // At least 10, since 0 tells Finish that the low-pass is off.
    s_Cutoff = isMuffled ? std::max(pass->m_Cutoff, 10.0f) : 0;

    const Ref<AudioReverb> reverb = ears ? ears->FindComponent<AudioReverb>() : nullptr;
    // What the effect slot holds now. All zeros stand for no reverb, which is also the state after
    // Open, so nothing is sent until a value changes.
    static std::array<float, 4> set{};
    std::array<float, 4> wanted{};
    if (reverb && reverb->IsActiveAndEnabled())
        wanted = {reverb->m_Level, reverb->m_DecayTime, reverb->m_Brightness, reverb->m_Density};
    if (wanted == set) return;
    set = wanted;
    alEffectf(s_Echo, AL_REVERB_GAIN, Clamp01(wanted[0]));
    alEffectf(s_Echo, AL_REVERB_DECAY_TIME, Clamp(wanted[1], 0.1f, 20));
    alEffectf(s_Echo, AL_REVERB_DECAY_HFRATIO, Clamp(wanted[2], 0.1f, 2));
    alEffectf(s_Echo, AL_REVERB_DENSITY, Clamp01(wanted[3]));
    // The slot copies the effect's parameters when it is attached, so this must come after the
    // changes above and be repeated for each of them.
    alAuxiliaryEffectSloti(s_Room, AL_EFFECTSLOT_EFFECT, ALint(wanted[0] > 0 ? s_Echo : AL_EFFECT_NULL));
}

const AtPhase s_Update(Phase::Sound, "sound", [](float unscaledDelta) { AudioMixer::Update(unscaledDelta); });

// Exists only so that the lambda runs during static initialisation and registers its handlers.
const bool s_IsListening = [] {
    Loop::OnQuit("sound", [] {
        if (s_Output) SDL_CloseAudioDevice(std::exchange(s_Output, 0)); // its thread must end before the program does
        // Lets a later update open a device again if the loop is started once more.
        s_HasLookedForOutput = false;
    });
    const auto setPaused = [](bool isPaused) {
        if (s_Output) SDL_PauseAudioDevice(s_Output, isPaused);
    };
    Platform::Paused().Add([=] { setPaused(true); });
    Platform::Resumed().Add([=] { setPaused(false); });
    return true;
}();

}

std::vector<AudioSource*>& AudioMixer::Sources() {
    // Never destroyed, so sources that go away while the program exits can still reach the list.
    static auto& sources = *new std::vector<AudioSource*>;
    return sources;
}

void AudioMixer::SetLimit(int voices) { s_Limit = std::clamp(voices, 1, 200); }
int AudioMixer::Mixed() { return s_Made - int(s_Free.size()); }
void AudioMixer::SetTap(std::function<void(std::span<const float>)> tap) { s_Tap = std::move(tap); }

/// Without a sound device each frame renders its own part, which must repeat exactly.
static bool IsReady(const JobHandle& decoding) {
    // Waiting here makes the answer independent of how fast the worker is: a sound is heard in the
    // frame that asked for it.
    if (!s_Output) decoding.Complete();
    return decoding.IsDone();
}

static void MixToOne(std::vector<int16_t>& samples) {
    // Works in place because the write index never passes the read index. {100, 300, -50, 50}
    // becomes {200, 0}; the sum is an int, so two loud samples do not overflow.
    for (size_t i = 0; i < samples.size() / 2; ++i) samples[i] = int16_t((samples[i * 2] + samples[i * 2 + 1]) / 2);
    samples.resize(samples.size() / 2);
}

AudioQueue::AudioQueue(const AudioClip& clip, int64_t from, bool isSpatial)
    : first(from),
      free(Pieces),
      m_Decoder(std::make_shared<Decoder>(Decoder{clip.File(), from, isSpatial && clip.Channels() == 2})) {
    // All buffers are made at once and then move between `free` and `pieces`; none is created
    // while playing.
    alGenBuffers(Pieces, free.data());
    pieces.reserve(Pieces);
}

AudioQueue::~AudioQueue() {
    // The channel must have let go of the buffers first, as Silence does, because OpenAL refuses
    // to delete those in use.
    for (const auto& [buffer, frames] : pieces) free.push_back(buffer);
    alDeleteBuffers(ALsizei(free.size()), free.data());
}

void AudioQueue::Decoder::Run(int count, bool isLooping) {
    // Opened on the first run, so the worker bears the cost of opening and seeking, not the main
    // thread.
    if (!stream) stream.emplace(file).Seek(from);
    // At 44100 Hz a piece has 2205 frames, which is 4410 samples in stereo.
    const size_t channels = size_t(stream->Channels()), size = size_t(stream->Rate() / PiecesPerSecond) * channels;
    // Expects that Queue has emptied `samples` and `pieces` since the last run; otherwise the
    // count would be wrong and old samples would be mixed down twice.
    for (bool isAtStart = false; int(pieces.size()) < count && !isAtEnd;) {
        const size_t start = samples.size();
        samples.resize(start + size);
        const int frames = stream->Read(std::span(samples).subspan(start));
        // A read may give fewer frames than asked for; the surplus is cut so that the pieces lie
        // without gaps.
        samples.resize(start + size_t(frames) * channels);
        if (frames > 0) {
            pieces.push_back(frames);
        } else {
            // Nothing read means the end: a looping clip goes back to the start. If the very next
            // read is empty too, it stops here instead of spinning forever.
            isAtEnd = !isLooping || isAtStart; // a damaged one may have nothing at all
            stream->Seek(0);
        }
        isAtStart = frames == 0;
    }
    if (isMixed) MixToOne(samples);
}

void AudioQueue::Queue(uint32_t channel, const AudioClip& clip) {
    const bool isStereo = clip.Channels() == 2 && !m_Decoder->isMixed;
    const int16_t* samples = m_Decoder->samples.data();
    for (const int frames : m_Decoder->pieces) {
        const int count = isStereo ? frames * 2 : frames;
        // The size is in bytes: 2205 stereo frames are 4410 samples and 8820 bytes. The library
        // copies them, so the vector can be cleared below. `free` cannot run out, as Fill never
        // asks for more pieces than it holds.
        alBufferData(free.back(), isStereo ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples, count * 2, clip.Rate());
        alSourceQueueBuffers(channel, 1, &free.back());
        pieces.push_back({free.back(), frames});
        free.pop_back();
        samples += count;
    }
    m_Decoder->samples.clear();
    m_Decoder->pieces.clear();
    isAtEnd = m_Decoder->isAtEnd;
}

// Asks for three pieces plus those that play in `seconds`, which the caller has scaled by pitch.
// At 60 frames a second that is 3 pieces, or 150 ms for some 17 ms played, so the queue fills up
// step by step.
void AudioQueue::Fill(uint32_t channel, const AudioClip& clip, bool isLooping, float seconds) {
    ALint played = 0;
    alGetSourcei(channel, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(channel, 1, &buffer);
        free.push_back(buffer);
        // Wraps for looping clips: in a clip of 1000000 frames, a last piece of 2000 that began at
        // 998000 brings this to 0.
        first = (first + pieces.front().second) % clip.Frames();
        pieces.erase(pieces.begin());
    }
    // The worker owns the decoder until its job is done, so nothing below may run before that.
    if (!m_Work.IsDone()) return;
    Queue(channel, clip);
    // A little more than what plays meanwhile: the queue grows over some frames.
    const int count = std::min(int(free.size()), 3 + int(seconds * PiecesPerSecond));
    if (isAtEnd || count == 0) return;
    // The job shares ownership of the decoder, which therefore outlives the queue if the voice is
    // silenced meanwhile.
    m_Work = Jobs::Run([decoder = m_Decoder, count, isLooping] { decoder->Run(count, isLooping); });
    // Without a device the job is complete here, so even a new voice has buffers before Mix plays
    // it.
    if (IsReady(m_Work)) Queue(channel, clip);
}

uint32_t AudioMixer::BufferOf(AudioClip& clip, bool isSpatial) {
    const bool isMixed = isSpatial && clip.m_Channels == 2; // the library places only single channels in space
    // Index 0 holds the original, 1 the mono downmix. Each is made when first needed and then
    // reused.
    uint32_t& buffer = clip.m_Buffers[isMixed];
    if (buffer) return buffer;
    std::vector<int16_t> samples;
    if (clip.m_File) {
        // While a decode is under way, later calls find `m_Decoded` set and do not start another.
        if (!clip.m_Decoded) clip.Decode();
        if (!IsReady(clip.m_Decoded->job)) return 0;
        // The decoded samples are given up once uploaded; if the other kind of buffer is needed
        // later, the clip is decoded again.
        samples = std::move(std::exchange(clip.m_Decoded, nullptr)->samples);
    } else {
        // A copy, since MixToOne would otherwise change the clip's own samples.
        samples = clip.m_Samples;
    }
    if (isMixed) MixToOne(samples);
    alGenBuffers(1, &buffer);
    alBufferData(buffer, clip.m_Channels == 2 && !isMixed ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 ALsizei(samples.size() * 2), clip.m_Rate);
    return buffer;
}

void AudioMixer::Forget(AudioClip& clip) {
    // No channel may still hold these buffers, and the clip must not be played afterwards, as the
    // ids stay in it.
    for (uint32_t& buffer : clip.m_Buffers)
        if (buffer) alDeleteBuffers(1, &buffer);
}

/// Where the library is in the clip; its end when it has stopped.
void AudioMixer::ReadCursor(AudioVoice& voice) {
    ALint state = 0, offset = 0;
    alGetSourcei(voice.channel, AL_SOURCE_STATE, &state);
    alGetSourcei(voice.channel, AL_SAMPLE_OFFSET, &offset);
    const int frames = voice.clip->Frames();
    if (!voice.queue)
        voice.cursor = state == AL_STOPPED ? frames : offset;
    else if (state != AL_STOPPED)
        voice.cursor = double((voice.queue->first + offset) % frames);
    else if (voice.queue->isAtEnd)
        voice.cursor = frames;
    else
        alSourcePlay(voice.channel); // the queue ran dry while the game was stalled
}

void AudioMixer::Silence(AudioVoice& voice) {
    if (!voice.channel) return;
    // Reads the position while the channel still knows it, so the voice can go on unheard and
    // later resume from there.
    ReadCursor(voice);
    alSourceStop(voice.channel);
    // Detaching works only on a stopped source, and must precede the reset, which deletes the
    // queue's buffers.
    alSourcei(voice.channel, AL_BUFFER, 0);
    voice.queue.reset();
    s_Free.push_back(std::exchange(voice.channel, 0));
}

void AudioMixer::Seek(AudioVoice& voice) {
    // The caller has already set the cursor. A voice without a channel needs nothing more, as
    // Start reads the cursor.
    if (voice.queue) { // starts anew from there
        // Silence overwrites the cursor with the old playing position, so the new one is kept
        // aside.
        const double cursor = voice.cursor;
        Silence(voice);
        voice.cursor = cursor;
    } else if (voice.channel) {
        alSourcei(voice.channel, AL_SAMPLE_OFFSET, ALint(voice.cursor));
    }
}

/// One voice as it is heard now.
struct AudioMixer::Heard {
    // Points into the source's list of voices, so it is valid only until Advance erases from that
    // list.
    AudioVoice* voice;
    float gain, pitch, blend;
    Vector3 direction; ///< from the ears, x right, y up, z forward
    bool isLooping;
    int priority;
    bool isWaiting = false; ///< for its samples
};

void AudioMixer::Update(float seconds) {
    // The library is not opened before the first voice exists; after that updates go on even when
    // all is quiet.
    const bool isUsed =
        s_Context || std::ranges::any_of(Sources(), [](AudioSource* source) { return !source->m_Voices.empty(); });
    if (!isUsed || !Open()) return;
    LookForOutput();
    const Ref<AudioListener> ears = AudioListener::Active();
    ApplyRoom(ears);
    static std::vector<Heard> heard;
    heard.clear();
    Listen(ears, seconds, heard);
    MergeCopies(heard);
    const std::span<Heard> loudest = TakeLoudest(heard);

    // Groups the changes of all voices, so that the rendering thread does not pick them up one by
    // one.
    alcSuspendContext(s_Context);
    for (Heard& now : loudest) Mix(now, seconds);
    alcProcessContext(s_Context);
    if (!s_Output) RenderFrame(seconds);
    // Comes after rendering, so that without a device the cursors include this frame's sound.
    Advance(heard, seconds);
}

/// Lists the voices of all sources as they are heard at the ears.
void AudioMixer::Listen(const Ref<AudioListener>& ears, float seconds, std::vector<Heard>& heard) {
    const Vector3 place = ears ? ears->Sceneling()->Position() : Vector3();
    const Quaternion toEars = ears ? ears->Sceneling()->Rotation().Inverse() : Quaternion();
    static Vector3 lastPlace;
    const auto velocity = [seconds](Vector3 from, Vector3 to) {
        // Above 200 units a second a move counts as a jump and gives no Doppler: 10 units in 1/60
        // s would be 600.
        const Vector3 v = seconds > 0 ? (to - from) / seconds : Vector3();
        return v.LengthSquared() < 200 * 200 ? v : Vector3(); // faster ones were teleported
    };
    const Vector3 earsVelocity = velocity(std::exchange(lastPlace, place), place);

    for (AudioSource* source : Sources()) {
        if (source->m_Voices.empty()) {
            // Forgets the place, so that a move made while silent does not bend the pitch of the
            // next sound.
            source->m_HasPlace = false;
            continue;
        }
        const Vector3 position = source->Sceneling()->Position(), towards = position - place;
        const Vector3 moved = source->m_HasPlace ? velocity(source->m_Place, position) : Vector3();
        source->m_Place = position;
        source->m_HasPlace = true;
        const float distance = towards.Length(), blend = source->m_SpatialBlend;
        const Vector3 direction = towards.Unit();
        float pitch = source->m_Pitch, gain = source->m_IsMuted ? 0 : source->m_Volume;
        if (blend > 0) {
            // Both are speeds along the line from ears to source: `closing` is the ears moving
            // towards it, `leaving` the source moving away.
            const float closing = Dot(earsVelocity, direction), leaving = Dot(moved, direction);
            const float shift =
                (SpeedOfSound + std::min(closing, 300.0f)) / (SpeedOfSound + std::max(leaving, -300.0f));
            // A source approaching at 34.3 gives 343 / 308.7, about 1.11 times the pitch. The
            // lower bound keeps a strong Doppler setting from turning the pitch to zero or below.
            pitch *= std::max(0.05f, 1 + (shift - 1) * source->m_Doppler * blend);
            // With a fade of 0.2 and a blend of 0.5 the factor is 0.6; at blend 0 distance has no
            // effect.
            gain *= 1 + (source->Fade(distance) - 1) * blend;
        }
        if (source->m_Group) gain *= source->m_Group->m_Volume;
        if (!source->m_IgnoresListener) gain *= ears ? AudioListener::Volume() : 0;
        for (AudioVoice& voice : source->m_Voices) {
            if (source->m_IsPaused) {
                // Not listed either, so the cursor stands still until the source is resumed.
                Silence(voice);
                continue;
            }
            if (voice.delay > 0) {
                voice.delay -= seconds;
                continue;
            }
            heard.push_back({&voice, gain * voice.volume, Clamp(pitch * voice.pitch, 0.01f, 16), blend,
                             toEars * direction, source->m_Loops && !voice.isOneShot, source->m_Priority});
        }
    }
}

/// Copies of one sound that begin at the same moment, such as all panes of a car, are one: the loudest. Their sum would
/// be a blast.
void AudioMixer::MergeCopies(std::span<Heard> heard) {
    static std::vector<Heard*> begun;
    begun.clear();
    for (Heard& now : heard) {
        // The mark stays with the voice, so a copy remains mute even after the louder one has
        // ended.
        if (now.voice->isCopy) now.gain = 0;
        if (now.voice->cursor > 0 || now.isLooping || now.gain == 0) continue;
        const auto same =
            std::ranges::find(begun, now.voice->clip.Get(), [](const Heard* one) { return one->voice->clip.Get(); });
        if (same == begun.end()) {
            begun.push_back(&now);
            continue;
        }
        Heard* quieter = &now;
        // Keeps the loudest so far in `begun`. Gains of 0.3, 0.5 and 0.4 leave only the 0.5,
        // instead of a sum of 1.2.
        if (now.gain > (*same)->gain) std::swap(quieter, *same);
        quieter->voice->isCopy = true;
        quieter->gain = 0;
    }
}

/// Silences those that nobody hears or for which there is no room. The rest stand at the front of the list.
std::span<AudioMixer::Heard> AudioMixer::TakeLoudest(std::span<Heard> heard) {
    const auto inaudible = std::ranges::partition(heard, [](const Heard& now) { return now.gain > Inaudible; });
    const size_t audible = heard.size() - inaudible.size(), count = std::min(audible, size_t(s_Limit));
    // By priority, then by loudness, with a bonus for those that are mixed already.
    const auto isBefore = [](const Heard& a, const Heard& b) {
        // Keeps voices of similar loudness from trading a channel back and forth: a mixed one at
        // 0.5 counts as 0.6 and holds out against a new one at 0.55.
        const float bonus = 1.2f;
        if (a.priority != b.priority) return a.priority < b.priority;
        return a.gain * (a.voice->channel ? bonus : 1) > b.gain * (b.voice->channel ? bonus : 1);
    };
    // Only separates the best `count` from the others; their order among themselves does not
    // matter.
    if (audible > count) std::ranges::nth_element(heard.first(audible), heard.begin() + count, isBefore);
    // Done before mixing, so that Start can reuse the channels released here.
    for (const Heard& now : heard.subspan(count)) Silence(*now.voice);
    return heard.first(count);
}

/// Gives a voice a channel and its samples. False while a worker decodes them, or when there are no more channels.
bool AudioMixer::Start(Heard& now) {
    AudioVoice& voice = *now.voice;
    const bool isStreamed = voice.clip->IsStreamed();
    const uint32_t buffer = isStreamed ? 0 : BufferOf(*voice.clip, now.blend > 0);
    // Advance holds the cursor of a waiting voice, so the sound is not cut at its beginning once
    // the samples arrive.
    now.isWaiting = !isStreamed && !buffer;
    if (now.isWaiting) return false;
    if (s_Free.empty()) {
        alGenSources(1, &voice.channel);
        if (!voice.channel) return false;
        ++s_Made;
        // Directions are already turned into the ears' frame, so the library must treat positions
        // as relative. This and the reverb send stay with the channel when it is reused.
        alSourcei(voice.channel, AL_SOURCE_RELATIVE, AL_TRUE);
        alSource3i(voice.channel, AL_AUXILIARY_SEND_FILTER, ALint(s_Room), 0, AL_FILTER_NULL);
    } else {
        voice.channel = s_Free.back();
        s_Free.pop_back();
    }
    if (isStreamed) {
        voice.queue = std::make_unique<AudioQueue>(*voice.clip, int64_t(voice.cursor), now.blend > 0);
    } else {
        alSourcei(voice.channel, AL_BUFFER, ALint(buffer));
        // An offset at or past the end would be refused by the library.
        alSourcei(voice.channel, AL_SAMPLE_OFFSET, ALint(std::min(voice.cursor, voice.clip->Frames() - 1.0)));
    }
    return true;
}

void AudioMixer::Mix(Heard& now, float seconds) {
    AudioVoice& voice = *now.voice;
    const bool isNew = !voice.channel;
    if (isNew && !Start(now)) return;
    if (voice.queue) voice.queue->Fill(voice.channel, *voice.clip, now.isLooping, seconds * now.pitch);
    // A gain of 2 is passed as 0.25, and Finish multiplies it back. Gains above 8 are cut.
    alSourcef(voice.channel, AL_GAIN, std::min(now.gain / HeadRoom, 1.0f));
    alSourcef(voice.channel, AL_PITCH, now.pitch);
    // A queue loops through its decoder, which seeks back to the start; looping in the library
    // would repeat the queued pieces instead.
    alSourcei(voice.channel, AL_LOOPING, now.isLooping && !voice.queue);
    const Vector3 direction = now.blend > 0 ? now.direction : Vector3();
    // OpenAL looks along negative z, hence the sign. A sound without blend sits at the listener
    // and is heard centred.
    alSource3f(voice.channel, AL_POSITION, direction.x, direction.y, -direction.z);
    alSourcef(voice.channel, AL_SOURCE_RADIUS,
              now.blend > 0 ? (1 - now.blend) * 4 : 0); // a large body sounds from all around
    if (isNew) alSourcePlay(voice.channel);
}

/// What the sound device's thread would have asked for in this time.
void AudioMixer::RenderFrame(float seconds) {
    // Fractions carry over: 1/64 s is 689.0625 frames, so 689 are rendered and 0.0625 stays owed.
    // The cap of one second bounds the work after a long stall.
    s_Owed = std::min(s_Owed + double(seconds) * Rate, double(Rate));
    const int frames = int(s_Owed);
    s_Owed -= frames;
    // With a tap set, silence is rendered too, so the recording keeps its length.
    if (frames == 0 || (!s_Tap && Mixed() == 0)) return;
    static std::vector<float> mix;
    mix.resize(size_t(frames) * 2);
    Render(mix.data(), frames);
    if (s_Tap) s_Tap(mix);
}

/// Those that are not mixed run on unheard. Whoever is at the end of his clip leaves.
void AudioMixer::Advance(std::span<const Heard> heard, float seconds) {
    for (const Heard& now : heard) {
        AudioVoice& voice = *now.voice;
        if (voice.channel) {
            ReadCursor(voice);
        } else if (!now.isWaiting) {
            // Half a second at 44100 Hz and pitch 2 moves it by 44100 frames.
            voice.cursor += double(seconds) * voice.clip->Rate() * now.pitch;
            if (now.isLooping) voice.cursor = std::fmod(voice.cursor, double(voice.clip->Frames()));
        }
    }
    for (AudioSource* source : Sources())
        std::erase_if(source->m_Voices, [](AudioVoice& voice) {
            if (voice.cursor < voice.clip->Frames()) return false;
            // Returns the channel to the pool before the voice is erased; otherwise it would be
            // lost.
            Silence(voice);
            return true;
        });
}

}
