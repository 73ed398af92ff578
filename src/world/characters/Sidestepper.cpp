/*
 * Moves a standing figure between two states: at home he turns to a hero who is near, away he runs
 * to a goal and later back. In each frame OnFrame first lets LookOut ask about vehicles, if it is
 * time, and then runs or turns him. Dodge leads into the away state and GoHome out of it. These
 * two also switch the collider off and on, so m_IsAway should change nowhere else, or he could
 * stay without a collider.
 */
#include "world/characters/Sidestepper.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/NavMeshUtils.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehiclesManager.h"

ENGINE_DESCRIBE(App::Sidestepper) {}

namespace App {

using engine::Quaternion, engine::Vector3;

static constexpr float Girth = 0.3f, Height = 1.8f; ///< metres

void Sidestepper::OnObjectEnabled() {
    // Only the first enabling takes the present place as home. After MoveTo the flag is already
    // set, so a place given before that is kept.
    if (std::exchange(m_HasHome, true)) return;
    m_Home = Position();
    m_Rotation = Sceneling()->Rotation();
}

void Sidestepper::OnObjectDisabled() {
    // Puts him back at once, so that he is not left halfway with his collider off.
    if (m_IsAway) GoHome();
}

void Sidestepper::OnFrame(float deltaTime) {
    constexpr float LookEvery = 0.1f; // seconds
    if ((m_LookTime -= deltaTime) <= 0) {
        m_LookTime = LookEvery;
        LookOut();
    }
    if (m_IsAway)
        Run(deltaTime);
    else
        TurnToHero(deltaTime);
}

void Sidestepper::LookOut() {
    constexpr double Rest = 1.5; // seconds
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto vehicles = director ? director->GetManager<VehiclesManager>() : nullptr;
    if (!vehicles) return;
    if (const Vector3 aside = vehicles->GetStepAside(Position()); IsSet(aside))
        Dodge(aside);
    else if (m_IsAway && engine::Time::Now() > m_DodgedAt + Rest && !IsSet(vehicles->GetStepAside(m_Home)) &&
             IsFree(m_Home))
        m_Goal = m_Home;
}

void Sidestepper::Dodge(Vector3 aside) {
    constexpr float Spare = 0.4f; // metres
    // Home is noted only on leaving it; a second dodge on the way must not make the roadside his
    // home.
    if (!std::exchange(m_IsAway, true)) m_Home = Position();
    const Vector3 goal = Position() + aside + aside.Unit() * Spare;
    // While dodges follow each other within half a second the goal stays, so he does not waver
    // between two sides. An aside of 0.8 metres gives a goal 1.2 metres away; if that is blocked,
    // he takes 0.8 metres the other way.
    if (engine::Time::Now() > m_DodgedAt + 0.5) m_Goal = IsFree(goal) ? goal : Position() - aside;
    m_DodgedAt = engine::Time::Now();
    if (const auto collider = FindComponent<engine::Collider>()) collider->SetEnabled(false); // it would stop the car
}

void Sidestepper::Face(Vector3 place) {
    if (m_IsAway) {
        GoHome();
        Play("idle");
    }
    if (const Vector3 way = (place - Position()).Flat(); IsSet(way)) Sceneling()->SetRotation(Quaternion::Look(way));
}

void Sidestepper::MoveTo(Vector3 place, Quaternion rotation) {
    if (m_IsAway) Play("idle");
    m_HasHome = true;
    // Home has to be set before GoHome, which puts him there.
    m_Home = place;
    m_Rotation = rotation;
    GoHome();
    Sceneling()->SetRotation(rotation);
}

void Sidestepper::TurnToHero(float deltaTime) {
    constexpr float Near = 7, TurnSpeed = 200; // metres, degrees a second
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    const Vector3 way = hero ? (hero->Position() - Position()).Flat() : Vector3();
    constexpr float Shoulders = 0.6f, Aside = 0.8f; // metres
    const float above = hero ? hero->Position().y - Position().y : 0;
    // With a height of 1.8 metres this means a hero between 0.9 and 2.7 metres above him and less
    // than 0.6 metres to the side. He steps away from the hero, or to his own right if the hero is
    // exactly overhead.
    if (above > Height / 2 && above < 1.5f * Height && way.Length() < Shoulders) // or he would land on his head
        return Dodge((IsSet(way) ? -way.Unit() : Sceneling()->Right()) * Aside);
    const Quaternion wanted = IsSet(way) && way.Length() < Near ? Quaternion::Look(way) : m_Rotation;
    Sceneling()->SetRotation(RotateTowards(Sceneling()->Rotation(), wanted, TurnSpeed * deltaTime));
}

void Sidestepper::Run(float deltaTime) {
    constexpr float Fast = 4.5f, Slow = 1.8f; // metres per second
    const Vector3 way = (m_Goal - Position()).Flat();
    // Exact comparison works because LookOut copies m_Home into m_Goal unchanged.
    const bool isBack = m_Goal == m_Home;
    if (way.Length() < 0.02f) {
        Play("idle");
        return isBack ? GoHome() : TurnToHero(deltaTime);
    }
    Play("jog");
    // MoveTowards stops at the goal instead of passing it, and the flat direction keeps him
    // upright on a slope.
    Sceneling()->SetPose(MoveTowards(Position(), m_Goal, (isBack ? Slow : Fast) * deltaTime), Quaternion::Look(way));
}

void Sidestepper::GoHome() {
    m_IsAway = false;
    Sceneling()->SetPosition(m_Home);
    if (const auto collider = FindComponent<engine::Collider>()) collider->SetEnabled(true);
}

bool Sidestepper::IsFree(Vector3 place) const {
    constexpr engine::LayerMask Solid{LayerMasks::Obstacles.bits |
                                      LayerMasks::Of({Layers::Impact, Layers::Player}).bits};
    // The ends are the centres of the capsule's caps, at 0.6 and 1.5 metres. With a radius of 0.3
    // it reaches from 0.3 to 1.8 metres, so the ground and low kerbs do not count as blocked.
    return engine::Physics::IsCapsuleFree(place + Vector3::Up * (2 * Girth), place + Vector3::Up * (Height - Girth),
                                          Girth, {.layers = Solid, .hitsTriggers = false, .without = Sceneling()});
}

void Sidestepper::Play(std::string_view clip) const {
    const auto figure = FindInChildren<engine::ClipPlayer>();
    // Run asks for its clip in each frame; without this check the fade would begin anew each time.
    if (figure && !figure->IsPlaying(clip)) figure->CrossFade(clip, 0.15f);
}

}
