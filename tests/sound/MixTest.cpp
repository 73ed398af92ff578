/*
 * Measures what the mixer puts out while the hero moves, fights and drives or the menu is open,
 * and holds it against limits. The Mix fixture taps the mixer's output; Listen() clears the
 * recording, runs an action and returns both sides as one. The tests hand that on to
 * ThroughPhone(), Loudness() and CountSounds(), which know nothing of the game and work on plain
 * samples.
 */
#include "engine/audio/AudioMixer.h"
#include "engine/storage/Preferences.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/NewProfile.h"
#include "support/PowerStage.h"
#include "world/combat/guns/WeaponInventory.h"

using namespace engine;
using support::Hold;
using support::Press;
using support::StepSeconds;

namespace {

constexpr float Silence = -90;

// 1 gives 0 dB and 0.1 gives -20. Zero is caught first because it has no logarithm.
float Decibels(double value) { return value > 0 ? std::max(Silence, float(20 * std::log10(value))) : Silence; }

/// What a phone's small speaker plays: next to nothing below 500 Hz.
std::vector<float> ThroughPhone(const std::vector<float>& sound) {
    // A second-order high-pass filter with its corner at 500 Hz. The 1.414 gives it the flat
    // Butterworth response, and the factors are divided by all beforehand, so that y needs no
    // factor of its own.
    const float turn = 2 * Pi * 500 / AudioMixer::Rate, width = std::sin(turn) / 1.414f, all = 1 + width;
    const float in = (1 + std::cos(turn)) / 2 / all, out1 = -2 * std::cos(turn) / all, out2 = (1 - width) / all;
    std::vector<float> heard(sound.size());
    float x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        // The weights 1, -2 and 1 cancel out for a constant input, which is why the lowest tones
        // vanish. The last two inputs and outputs may be moved on only after this line has used
        // them.
        const float y = in * (sound[i] - 2 * x1 + x2) - out1 * y1 - out2 * y2;
        x2 = std::exchange(x1, sound[i]);
        y2 = std::exchange(y1, y);
        heard[i] = y;
    }
    return heard;
}

/// At its loudest moment: an ear adds up what it hears within 0.2 seconds.
float Loudness(const std::vector<float>& sound) {
    const size_t window = AudioMixer::Rate / 5;
    double loudest = 0;
    // The windows overlap by three quarters, so a short bang is not split between two of them. The
    // sum is divided by a full window even when less is left: a steady level of 0.1 gives -20 dB
    // over 0.2 seconds, but -23 if it lasts only 0.1.
    for (size_t at = 0; at < sound.size(); at += window / 4) {
        double sum = 0;
        for (size_t i = at; i < std::min(at + window, sound.size()); ++i) sum += double(sound[i]) * sound[i];
        loudest = std::max(loudest, sum / double(window));
    }
    return Decibels(std::sqrt(loudest));
}

/// How many sounds begin; what follows within 0.18 seconds belongs to the one before, as the ball of a foot to its
/// heel.
int CountSounds(const std::vector<float>& sound) {
    // A moment is 20 milliseconds, so nine of them make the 0.18 seconds.
    constexpr int Moment = AudioMixer::Rate / 50, Shortest = 9;
    std::vector<float> levels;
    for (size_t at = 0; at + Moment <= sound.size(); at += Moment) {
        float sum = 0;
        for (size_t i = at; i < at + Moment; ++i) sum += sound[i] * sound[i];
        levels.push_back(sum);
    }
    // The threshold follows the loudest moment, so the count does not depend on the volume. At
    // least one whole moment must have been recorded.
    const float loud = *std::ranges::max_element(levels) / 5;
    // Begins at Shortest so that a sound in the very first moment counts.
    int count = 0, since = Shortest;
    for (const float level : levels) {
        const bool isNew = level > loud && since >= Shortest;
        count += isNew;
        since = isNew ? 0 : since + 1;
    }
    return count;
}

/// Listens where the camera is. SOUNDS=folder keeps what it hears for `tools/sound-levels`.
class Mix : public PowerStage {
protected:
    Mix() {
        AudioMixer::SetTap(
            [this](std::span<const float> part) { m_Heard.insert(m_Heard.end(), part.begin(), part.end()); });
    }
    // Takes the tap away while m_Heard still exists; the stage itself is torn down only after
    // this.
    ~Mix() override { AudioMixer::SetTap({}); }

    /// Both sides together, while something happens and for a while after it.
    std::vector<float> Listen(const std::string& name, const std::function<void()>& action, float after = 0.6f) {
        m_Heard.clear();
        action();
        StepSeconds(after);
        if (const char* folder = std::getenv("SOUNDS")) {
            std::filesystem::create_directories(folder);
            std::ofstream(std::filesystem::path(folder) / (name + ".f32"), std::ios::binary)
                .write(reinterpret_cast<const char*>(m_Heard.data()), std::streamsize(m_Heard.size() * sizeof(float)));
        }
        constexpr float LimiterFrom = 0.8f;
        // Left and right samples are counted singly here, before they are averaged.
        m_Limited = int(std::ranges::count_if(m_Heard, [](float value) { return std::abs(value) > LimiterFrom; }));
        std::vector<float> both(m_Heard.size() / 2);
        // The samples alternate between the two sides: 0.4 and 0.2 become 0.3.
        for (size_t i = 0; i < both.size(); ++i) both[i] = (m_Heard[2 * i] + m_Heard[2 * i + 1]) / 2;
        return both;
    }

    int m_Limited = 0; ///< samples of the last recording

private:
    std::vector<float> m_Heard;
};

}

