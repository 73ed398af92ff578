#include "world/vehicles/cars/PlayerCarControl.h"
#include "engine/core/Describe.h"
#include "engine/effects/CameraShake.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/crime/WorldEventsManager.h"
#include "world/projectiles/EffectsManager.h"
#include "world/props/BreakableItem.h"
#include "world/props/DestroyableVegetation.h"
#include "world/props/IRammable.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleUnderwater.h"
#include "world/vehicles/cars/Blow.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/effects/SkidEffectControl.h"
#include "world/vehicles/traffic/DriverTemper.h"

ENGINE_DESCRIBE(App::PlayerCarControl) {
    ENGINE_FIELD(m_CrashEffect);
    ENGINE_FIELD(m_ScrapeEffect);
}

namespace App {

using engine::Ref;

static constexpr float FullThrottle = 0.8f; ///< share

void PlayerCarControl::OnFirstFrame() {
    input = ServiceLocator::GetInput();
    carController = FindComponent<CarController>();
    _rigidbody = FindComponent<engine::Body>();
    m_Tyres = FindComponent<SkidEffectControl>();
    m_Water = FindComponent<VehicleUnderwater>();
}

void PlayerCarControl::OnObjectDisabled() {
    m_Velocity.reset();
    m_Jolt = m_Blow = 0;
    if (m_Tyres) m_Tyres->SetEffectEnabled(false);
}

void PlayerCarControl::OnFrame(float deltaTime) {
    constexpr float Seconds = 0.45f, Swing = 3.5f, Speed = 34; // degrees, radians a second
    if (m_Jolt <= 0) return;
    m_Jolt = std::max(0.0f, m_Jolt - deltaTime / Seconds);
    const float angle = Swing * m_Jolt * m_Jolt, phase = Speed * Seconds * m_Jolt;
    engine::CameraShake::Add({}, {angle * std::sin(phase), 0, angle * std::cos(0.7f * phase) / 2});
}

void PlayerCarControl::FeelCrash(float deltaTime) {
    constexpr float Noticeable = 2.5f, Worst = 14; // metres a second that it loses within a step
    const engine::Vector3 velocity = _rigidbody->Velocity();
    const float lost = m_Velocity ? Distance(*m_Velocity, velocity) : 0;
    m_Velocity = velocity;
    constexpr float Recent = 0.2f; // seconds
    if (engine::Time::Now() > m_TouchedAt + Recent) {
        m_Blow = 0;
        return;
    }
    if (lost > Noticeable) m_Jolt = std::max(m_Jolt, std::sqrt(std::min(lost / Worst, 1.0f)));
    constexpr float Braking = 40; // metres a square second that brakes, tyres and springs never reach
    if (const float blow = lost - Braking * deltaTime; blow > 0)
        m_Blow += blow;
    else if (m_Blow > 0)
        SufferCrash(std::exchange(m_Blow, 0.0f));
}

void PlayerCarControl::SufferCrash(float speed) {
    constexpr float Harmless = 6, Cost = 0.0009f; // metres a second; share of its life, by the square
    static constexpr float Left = 0.08f;          // whoever drives can still get out
    constexpr float Dents = 0.5f;                 // seconds until these have had their price
    const auto car = FindComponent<VehicleComponents>();
    if (speed < Harmless || !car || !car->health || !car->driver) return;
    const float before = car->health->GetCurrentHealth();
    CallLater(Dents, [car, before, cost = Cost * speed * speed] {
        if (!car || !car->health || car->health->Dead()) return;
        const float rest = car->health->GetCurrentHealth() - std::max(before - cost, Left);
        if (rest > 0) car->health->ApplyDamage(car->health->MaxHealth() * rest, DamageTypes::HitByVehicle, {}, {}, 0);
    });
    App::SufferCrash(car->driver->FindComponent<Agent>(), speed, true);
}

void PlayerCarControl::OnPhysicsStep(float deltaTime) {
    constexpr float RollingSpeed = 0.5f; // metres per second
    const engine::Vector2 pad = input->DPadJoystick.GetAxes();
    const float horizontal = engine::Clamp(input->VehicleHorizontal.GetAxis() + pad.x, -1, 1);
    const bool isStopping = input->VehicleJump.GetButton(); // with the key that brakes a motorbike: it never reverses
    const float vertical = isStopping ? 0 : engine::Clamp(input->VehicleVertical.GetAxis() + pad.y, -1, 1);
    RockUpright(deltaTime, std::max(std::abs(horizontal), std::abs(vertical)) > 0.5f);
    KeepOnWheels(deltaTime);
    FeelCrash(deltaTime);
    const float forward = Dot(_rigidbody->Velocity(), Sceneling()->Forward());
    if (engine::Time::Now() < m_SlidUntil) { // the last touch of the wall must not send it across the road
        constexpr float MostTurn = 0.4f;     // radians per second
        const engine::Vector3 spin = _rigidbody->AngularVelocity();
        _rigidbody->SetAngularVelocity({spin.x, engine::Clamp(spin.y, -MostTurn, MostTurn), spin.z});
    }
    constexpr float Held = 1.2f; // metres per second
    m_Throttle = vertical;
    const bool isHeld = std::abs(vertical) > FullThrottle && std::abs(forward) < Held;
    m_Pressure = isHeld ? m_Pressure + engine::Time::PhysicsDelta() : std::max(m_Pressure - 0.01f, 0.0f);
    const bool isBraking = (isStopping && std::abs(forward) > RollingSpeed) ||
                           (vertical < 0 && forward > RollingSpeed) || (vertical > 0 && forward < -RollingSpeed);
    carController->SetCustomSteerAngle(false);
    constexpr float EngineBrake = 0.12f, EngineBrakeInReverse = 0.35f; // of the foot brake, while he gives no gas
    const float brake = isStopping                                          ? 1
                        : isBraking                                         ? std::abs(vertical)
                        : vertical != 0 || std::abs(forward) < RollingSpeed ? 0
                        : forward > 0                                       ? EngineBrake
                                                                            : EngineBrakeInReverse;
    carController->Move(horizontal, isBraking ? 0 : vertical, -brake, 0);
    if (!isBraking) Crawl(deltaTime);
    constexpr float HardBraking = 0.8f;
    const bool isDrifting = Drift(horizontal, isBraking && forward > 0, deltaTime);
    if (!isDrifting && forward > 0) TurnIn(horizontal, deltaTime);
    if (m_Tyres) m_Tyres->ShowSlip(isDrifting || (isBraking && brake > HardBraking));
}

void PlayerCarControl::Crawl(float deltaTime) {
    constexpr float Pace = 3.5f, Effort = 16;       // metres per (square) second, against the drag of the water
    constexpr float OnAnEdge = 0.7f, Wedged = 2.5f; // seconds
    if (m_Throttle == 0) return;
    const auto& wheels = carController->WheelColliders();
    const auto standing = std::ranges::count_if(wheels, [](const auto& wheel) { return wheel->IsGrounded(); });
    const bool wades = m_Water && m_Water->IsPartialyUnderWater() && m_Water->StandsOnWheels();
    const bool isStuck = standing > 0 && m_Pressure > (standing < wheels.Count() ? OnAnEdge : Wedged);
    if (!wades && !isStuck) return;
    const engine::Vector3 ahead = Sceneling()->Forward(), velocity = _rigidbody->Velocity();
    const float speed = Dot(velocity, ahead), wanted = Pace * m_Throttle;
    if ((wanted - speed) * wanted <= 0) return; // he is faster
    _rigidbody->SetVelocity(velocity + ahead * (engine::MoveTowards(speed, wanted, Effort * deltaTime) - speed));
}

void PlayerCarControl::TurnIn(float steering, float deltaTime) {
    constexpr float Slowest = 5, Used = 1.5f, Most = 1.2f; // metres per second; of the tyres' grip; radians per second
    constexpr float Into = 8, Out = 4;                     // radians per square second
    constexpr float Light = 2300, LeastAgile = 0.6f;       // kg; a bus is no car
    const float speed = _rigidbody->Velocity().Flat().Length();
    const auto& wheels = carController->WheelColliders();
    if (speed < Slowest || engine::Time::Now() < m_SlidUntil ||
        !std::ranges::all_of(wheels, [](const auto& wheel) { return wheel->IsGrounded(); }))
        return;
    const engine::FrictionCurve& tyre = wheels[0]->SidewaysFriction();
    const float grip = Used * tyre.extremumValue * tyre.stiffness * engine::Physics::Gravity().Length();
    const float agility = std::clamp(std::sqrt(Light / _rigidbody->Mass()), LeastAgile, 1.0f);
    const float wanted = steering * std::min(grip / speed, Most * agility);
    const engine::Vector3 spin = _rigidbody->AngularVelocity();
    const bool isLate = (wanted - spin.y) * wanted > 0;
    if (!isLate && std::abs(steering) > 0.1f) return; // the tyres do the rest
    const float effort = isLate ? Into * agility : Out;
    _rigidbody->SetAngularVelocity({spin.x, engine::MoveTowards(spin.y, wanted, effort * deltaTime), spin.z});
}

bool PlayerCarControl::Drift(float steering, bool isBraking, float deltaTime) {
    using engine::Vector3;
    constexpr float Slowest = 9, Steered = 0.6f, Heavy = 2200; // metres per second, of the wheel, kg
    constexpr float Turn = 1.9f, Effort = 8, Thrust = 7;       // radians per (square) second, metres per square second
    constexpr float Aside = 28, Intent = 0.12f;                // metres per square second, seconds
    constexpr float Widest = 38, Over = 9, Back = 3.5f;        // degrees, degrees, 1/s
    const Vector3 velocity = _rigidbody->Velocity().Flat();
    const bool hasGrip =
        std::ranges::all_of(carController->WheelColliders(), [](const auto& wheel) { return wheel->IsGrounded(); });
    const bool wasDrifting = std::exchange(m_IsDrifting, false);
    if (!hasGrip || _rigidbody->Mass() > Heavy || velocity.Length() < Slowest * (wasDrifting ? 0.6f : 1)) return false;
    const float nose = engine::DeltaAngle(engine::Quaternion::Look(velocity).EulerAngles().y,
                                          Sceneling()->EulerAngles().y); // to the right of where it goes
    const bool isSteered = std::abs(steering) > Steered;
    const float slip = nose * (steering < 0 ? -1.0f : 1.0f); // above 0 into the turn
    const bool isThrown = isBraking && isSteered;
    m_ThrownFor = isThrown ? m_ThrownFor + deltaTime : 0; // a touch of the brake in a bend is none
    m_IsDrifting = wasDrifting ? std::abs(nose) > Over || isThrown : m_ThrownFor > Intent;
    if (!m_IsDrifting) return false;
    // The scrubbing tyres would soon stop it.
    if (!isBraking && m_Throttle > 0)
        _rigidbody->AddForce(Sceneling()->Forward() * (Thrust * m_Throttle * _rigidbody->Mass()));
    float wanted = -nose * engine::ToRadians * Back;
    if (isSteered) wanted = slip < Widest ? steering * std::min(Turn, Aside / velocity.Length()) : 0;
    const Vector3 spin = _rigidbody->AngularVelocity();
    _rigidbody->SetAngularVelocity({spin.x, engine::MoveTowards(spin.y, wanted, Effort * deltaTime), spin.z});
    return true;
}

void PlayerCarControl::KeepOnWheels(float deltaTime) {
    using engine::Vector3;
    constexpr float Free = 0.2f, Lost = 0.85f; // sine of the lean that its springs allow, and that nothing rights
    constexpr float Righting = 5, Effort = 60; // 1/s; radians per square second
    Vector3 ground;
    for (const auto& wheel : carController->WheelColliders())
        if (wheel->IsGrounded()) ground += wheel->GroundContact().normal;
    if (ground.Length() < 0.5f) return;
    const Vector3 ahead = Sceneling()->Forward();
    const float lean = Dot(Sceneling()->Right(), ground.Unit()); // above 0 its left side is low
    if (std::abs(lean) < Free || std::abs(lean) > Lost) return;
    const float lift = Dot(Cross(ahead, Sceneling()->Right()), ground.Unit()); // of its right side, by a roll of 1
    if (std::abs(lift) < 0.3f) return;
    const Vector3 spin = _rigidbody->AngularVelocity();
    const float roll = Dot(spin, ahead), wanted = -(lean - std::copysign(Free, lean)) * Righting / lift;
    if ((wanted - roll) * wanted <= 0) return; // it comes back fast enough
    _rigidbody->SetAngularVelocity(spin + ahead * (engine::MoveTowards(roll, wanted, Effort * deltaTime) - roll));
}

void PlayerCarControl::RockUpright(float deltaTime, bool isTrying) {
    using engine::Vector3;
    constexpr int Text = 65031;
    constexpr float Tilt = 0.5f, Still = 1.5f;              // height of its upward axis; metres per second
    constexpr float Patience = 0.5f, Repeat = 8, Shown = 5; // seconds
    constexpr float Hop = 4.5f;                             // metres per second, so that its edges clear the road
    const Vector3 up = Sceneling()->Up();
    m_UntilTold -= deltaTime;
    if (m_UntilTold > Repeat - Shown && up.y > 0.9f) {
        m_UntilTold = 0;
        ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, std::string());
    }
    m_LyingFor = up.y < Tilt && _rigidbody->Velocity().Length() < Still ? m_LyingFor + deltaTime : 0;
    if (m_LyingFor < Patience) return;
    if (!isTrying) { // else he sees that it turns over
        if (m_UntilTold > 0) return;
        m_UntilTold = Repeat;
        return ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this,
                                           LocalizationManager::GetLocalizedText(Text));
    }
    m_LyingFor = 0;
    const Vector3 across = Cross(up, Vector3::Up),
                  axis = across.Length() > 0.1f ? across.Unit() : Sceneling()->Forward();
    const float flight = 2 * Hop / engine::Physics::Gravity().Length();
    _rigidbody->SetVelocity(Vector3::Up * Hop);
    _rigidbody->SetAngularVelocity(axis * (std::acos(engine::Clamp(up.y, -1, 1)) / flight));
}

