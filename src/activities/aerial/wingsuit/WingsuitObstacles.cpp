/*
 * Implements the moving and dangerous parts of a wingsuit course. Switching an obstacle on or off
 * goes through ToggleObstacle, which acts on its colliders and, for a fan, also on its particles
 * and rotor. While the colliders are on, physics callbacks do the work: a close enough touch sends
 * the Wipeout message, and a fan's trigger pushes the player's body. Rotators advance in the
 * physics step and are governed by their own rotate flag.
 */
#include "activities/aerial/wingsuit/WingsuitObstacles.h"

#include "activities/aerial/AerialMinigamesGameplayDirector.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

namespace App::AerialMinigames::Wingsuit {

using engine::Quaternion, engine::Ref, engine::Vector3;

void WingsuitObstacle::ToggleObstacle(bool isOn) {
    for (const auto& collider : GetComponentsInChildrenSafe<engine::Collider>(Sceneling())) collider->SetEnabled(isOn);
}

void Wipeout::OnContactStay(const engine::Contact& contact) {
    // One point below the threshold is enough. OnContactEnter forwards here too, so the message
    // can be sent again for as long as the touch lasts.
    if (contact.collider->Sceneling()->Tag() == Tags::Player &&
        std::ranges::any_of(contact.points, [&](const auto& point) { return point.separation < contactThreshold; }))
        ServiceLocator::SendMessage(MessageID::Wingsuit::Wipeout, this);
}

void Rotator::OnPhysicsStep(float step) {
    if (!rotate || !settings) return;
    const Quaternion before = Sceneling()->LocalRotation();
    // The start is taken before the first turn and kept from then on, so pausing and resuming does
    // not shift the centre that the limit is measured from.
    if (!startRotation) startRotation = before;
    // The angle is per 1/25 s, hence the 25: an angle of 2 with a step of 0.02 s turns it by 2 *
    // 0.02 * 25 = 1 degree.
    const Quaternion turn = Quaternion::AngleAxis(settings->angle * step * 25 * (isPong ? -1.f : 1.f), settings->axis);
    // Multiplying from the left turns about the world's axis, from the right about the object's
    // own axis.
    settings->isInWorldSpace ? Sceneling()->SetRotation(turn * Sceneling()->Rotation())
                             : Sceneling()->SetLocalRotation(before * turn);
    const float turned = Angle(*startRotation, Sceneling()->LocalRotation());
    // The test follows the turn and nothing is clamped, so the limit is overshot by part of a
    // step: with a limit of 30 and 4 degrees a step it goes from 28 to 32 before this reacts.
    if (turned > settings->maxRotation) {
        // Only while it moves away, or it would shiver at the end.
        if (settings->rotationType == RotatorRotationType::PingPong && turned > Angle(*startRotation, before))
            isPong = !isPong;
        maxedRotation |= settings->rotationType == RotatorRotationType::Limited;
    }
    if (maxedRotation) rotate = false;
}

// The values index the directions array in WindGenerator::OnTriggerStay, so both must keep the
// same order.
enum class WindDirectionType : int32_t { Explicit, Forward, Up, Right };

class WindGeneratorSettings final : public engine::Asset {
    ENGINE_TYPE(WindGeneratorSettings)
public:
    float windForceStrength = 0;
    WindDirectionType windDirectionType = WindDirectionType::Explicit;
    Vector3 windForceDirection;
    engine::Push forceMode = engine::Push::Force;
};

/// A fan that pushes the hero while he is in its trigger.
class WindGenerator final : public WingsuitObstacle {
    ENGINE_TYPE(WindGenerator)
    void ToggleObstacle(bool isOn) override {
        WingsuitObstacle::ToggleObstacle(isOn);
        // Needs a Particles component on this same object and a Rotator in its children.
        SetEmission(*FindComponent<engine::Particles>(), isOn);
        FindInChildren<Rotator>()->rotate = isOn;
    }

    void OnTriggerStay(const Ref<engine::Collider>& other) override {
        if (other->Sceneling()->Tag() != Tags::Player || !other->Body()) return;
        const Vector3 directions[] = {settings->windForceDirection, Sceneling()->Forward(), Sceneling()->Up(),
                                      Sceneling()->Right()};
        // The explicit direction is not normalised, so its length scales the push: (0, 2, 0) with
        // a strength of 10 gives 20 upwards. The other three follow the fan's own orientation.
        other->Body()->AddForce(directions[int(settings->windDirectionType)] * settings->windForceStrength,
                                settings->forceMode);
    }

    engine::Held<WindGeneratorSettings> settings;
};

}

ENGINE_DESCRIBE_ENUM(App::AerialMinigames::Wingsuit::RotatorRotationType) {
    type.values = {{"Infinite", 0}, {"Limited", 1}, {"PingPong", 2}};
}
ENGINE_DESCRIBE_ENUM(App::AerialMinigames::Wingsuit::WindDirectionType) {
    type.values = {{"Explicit", 0}, {"Forward", 1}, {"Up", 2}, {"Right", 3}};
}
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::WingsuitObstacle) {}
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::Wipeout) { ENGINE_FIELD(contactThreshold); }
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::RotatorSettings) {
    ENGINE_FIELD(axis);
    ENGINE_FIELD(angle);
    ENGINE_FIELD(isInWorldSpace);
    ENGINE_FIELD(maxRotation);
    ENGINE_FIELD(rotationType);
}
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::Rotator) {
    ENGINE_FIELD(rotate);
    ENGINE_FIELD(settings);
}
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::WindGeneratorSettings) {
    ENGINE_FIELD(windForceStrength);
    ENGINE_FIELD(windDirectionType);
    ENGINE_FIELD(windForceDirection);
    ENGINE_FIELD(forceMode);
}
ENGINE_DESCRIBE(App::AerialMinigames::Wingsuit::WindGenerator) { ENGINE_FIELD(settings); }
