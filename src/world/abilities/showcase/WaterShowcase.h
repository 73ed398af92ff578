#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class Animator;
}

// Scripts of a stand-alone water-bending showcase for keyboard and mouse. The game does not use them.
namespace App {

struct BehaviourState {
    ENGINE_RECORD(BehaviourState)
    std::string ID;
    engine::Ref<engine::Sceneling> Obj;
};

/// A marker.
class WaterBender final : public engine::Component {
    ENGINE_TYPE(WaterBender)
};

/// Lets a clip event destroy its object.
class DestroyAnimCallback final : public engine::Component {
    ENGINE_TYPE(DestroyAnimCallback)
private:
    void AnimationCallback_Destroy() { Sceneling()->Destroy(); }
};

class WaterBallControll final : public engine::Component {
    ENGINE_TYPE(WaterBallControll)
public:
    bool WaterBallCreated() const { return bool(waterBall); }
    void CreateWaterBall();
    /// The showcase only forms the ball.
    void ThrowWaterBall(engine::Vector3) {}

private:
    void OnFrame(float) override;

    bool _update = false; ///< it reads the mouse itself
    engine::Ref<engine::Sceneling> _CreationPoint;
    engine::Held<engine::Blueprint> WaterBallBlueprint;
    engine::LifeRef<engine::Sceneling> waterBall;
};

class WaterTubeController final : public engine::Component {
    ENGINE_TYPE(WaterTubeController)
public:
    void InstantiateWaterTube(engine::Vector3 hitPoint);

private:
    void OnFrame(float) override;

    bool _update = false; ///< it reads the mouse itself
    engine::Ref<engine::Sceneling> _CreationPoint;
    engine::Held<engine::Blueprint> _WaterTubeBlueprint;
};

/// W, E and R choose ball, bend or tube; a click turns the character and casts.
class CharacterController2 final : public engine::Component {
    ENGINE_TYPE(CharacterController2)
private:
    enum class Mode { Ball, Bend, Tube };

    void OnFrame(float) override;
    engine::Runlet CastOnClick(Mode mode);
    engine::Runlet TurnTo(engine::Vector3 point);
    void AnimationCallback_CreateWaterBall();
    void AnimationCallback_ThrowBall();
    void AnimationCallback_WaterBend() {}
    void AnimationCallback_WaterTube() { waterTubeController->InstantiateWaterTube(waterTubeTarget); }

    engine::Ref<engine::Animator> _Anim;
    engine::Ref<WaterBallControll> waterBallController;
    engine::Ref<WaterBender> waterBenderController;
    engine::Ref<WaterTubeController> waterTubeController;
    float _TurnSpeed = 360; ///< degrees a second
    engine::Vector3 waterBallTarget, waterBendTarget, waterTubeTarget;
};

}
