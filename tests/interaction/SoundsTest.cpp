/*
 * Checks sound from the pool upward: reused audio objects, pausing behind screens, volume options,
 * radio stations, voices and the ambience of city areas. The tests on Sounds run in a small scene,
 * the last two in larger worlds. Much depends on clip length: the coin lasts under a second, so
 * the number of steps decides whether a source is still busy or free to be taken again.
 */
#include "engine/audio/AudioListener.h"
#include "engine/core/Describe.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/sound/AudioSourcePauseManager.h"
#include "foundation/sound/AudioVolumeManager.h"
#include "player/City.h"
#include "util/SmallScene.h"
#include "world/sound/AudioManager.h"
#include "world/sound/RadioPlayer.h"

using namespace App;
using engine::AudioSource;
using engine::Ref;
using engine::Vector3;

namespace {

struct Sounds : SmallScene {
    engine::Held<engine::AudioClip> coin = engine::Assets::Load<engine::AudioClip>("Assets/sounds/coin.ogg"); // 0.75 s
};

TEST_F(Sounds, ComeFromAPoolThatGrows) {
    const auto sounds =
        AddFrom(
            R"({"components": {"AudioManager": {"audioBlueprint": "#source/AudioSource"}}, "children": {"source": {"components": {"AudioSource": {}}}}})")
            ->FindComponent<AudioManager>();
    Run();
    EXPECT_FALSE(sounds->Play({}, {}, 1, 10));
    engine::List<Ref<AudioManager::Audio>> playing;
    for (int i = 0; i < 7; ++i) playing.Add(sounds->Play(coin, {float(i), 0, 0}, 1, 10));
    const auto nameOf = [](const Ref<AudioManager::Audio>& audio) { return audio->Sceneling()->Name(); };
    // The seventh sound goes beyond the first six and lands in Audio_7, so once the pool has grown
    // the names no longer follow the order of play.
    EXPECT_TRUE(nameOf(playing[0]) == "Audio_0" && nameOf(playing[5]) == "Audio_5" && nameOf(playing[6]) == "Audio_7");
    EXPECT_TRUE(playing[0]->AudioSource()->SpatialBlend() == 0 && playing[1]->AudioSource()->SpatialBlend() == 1);

    playing[3]->Stop();
    const auto taken = sounds->GetAudio();
    EXPECT_EQ(taken, playing[3]);
    taken->Play(coin, {}, 1, 10, 0.5f, engine::AudioRolloff::Linear, 20);
    EXPECT_NEAR(taken->AudioSource()->PlayPosition(), coin->Length() - 0.01f, 0.001f);
    Step(20);
    EXPECT_TRUE(taken->IsActive()) << "its holder looks after it";
    for (const auto& audio : playing) EXPECT_TRUE(audio == taken || !audio->IsActive());
    // GetAudio hands the object over: finished sounds that the manager played itself are recycled,
    // while this one stays active until its holder calls Update and stays out of the pool until
    // ReturnAudioToCache.
    taken->Update(float(engine::Time::SinceSceneLoaded()));
    EXPECT_FALSE(taken->IsActive());
    EXPECT_EQ(sounds->Play(coin, {}, 1, 10), playing[0]);
    for (int i = 0; i < 6; ++i) sounds->Play(coin, {}, 1, 10);
    EXPECT_FALSE(taken->IsActive());
    sounds->ReturnAudioToCache(taken);
    EXPECT_EQ(sounds->Play(coin, {}, 1, 10), taken);

    Step(20);
    engine::List<Ref<AudioManager::Audio>> speakers;
    for (int i = 0; i < 20; ++i) {
        // Nothing is played on these, so being handed out has to be enough to reserve an object.
        const auto audio = sounds->GetAudio();
        EXPECT_FALSE(speakers.Contains(audio)) << "two would interrupt each other";
        speakers.Add(audio);
    }
}

TEST_F(Sounds, WorldSoundsPauseBehindScreens) {
    Run();
    const auto source = [&](const char* name, const char* more = "") {
        const auto object = AddFrom(
            std::string(
                R"({"components": {"AudioSource": {"m_Clip": "Assets/sounds/city_loop.ogg", "m_Loops": true})") +
            more + "}}");
        object->SetParent({});
        object->SetName(name);
        return object->FindComponent<AudioSource>();
    };
    // Each source covers one case: car is ordinary, lamp is disabled during the pause, muted is
    // muted beforehand, silent has its loop stopped and a one-shot running, and radio has
    // CameraSounds, which exempts it.
    const auto car = source("car"), lamp = source("lamp"), muted = source("muted"), silent = source("silent"),
               radio = source("radio", R"(, "CameraSounds": {})");
    muted->SetMuted(true);
    silent->Stop();
    silent->PlayOneShot(coin);
    AudioSourcePauseManager pauses;
    // The argument tells whether the world may be heard: true lets sounds run, false pauses and
    // mutes them.
    pauses.SetPauseByView(true);
    EXPECT_TRUE(car->IsPlaying());
    pauses.SetPauseByView(false);
    // A repeated pause must not take the muted, stopped state for the original one, or car would
    // stay silent after the resume.
    pauses.SetPauseByView(false);
    EXPECT_TRUE(car->IsMuted() && !car->IsPlaying() && !radio->IsMuted() && radio->IsPlaying());
    lamp->SetEnabled(false);
    pauses.SetPauseByView(true);
    EXPECT_TRUE(car->IsPlaying() && muted->IsPlaying() && !lamp->IsPlaying() && silent->IsPlaying());
    EXPECT_TRUE(!car->IsMuted() && muted->IsMuted() && !lamp->IsMuted());
    Step(20);
    EXPECT_FALSE(silent->IsPlaying()) << "only the coin went on";
}

TEST_F(Sounds, FollowTheVolumeOptions) {
    const auto music =
        AddFrom(R"({"tag": "MusicPlayer", "components": {"AudioSource": {}, "MusicVolumeAudioSource": {}}})")
            ->FindComponent<AudioSource>();
    Options().musicVolume = 0.7f;
    Run();
    EXPECT_EQ(music->Volume(), 0.7f);
    Options().musicVolume = 0.2f;
    Options().Save();
    EXPECT_EQ(music->Volume(), 0.2f);

    const auto volumes = Add<AudioVolumeManager>();
    volumes->SetSoundsVolume(0.6f);
    volumes->SetMusicVolume(0.5f);
    // Music ignores the listener, so its 0.5 is set on the source itself. The 0.6 for other sounds
    // goes to the listener and does not scale it.
    EXPECT_TRUE(music->IsIgnoringListener() && music->Volume() == 0.5f && engine::AudioListener::Volume() == 0.6f);
    volumes->SetIsPaused(true);
    // A volume set during the pause is kept and takes effect on resume; until then the listener
    // stays at 0.
    volumes->SetSoundsVolume(0.3f);
    EXPECT_EQ(engine::AudioListener::Volume(), 0);
    volumes->SetIsPaused(false);
    EXPECT_EQ(engine::AudioListener::Volume(), 0.3f);
    // The listener's volume is static and would carry over into later tests.
    engine::AudioListener::SetVolume(1);
}

TEST_F(Sounds, RadioPlayback) {
    const auto radio = AddFrom(R"({"components": {"AudioSource": {}, "RadioPlayer": {"stations": [
        {"Name": "A", "Clips": ["Assets/sounds/coin.ogg", "Assets/sounds/horn.ogg"]}, {"Name": "silence"}, {"Name": "C", "Clips": ["Assets/sounds/coin.ogg"]}]}}})")
                           ->FindComponent<RadioPlayer>();
    const auto source = radio->FindComponent<AudioSource>();
    Run();
    int changes = 0;
    radio->Changed().Add(radio.Get(), [&] { ++changes; });
    EXPECT_EQ(radio->Name(), "OFF");
    radio->SetNextStation();
    EXPECT_EQ(radio->Name(), "A");
    Step();
    auto last = source->Clip();
    // Station A has two clips, so no repeat means strict alternation. Up to 40 steps are allowed
    // for each change.
    for (int song = 0; song < 4; ++song) {
        EXPECT_TRUE(source->IsPlaying());
        for (int frame = 0; frame < 40 && source->Clip() == last; ++frame) Step();
        EXPECT_FALSE(source->Clip() == last) << "no song twice in a row";
        last = source->Clip();
    }
    radio->SetNextStation();
    EXPECT_EQ(radio->Name(), "C");
    // Stations wrap round in both directions, and the one without clips is passed over.
    radio->SetNextStation();
    EXPECT_EQ(radio->Name(), "A");
    radio->SetPreviousStation();
    EXPECT_EQ(radio->Name(), "C");
    radio->Stop();
    EXPECT_TRUE(radio->Name() == "OFF" && !source->IsPlaying() && changes > 0);
    // Index 1 is the station without clips, so C is played instead, after a delay: still off at 18
    // steps, on at 22.
    radio->StarRadio(1, false);
    Step(18);
    EXPECT_TRUE(radio->IsStopped());
    Step(4);
    EXPECT_TRUE(radio->Name() == "C" && source->IsPlaying());
    radio->StarRadio(1, true);
    radio->SetNextStation();
    const std::string chosen = radio->Name();
    // 25 steps are more than the delayed start above needed, so a start still pending would show
    // as a changed station.
    Step(25);
    EXPECT_EQ(radio->Name(), chosen);
}

}

