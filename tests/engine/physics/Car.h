/*
 * Puts together a car for tests: one body with a box as hull, and four child objects with a wheel
 * each. Wheels 0 and 1 are in front and steer, 2 and 3 are behind and take the motor and the
 * handbrake. Drive sets them for the steps that follow.
 */
#pragma once
#include "Fixture.h"
#include "engine/physics/Wheel.h"

/// A plain car of 1,300 kg on four wheels.
struct Car {
    explicit Car(Vector3 position, Quaternion rotation = {}) {
        object = Sceneling::Create("car");
        object->SetPose(position, rotation);
        body = object->AddComponent<Body>();
        body->SetMass(1300);
        const Ref<BoxCollider> hull = object->AddComponent<BoxCollider>();
        hull->SetSize({1.8f, 0.7f, 4.2f});
        hull->SetCenter({0, 0.45f, 0});
        // Well below the middle of the hull at 0.45, which makes the car less prone to roll over.
        body->SetCenterOfMass({0, 0.1f, 0});
        for (int i = 0; i < 4; ++i) {
            const Ref<Sceneling> at = Sceneling::Create("wheel", object);
            // Odd ones are on the right: 0 is front left, 3 is rear right.
            at->SetLocalPose({i % 2 ? 0.8f : -0.8f, 0.05f, i < 2 ? 1.35f : -1.35f}, {}, Vector3::One);
            wheels.push_back(at->AddComponent<Wheel>());
            if (i >= 2) wheels[i]->SetSidewaysFriction({0.15f, 1.1f, 0.5f, 0.8f, 1}); // the tail holds a little better
        }
    }
    void Drive(float torque, float brake, float steer = 0, float handbrake = 0) {
        for (int i = 0; i < 4; ++i) {
            wheels[i]->SetMotorTorque(i < 2 ? 0 : torque);
            // The stronger of the two brakes counts; they do not add up.
            wheels[i]->SetBrakeTorque(i < 2 ? brake : std::max(brake, handbrake));
            if (i < 2) wheels[i]->SetSteerAngle(steer);
        }
    }
    float Speed() const { return Dot(body->Velocity(), object->Forward()); }
    float Sliding() const { return std::abs(Dot(body->Velocity(), object->Right())); }

    Ref<Sceneling> object;
    Ref<Body> body;
    std::vector<Ref<Wheel>> wheels;
};
