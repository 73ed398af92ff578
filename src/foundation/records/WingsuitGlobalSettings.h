#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/List.h"
#include "engine/math/Curve.h"
#include "engine/math/Vector.h"
#include "engine/scene/Blueprint.h"
#include "foundation/settings/catalogues/GlideSettings.h"

namespace engine {
class Body;
}

namespace App {

class PlayerAnimatorHandler;

/// A wingsuit. Curves run over the angle of attack in degrees.
class WingsuitData final : public GlideSettings {
    ENGINE_TYPE(WingsuitData)
public:
    /// One physics step of the flight.
    void Control(engine::Vector3& move, const engine::Ref<engine::Body>& rigidbody,
                 PlayerAnimatorHandler& animatorHandler);

    /// Degrees by which the flight path lies below the body's long axis.
    static float GetVerticalAngleOfAttack(const engine::Body& body);

    int wingsuitName = 0; ///< text
    int speedRank = 0;    ///< stars, as the next three
    int acrobaticsRank = 0;
    int flareRank = 0;
    int difficultyRank = 0;
    float speed = 0; ///< factor of the thrust
    engine::Curve speedCurve;
    float acrobatics = 0; ///< factor of turns and forces to the side
    float lift = 0;
    float dragBase = 0;
    float dragMultiplier = 0;
    engine::Curve dragCurve;
    float flare = 0; ///< factor of the next
    engine::Curve flareCurve;
    float baseTurn = 0;
    float stallSpeed = 11.1112f; ///< m/s; below it nothing carries
};

/// The wingsuit game.
class WingsuitGlobalSettings final : public engine::Asset {
    ENGINE_TYPE(WingsuitGlobalSettings)
public:
    engine::Held<engine::AudioClip> checkpointClip;
    engine::Held<engine::AudioClip> letsGoClip;
    engine::Held<engine::AudioClip> endClip;
    engine::Held<engine::AudioClip> wipeoutClip;
    float pitchEffect = 0;                         ///< how much higher each ring sounds
    engine::Held<engine::Blueprint> wingsuitAudio; ///< the wind
    engine::List<engine::Held<WingsuitData>> wingsuitsData;
    engine::Vector3 wingsuitColliderPosition; ///< of the body in flight
    engine::Vector2 wingsuitColliderRadiusHeight;
    int wingsuitColliderDirection = 0; ///< 0 x, 1 y, 2 z
    float wingsuitBodyDrag = 0;        ///< share of the speed lost in a second, which bounds the speed
    float deathResetTime = 0;          ///< seconds, as the next two
    float warningTime = 0;
    float blackoutTime = 0;
    float cameraDistance = 3;
    float wingsuitMinPitch = -30;
    float wingsuitMaxPitch = 70;
    float wingsuitCameraViewHeight = 0;
    float yawPitchSpeed = 300;
    float clearYawPitchTime = 0.1f;
};

}
