/*
 * Keeps the enabled listeners in a stack whose last entry is the active one, so that disabling it
 * hands the role back to the one enabled before it.
 */
#include "engine/audio/AudioListener.h"
#include "engine/core/Describe.h"

namespace engine {

namespace {

std::vector<AudioListener*> s_Listeners; ///< enabled, the latest last
float s_Volume = 1;

}

AudioListener::~AudioListener() { OnObjectDisabled(); }
void AudioListener::OnObjectEnabled() { s_Listeners.push_back(this); }
// Erasing a pointer that is already gone does nothing, so disabling, marking as destroyed and the
// destructor may each call this.
void AudioListener::OnObjectDisabled() { std::erase(s_Listeners, this); }
Ref<AudioListener> AudioListener::Active() { return s_Listeners.empty() ? nullptr : s_Listeners.back(); }
float AudioListener::Volume() { return s_Volume; }
void AudioListener::SetVolume(float volume) { s_Volume = std::max(volume, 0.0f); }

}

ENGINE_DESCRIBE(engine::AudioListener) {}

ENGINE_DESCRIBE(engine::AudioLowPass) {
    ENGINE_FIELD(m_Cutoff);
    ENGINE_FIELD(m_Resonance);
}

ENGINE_DESCRIBE(engine::AudioReverb) {
    ENGINE_FIELD(m_Level);
    ENGINE_FIELD(m_DecayTime);
    ENGINE_FIELD(m_Brightness);
    ENGINE_FIELD(m_Density);
}
