/*
 * Plays made-up tones and sound files through the audio mixer and judges them mostly by the
 * samples that come out. A tap collects the mix while the loop is stepped by hand, 0.02 seconds at
 * a time. Hear empties the collected mix, steps the loop and returns the loudness of one side;
 * Loudness and Hertz look at what was collected last, so they must follow it. Tap, volume and
 * voice limit are static, which is why the fixture puts them back after each test.
 */
#include "engine/assets/Assets.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/loop/Loop.h"
#include "engine/math/Math.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

constexpr int Rate = AudioMixer::Rate;

/// Hears what is mixed, left and right.
struct Sound : testing::Test {
    // Left and right samples alternate, so a side is read in steps of two: even indexes are left,
    // odd ones right.
    std::vector<float> mix;
    Ref<Sceneling> ears = Sceneling::Create("ears");
    Ref<AudioListener> listener = ears->AddComponent<AudioListener>();

    Sound() {
        AudioMixer::SetTap([this](std::span<const float> part) { mix.insert(mix.end(), part.begin(), part.end()); });
    }
    ~Sound() override {
        // The tap holds a pointer to this fixture and must go before the fixture does; volume and
        // limit would carry over into the next test.
        AudioMixer::SetTap({});
        AudioListener::SetVolume(1);
        AudioMixer::SetLimit(48);
        Loop::ShutDown();
    }

    // A sine in one channel. With the default loudness its peak is 0.25 and its root mean square
    // about 0.18.
    static Held<AudioClip> Tone(float hertz, float seconds, float loudness = 0.25f) {
        std::vector<int16_t> samples(size_t(seconds * Rate));
        for (size_t i = 0; i < samples.size(); ++i)
            samples[i] = int16_t(loudness * 32767 * std::sin(2 * Pi * hertz * float(i) / Rate));
        return NewAsset<AudioClip>("tone", std::move(samples), 1, Rate);
    }
    static Ref<AudioSource> Source(const Held<AudioClip>& clip, Vector3 position = {}, float blend = 0) {
        const auto object = Sceneling::Create("source");
        object->SetPosition(position);
        const auto source = object->AddComponent<AudioSource>();
        source->SetClip(clip);
        source->SetSpatialBlend(blend);
        source->SetMaxDistance(100);
        return source;
    }
    /// Loudness of a side (0 left, 1 right) while so many seconds pass.
    float Hear(float seconds, int side = 0) {
        mix.clear();
        // Time is rounded to whole steps: 0.113 seconds become 6 steps, which is 0.12.
        for (int i = int(seconds / 0.02f + 0.5f); i > 0; --i) Loop::Step(0.02);
        return Loudness(side);
    }
    // Root mean square of one side, to which half of the samples belong. An empty mix counts as
    // silence instead of dividing by zero.
    float Loudness(int side) const {
        double sum = 0;
        for (size_t i = side; i < mix.size(); i += 2) sum += mix[i] * mix[i];
        return mix.empty() ? 0 : float(std::sqrt(sum / (double(mix.size()) / 2)));
    }
    /// How often the mix passes through zero upwards in a second.
    float Hertz() const {
        int count = 0;
        // Over 0.2 seconds a tone of 440 gives about 88 crossings, so one more or less shifts the
        // result by 5.
        for (size_t i = 2; i < mix.size(); i += 2) count += mix[i - 2] < 0 && mix[i] >= 0;
        return float(count) * Rate / (float(mix.size()) / 2);
    }
};

}

TEST_F(Sound, PlaysToTheEndAndMixesOneShots) {
    const auto source = Source(Tone(440, 0.5f));
    EXPECT_EQ(Hear(0.1f), 0);
    source->Play();
    const float one = Hear(0.2f);
    EXPECT_GT(one, 0.1f);
    EXPECT_NEAR(Hertz(), 440, 10);
    EXPECT_NEAR(source->PlayPosition(), 0.2f, 0.01f);
    source->PlayOneShot(source->Clip(), 3);
    // The one-shot starts at 0.2 seconds, after 88 whole periods of the tone, so both are in phase
    // and add up to well over twice the loudness.
    EXPECT_GT(Hear(0.1f), 2 * one);
    Hear(0.22f); // the clip is over, the one-shot not yet
    EXPECT_TRUE(source->IsPlaying());
    Hear(0.3f);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Hear(0.1f), 0);

    source->PlayOneShot(source->Clip());
    source->PlayDelayed(0.3f);
    Hear(0.1f);
    // Stop ends the one-shot and also calls off the delayed start, which would otherwise fall 0.2
    // seconds into the stretch heard next.
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_LT(Hear(0.5f), 0.01f);
}

