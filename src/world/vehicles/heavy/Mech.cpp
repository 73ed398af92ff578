/*
 * Moves a walking mech, turns its cabin and passes control to and from a pilot. Input is stored by
 * `MechController::Move` and used in the physics step, where either the active technology or
 * `Walk` takes it. Both steer through `SteerByCabin`: the legs turn towards a direction seen from
 * the cabin, while the cabin is turned back so that it keeps its aim. The shield and shock wave
 * load asynchronously, so their references stay empty until then and are tested before use.
 * `MechManager` holds the pilot as `Owner`, which also decides whether the player's input is read.
 */
#include "world/vehicles/heavy/Mech.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/powers/SmallPowers.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"
#include "world/vehicles/heavy/MechTechnology.h"
#include "world/weapons/VirtualTarget.h"

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

// --- Cabin

void MechCabinRotator::OnInitialize() {
    initialEuler = Sceneling()->LocalEulerAngles();
    audioSource = FindComponent<engine::AudioSource>();
}

void MechCabinRotator::RotateTo(Vector3 position) {
    if (Type == ControlType::Target) Aim(position, engine::Time::Delta());
}

void MechCabinRotator::OnPhysicsStep(float step) {
    // A cabin of type `Target` is turned by `RotateTo` at its caller's pace; turning it here too
    // would move it twice.
    if (!isInitialized || Type == ControlType::Target) return;
    if (const auto& aimPoint = gameplayDirector->VirtualTarget(); aimPoint && Type == ControlType::PlayerControl)
        return Aim(aimPoint->Sceneling()->Position(), step);
    // Reached by `Stay`, by `Home` and by a player without an aim point: the cabin no longer aims,
    // so its sound must end.
    SetPlaying(audioSource, false);
    if (Type == ControlType::Home)
        Sceneling()->SetLocalRotation(
            RotateTowards(Sceneling()->LocalRotation(), Quaternion::Euler(initialEuler), horizontalSpeed * step));
}

// Works in the axes of the shared parent: the target is moved in world space, then both local
// positions are subtracted. The yaw is therefore relative to the legs, and `maxAngle` limits it to
// either side of them. Pitch and roll keep their initial values.
void MechCabinRotator::Aim(Vector3 position, float deltaTime) {
    localVirtualTarget->SetPosition(position);
    const Quaternion look = Quaternion::Look(localVirtualTarget->LocalPosition() - Sceneling()->LocalPosition());
    // `DeltaAngle` makes the angle signed before the clamp. With `maxAngle` 90, a look of 350
    // degrees becomes -10 and is kept, while 200 becomes -160 and stops at -90.
    const float yaw = engine::Clamp(engine::DeltaAngle(0, look.EulerAngles().y), -maxAngle, maxAngle);
    const Quaternion before = Sceneling()->LocalRotation();
    Sceneling()->SetLocalRotation(
        Lerp(before, Quaternion::Euler(initialEuler.x, yaw, initialEuler.z), deltaTime * horizontalSpeed));
    // Each change of rotation rearms the timer, so the sound carries over short pauses and ends
    // about 0.2 seconds after the cabin comes to rest.
    if (Sceneling()->LocalRotation() != before) soundTimer = 0.2f;
    soundTimer = std::max(soundTimer - deltaTime, 0.0f);
    SetPlaying(audioSource, soundTimer > 0);
}

// --- Controller

void MechController::OnObjectCreated() {
    Animator = FindComponent<engine::Animator>();
    health = FindComponent<Health>();
    Rigidbody = FindComponent<engine::Body>();
    technology = FindComponent<MechTechnology>();
    navAgent = FindComponent<engine::NavAgent>();
    Sounds = FindInChildren<MechSounds>();
    Cabine = FindInChildren<MechCabinRotator>();
}

void MechController::OnInitialize() {
    // The technology reads `Sounds` from this controller at once, so this has to follow
    // `OnObjectCreated`, which finds them.
    if (technology) technology->Initialize(this);
    LoadAbility(ShockWaveSettingsID);
    LoadAbility(ShieldSettingsID);
}

// An empty or unknown ID leaves the mech without that ability. Otherwise the ability is created as
// a child of the mech once its blueprint has loaded.
void MechController::LoadAbility(const std::string& settingsID) {
    const auto settings = settingsID.empty() ? nullptr : SettingsManager::AbilitySettings()->Find(settingsID);
    if (!settings) return;
    const auto onLoaded = [this, settings](const engine::Held<engine::Blueprint>& blueprint) {
        if (!blueprint || !gameplayDirector) return;
        const auto ability = blueprint->Instantiate(Sceneling())->FindComponent<Ability>();
        ability->Initialize(gameplayDirector, Sceneling(), {}, settings, {});
        abilities.Add(ability);
        // The list serves the updates in `OnUpdate`; these typed references serve the calls that
        // only a shock wave or a shield understands.
        if (const auto wave = ability.As<AbilityShockWave>()) abilityShockWave = wave;
        if (const auto shield = ability.As<AbilityAbsorbShield>()) abilityShield = shield;
    };
    KeyloadAssetsManager::LoadAsync<engine::Blueprint>(settings->BlueprintRef(), this, onLoaded);
}

