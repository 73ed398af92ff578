/*
 * Plays two animations in turn at a given pose and calls back when the second one is left, so that
 * the new form can come in. Init stores the pose, the target and the callback, and Activate
 * prepares hidden instances. The next OnFrame then shows the first animation and starts a runlet
 * that waits before it shows the second. Restart has to come before another run, because only it
 * clears the flag that the first animation has started. Derived effects hook into Init_Internal
 * and PlayFirstAnimation, to hold the camera or to fall.
 */
#include "world/vehicles/transforming/TransitionEffect.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/vehicles/AnimationBehaviour.h"

namespace App {

using engine::Ref, engine::Vector3;

void TransitionEffectBase::Restart() {
    // A wait left over from the last run would otherwise show the second animation and clear
    // m_IsActivated in the middle of the next run.
    StopAllRunlets();
    m_IsActivated = m_IsFirstStarted = false;
    if (const auto body = FindComponent<engine::Body>()) {
        // An effect that fell in its last run would otherwise start the next one with that speed.
        body->SetVelocity({});
        body->SetAngularVelocity({});
    }
}

void TransitionEffectBase::Init(Vector3 position, engine::Quaternion rotation, const App::TransformableSettings& target,
                                OnSwitch onSwitch) {
    TransformableSettings = target;
    m_Position = position;
    m_Rotation = rotation;
    m_OnSwitch = std::move(onSwitch);
    Sceneling()->SetPose(position, rotation);
    // Runs last, so an override finds the object already in its new place.
    Init_Internal();
}

void TransitionEffectBase::Activate() {
    m_IsActivated = true;
    // Made at the first activation and kept, so later runs show the same instances again.
    if (!m_InstancedFirstAnimation)
        m_InstancedFirstAnimation = InstantiateHidden(m_FirstAnimation, m_FirstAnimationAlter, m_FirstAnimationScale);
    if (!m_InstancedSecondAnimation)
        m_InstancedSecondAnimation =
            InstantiateHidden(m_SecondAnimation, m_SecondAnimationAlter, m_SecondAnimationScale);
    m_InstancedFirstAnimation->SetActive(false); // it may have outlasted the second one
}

TransitionEffectBase::Object TransitionEffectBase::InstantiateHidden(const engine::Held<engine::Blueprint>& animation,
                                                                     bool isScaled, Vector3 scale) const {
    const Object instance = animation->Instantiate(Sceneling());
    instance->SetActive(false);
    if (isScaled) instance->SetLocalScale(scale);
    return instance;
}

void TransitionEffectBase::OnFrame(float) {
    // The exchange is reached only once activated, so frames before Activate do not use up the
    // flag. Later frames of the same run read true and return.
    if (!m_IsActivated || std::exchange(m_IsFirstStarted, true)) return;
    PlayFirstAnimation();
    StartRunlet(PlaySecondAnimation());
}

void TransitionEffectBase::Play(const Object& animation, std::function<void()> onExit) const {
    animation->SetActive(true);
    animation->SetPose(m_Position, m_Rotation);
    // Set anew at each showing, so a reused instance answers to the latest onExit.
    animation->FindInChildren<engine::Animator>()->FindBehaviour<AnimationBehaviour>()->OnExit =
        [animation, onExit = std::move(onExit)](const auto&) {
            // A call that comes when the object is already hidden is ignored, so onExit runs at
            // most once for each showing.
            if (!animation || !animation->IsActive()) return;
            const auto next = onExit; // hiding the animator may drop this closure
            animation->SetActive(false);
            if (next) next();
        };
}

void TransitionEffectBase::PlayFirstAnimation() { Play(m_InstancedFirstAnimation, {}); }

engine::Runlet TransitionEffectBase::PlaySecondAnimation() {
    // Counts from the start of the first animation, not from its end: with 0.7 the second one
    // appears about 0.7 real seconds later, even if the first is still playing.
    co_await engine::RealSeconds(m_WaitOnSecondAnimation);
    Play(m_InstancedSecondAnimation, [this] {
        // The copy keeps the function alive if the call leads back to Init, which replaces
        // m_OnSwitch.
        if (const OnSwitch onSwitch = m_OnSwitch) onSwitch({});
    });
    // The second animation has only just begun here, but CarToTransformerEffect already lets go of
    // the camera.
    m_IsActivated = false;
}

bool TransitionEffectBase::HitLand(float distance) const {
    constexpr auto Land = LayerMasks::Of({Layers::Default, Layers::Impact, Layers::Climbable, Layers::Ground});
    constexpr float Lift = 0.5f; // metres: a ray does not see the ground that it starts on
    // The ray is longer by as much as its start is raised, so it ends exactly `distance` below
    // m_Position: for 6 it is 6.5 long, from 0.5 above to 6 below.
    return bool(engine::Physics::CastRay(m_Position + Vector3::Up * Lift, Vector3::Down, distance + Lift,
                                         {.layers = Land, .hitsTriggers = false}));
}

/// Holds the camera still while the car folds up.
class CarToTransformerEffect final : public TransitionEffectBase {
    ENGINE_TYPE(CarToTransformerEffect)
private:
    // Runs within Init, so the camera is held where it stood then, not where it stands at
    // Activate.
    void Init_Internal() override {
        m_Camera = ServiceLocator::GetCamera()->Sceneling();
        m_CameraPosition = m_Camera->Position();
    }

