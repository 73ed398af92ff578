/*
 * Defines the setters of two audio classes, of which only AudioVolumeManager is described to the
 * engine; each setter just calls NotBuiltYet.
 */
#include "agents/AudioSourcePauseManager.h"
#include "agents/AudioVolumeManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AudioVolumeManager) {}

namespace App {

void AudioSourcePauseManager::SetPauseByView(bool) { engine::NotBuiltYet(); }
void AudioVolumeManager::SetSoundsVolume(float) { engine::NotBuiltYet(); }
void AudioVolumeManager::SetMusicVolume(float) { engine::NotBuiltYet(); }

}