void MechController::OnDespawn() {
    m_Paralysis.Stop();
    if (technology) technology->Reset();
}

void MechController::OnUpdate(float deltaTime) {
    for (int i = abilities.Count(); i-- > 0;)
        if (abilities[i] && abilities[i]->IsRunning()) abilities[i]->UpdateAbility(deltaTime);
}

bool MechController::IsTechnologyActive() const { return technology && technology->IsActive(); }
bool MechController::CanFly() const { return technology && technology->CanFly(); }
bool MechController::IsFlying() const { return technology && technology->IsFlying(); }

void MechController::Move(float x, float y) {
    // Input given before death is not cleared here; it lapses by itself.
    if (!health->Dead()) m_Input.Set(x, y);
}

void MechController::MoveUp() {
    if (technology) technology->MoveUp();
}

void MechController::MoveDown() {
    if (technology) technology->MoveDown();
}

// The shield goes up and down with the pilot. A technology that is still active is ended as well,
// or the mech would go on flying or rolling without one.
void MechController::SetIsActive(bool active) {
    isActive = active;
    active ? Sounds->Engine->Play() : Sounds->Engine->Stop();
    SetShield(active);
    if (!active && IsTechnologyActive()) technology->Deactivate();
}

void MechController::ToggleTechnology() {
    if (!technology) return;
    // `CanActivate` picks the direction, not `IsActive`. A `MechRoller` that is still activating
    // cannot activate again, so a second press asks it to deactivate.
    if (technology->CanActivate()) {
        technology->Activate();
        if (!technology->IsAbilitySupported(abilityShield)) SetShield(false);
    } else {
        technology->Deactivate();
        SetShield(true);
    }
}

void MechController::SetShield(bool isUp) {
    if (!abilityShield) return;
    if (isUp)
        abilityShield->Activate((ShieldPosition ? ShieldPosition : Sceneling())->Position());
    else
        abilityShield->Deactivate();
}

bool MechController::IsDamageBlocked(float damage) { return abilityShield && abilityShield->AbsorbDamage(damage); }

bool MechController::TryLand() {
    const auto ground = BoxCast.FindFooting(Sceneling(), 5);
    // The wave starts straight below the mech, 0.1 above the ground that was found: ground at a
    // height of 12 gives 12.1.
    if (ground) ActivateShockwave({Position().x, ground->y + 0.1f, Position().z});
    return bool(ground);
}

void MechController::ActivateShockwave(Vector3 position) {
    if (abilityShockWave) abilityShockWave->Activate(position);
}

void MechController::SetActiveFallingEffect(bool active) {
    if (FallingEffect) FallingEffect->SetActive(active);
}

void MechController::OnPhysicsStep(float step) {
    // Returning here also skips `Age`, so the stored input does not grow older while the mech is
    // paralyzed.
    if (!isInitialized || m_Paralysis.Update()) return;
    if (IsTechnologyActive()) {
        technology->Move(m_Input.Value());
        // Degrees for this step: full deflection at 80 degrees per second and a step of 0.02
        // seconds gives 1.6.
        technology->Turn(m_Input.Value().x * RotationSpeed * step);
    } else {
        Walk(step);
    }
    // Ageing comes after the use, so fresh input serves this step in full.
    m_Input.Age(step);
}

// Speed grows with the stick, but the gait switches at a threshold. With the defaults, a magnitude
// of 0.4 walks at 2.8 m/s and 0.6 runs at 4.2 m/s.
void MechController::Walk(float step) {
    static const engine::Name AnimSpeedID("speed"), AnimTurnID("turn");
    const float magnitude = m_Input.Value().Length();
    const float speed = magnitude * MaxForwardSpeed;
    const bool isRunning = magnitude > RunThreshold;
    // For an AI mech this only turns the legs and plays the gait; its velocity is left alone.
    if (IsAI()) {
        const float turn = m_Input.Value().x * RotationSpeed * step;
        Animator->SetFloat(AnimTurnID, turn);
        if (turn != 0) {
            const Quaternion before = Sceneling()->Rotation();
            Sceneling()->Rotate({0, turn, 0}, false);
            KeepCabinHeading(before, Sceneling()->Rotation());
        }
    } else {
        // The vertical velocity is carried over, otherwise each step would cancel the fall.
        const Vector3 velocity = SteerByCabin() * speed + Vector3::Up * Rigidbody->Velocity().y;
        if (velocity != Rigidbody->Velocity()) Rigidbody->SetVelocity(velocity); // a parked mech may sleep
    }
    // The animator gets a gait, not a speed: 0 stands, 1 walks and 2 runs.
    Animator->SetFloat(AnimSpeedID, speed == 0 ? 0 : isRunning ? 2 : 1);
    const float interval = isRunning ? RunSoundInteval : WalkSoundInterval;
    // A clip comes back only when a footstep is due, and the servo sound is tied to it so that
    // both start together.
    if (const auto clip = m_Steps.Advance(step, speed != 0, interval, Sounds->FootStepClips)) {
        Sounds->FootSteps->PlayOneShot(clip);
        if (const auto servo = GetNextSound(Sounds->LegsMoveClips)) Sounds->LegMoves->PlayOneShot(servo);
    }
}