/// Nobody beside a crash goes on with his lunch.
static void Startle(const engine::Contact& contact, float blow) {
    constexpr float Least = 6, Most = 14; // metres
    const auto events = ServiceLocator::Get<WorldEventsManager>(false);
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    if (events && director && !contact.points.empty())
        events->FrightenBystanders(contact.points.front().point, engine::Clamp(blow, Least, Most), director->Player());
}

void PlayerCarControl::OnContactEnter(const engine::Contact& contact) {
    constexpr float Noticeable = 2.5f; // metres per second
    m_TouchedAt = engine::Time::Now();
    if (Fells(contact)) return;
    constexpr float Crash = 4.5f, Pause = 0.25f; // metres per second, seconds
    if (IsEnabled() && BlowOf(contact) > Crash) {
        if (engine::Time::Now() >= m_NextImpact) Startle(contact, BlowOf(contact));
        ShowImpact(m_CrashEffect, contact, Pause);
    }
    SlideAlong(contact);
    if (!IsEnabled() || !contact.body || contact.relativeVelocity.Length() < Noticeable) return;
    const auto vehicle = contact.body->FindComponent<VehicleComponents>();
    const auto temper = vehicle ? ServiceLocator::Get<DriverTemper>(false) : nullptr;
    if (temper) temper->OnBumped(vehicle);
}

