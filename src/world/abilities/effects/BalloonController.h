#pragma once
#include "engine/scene/Blueprint.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/vehicles/damage/FragmentablePart.h"

namespace engine {
class Joint;
class Line;
}

namespace App {

class BalloonJoint;
class Poolable;

/// Added to a person, vehicle or wreck by its first balloon. Once the balloons outweigh it, it rises; twenty metres up
/// or under a roof it is killed and they all pop.
class BalloonController final : public engine::Component {
    ENGINE_TYPE(BalloonController)
public:
    /// Ties one more balloon to a body of this object, at a point of the world.
    void ConnectBalloon(const engine::Ref<engine::Body>& rigidbody, engine::Vector3 hitPoint,
                        engine::Color actualColor);
    /// Pops one. Without the last the effect is over.
    void Hit(const engine::Ref<Poolable>& poolable);
    /// Gives the balloons and the body back, and removes itself.
    void ResetStates();
    /// Kilograms that the balloons carry.
    float GetBalloonStrenght() const;

    engine::Held<engine::Blueprint> balloonJoint, destroyParticle;

private:
    struct Balloon {
        bool IsThere() const;
        engine::LifeRef<Poolable> poolable;
        engine::Ref<engine::Body> rigidbody; ///< that it is tied to
        engine::Ref<BalloonJoint> balloonJoint;
        float iniHeight = 0; ///< of that body, when it was tied
    };

    void OnObjectCreated() override;
    void OnObjectDestroyed() override { ReturnBalloons(); }
    void OnFrame(float deltaTime) override;
    void Fly(float lift, float mass, float deltaTime);
    bool IsheightOnIniPosition() const;
    bool IsTimeToCrash() const;
    bool CheckRoofToDestroy(float deltaTime);
    void RandomMovementAndScreams();
    void TryDoLongScream();
    void Crash();
    void ReturnBalloons();

    engine::List<Balloon> balloons;
    engine::Ref<engine::Body> targetRigidBody; ///< whose mass they must lift
    bool isVehicle = false, isStreetVehicle = false;
    double lastMove = 0, lastScream = 0; ///< physics time
    float startHeight = 0;
    bool isFlying = false;
    float roofCheckTimer = 0; ///< seconds
    BodyHold m_Hold;
};

/// The anchor of one balloon. It rides on the body it is tied to while it inflates, and drags it along in flight.
class BalloonJoint final : public engine::Component {
    ENGINE_TYPE(BalloonJoint)
public:
    void ConnectRigidBody(const engine::Ref<BalloonController>& balloonController,
                          const engine::Ref<engine::Body>& rigidbody, engine::Vector3 hitPoint,
                          engine::Color actualColor);
    /// Inflates.
    void UpdateConnected(float deltaTime);
    /// `way` is 1 upwards and -1 downwards.
    void UpdateFly(float deltaTime, float way);
    /// Lets go of the body until the next `UpdateFly`.
    void Disconenct();
    void Hit();
    engine::Vector3 BalloonPosition() const { return meshTransform->Position(); }

    bool isDone = false; ///< inflated

private:
    void OnLateFrame(float) override;

    engine::Ref<engine::Sceneling> meshTransform; ///< the balloon, a child
    engine::Ref<engine::Line> lineRenderer;       ///< its string
    engine::Vector3 balloonScale{2, 2, 2};

    engine::Ref<engine::Body> connectedRigidBody;
    engine::Ref<engine::Joint> fixedJoint;
    engine::Vector3 localPosition; ///< where the balloon floats
    engine::Vector3 m_TiePoint;    ///< in the tied body's space
    engine::Ref<BalloonController> balloonController;
    BodyHold m_Constraints; ///< clears the body's constraints while it pulls
};

/// Any hit or explosion on a balloon pops it.
class BalloonFragmentablePart final : public FragmentablePart {
    ENGINE_TYPE(BalloonFragmentablePart)
public:
    void Hit(engine::Vector3, engine::Vector3, float) override { balloonJoint->Hit(); }
    void Explode(engine::Vector3, float) override { balloonJoint->Hit(); }
    void Explode(engine::Vector3, float, float) override { balloonJoint->Hit(); }

private:
    engine::Ref<BalloonJoint> balloonJoint;
};

}
