/*
 * Describes the air track settings, clips and success sounds, to the engine. The names are string
 * literals, so they must be kept when a C++ member is renamed.
 */
#include "activities/side/aerial/AirTracksGlobalSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AirTracksGlobalSettings) {
    type.Field("checkpointClip", &AirTracksGlobalSettings::checkpointClip);
    type.Field("respawnClip", &AirTracksGlobalSettings::respawnClip);
    type.Field("areYouReadyClip", &AirTracksGlobalSettings::areYouReadyClip);
    type.Field("letsGoClip", &AirTracksGlobalSettings::letsGoClip);
    type.Field("endClip", &AirTracksGlobalSettings::endClip);
    type.Field("successSounds", &AirTracksGlobalSettings::successSounds);
}