void PlayerCarControl::ShowImpact(const engine::Held<engine::Blueprint>& effect, const engine::Contact& contact,
                                  float interval) {
    constexpr float Lift = 0.5f; // metres: the car is between it and the view
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto effects = director && effect ? director->GetManager<EffectsManager>() : nullptr;
    if (!effects || engine::Time::Now() < m_NextImpact) return;
    m_NextImpact = engine::Time::Now() + interval;
    if (const auto shown = effects->GetEffect(effect))
        shown->Activate(contact.points.front().point + engine::Vector3::Up * Lift);
}

void PlayerCarControl::OnContactStay(const engine::Contact& contact) {
    m_TouchedAt = engine::Time::Now();
    SlideAlong(contact);
    Shunt(contact);
    PushThrough(contact);
}

/// A fence, a crate or a young pine.
static Ref<DestroyableVegetation> FindBrittle(const engine::Contact& contact) {
    const auto thing = contact.object->FindInParents<DestroyableVegetation>();
    return thing && thing->CanBreakApart() ? thing : nullptr;
}

void PlayerCarControl::Shunt(const engine::Contact& contact) {
    using engine::Vector3;
    constexpr float Fastest = 5.5f, Effort = 13, Most = 12; // metres per (square) second, of equal masses and at most
    if (!IsEnabled() || std::abs(m_Throttle) < FullThrottle || !contact.body || contact.points.empty()) return;
    const auto other = contact.body->FindComponent<VehicleComponents>();
    if (!other || other->driver || contact.body->IsKinematic()) return;
    const Vector3 out = -contact.points.front().normal.Flat().Unit();
    if (Dot(out, Sceneling()->Forward() * m_Throttle) < 0.5f || Dot(contact.body->Velocity(), out) > Fastest) return;
    const float share = _rigidbody->Mass() / contact.body->Mass();
    contact.body->AddForce(out * (std::min(Effort * share, Most) * contact.body->Mass()));
}

