#include "engine/audio/AudioListener.h"
#include "engine/core/Describe.h"

namespace engine {

namespace {

std::vector<AudioListener*> s_Listeners;   ///< enabled, the latest last
float s_Volume = 1;

}

AudioListener::~AudioListener() { OnObjectDisabled(); }
void AudioListener::OnObjectEnabled() { s_Listeners.push_back(this); }
void AudioListener::OnObjectDisabled() { std::erase(s_Listeners, this); }
Ref<AudioListener> AudioListener::Active() { return s_Listeners.empty() ? nullptr : s_Listeners.back(); }
float AudioListener::Volume() { return s_Volume; }
void AudioListener::SetVolume(float volume) { s_Volume = std::max(volume, 0.0f); }

}

ENGINE_DESCRIBE(engine::AudioListener) {}

ENGINE_DESCRIBE(engine::AudioLowPass) {
    type.Field("m_Cutoff", &engine::AudioLowPass::m_Cutoff);
    type.Field("m_Resonance", &engine::AudioLowPass::m_Resonance);
}

ENGINE_DESCRIBE(engine::AudioReverb) {
    type.Field("m_Level", &engine::AudioReverb::m_Level);
    type.Field("m_DecayTime", &engine::AudioReverb::m_DecayTime);
    type.Field("m_Brightness", &engine::AudioReverb::m_Brightness);
    type.Field("m_Density", &engine::AudioReverb::m_Density);
}
