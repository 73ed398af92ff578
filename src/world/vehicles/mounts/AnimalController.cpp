/*
 * Turns a rider's input into the movement of an animal, on the ground and on jets. While the
 * manager has an owner, the player component passes the stick and buttons to the controller in
 * each frame. The controller only stores the stick; its physics step turns the body, sets the
 * velocity and then ages the input. Flight works on the same body with forces, so walking leaves
 * the vertical speed alone while it lasts. Paralysis comes before all of this and skips the
 * controller's whole step.
 */
#include "world/vehicles/mounts/AnimalController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/drivers/CabinDrivers.h"
#include "world/vehicles/transforming/AnimatorHandlers.h"

namespace App {

using engine::Ref, engine::Vector3;

void AnimalManager::SetControllerActive(bool isActive) { FindComponent<AnimalController>()->SetIsActive(isActive); }
Ref<CabinDriver> AnimalManager::DriverOf(const Object& owner) const { return owner->FindComponent<AnimalDriver>(); }

// --- Flight

void AnimalTechnology::Initialize(const Ref<AnimalController>& controller) {
    m_AnimalController = controller;
    InitializeWith(controller->Sounds->Effects);
}

void AnimalFlyTechnology::OnActivate() {
    // The sound depends on the launch having succeeded, so a refused activation stays silent.
    if (m_Flight.Activate(m_LaunchForce) && m_LaunchSound)
        m_AnimalController->Sounds->Engine->PlayOneShot(m_LaunchSound);
}

void AnimalFlyTechnology::OnMove(engine::Vector2 move) {
    if (!IsFlying()) return;
    const float share = ViewRelativeDirection(*ServiceLocator::GetCamera()->Sceneling(), move).Length();
    // The push goes along the animal's own forward axis, whatever the direction of the stick; the
    // heading itself comes from Walk. With a share of 0.5, a top speed of 6 and a move force of
    // 1000 it is 3000 N.
    m_AnimalController->Rigidbody->AddLocalForce(Vector3::Forward * (share * m_MaxForwardSpeed * m_MoveForce));
}

void AnimalFlyTechnology::OnPhysicsStep(float) {
    static const engine::Name AnimIsFLyID("IsFly");
    if (!isInitialized) return;
    m_Flight.Step(m_UpForce, m_DownForce);
    // Footing is only looked for in the landing state, so an animal that skims the ground with its
    // jets on keeps flying. The animator is told afterwards and so sees the result of this very
    // step.
    if (State() == JetpackState::Landing && m_AnimalController->TryLand()) m_Flight.Land();
    m_AnimalController->Animator->SetBool(AnimIsFLyID, IsActive());
}

// --- Movement

void AnimalController::OnInitialize() {
    Animator = FindComponent<engine::Animator>();
    AnimatorHandler = FindComponent<AnimalAnimatorHandlerBase>();
    Sounds = FindInChildren<TransformerSounds>();
    Rigidbody = FindComponent<engine::Body>();
    m_Health = FindComponent<Health>();
    m_AnimalFlyTechnology = FindComponent<AnimalFlyTechnology>();
    // Has to follow the search for Sounds, because the technology takes its Effects source from
    // there.
    if (IsCanFly()) m_AnimalFlyTechnology->Initialize(this);
}

void AnimalController::OnDespawn() {
    m_Paralysis.Stop();
    if (IsCanFly()) m_AnimalFlyTechnology->Reset();
}

void AnimalController::SetIsActive(bool isActive) {
    m_IsActive = isActive;
    if (isActive) {
        AnimatorHandler->Activate();
        // Walk dereferences this camera without a check. That works because it only runs while the
        // animal is active.
        m_CameraTransform = ServiceLocator::GetCamera()->Sceneling();
        return;
    }
    AnimatorHandler->Deactive();
    // Stops the sideways motion but keeps the fall, so an animal left in the air goes on dropping.
    Rigidbody->SetVelocity(Vector3::Up * Rigidbody->Velocity().y);
    // An inactive animal returns from its physics step before the input is aged, so the old stick
    // would otherwise wait for the next rider.
    m_Input = {};
    if (IsCanFly() && m_AnimalFlyTechnology->IsActive()) m_AnimalFlyTechnology->Deactivate();
}

void AnimalController::Move(float x, float y) {
    if (!m_Health->Dead()) m_Input.Set(x, y);
}

void AnimalController::MoveUp() {
    if (IsCanFly()) m_AnimalFlyTechnology->MoveUp();
}

void AnimalController::MoveDown() {
    if (IsCanFly()) m_AnimalFlyTechnology->MoveDown();
}

void AnimalController::ToggleTechnology() {
    if (!IsCanFly()) return;
    // Flight that can't be started counts as running, so the same button switches it off.
    m_AnimalFlyTechnology->CanActivate() ? m_AnimalFlyTechnology->Activate() : m_AnimalFlyTechnology->Deactivate();
}

void AnimalController::Attack(bool isAttack) { AnimatorHandler->SetAttack(isAttack); }

// Above 5 m/s of fall the velocity is left to physics: at -4 the animal can still be steered, at
// -6 it can't.
bool AnimalController::CanUpdateMovement() const { return !m_Health->Dead() && Rigidbody->Velocity().y >= -5; }

void AnimalController::OnPhysicsStep(float step) {
    if (!isInitialized || m_Paralysis.Update()) return;
    if (!m_IsActive) return StandUp(step);
    if (CanUpdateMovement()) Walk(step);
    m_Input.Age(step);
}

void AnimalController::StandUp(float step) {
    constexpr float Leaning = 1; // degrees
    // A dead animal stays as it fell. The flattened forward direction keeps the heading while the
    // body is brought upright.
    if (!m_Health->Dead() && Angle(Sceneling()->Up(), Vector3::Up) > Leaning)
        TurnBodyTowards(*Rigidbody, Sceneling()->Forward().Flat(), 3 * step);
}

void AnimalController::Walk(float step) {
    const Vector3 direction = ViewRelativeDirection(*m_CameraTransform, m_Input.Value());
    TurnBodyTowards(*Rigidbody, direction, 3 * step);
    const float magnitude = m_Input.Value().Length();
    // Speed comes from the stick and not from the direction, which a pitched camera shortens. Half
    // a stick at 7 m/s gives 3.5 m/s, and Unit below removes the shortening.
    const float speed = magnitude * MaxForwardSpeed;
    float vertical = Rigidbody->Velocity().y;
    // The launch counts as flight, or the jump would be turned downwards in its first step.
    if (!IsCanFly() || m_AnimalFlyTechnology->CanActivate()) {
        // An upward 2 m/s, as from a bump, becomes 2 m/s downwards, which holds a walking animal
        // to the ground.
        vertical = -std::abs(vertical);
        const float interval = magnitude > RunThreshold ? RunSoundInteval : WalkSoundInterval;
        if (const auto clip = m_Steps.Advance(step, speed != 0, interval, Sounds->FootStepClips))
            Sounds->FootSteps->PlayOneShot(clip);
    }
    Rigidbody->SetVelocity(direction.Unit() * speed + Vector3::Up * vertical);
    AnimatorHandler->SetSpeed(speed);
}

class PlayerAnimalController final : public engine::Component {
    ENGINE_TYPE(PlayerAnimalController)
private:
    void OnObjectCreated() override {
        m_Controller = FindComponent<AnimalController>();
        m_Manager = FindComponent<AnimalManager>();
    }

