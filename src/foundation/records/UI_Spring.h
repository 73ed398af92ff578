#pragma once
#include "engine/core/Type.h"
#include "engine/math/Vector.h"

namespace App {

/// A push, spread over so many physics steps.
struct UI_SpringForce {
    ENGINE_RECORD(UI_SpringForce)
    engine::Vector2 Force;
    int Distribution = 1;
};

/// A damped spring in two dimensions. It is integrated per physics step and smoothed per frame.
class UI_Spring {
public:
    struct Data {
        ENGINE_RECORD(Data)
        engine::Vector2 Stiffness{0.1f, 0.1f}, Damping{0.25f, 0.25f};
    };

    UI_Spring(engine::Vector2 restPosition, float lerpSpeed) : LerpSpeed(lerpSpeed), m_RestPosition(restPosition) {}

    engine::Vector2 Position() const { return m_LerpedPosition; }
    void Adjust(const Data& data) { m_Data = data; }
    void AddForce(engine::Vector2 force);
    void AddForce(const UI_SpringForce& force) { AddDistributedForce(force.Force, force.Distribution); }
    void AddDistributedForce(engine::Vector2 force, int distribution);
    void PhysicsStep();
    void FrameStep(float deltaTime);
    void Reset();

    float Scale = 1;
    float LerpSpeed; ///< per second; 0 shows the raw position

private:
    Data m_Data;
    engine::Vector2 m_RestPosition, m_Position, m_LerpedPosition, m_Velocity;
    std::array<engine::Vector2, 100> m_DistributedForce{}; ///< one for each coming physics step
};

}