TEST_F(HighGround, PeopleHaveVoices) {
    const auto sounds = director->AudioManager();
    for (const float seconds : {sounds->PlayPainfulScream(hero), sounds->PlayScaredScream(hero, true),
                                sounds->PlayReactionSound(hero, ReactionType::Explosion)})
        EXPECT_GT(seconds, 0.3f);
    EXPECT_TRUE(hero->Audio()->IsPlaying());
    EXPECT_EQ(sounds->PlayReactionSound(hero, ReactionType::NotSet), 0);
}

TEST_F(City, EachAreaHasItsAmbience) {
    const auto ears = engine::Sceneling::Create("ears")->AddComponent<engine::AudioListener>()->Sceneling();
    const struct {
        Vector3 place;
        const char* heard;
        bool isMuffled;
    } cases[] = {{{300, 22, 300}, "street", false},       {{250, 22, 330}, "street park", false},
                 {{300, 22, 215}, "street beach", false}, {{264, 19, 330}, "park underwater", true},
                 {{300, 15, 100}, "underwater", true},    {{300, 30, 0}, "sea", false},
                 {{490, 60, 1140}, "woods", false},       {{300, 270, 300}, "", false},
                 {{300, 22, 300}, "street", false}};
    for (const auto& c : cases) {
        ears->SetPosition(c.place);
        // A part counts as heard at any volume above 0, so the wait has to outlast the fades
        // between places. The last case repeats the first after the silence high up, so the street
        // has to come back.
        Wait(3.2f);
        std::string heard;
        for (const char* part : {"street", "park", "woods", "beach", "sea", "underwater"})
            if (engine::Scenes::FindByName("ambience")->FindChild(part)->FindComponent<AudioSource>()->Volume() > 0)
                heard += (heard.empty() ? "" : " ") + std::string(part);
        EXPECT_EQ(heard, c.heard);
        EXPECT_EQ(ears->FindComponent<engine::AudioLowPass>()->IsEnabled(), c.isMuffled) << c.heard;
    }
}