void PlayerCarControl::PushThrough(const engine::Contact& contact) {
    using engine::Vector3;
    constexpr float Patience = 0.3f;         // seconds
    constexpr float Shove = 1.6f, Heavy = 4; // metres per second; times its own mass
    if (!IsEnabled() || m_Pressure < Patience || contact.points.empty()) return;
    const Vector3 way = Sceneling()->Forward() * std::copysign(1.0f, m_Throttle);
    const Vector3 out = -contact.points.front().normal.Flat().Unit();
    if (Dot(out, way) < 0.3f) return; // it only touches the car's side
    if (!contact.body) {
        if (const auto prop = contact.object->FindComponent<IRammable>()) {
            prop->Fall(Sceneling(),
                       way * (Shove * std::max(m_Pressure, 1.0f))); // a container holds for a garbage truck
            return;
        }
        if (const auto thing = FindBrittle(contact)) BreakApart(*thing);
        return;
    }
    if (const auto item = contact.body->FindComponent<BreakableItem>()) return item->GiveWay(Sceneling(), way * Shove);
    if (const auto person = contact.body->FindComponent<RagdollHelper>()) {
        person->SetRagdolled(true);
        return person->SetRagdollVelocity(out * Shove + Vector3::Up);
    }
    const bool isVehicle = contact.body->FindComponent<VehicleComponents>() && !contact.body->IsKinematic();
    if (!isVehicle || contact.body->Mass() > Heavy * _rigidbody->Mass()) return;
    const Vector3 velocity = contact.body->Velocity();
    if (Dot(velocity, out) < Shove) contact.body->SetVelocity(velocity + out * (Shove - Dot(velocity, out)));
}