TEST_F(Sound, CopiesThatBeginTogetherAreOne) {
    const auto tone = Tone(440, 0.5f);
    const auto first = Source(tone), second = Source(tone);
    first->SetVolume(0.5f);
    second->Play();
    const float one = Hear(0.2f);
    second->Stop();
    first->Play();
    second->Play();
    // Summed, the two would give 1.5 times the loudness; instead the result is that of the louder
    // one, and the quieter still counts as playing.
    EXPECT_NEAR(Hear(0.2f), one, 0.01f * one);
    EXPECT_TRUE(first->IsPlaying());
    second->Play(); // alone
    EXPECT_NEAR(Hear(0.2f), one, 0.05f * one);
    first->Play();
    // The second is 0.2 seconds ahead by now, 88 whole periods, so the tones reinforce each other
    // rather than cancel.
    EXPECT_GT(Hear(0.08f), 1.05f * one) << "a later one is heard beside it";
}

TEST_F(Sound, PausesAndGoesOn) {
    const auto source = Source(Tone(440, 0.5f));
    // A position set before Play is where it starts: 0.1 and another 0.1 heard make 0.2, and the
    // pause adds nothing.
    source->SetPlayPosition(0.1f);
    source->Play();
    Hear(0.1f);
    source->Pause();
    Hear(0.5f);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_NEAR(source->PlayPosition(), 0.2f, 0.01f);
    source->Play();
    Hear(0.1f);
    EXPECT_NEAR(source->PlayPosition(), 0.3f, 0.01f);
    source->SetLooping(true);
    // Half a second is the whole length of the clip, so looping brings the position back to 0.3.
    Hear(0.5f);
    EXPECT_NEAR(source->PlayPosition(), 0.3f, 0.01f);
    source->Sceneling()->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    source->Sceneling()->SetActive(true); // starts by itself, from the beginning
    Hear(0.1f);
    EXPECT_NEAR(source->PlayPosition(), 0.1f, 0.01f);
}

TEST_F(Sound, PansAndAttenuates) {
    const struct {
        Vector3 at;
        float left, right;
    } cases[]{
        // loudness beside that of a near one in front
        {{0, 0, 1}, 1, 1},          {{10, 0, 0}, 0, 0.13f}, {{-10, 0, 0}, 0.13f, 0},
        {{0, 0, 50}, 0.01f, 0.01f}, {{0, 0, 150}, 0, 0},
    };
    float front = 0;
    for (const auto& c : cases) {
        const auto source = Source(Tone(300, 1), c.at, 1);
        source->SetLooping(true); // a single sound strays in loudness
        source->Play();
        Hear(0.1f);
        // Loudness must come second, since it reads the right side of the stretch that Hear has
        // just recorded.
        const float left = Hear(0.2f, 0), right = Loudness(1);
        // The first case is the measure for the others and has to stay first.
        if (front == 0) front = left;
        EXPECT_NEAR(left / front, c.left, 0.04f) << c.at.x << ' ' << c.at.z;
        EXPECT_NEAR(right / front, c.right, 0.04f) << c.at.x << ' ' << c.at.z;
        source->Sceneling()->DestroyNow();
    }
    ears->SetEulerAngles({0, 90, 0}); // looks right: what was there is in front now
    const auto source = Source(Tone(300, 1), {1, 0, 0}, 1);
    source->SetLooping(true);
    source->Play();
    EXPECT_NEAR(Hear(0.3f, 0), Loudness(1), 0.01f);
}