    void OnLateFrame(float) override {
        // Only the position is held; the rotation is left to the camera.
        if (m_IsActivated) m_Camera->SetPosition(m_CameraPosition);
    }

    Ref<engine::Sceneling> m_Camera;
    Vector3 m_CameraPosition;
};

/// Falls when it starts high above the ground.
class AirborneTransitionEffect : public TransitionEffectBase {
    ENGINE_TYPE(AirborneTransitionEffect)
private:
    void PlayFirstAnimation() override {
        TransitionEffectBase::PlayFirstAnimation();
        // Decided anew in each run, from the position given to Init. With 6, an effect that starts
        // 4 metres above ground stays up, and one that starts 10 metres above it falls. Unlike
        // Restart, this needs a Body on the object.
        FindComponent<engine::Body>()->SetUsesGravity(!HitLand(m_MinTransformAlt));
    }

    float m_MinTransformAlt = 6; ///< metres
};

}

ENGINE_DESCRIBE(App::TransitionEffectBase) {
    ENGINE_FIELD(m_FirstAnimation);
    ENGINE_FIELD(m_SecondAnimation);
    ENGINE_FIELD(m_WaitOnSecondAnimation);
    ENGINE_FIELD(m_FirstAnimationAlter);
    ENGINE_FIELD(m_FirstAnimationScale);
    ENGINE_FIELD(m_SecondAnimationAlter);
    ENGINE_FIELD(m_SecondAnimationScale);
}
ENGINE_DESCRIBE(App::CarToTransformerEffect) { type.Order(engine::Hook::LateFrame, 1000); } // after the camera
ENGINE_DESCRIBE(App::AirborneTransitionEffect) { ENGINE_FIELD(m_MinTransformAlt); }

// The other pairs of forms only have a name of their own.
#define APP_TRANSITION_EFFECT(Effect, Base) \
    namespace App {                         \
    class Effect final : public Base {      \
        ENGINE_TYPE(Effect)                 \
    };                                      \
    }                                       \
    ENGINE_DESCRIBE(App::Effect) {}
APP_TRANSITION_EFFECT(AnimalToCarEffect, TransitionEffectBase)
APP_TRANSITION_EFFECT(AnimalToHelicopterEffect, TransitionEffectBase)
APP_TRANSITION_EFFECT(AnimalToTransformerEffect, TransitionEffectBase)
APP_TRANSITION_EFFECT(CarToAnimalEffect, TransitionEffectBase)
APP_TRANSITION_EFFECT(HelicopterToAnimalEffect, AirborneTransitionEffect)
APP_TRANSITION_EFFECT(HelicopterToTransformerEffect, AirborneTransitionEffect)
APP_TRANSITION_EFFECT(TransformerToAnimalEffect, TransitionEffectBase)
APP_TRANSITION_EFFECT(TransformerToCarEffect, TransitionEffectBase)
APP_TRANSITION_EFFECT(TransformerToHelicopterEffect, TransitionEffectBase)
#undef APP_TRANSITION_EFFECT
