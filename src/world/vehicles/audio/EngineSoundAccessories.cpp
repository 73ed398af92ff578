// Sounds on top of the layered engine sound. They only read its state, and only content refers to them.
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/Tags.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/audio/RealisticEngineSound.h"

namespace App {

using engine::Curve, engine::List, engine::Random;

namespace {

using AccessoryClip = engine::Held<engine::AudioClip>;
using AccessorySource = engine::Ref<engine::AudioSource>;

/// What all accessories share. Their audio sources are authored, and no two accessories share an object.
class EngineSoundAccessory : public engine::Component {
    // A derived class supplies UpdateSound and SilenceAll, and OnFrame calls one of the two. The
    // helpers below do the work on the sources, so that volume, mixer group and the way of
    // silencing are the same for all accessories.
    ENGINE_TYPE(EngineSoundAccessory)
protected:
    void OnFirstFrame() override {
        if (!res) res = FindInParents<RealisticEngineSound>(true);
    }

    void OnFrame(float) override {
        // SilenceAll is repeated on every frame that fails this test, so it has to bear being
        // called on sources that are already silent.
        if (!res->IsEnabled() || !res->isCameraNear || !IsHeard()) return SilenceAll();
        UpdateSound();
    }

    // A disabled object gets no more frames to fall silent in, so it is done here.
    void OnObjectDisabled() override { SilenceAll(); }

    virtual void UpdateSound() = 0;
    virtual void SilenceAll() = 0;
    // Start calls this before each playback; an override can add settings of its own after the
    // engine sound's.
    virtual void Configure(engine::AudioSource& source) const { res->Configure(source); }

    /// Not in a vehicle that somebody other than the player drives.
    virtual bool IsHeard() const {
        // Without a vehicle nothing is heard; a vehicle without a driver is.
        const auto& vehicle = res->Vehicle();
        return vehicle && (!vehicle->driver || vehicle->driver->Tag() == Tags::Player);
    }

    // The share of the rev limit that the curves are read at: 3500 of 7000 gives 0.5. A limit of 0
    // gives 0 instead of a division by zero. The result is not clamped.
    float Revs() const { return res->maxRPMLimit > 0 ? res->engineCurrentRPM / res->maxRPMLimit : 0; }

    void Adjust(const AccessorySource& source, float volume, float pitch) const {
        // A volume of 0.5 with a masterVolume of 0.8 comes out as 0.4. Callers pass volumes
        // without masterVolume, or it would count twice.
        source->SetVolume(volume * masterVolume);
        // Keeps the pitch above zero, whatever the curves give.
        source->SetPitch(std::max(pitch, 0.01f));
    }

    /// From the beginning.
    void Start(const AccessorySource& source, const AccessoryClip& clip, bool loops, float volume, float pitch) const {
        // Silence may have disabled the source, so it has to be enabled before it can play.
        source->SetEnabled(true);
        Configure(*source);
        // After Configure, so that the accessory's own group wins over the engine sound's.
        if (audioMixer) source->SetGroup(audioMixer);
        Adjust(source, volume, pitch);
        source->SetClip(clip);
        source->SetLooping(loops);
        source->Play();
    }

    /// Starts the loop unless it plays.
    void Loop(const AccessorySource& source, const AccessoryClip& clip, float volume, float pitch) const {
        // A loop that already plays is only adjusted, so it does not jump back to its beginning on
        // each frame. A different clip is therefore not taken up until the source has been
        // silenced.
        if (source->IsEnabled() && source->IsPlaying())
            Adjust(source, volume, pitch);
        else
            Start(source, clip, true, volume, pitch);
    }

    void Silence(std::initializer_list<AccessorySource> sources) const {
        for (const AccessorySource& source : sources) {
            // Accepts sources that are not set, unlike Start and Adjust, which use theirs without
            // a check.
            if (!source) continue;
            if (destroyAudioSources)
                source->SetEnabled(false);
            else
                source->Stop();
        }
    }

    // For one-shots, which end by themselves. Without destroyAudioSources the source stays
    // enabled.
    void SleepWhenFinished(const AccessorySource& source) const {
        if (destroyAudioSources && !source->IsPlaying()) source->SetEnabled(false);
    }

