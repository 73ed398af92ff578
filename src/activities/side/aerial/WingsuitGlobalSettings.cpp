/*
 * Describes the wingsuit settings to the engine in two parts: WingsuitData has the values of a
 * suit, and WingsuitGlobalSettings has the sounds, collider, timing and camera values along with
 * the suit data. WingsuitData::Control is defined here as well, as a call to
 * engine::NotBuiltYet().
 */
#include "activities/side/aerial/WingsuitGlobalSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/physics/Body.h"

// Data members are listed here; Control is an ordinary C++ function and is not part of the
// description. A new tuning value needs its own line to become known to the engine under a name.
ENGINE_DESCRIBE(App::WingsuitData) {
    type.Field("wingsuitName", &WingsuitData::wingsuitName);
    type.Field("speedRank", &WingsuitData::speedRank);
    type.Field("acrobaticsRank", &WingsuitData::acrobaticsRank);
    type.Field("flareRank", &WingsuitData::flareRank);
    type.Field("difficultyRank", &WingsuitData::difficultyRank);
    type.Field("speed", &WingsuitData::speed);
    type.Field("speedCurve", &WingsuitData::speedCurve);
    type.Field("acrobatics", &WingsuitData::acrobatics);
    type.Field("lift", &WingsuitData::lift);
    type.Field("dragBase", &WingsuitData::dragBase);
    type.Field("dragMultiplier", &WingsuitData::dragMultiplier);
    type.Field("dragCurve", &WingsuitData::dragCurve);
    type.Field("flare", &WingsuitData::flare);
    type.Field("flareCurve", &WingsuitData::flareCurve);
    type.Field("baseTurn", &WingsuitData::baseTurn);
    type.Field("stallSpeed", &WingsuitData::stallSpeed);
}
// The string is the described name and the member pointer is the storage behind it. Renaming a
// member breaks the pointer at compile time, but a change to the string goes unnoticed by the
// compiler.
ENGINE_DESCRIBE(App::WingsuitGlobalSettings) {
    type.Field("checkpointClip", &WingsuitGlobalSettings::checkpointClip);
    type.Field("letsGoClip", &WingsuitGlobalSettings::letsGoClip);
    type.Field("endClip", &WingsuitGlobalSettings::endClip);
    type.Field("wipeoutClip", &WingsuitGlobalSettings::wipeoutClip);
    type.Field("pitchEffect", &WingsuitGlobalSettings::pitchEffect);
    type.Field("wingsuitAudio", &WingsuitGlobalSettings::wingsuitAudio);
    type.Field("wingsuitsData", &WingsuitGlobalSettings::wingsuitsData);
    type.Field("wingsuitColliderPosition", &WingsuitGlobalSettings::wingsuitColliderPosition);
    type.Field("wingsuitColliderRadiusHeight", &WingsuitGlobalSettings::wingsuitColliderRadiusHeight);
    type.Field("wingsuitColliderDirection", &WingsuitGlobalSettings::wingsuitColliderDirection);
    type.Field("deathResetTime", &WingsuitGlobalSettings::deathResetTime);
    type.Field("warningTime", &WingsuitGlobalSettings::warningTime);
    type.Field("blackoutTime", &WingsuitGlobalSettings::blackoutTime);
    type.Field("cameraDistance", &WingsuitGlobalSettings::cameraDistance);
    // No range or order is checked here, so the authored minimum pitch has to be kept below the
    // maximum.
    type.Field("wingsuitMinPitch", &WingsuitGlobalSettings::wingsuitMinPitch);
    type.Field("wingsuitMaxPitch", &WingsuitGlobalSettings::wingsuitMaxPitch);
    type.Field("wingsuitCameraViewHeight", &WingsuitGlobalSettings::wingsuitCameraViewHeight);
    type.Field("yawPitchSpeed", &WingsuitGlobalSettings::yawPitchSpeed);
    type.Field("clearYawPitchTime", &WingsuitGlobalSettings::clearYawPitchTime);
}

namespace App {

void WingsuitData::Control(engine::Vector3&, const engine::Ref<engine::Body>&, PlayerAnimatorHandler&) { engine::NotBuiltYet(); }

}