TEST_F(Mix, StepsAreHeardHoweverFastHeIs) {
    const auto go = [] { StepSeconds(2.1f); };
    Hold(KeyCode::W);
    StepSeconds(1);
    // Nothing is recorded after the action, for he runs on: 2.1 seconds at 0.35 a step make six.
    EXPECT_NEAR(CountSounds(ThroughPhone(Listen("running", go, 0))), 6, 1); // one in 0.35 seconds
    hero->Sceneling()->SetPosition(Origin - Vector3{0, 0, 20});             // so that no wall ends the sprint
    Hold(KeyCode::LeftShift);
    StepSeconds(0.5f);
    EXPECT_NEAR(CountSounds(ThroughPhone(Listen("sprinting", go, 0))), 6, 1);
}

TEST_F(Mix, TheMenuHasMusicUnlessItIsOff) {
    const auto listen = [&](bool isOn) {
        Loop::ShutDown();
        // Written between the shutdown and the new start, so that the menu finds the setting when
        // it loads.
        Preferences::Shared().SetInt("SaveRoot>settingsSave|Param:musicEnabled", isOn);
        EXPECT_TRUE(support::StartScene("SceneSettings.Menu"));
        return Loudness(Listen(isOn ? "menu" : "silent menu", [] {}, 8));
    };
    EXPECT_GT(listen(true), -34);
    EXPECT_LT(listen(false), -45);
    const auto step = [] { Press(KeyCode::Down); };
    // Recorded but not judged, as the first key only brings the focus in. The music has been off
    // since listen(false), so the step after it is measured without music.
    Listen("first focus", step);
    EXPECT_GT(Loudness(Listen("step", step)), -42) << "the focus moves on";
}

TEST_F(Mix, WhatHappensIsHeardOnAPhone) {
    const auto hold = [](KeyCode key, float seconds) {
        Hold(key);
        StepSeconds(seconds);
        Hold(key, false);
    };
    const auto draw = [&](const char* weapon) {
        hero->WeaponInventory()->SwitchWeapon(App::SettingsManager::WeaponSettings()->Find(weapon));
        StepSeconds(2);
    };
    const auto shoot = [] {
        for (int shots = 0; shots < 3; ++shots) {
            Press(KeyCode::MouseLeft, 0.1f);
            StepSeconds(0.4f);
        }
    };
    const auto power = [&](const char* id) {
        FillEnergy();
        Slot(id);
        StepSeconds(1);
    };
    const auto drive = [&](const char* id) {
        const auto vehicle = SpawnVehicle(id, {6, 0.5f, 4});
        Seat(hero, vehicle);
    };
    const auto nothing = [] {};
    Vehicle victim;
    const auto place = [&](const char* id) {
        victim = SpawnVehicle(id, hero->Position() - Origin + hero->Sceneling()->Forward() * 14);
    };
    struct Act {
        const char* name;
        std::function<void()> prepare, act;
        float quietest, loudest; ///< decibels through a phone's speaker
    };
    // The order matters: the shift key pressed for the sprint stays down until the punch releases
    // it, and accelerating needs the car in which the entry before has seated him.
    const Act acts[] = {
        {"run", nothing, [&] { hold(KeyCode::W, 2); }, -37, -22},
        {"sprint", [&] { Hold(KeyCode::LeftShift); }, [&] { hold(KeyCode::W, 2); }, -36, -20},
        {"landing", nothing, [&] { hold(KeyCode::Space, 1.5f); }, -36, -18},
        {"punch", [&] { Hold(KeyCode::LeftShift, false); }, [&] { hold(KeyCode::MouseLeft, 0.1f); }, -37, -18},
        {"shockwave", [&] { power("Ability.GroundHit"); }, [&] { hold(PowerKey, 1.5f); }, -30, -13},
        {"frost", [&] { power("Ability.FrostBomb"); }, [&] { Press(PowerKey); }, -32, -13},
        {"pistol", [&] { draw("Weapon.Pistol"); }, shoot, -30, -14},
        {"explosion", nothing,
         [&] {
             const auto explosion = Place("Assets/templates/explosions/small.blueprint.json",
                                          hero->Position() - Origin + Vector3::Up + hero->Sceneling()->Forward() * 12);
             explosion->SetActive(true);
             explosion->FindComponent<AudioSource>()->Play();
             StepSeconds(1);
         },
         -24, -10},
        {"dying beast", [&] { place("Vehicle.TRex"); }, [&] { victim->Kill(); }, -45, -15},
        {"exploding car", [&] { place("Vehicle.Car"); }, [&] { victim->Kill(); }, -24, -10},
        {"car", [&] { drive("Vehicle.Car"); }, nothing, -45, -25},
        {"accelerating", nothing, [&] { hold(KeyCode::W, 3); }, -38, -18},
    };
    for (const Act& each : acts) {
        each.prepare();
        // Lets the noise of the preparation die away before the recording begins.
        StepSeconds(1);
        const std::vector<float> sound = Listen(each.name, each.act);
        const float heard = Loudness(ThroughPhone(sound));
        if (std::getenv("SOUNDS"))
            std::printf("%-14s %6.1f dB, on a phone %6.1f dB, %d samples in the limiter\n", each.name, Loudness(sound),
                        heard, m_Limited);
        EXPECT_GT(heard, each.quietest) << each.name;
        EXPECT_LT(heard, each.loudest) << each.name;
        EXPECT_LT(m_Limited, 100) << each.name; // a millisecond
    }
}
