/*
 * Swells the wheels of a car for three seconds, blows them off and brings them back once the car
 * is fully healed. `SetTarget` has to come first: it fills the state and enables the component,
 * whose frames then lead to `Explosion` and later to `RepairWheelsAndDestroy`. The hold on the car
 * can call that same repair, whatever stage has been reached. A `SyringeCarRepair` on the car
 * marks it as taken until the repair removes it.
 */
#include "world/projectiles/explosions/CarExplosion.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/physics/Physics.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/GameHelper.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"

ENGINE_DESCRIBE(App::SyringeCarRepair) {}

ENGINE_DESCRIBE(App::CarExplosion) {
    ENGINE_FIELD(sizeCurve);
    ENGINE_FIELD(explosionBlueprint);
    ENGINE_FIELD(smokeBlueprint);
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(impulseRadius);
    ENGINE_FIELD(hitUpPower);
}

namespace App {

using engine::Ref, engine::Vector3;

void CarExplosion::OnObjectCreated() {
    audioSource = FindComponent<engine::AudioSource>();
    // Frames must not run before `SetTarget`, as they use the car's health and wheels without
    // checking for a target.
    SetEnabled(false);
}

void CarExplosion::SetTarget(const Ref<engine::Sceneling>& car) {
    const auto controller = car->FindComponent<CarController>();
    m_Wheels.Clear();
    if (controller)
        for (const auto& wheel : controller->Wheels())
            if (wheel) m_Wheels.Add(wheel);
    carHealth = car->FindComponent<Health>();
    // Turned away before anything on the car has changed: one without wheels or health, or one
    // already marked by another instance.
    if (m_Wheels.IsEmpty() || !carHealth || car->FindComponent<SyringeCarRepair>()) return ReturnOrDestroy(Sceneling());

    Sceneling()->SetPosition(car->Position());
    PlaySafe(audioSource);
    time = 0;
    exploded = false;
    // The first wheel's scale stands for all of them and is read before the swelling starts. The
    // repair writes it back to each wheel.
    wheelScaleIni = m_Wheels[0]->LocalScale();
    target = car;
    m_Hold = BodyHold(car, [this] { RepairWheelsAndDestroy(); });
    SetEnabled(true);
    car->AddComponent<SyringeCarRepair>();
}

void CarExplosion::OnFrame(float deltaTime) {
    if (exploded) {
        // The explosion takes a quarter of the full health, so this holds only after the car has
        // been healed all the way.
        if (carHealth->GetCurrentHealthNumeric() == carHealth->MaxHealth()) RepairWheelsAndDestroy();
        return;
    }
    time += deltaTime;
    // The scale is computed from the initial one each time, so it does not build up over the
    // frames. A curve value of 0.75 makes a wheel 1.5 times its size.
    for (const auto& wheel : m_Wheels)
        if (wheel) wheel->SetLocalScale(wheelScaleIni * (1 + sizeCurve.At(time) / 1.5f));
    if (time > 3) Explosion();
}

void CarExplosion::Explosion() {
    exploded = true;
    StopSafe(audioSource);
    for (const auto& wheel : m_Wheels) {
        if (!wheel) continue;
        m_Effects.Add(SpawnTimed(explosionBlueprint, wheel->Position()));
        // The smoke hangs on the wheel's parent because the wheel is deactivated next, which would
        // send the smoke straight back to the pool. With 0 seconds no time is set here, and the
        // repair returns it through `m_Effects`.
        m_Effects.Add(SpawnTimed(smokeBlueprint, wheel->Position(), {}, 0, {.parent = wheel->Parent()}));
        wheel->SetActive(false);
    }
    const auto vehicle = target->FindComponent<VehicleComponents>();
    Sceneling()->SetPosition(target->Position()); // it may have driven on while it swelled
    carHealth->ApplyDamage(carHealth->MaxHealth() / 4, DamageTypes::None, {}, {}, 0);
    // Multiplying by the mass makes `hitUpPower` a change of speed: a value of 5 adds 5 m/s
    // upwards to a light car and a heavy one alike.
    if (const auto body = vehicle ? vehicle->Rigidbody() : nullptr)
        body->AddForce(Vector3::Up * (body->Mass() * hitUpPower), engine::Push::Impulse);
    // The driver loses a fifth of his full health, credited to the player; the car's own damage
    // above names no attacker.
    if (const auto driver = ThrowOutDriver(vehicle); driver && driver->Health())
        driver->Health()->ApplyDamage(driver->Health()->MaxHealth() / 5, DamageTypes::Explosion,
                                      GameHelper::PlayerObject(), {}, 0);
    FlingPeople();
}

void CarExplosion::FlingPeople() {
    const Vector3 center = Sceneling()->Position();
    std::array<Ref<engine::Collider>, 64> colliders;
    engine::List<Ref<engine::Sceneling>> people;
    // At most 64 colliders are looked at, so in a dense crowd some people within the radius may be
    // passed over.
    for (const auto& collider : std::span(colliders).first(engine::Physics::FindInSphere(
             colliders, center, impulseRadius, {.layers = targetMask, .hitsTriggers = false}))) {
        if (!collider) continue;
        const WhoIsResult vehicle = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles());
        // A vehicle's collider stands for its driver, who is kicked off and flung too. Other
        // colliders are resolved to the person they belong to.
        const auto person = vehicle.IsEmpty() ? WhoIs::Resolve(collider, AllHumansMask()).sceneling
                                              : GameHelper::TryKickOffDriver(vehicle.sceneling);
        // One person can have several colliders in the sphere. Collecting everybody once before
        // the throws means nobody is flung twice.
        if (person && person->Tag() != Tags::Player) people.AddUnique(person);
    }
    for (const auto& person : people) {
        const auto flung = GravityTarget::Create(TargetType::Human, person, sounds);
        KnockDown(person, engine::Random::Range(3.0f, 7.0f));
        // Each is thrown straight away from the car's position; the height difference counts too,
        // so somebody standing higher is thrown upwards.
        flung->Throw((person->Position() - center).Unit(), 1);
    }
}

void CarExplosion::RepairWheelsAndDestroy() {
    m_Hold.Release();
    for (const auto& wheel : m_Wheels) {
        if (!wheel) continue;
        wheel->SetLocalScale(wheelScaleIni);
        wheel->SetActive(true);
    }
    // The list is emptied as it is taken, so a reused instance starts without old effects.
    // `ReturnOrDestroy` skips entries that are empty by now.
    for (const auto& effect : std::exchange(m_Effects, {})) ReturnOrDestroy(effect.Get());
    // With the marker gone, the car can be targeted again.
    if (const auto marker = target ? target->FindComponent<SyringeCarRepair>() : nullptr) marker->Destroy();
    target = {};
    // Disabled before it goes back, so an instance taken from the pool again stays idle until its
    // next `SetTarget`.
    SetEnabled(false);
    ReturnOrDestroy(Sceneling());
}

}
