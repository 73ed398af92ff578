#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// The listener, usually on the main camera. The one enabled last is used; without one, only sources that ignore the
/// listener are audible.
class AudioListener final : public Builtin {
    ENGINE_TYPE(AudioListener)
public:
    ~AudioListener() override;
    static Ref<AudioListener> Active();
    /// Of everything that does not ignore the listener.
    static float Volume();
    static void SetVolume(float volume);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }
};

/// On the listener's object: muffles all sounds, as under water.
class AudioLowPass final : public Builtin {
    ENGINE_TYPE(AudioLowPass)
public:
    float m_Cutoff = 5000;    ///< hertz
    float m_Resonance = 0.7f; ///< above 0.7 it boosts the cut-off frequency
};

/// On the listener's object: room reverb for all sounds.
class AudioReverb final : public Builtin {
    ENGINE_TYPE(AudioReverb)
public:
    float m_Level = 0.3f;      ///< 0..1
    float m_DecayTime = 1.5f;  ///< seconds
    float m_Brightness = 0.8f; ///< decay of high frequencies relative to low ones, 0.1..2
    float m_Density = 1;       ///< 0..1
};

}