    engine::Ref<RealisticEngineSound> res; ///< the nearest one above unless set
    float masterVolume = 1;
    engine::Held<engine::AudioGroup> audioMixer; ///< the engine sound's unless set
    bool destroyAudioSources = false;            ///< silent sources are disabled rather than stopped
};

/// One burst of pops when the throttle opens, and one when it closes again.
class MufflerBase : public EngineSoundAccessory {
    // The stages make one cycle: opening the throttle leads from Closed to Opened, the opening
    // burst to OpenPopsPlayed, and the end of a closing burst back to Closed. Two timers limit the
    // bursts, which are loops and would not end by themselves.
    ENGINE_TYPE(MufflerBase)
protected:
    // Asked once for each burst, when it starts, so a random choice holds until the burst is over.
    virtual AccessoryClip PickClip(bool isOn) const = 0;

private:
    enum class Stage { Closed, Opened, OpenPopsPlayed };
    // Compared with the volume after masterVolume: at a masterVolume of 0.5 a curve value of 0.16
    // gives 0.08 and no pop, while 0.2 gives 0.1 and a pop.
    static constexpr float QuietestPop = 0.09f;

    // Unlike the other accessories, mufflers are also heard on vehicles that somebody else drives.
    bool IsHeard() const override { return true; }
    void SilenceAll() override { Silence({onLoop, offLoop}); }

    void UpdateSound() override {
        const float revs = Revs();
        const float onVolume = mufflerOnVolCurve.At(revs), offVolume = mufflerOffVolCurve.At(revs);
        // The pitch follows the engine's curve just with playDuringShifting; otherwise it is the
        // multiplier alone.
        const float pitch = pitchMultiplier * (playDuringShifting ? res->medPitchCurve.At(revs) : 1);
        const bool mayPop = playDuringShifting || !res->isShifting;
        // Counts from Closed alone, so pressing the throttle again during a closing burst has no
        // effect until that burst is over.
        if (res->gasPedalPressing && oneShotController == Stage::Closed) oneShotController = Stage::Opened;

        // A shift pops whatever the stage and volume are. When that burst ends the stage is
        // Closed, so a throttle that is still held opens it anew and brings an opening burst too.
        if (playDuringShifting && res->isShifting)
            Pop(false, offVolume, pitchMultiplier);
        else if (!res->gasPedalPressing && oneShotController == Stage::OpenPopsPlayed &&
                 offVolume * masterVolume > QuietestPop && mayPop)
            Pop(false, offVolume, pitch);
        // While the volume is too low the stage waits at Opened. During a shift without
        // playDuringShifting the burst is skipped, not postponed, because the stage moves on all
        // the same.
        if (oneShotController == Stage::Opened && onVolume * masterVolume > QuietestPop) {
            if (mayPop) Pop(true, onVolume, pitch);
            oneShotController = Stage::OpenPopsPlayed;
        }

        if (m_OnTimer.Done()) {
            m_OnTimer.Stop();
            Silence({onLoop});
        }
        if (m_OffTimer.Done()) {
            m_OffTimer.Stop();
            Silence({offLoop});
            // Ends the cycle; the opening burst's timer above leaves the stage alone.
            oneShotController = Stage::Closed;
        }
    }

    void Pop(bool isOn, float volume, float pitch) {
        DurationTimer& timer = isOn ? m_OnTimer : m_OffTimer;
        const AccessorySource& source = isOn ? onLoop : offLoop;
        // UpdateSound calls this on each frame of a burst. While the timer runs, the call just
        // follows volume and pitch and does not lengthen the burst.
        if (timer.Running()) return Adjust(source, volume, pitch);
        // Looped, so that a clip shorter than playTime still fills the burst.
        Start(source, PickClip(isOn), true, volume, pitch);
        timer.Run(playTime);
    }