TEST_F(Sound, DopplerRaisesThePitch) {
    const auto source = Source(Tone(400, 4), {0, 0, 60}, 1);
    source->SetRolloff(AudioRolloff::Linear);
    source->Play();
    // The loop is stepped here without Hear, so the mix must be emptied by hand.
    mix.clear();
    for (int i = 0; i < 50; ++i) {
        source->Sceneling()->Translate({0, 0, -0.68f}); // 34 m/s, a tenth of the speed of sound
        Loop::Step(0.02);
    }
    // Closing in at a tenth of the speed of sound gives 400 / (1 - 0.1), about 444.
    EXPECT_NEAR(Hertz(), 444, 8);
}

TEST_F(Sound, ListenerVolumeSwitchAndGroups) {
    const auto effect = Source(Tone(300, 9)), music = Source(Tone(300, 9));
    effect->Play();
    const float full = Hear(0.2f);
    AudioListener::SetVolume(0.5f);
    EXPECT_NEAR(Hear(0.2f) / full, 0.5f, 0.1f);
    const auto group = NewAsset<AudioGroup>("effects");
    group->m_Volume = 0.5f;
    effect->SetGroup(group);
    Hear(0.05f);
    // Listener and group multiply: 0.5 times 0.5.
    EXPECT_NEAR(Hear(0.2f) / full, 0.25f, 0.02f);
    listener->SetEnabled(false);
    Hear(0.05f);
    EXPECT_LT(Hear(0.2f), 0.001f);
    music->SetIgnoringListener(true);
    music->Play();
    // Neither the volume of 0.5 nor the disabled listener touches this source, while the effect
    // stays silent.
    EXPECT_NEAR(Hear(0.2f) / full, 1, 0.05f);
}

TEST_F(Sound, LowPassRemovesHighFrequencies) {
    const auto pass = ears->AddComponent<AudioLowPass>();
    pass->m_Cutoff = 500;
    float loudness[2];
    for (int i = 0; i < 2; ++i) {
        const auto source = Source(Tone(i ? 4000 : 100, 1));
        source->Play();
        Hear(0.1f);
        loudness[i] = Hear(0.2f);
        source->Sceneling()->DestroyNow();
    }
    EXPECT_GT(loudness[0], 0.1f);
    // 4000 is eight times the cutoff. A first-order filter would leave about an eighth of the
    // tone, so this asks for a steeper one.
    EXPECT_LT(loudness[1], loudness[0] / 30);
}

TEST_F(Sound, LowPassIsSwitchedWithoutAClick) {
    const auto pass = ears->AddComponent<AudioLowPass>();
    pass->m_Cutoff = 700;
    Source(Tone(110, 3))->Play(); // not where it was when the filter ran last
    const auto edge = [&] {       // the sharpest bend; a tone that is heard through and beside the filter bends little
        Hear(0.1f);
        float sharpest = 0;
        // Second difference of the left side: near zero on a smooth wave, while a jump shows at
        // its full height.
        for (size_t i = 4; i < mix.size(); i += 2)
            sharpest = std::max(sharpest, std::abs(mix[i] - 2 * mix[i - 2] + mix[i - 4]));
        return sharpest;
    };
    Hear(0.113f);
    const float steady = edge();
    for (const bool isOn : {false, true, false, true}) {
        pass->SetEnabled(isOn);
        EXPECT_LT(edge(), 3 * steady) << isOn;
        // Switches come every 0.16 seconds, 17.6 periods of the tone, so each meets the wave at
        // another point.
        Hear(0.06f);
    }
}

TEST_F(Sound, ReverbRingsOn) {
    const auto source = Source(Tone(300, 0.2f));
    source->Play();
    Hear(0.3f);
    EXPECT_LT(Hear(0.2f), 0.0001f);
    ears->AddComponent<AudioReverb>()->m_Level = 1;
    source->Play();
    Hear(0.3f);
    EXPECT_GT(Hear(0.2f), 0.001f);
}