// Call it once per physics step, because each call turns the legs by a full step. The cabin hangs
// from the legs, and the direction depends on the cabin. If the cabin turned along, a stick held
// sideways would move its own goal and the legs would circle without end.
Vector3 MechController::SteerByCabin() {
    const Vector3 direction = ViewRelativeDirection(*Cabine->Sceneling(), m_Input.Value());
    const Quaternion before = Rigidbody->Rotation();
    TurnBodyTowards(*Rigidbody, direction, engine::Time::PhysicsDelta() * 3);
    KeepCabinHeading(before, Rigidbody->Rotation());
    return direction;
}

void MechController::KeepCabinHeading(Quaternion legsBefore, Quaternion legsAfter) const {
    // The signed difference survives the wrap at 360: legs that go from 350 to 10 degrees have
    // turned by 20, so the cabin turns by -20.
    const float turned = engine::DeltaAngle(legsBefore.EulerAngles().y, legsAfter.EulerAngles().y);
    if (turned != 0) Cabine->Sceneling()->Rotate({0, -turned, 0});
}

// --- Manager and input

void MechManager::Activate(const Ref<engine::Sceneling>& owner) {
    owner->SetLocalScale(AbstractVehicleDriver::MinPlayerScale);
    controller->SetIsActive(true);
    Owner = owner;
    controller->Cabine->Type = MechCabinRotator::ControlType::PlayerControl;
}

void MechManager::Deactivate() {
    // Without a pilot there is nothing to undo, so a repeated call is harmless.
    if (!Owner) return;
    // Clears `Owner` before the mech shuts down, so `IsActive` is already false during the rest.
    std::exchange(Owner, {})->SetLocalScale(AbstractVehicleDriver::NormalPlayerScale);
    controller->SetIsActive(false);
    controller->Cabine->Type = MechCabinRotator::ControlType::Stay;
}

// Reads the player's input each frame while the mech has a pilot and hands it to `MechController`,
// which applies the movement in its physics step. The technology toggles on the press alone, while
// up and down are repeated for as long as the button is held, because the jetpack forgets such
// requests every frame.
class PlayerMechController final : public engine::Component {
    ENGINE_TYPE(PlayerMechController)
private:
    void OnObjectCreated() override {
        controller = FindComponent<MechController>();
        manager = FindComponent<MechManager>();
    }

    void OnFrame(float) override {
        if (!manager->IsActive()) return;
        const auto input = ServiceLocator::GetInput();
        const engine::Vector2 stick = input->Joystick.GetAxes();
        controller->Move(stick.x, stick.y);
        if (input->MechTechnology.GetButtonDown()) controller->ToggleTechnology();
        if (input->FlyUp.GetButton()) controller->MoveUp();
        if (input->FlyDown.GetButton()) controller->MoveDown();
    }

    Ref<MechController> controller;
    Ref<MechManager> manager;
};

}

ENGINE_DESCRIBE(App::MechSounds) {
    ENGINE_FIELD(Engine);
    ENGINE_FIELD(FootSteps);
    ENGINE_FIELD(LegMoves);
    ENGINE_FIELD(Roller);
    ENGINE_FIELD(Effects);
    ENGINE_FIELD(FootStepClips);
    ENGINE_FIELD(LegsMoveClips);
}
ENGINE_DESCRIBE(App::MechCabinRotator) {
    ENGINE_FIELD(horizontalSpeed);
    ENGINE_FIELD(maxAngle);
    ENGINE_FIELD(localVirtualTarget);
}
ENGINE_DESCRIBE(App::MechController) {
    ENGINE_FIELD(RunThreshold);
    ENGINE_FIELD(MaxForwardSpeed);
    ENGINE_FIELD(RotationSpeed);
    ENGINE_FIELD(WalkSoundInterval);
    ENGINE_FIELD(RunSoundInteval);
    ENGINE_FIELD(ShockWaveSettingsID);
    ENGINE_FIELD(ShieldSettingsID);
    ENGINE_FIELD(ShieldPosition);
    ENGINE_FIELD(FallingEffect);
    ENGINE_FIELD(BoxCast);
}
ENGINE_DESCRIBE(App::MechManager) {}
ENGINE_DESCRIBE(App::PlayerMechController) {}