    bool playDuringShifting = false;
    float pitchMultiplier = 1;
    float playTime = 0.5f; ///< seconds of each burst
    AccessorySource offLoop, onLoop;
    Curve mufflerOffVolCurve, mufflerOnVolCurve; ///< over the revs
    Stage oneShotController = Stage::Closed;
    DurationTimer m_OnTimer, m_OffTimer;
};

// Plays the same clip for each burst of a kind.
class Muffler final : public MufflerBase {
    ENGINE_TYPE(Muffler)
    AccessoryClip PickClip(bool isOn) const override { return isOn ? onClip : offClip; }
    AccessoryClip offClip, onClip;
};

// Draws a clip from a list at the start of each burst.
class MufflerRandom final : public MufflerBase {
    ENGINE_TYPE(MufflerRandom)
    AccessoryClip PickClip(bool isOn) const override { return GetRandomElement(isOn ? onClip : offClip); }
    List<AccessoryClip> offClip, onClip;
};

/// One clunk for each gear shift.
class ShiftingSound : public EngineSoundAccessory {
    ENGINE_TYPE(ShiftingSound)
protected:
    virtual AccessoryClip PickClip() const { return shiftingSoundClip; }

private:
    void SilenceAll() override {
        Silence({shiftingSound});
        // A shift that is still going on when the sound is heard again gets a new clunk.
        playOnce = false;
    }

    void UpdateSound() override {
        // Just the first frame of a shift gets here, as playOnce then follows isShifting. The
        // random pitch, up to a tenth either way, keeps repeated shifts from sounding alike.
        if (res->isShifting && !playOnce) Start(shiftingSound, PickClip(), false, 1, Random::Range(0.9f, 1.1f));
        playOnce = res->isShifting;
        SleepWhenFinished(shiftingSound);
    }

    AccessoryClip shiftingSoundClip;
    AccessorySource shiftingSound;
    bool playOnce = false; ///< this shift has had its clunk
};

// Replaces the choice of clip and leaves the timing to the base; shiftingSoundClip is not used
// here.
class ShiftingSoundRandom final : public ShiftingSound {
    ENGINE_TYPE(ShiftingSoundRandom)
    AccessoryClip PickClip() const override { return GetRandomElement(shiftingSoundClips); }
    List<AccessoryClip> shiftingSoundClips;
};

/// Gear whine by the car's speed, and a one-shot at each change of the throttle.
class StraightCutGearbox : public EngineSoundAccessory {
    // The open and the closed throttle each have a loop and a one-shot. UpdateSound silences the
    // pair of the other state before it plays its own.
    ENGINE_TYPE(StraightCutGearbox)
protected:
    virtual AccessoryClip PickOneShot(bool isOn) const { return isOn ? oneShotOnClip : oneShotOffClip; }

private:
    void SilenceAll() override { Silence({onLoop, offLoop, oneShotOn, oneShotOff}); }

    // The base goes first, so that these distances replace any that the engine sound sets. Start
    // reaches this override for all four sources.
    void Configure(engine::AudioSource& source) const override {
        EngineSoundAccessory::Configure(source);
        source.SetMinDistance(minDistance);
        source.SetMaxDistance(maxDistance);
    }

    void UpdateSound() override {
        const bool isOn = res->gasPedalPressing;
        // The share of the top speed: 60 of 200 gives 0.3. Without a top speed it is 0.
        const float speed = res->carMaxSpeed > 0 ? res->carCurrentSpeed / res->carMaxSpeed : 0;
        // Under throttle the pedal scales the whine: a curve value of 0.8 at half pedal gives 0.4.
        // With the throttle closed the curve counts in full.
        const float volume = loopVolCurve.At(speed) * (isOn ? res->gasPedalValue : 1);
        const float pitch = loopPitchCurve.At(speed);
        const AccessorySource& oneShot = isOn ? oneShotOn : oneShotOff;
        Silence({isOn ? offLoop : onLoop, isOn ? oneShotOff : oneShotOn});
        // An empty m_Pedal differs from both states, so the first update plays a one-shot too.
        // SilenceAll does not reset it, so a change made in silence is heard on return.
        if (std::exchange(m_Pedal, isOn) != isOn) Start(oneShot, PickOneShot(isOn), false, volume, pitch);
        // Lets the rest of the one-shot follow the speed, as the loop does.
        Adjust(oneShot, volume, pitch);
        SleepWhenFinished(oneShot);
        Loop(isOn ? onLoop : offLoop, isOn ? onLoopClip : offLoopClip, volume, pitch);
    }