TEST_F(Sound, VoicesBeyondTheLimitBecomeVirtual) {
    AudioMixer::SetLimit(4);
    std::vector<Ref<AudioSource>> many;
    for (int i = 0; i < 20; ++i) {
        // Each source gets a clip of its own, since copies of one clip that begin together would
        // be mixed as one.
        many.push_back(Source(Tone(300, 1, 0.05f)));
        many.back()->SetPriority(i == 13 ? 0 : 128);
        many.back()->SetVolume(i == 13 ? 0.1f : 0.5f);
        many.back()->Play();
    }
    Hear(0.5f);
    EXPECT_EQ(AudioMixer::Mixed(), 4);
    // Sources beyond the limit keep time too, and end on time below.
    for (const auto& source : many) EXPECT_NEAR(source->PlayPosition(), 0.5f, 0.01f);
    Hear(0.55f);
    for (const auto& source : many) EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Sound, SpectrumShowsTheToneOfASilentSource) {
    // The 512 bands reach up to half the rate, so this tone lies on band 100.
    const auto source = Source(Tone(Rate / 2.0f * 100 / 512, 1, 1));
    source->SetMuted(true);
    std::array<float, 512> bands;
    source->Spectrum(bands);
    EXPECT_EQ(std::ranges::max(bands), 0);
    source->Play();
    Hear(0.1f);
    source->Spectrum(bands);
    EXPECT_EQ(std::ranges::max_element(bands) - bands.begin(), 100);
    EXPECT_NEAR(bands[100], 1, 0.05f);
    EXPECT_LT(bands[110], 0.001f);
}

TEST_F(Sound, ReadsCompressedFilesAndLoopsThemWithoutAGap) {
    const auto clip = Assets::Load<AudioClip>("Assets/sounds/engine_loop.ogg");
    ASSERT_TRUE(clip);
    EXPECT_GT(clip->Length(), 0.5f);
    const auto source = Source(clip);
    source->SetLooping(true);
    source->Play();
    Hear(clip->Length() - 0.1f);
    const float before = Loudness(0);
    EXPECT_GT(before, 0.01f);
    EXPECT_NEAR(Hear(0.2f) / before, 1, 0.4f); // over the seam
    float steepest = 0;
    for (size_t i = 2; i < mix.size(); i += 2) steepest = std::max(steepest, std::abs(mix[i] - mix[i - 2]));
    EXPECT_LT(steepest, 0.25f); // no click
}

TEST_F(Sound, CorruptClipsDoNotBlock) {
    std::ifstream stream("content/sounds/city_loop.ogg", std::ios::binary);
    static std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(stream), {}}; // outlives the source
    std::fill(bytes.begin() + 4400, bytes.end() - 5000, uint8_t(0)); // head and end say that it is long and whole
    const auto source = Source(NewAsset<AudioClip>("damaged", std::make_shared<const std::span<const uint8_t>>(bytes)));
    source->SetLooping(true);
    source->Play();
    Hear(3);
    // Although it loops, a source whose clip yields no more samples must end rather than look for
    // them forever.
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Sound, LongClipsAreStreamed) {
    const auto clip = Assets::Load<AudioClip>("Assets/sounds/city_loop.ogg");
    ASSERT_TRUE(clip && clip->IsStreamed());
    const auto source = Source(clip);
    source->SetLooping(true);
    source->Play();
    Hear(5);
    EXPECT_GT(Loudness(0), 0.001f);
    EXPECT_NEAR(source->PlayPosition(), 5, 0.05f);
    source->SetPlayPosition(clip->Length() - 1);
    Hear(0.5f);
    const float before = Loudness(0);
    EXPECT_NEAR(source->PlayPosition(), clip->Length() - 0.5f, 0.05f);
    EXPECT_NEAR(Hear(1) / before, 1, 0.6f); // over the seam
    EXPECT_NEAR(source->PlayPosition(), 0.5f, 0.05f);

    std::array<float, 64> heard, silent;
    source->Spectrum(heard);
    EXPECT_GT(std::ranges::max(heard), 0.0001f);
    source->SetMuted(true);
    Hear(0.02f);
    // One step has moved it from 0.5 to 0.52. The spectrum is asked for right after this jump,
    // with no step between, and must still show sound though the source is muted.
    source->SetPlayPosition(0.52f);
    source->Spectrum(silent);
    EXPECT_GT(std::ranges::max(silent), 0.0001f);

    source->SetMuted(false);
    source->SetLooping(false);
    source->SetPlayPosition(clip->Length() - 0.3f);
    Hear(0.2f);
    EXPECT_TRUE(source->IsPlaying());
    Hear(0.2f);
    EXPECT_FALSE(source->IsPlaying());
}
