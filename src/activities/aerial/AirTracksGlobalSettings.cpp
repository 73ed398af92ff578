/*
 * Lists the six fields of AirTracksGlobalSettings for the engine, the single clips and the list
 * alike.
 */
#include "activities/aerial/AirTracksGlobalSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AirTracksGlobalSettings) {
    ENGINE_FIELD(checkpointClip);
    ENGINE_FIELD(respawnClip);
    ENGINE_FIELD(areYouReadyClip);
    ENGINE_FIELD(letsGoClip);
    ENGINE_FIELD(endClip);
    ENGINE_FIELD(successSounds);
}