    AccessoryClip onLoopClip, offLoopClip, oneShotOnClip, oneShotOffClip;
    Curve loopVolCurve, loopPitchCurve; ///< over the speed, 0..1
    float minDistance = 1;              ///< metres
    float maxDistance = 40;             ///< metres
    AccessorySource onLoop, offLoop, oneShotOn, oneShotOff;
    std::optional<bool> m_Pedal; ///< the throttle at the last one-shot
};

// Draws the one-shots at random; the two loops are still the base's clips.
class StraightCutRandomGearbox final : public StraightCutGearbox {
    ENGINE_TYPE(StraightCutRandomGearbox)
    AccessoryClip PickOneShot(bool isOn) const override {
        return GetRandomElement(isOn ? oneShotOnClips : oneShotOffClips);
    }
    List<AccessoryClip> oneShotOnClips, oneShotOffClips;
};

/// One whine with the throttle open, another with it closed.
class SuperCharger final : public EngineSoundAccessory {
    ENGINE_TYPE(SuperCharger)
    void SilenceAll() override { Silence({chargerOnLoop, chargerOffLoop}); }

    void UpdateSound() override {
        const bool isOn = res->gasPedalPressing;
        // The two whines weigh the pedal in opposite ways. With a curve value of 0.8, a pedal at
        // 0.75 gives 0.6 while open, and one at 0.25 gives 0.6 while closed.
        const float volume = chargerVolCurve.At(Revs()) * (isOn ? res->gasPedalValue : 1 - res->gasPedalValue);
        Loop(isOn ? chargerOnLoop : chargerOffLoop, isOn ? chargerOnLoopClip : chargerOffLoopClip, volume,
             chargerPitchCurve.At(Revs()));
        Silence({isOn ? chargerOffLoop : chargerOnLoop});
    }

    AccessoryClip chargerOnLoopClip, chargerOffLoopClip;
    Curve chargerVolCurve, chargerPitchCurve; ///< over the revs
    AccessorySource chargerOnLoop, chargerOffLoop;
};

/// Spools up under throttle, and blows off when the throttle closes.
class TurboCharger final : public EngineSoundAccessory {
    // Three sounds share the work: one loop while spooling up, one near the rev limit, and a
    // one-shot on release. The loops give way to each other, but a blow-off rings out when the
    // throttle opens again.
    ENGINE_TYPE(TurboCharger)
    void SilenceAll() override { Silence({turboLoop, maxTurboLoop, oneShot}); }

    void UpdateSound() override {
        const float revs = Revs();
        // Keeps the previous state, so that a release is noticed once. SilenceAll leaves it alone,
        // so a release during silence is heard when the sound returns.
        const bool wasPressed = std::exchange(oneShotController, res->gasPedalPressing);
        if (!res->gasPedalPressing) {
            Silence({turboLoop, maxTurboLoop});
            if (!wasPressed) return;
            // Read at the moment of release: with the default threshold revs of 0.9 give a long
            // clip, and exactly 0.8 still a short one.
            const AccessoryClip clip = GetRandomElement(revs > longShotTreshold ? longShotClips : shortShotClips);
            Start(oneShot, clip, false, oneShotVolCurve.At(revs),
                  oneShotPitchCurve.At(revs) * Random::Range(0.85f, 1.2f));
        } else if (res->maxRPMVolCurve.At(revs) < 0.5f) {
            // Scaled by the pedal, unlike the loop near the limit, which follows the curve alone.
            Loop(turboLoop, turboLoopClip, chargerVolCurve.At(revs) * res->gasPedalValue, chargerPitchCurve.At(revs));
            Silence({maxTurboLoop});
        } else {
            // Without a rev limiter neither loop starts up here, as the spooling one is silenced
            // as well.
            if (res->useRPMLimit)
                Loop(maxTurboLoop, maxRpmLoopClip, chargerVolCurve.At(revs), chargerPitchCurve.At(revs));
            Silence({turboLoop});
        }
    }