    void OnFrame(float) override {
        if (!m_Manager->IsActive()) return;
        const auto input = ServiceLocator::GetInput();
        const engine::Vector2 stick = input->Joystick.GetAxes();
        // Sent in each frame, even when the stick is centred, because the input lapses a quarter
        // second after the last call.
        m_Controller->Move(stick.x, stick.y);
        if (input->MechTechnology.GetButtonDown()) m_Controller->ToggleTechnology();
        if (input->MechFlyUp.GetButton()) m_Controller->MoveUp();
        if (input->MechFlyDown.GetButton()) m_Controller->MoveDown();
        if (input->Attack.GetButtonDown()) m_Controller->Attack();
    }

    Ref<AnimalController> m_Controller;
    Ref<AnimalManager> m_Manager;
};

}

ENGINE_DESCRIBE(App::AnimalManager) {}
ENGINE_DESCRIBE(App::AnimalTechnology) {}
ENGINE_DESCRIBE(App::AnimalFlyTechnology) {
    ENGINE_FIELD(m_LaunchForce);
    ENGINE_FIELD(m_UpForce);
    ENGINE_FIELD(m_DownForce);
    ENGINE_FIELD(m_MoveForce);
    ENGINE_FIELD(m_LaunchSound);
    type.Order(engine::Hook::Frame, -10); // forgets the last frame's requests before the input makes new ones
}
ENGINE_DESCRIBE(App::AnimalController) {
    ENGINE_FIELD(RunThreshold);
    ENGINE_FIELD(MaxForwardSpeed);
    ENGINE_FIELD(WalkSoundInterval);
    ENGINE_FIELD(RunSoundInteval);
    ENGINE_FIELD(CanFly);
    ENGINE_FIELD(BoxCast);
}
ENGINE_DESCRIBE(App::PlayerAnimalController) {}