bool PlayerCarControl::Fells(const engine::Contact& contact) {
    constexpr float Slowest = 1.6f, Cost = 1000; // metres a second; kg m/s that it takes
    if (!IsEnabled()) return false;
    const auto item = contact.body ? contact.body->FindComponent<BreakableItem>() : nullptr;
    const auto prop = contact.body ? nullptr : contact.object->FindComponent<IRammable>();
    const auto thing = contact.body || prop ? nullptr : FindBrittle(contact);
    if (!(item && !item->IsBroken()) && !prop && !thing) return false;
    const engine::Vector3 before = -contact.relativeVelocity;
    if (before.Length() < Slowest) return false;
    Startle(contact, before.Length());
    if (item)
        item->GiveWay(Sceneling(), before.Flat());
    else if (prop && !prop->Fall(Sceneling(), before.Flat()))
        return false;
    else if (thing)
        BreakApart(*thing);
    // The solver has just stopped the car against what gives way.
    _rigidbody->SetVelocity(before * std::max(0.5f, 1 - Cost / (before.Length() * _rigidbody->Mass())));
    return true;
}

void PlayerCarControl::BreakApart(DestroyableVegetation& thing) const {
    constexpr float Force = 220, Radius = 4, Lift = 0.2f;
    thing.Explode(Force, Sceneling()->Position(), Radius, Lift, false);
}

/// A wall that the car only grazes would catch its nose, turn it round and stop it.
void PlayerCarControl::SlideAlong(const engine::Contact& contact) {
    using engine::Vector3;
    constexpr float Slowest = 4, Glancing = 0.77f;         // metres per second; cosine of the angle to the wall
    constexpr float Kept = 0.996f, Turn = 2, MostTurn = 1; // of the speed in each step; 1/s, radians per second
    if (!IsEnabled() || contact.body || contact.points.empty() || std::abs(contact.points.front().normal.y) > 0.5f)
        return;
    const Vector3 normal = contact.points.front().normal.Flat().Unit(), before = -contact.relativeVelocity.Flat();
    const Vector3 along = before - normal * Dot(before, normal);
    const Vector3 heading = Sceneling()->Forward() * (Dot(Sceneling()->Forward(), before) < 0 ? -1.0f : 1.0f);
    if (before.Length() < Slowest || along.Length() < before.Length() * Glancing ||
        Dot(heading.Flat().Unit(), along.Unit()) < Glancing)
        return;
    ShowImpact(m_ScrapeEffect, contact, 0.1f);
    _rigidbody->SetVelocity(along * Kept + Vector3::Up * _rigidbody->Velocity().y);
    const auto yaw = [](Vector3 way) { return engine::Quaternion::Look(way).EulerAngles().y; };
    Vector3 spin = _rigidbody->AngularVelocity();
    const float aside = engine::DeltaAngle(yaw(heading.Flat()), yaw(along)) * engine::ToRadians;
    spin.y = engine::Clamp(aside * Turn, -MostTurn, MostTurn);
    _rigidbody->SetAngularVelocity(spin);
    m_SlidUntil = engine::Time::Now() + 0.3;
}

}