    AccessoryClip turboLoopClip, maxRpmLoopClip;
    List<AccessoryClip> longShotClips, shortShotClips;
    Curve chargerVolCurve, chargerPitchCurve, oneShotVolCurve, oneShotPitchCurve; ///< over the revs
    float longShotTreshold = 0.8f; ///< revs above which the blow-off is a long one
    AccessorySource turboLoop, maxTurboLoop, oneShot;
    bool oneShotController = false; ///< the throttle has been open since the last blow-off
};

}
}

ENGINE_DESCRIBE(App::EngineSoundAccessory) {
    ENGINE_FIELD(res);
    ENGINE_FIELD(masterVolume);
    ENGINE_FIELD(audioMixer);
    ENGINE_FIELD(destroyAudioSources);
}
// The stage and the timers are left out, since they are run-time state.
ENGINE_DESCRIBE(App::MufflerBase) {
    ENGINE_FIELD(playDuringShifting);
    ENGINE_FIELD(pitchMultiplier);
    ENGINE_FIELD(playTime);
    ENGINE_FIELD(offLoop);
    ENGINE_FIELD(onLoop);
    ENGINE_FIELD(mufflerOffVolCurve);
    ENGINE_FIELD(mufflerOnVolCurve);
}
ENGINE_DESCRIBE(App::Muffler) {
    ENGINE_FIELD(offClip);
    ENGINE_FIELD(onClip);
}
// The names match those of Muffler, but each holds a list here, not a single clip.
ENGINE_DESCRIBE(App::MufflerRandom) {
    ENGINE_FIELD(offClip);
    ENGINE_FIELD(onClip);
}
ENGINE_DESCRIBE(App::ShiftingSound) {
    ENGINE_FIELD(shiftingSoundClip);
    ENGINE_FIELD(shiftingSound);
}
ENGINE_DESCRIBE(App::ShiftingSoundRandom) { ENGINE_FIELD(shiftingSoundClips); }
// m_Pedal is left out, as it has to start empty.
ENGINE_DESCRIBE(App::StraightCutGearbox) {
    ENGINE_FIELD(onLoopClip);
    ENGINE_FIELD(offLoopClip);
    ENGINE_FIELD(oneShotOnClip);
    ENGINE_FIELD(oneShotOffClip);
    ENGINE_FIELD(loopVolCurve);
    ENGINE_FIELD(loopPitchCurve);
    ENGINE_FIELD(minDistance);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(onLoop);
    ENGINE_FIELD(offLoop);
    ENGINE_FIELD(oneShotOn);
    ENGINE_FIELD(oneShotOff);
}
ENGINE_DESCRIBE(App::StraightCutRandomGearbox) {
    ENGINE_FIELD(oneShotOnClips);
    ENGINE_FIELD(oneShotOffClips);
}
ENGINE_DESCRIBE(App::SuperCharger) {
    ENGINE_FIELD(chargerOnLoopClip);
    ENGINE_FIELD(chargerOffLoopClip);
    ENGINE_FIELD(chargerVolCurve);
    ENGINE_FIELD(chargerPitchCurve);
    ENGINE_FIELD(chargerOnLoop);
    ENGINE_FIELD(chargerOffLoop);
}
// oneShot is the source of the blow-off, while oneShotController is run-time state and not listed.
ENGINE_DESCRIBE(App::TurboCharger) {
    ENGINE_FIELD(turboLoopClip);
    ENGINE_FIELD(maxRpmLoopClip);
    ENGINE_FIELD(longShotClips);
    ENGINE_FIELD(shortShotClips);
    ENGINE_FIELD(chargerVolCurve);
    ENGINE_FIELD(chargerPitchCurve);
    ENGINE_FIELD(oneShotVolCurve);
    ENGINE_FIELD(oneShotPitchCurve);
    ENGINE_FIELD(longShotTreshold);
    ENGINE_FIELD(turboLoop);
    ENGINE_FIELD(maxTurboLoop);
    ENGINE_FIELD(oneShot);
}
