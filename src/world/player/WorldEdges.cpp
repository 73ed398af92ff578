#include "engine/core/Describe.h"
#include "engine/math/Rotation.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/interaction/Triggers.h"
#include "world/player/CharacterControl.h"
#include "world/population/SpawnUtils.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Keeps the hero in the world, on foot and in whatever he drives.
/// Below: the land's underside is marked by sheets of the layer `Underground`. No way leads up from there, so whoever
/// has one above him is brought back on to the street. Above: nothing rises beyond the top of the scene's borders,
/// where the walls around it end. Airplanes have rules of their own.
class WorldEdges final : public engine::Component {
    ENGINE_TYPE(WorldEdges)
private:
    void OnObjectCreated() override { m_Hero = FindComponent<PlayerAgent>(); }
    void OnFirstFrame() override { m_Borders = ServiceLocator::Get<SceneBorders>(false); }
    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float step) override;
    void StayOutside(float step);
    engine::RayHit SheetAbove(Vector3 position) const;
    void BringBack(Vector3 below) const;
    void ReturnFromBehindWall() const;

    Ref<PlayerAgent> m_Hero;
    Ref<SceneBorders> m_Borders; ///< missing in most scenes
    float m_UntilCheck = 0;      ///< seconds
    Ref<engine::Body> m_Moving;  ///< his own or his glider's
    Vector3 m_Middle;            ///< its place in the last step
    bool m_WasBelow = false;     ///< at the last check: a single one may see him in the middle of a climb
};

/// Whoever presses a thin board into a corner for long enough sinks in by millimetres: its middle never gets through.
void WorldEdges::StayOutside(float step) {
    constexpr float Leap = 0.5f, Gap = 0.2f; // metres: a farther one was a teleport, unless he is that fast
    const auto vehicle = m_Hero->GetVehicle();
    const bool isGlider = vehicle && vehicle->type == VehicleType::Glider;
    const auto body = isGlider ? vehicle->Rigidbody() : vehicle ? nullptr : m_Hero->Rigidbody();
    const bool isFree = body && !body->IsKinematic() && m_Hero->CharacterControl()->IgnoredGround.IsEmpty();
    const Vector3 middle = isGlider ? vehicle->Position() : m_Hero->CapsuleCollider()->WorldBounds().Center(),
                  way = middle - std::exchange(m_Middle, middle);
    const bool isKnown = std::exchange(m_Moving, isFree ? body : nullptr) == body && isFree;
    const float length = way.Length();
    if (!isKnown || length == 0 || length > std::max(Leap, 1.5f * body->Velocity().Length() * step)) return;
    const engine::LayerMask solid =
        isGlider ? LayerMasks::Of({Layers::Ground, Layers::Climbable}) : LayerMasks::Of({Layers::Ground});
    const engine::RayHit hit = engine::Physics::CastRay(
        middle - way, way / length, length, {.layers = solid, .hitsTriggers = false, .without = body->Sceneling()});
    if (!hit || hit.body) return;
    m_Middle = hit.point + hit.normal * Gap;
    body->Sceneling()->SetPosition(body->Position() + m_Middle - middle);
    const Vector3 velocity = body->Velocity();
    body->SetVelocity(velocity - hit.normal * std::min(Dot(velocity, hit.normal), 0.0f));
}

void WorldEdges::OnPhysicsStep(float step) {
    if (m_Hero) StayOutside(step);
    constexpr float Sinking = 0.5f; // metres per second for each metre too high
    if (!m_Hero || !m_Borders) return;
    const float excess = Sceneling()->Position().y - m_Borders->BorderBounds().max.y;
    if (excess <= 0) return;
    const auto vehicle = m_Hero->GetVehicle();
    const auto body = vehicle ? vehicle->Rigidbody() : m_Hero->Rigidbody();
    if (!body || body->IsKinematic() || (vehicle && vehicle->type == VehicleType::Airplane)) return;
    const Vector3 velocity = body->Velocity();
    body->SetVelocity({velocity.x, std::min(velocity.y, -Sinking * excess), velocity.z});
}

engine::RayHit WorldEdges::SheetAbove(Vector3 position) const {
    constexpr float Highest = 150; // metres of land above him
    static const engine::LayerMask sheets = LayerMasks::Of({engine::Layers::Find("Underground") & 31});
    return engine::Physics::CastRay(position + Vector3::Up * Highest, Vector3::Down, Highest,
                                    {.layers = sheets, .hitsTriggers = false});
}

void WorldEdges::OnFrame(float deltaTime) {
    constexpr float Interval = 0.5f, Waist = 1; // seconds, metres
    if ((m_UntilCheck -= deltaTime) > 0 || !m_Hero) return;
    m_UntilCheck = Interval;
    const bool isFallingIntoHole = !m_Hero->CharacterControl()->IgnoredGround.IsEmpty();
    const engine::RayHit sheet = isFallingIntoHole || m_Hero->Health()->Dead()
                                     ? engine::RayHit()
                                     : SheetAbove(PositionOf(Sceneling()) + Vector3::Up * Waist);
    if (sheet && std::exchange(m_WasBelow, true)) BringBack(sheet.point);
    if (!sheet) m_WasBelow = false;

    ReturnFromBehindWall();
}

/// Airplanes fly through them, and he may jump out there.
void WorldEdges::ReturnFromBehindWall() const {
    constexpr float Inside = 4; // metres
    if (!m_Borders || m_Hero->GetVehicle()) return;
    const Vector3 place = PositionOf(Sceneling());
    const engine::Bounds inner = m_Borders->BorderBounds();
    const Vector3 middle{inner.Center().x, place.y, inner.Center().z}, way = place - middle;
    const auto wall =
        inner.Contains({place.x, inner.Center().y, place.z})
            ? engine::RayHit()
            : engine::Physics::CastRay(middle, way.Unit(), way.Length(),
                                       {.layers = LayerMasks::Of({Layers::AreaBorder}), .hitsTriggers = false});
    if (wall) MoveWhole(Sceneling(), wall.point - way.Unit() * Inside);
}

void WorldEdges::BringBack(Vector3 below) const {
    constexpr float Thickness = 3, Farthest = 150; // metres from the sheet up to the land, and to the next street
    const auto land = engine::Physics::CastRay(below + Vector3::Up * Thickness, Vector3::Down, Thickness,
                                               {.layers = LayerMasks::Of({Layers::Ground}), .hitsTriggers = false});
    const Vector3 above = land ? land.point : below + Vector3::Up;
    const auto nearest = [&](std::initializer_list<const char*> names) {
        uint32_t areas = 0;
        for (const char* name : names)
            if (const int area = engine::Navigation::FindArea(name); area >= 0) areas |= 1u << area;
        const auto found = engine::Navigation::Nearest(above, Farthest, {0, areas, engine::NavFilter::AreasOwn});
        return found ? found.position : above;
    };
    const auto vehicle = m_Hero->GetVehicle();
    if (!vehicle || vehicle->type == VehicleType::Ship) {
        if (vehicle) vehicle->KickOffCurrentDriver(false, false, false);
        return MoveWhole(Sceneling(), nearest({"Walkable", "Crossing"}));
    }
    const auto object = vehicle->Sceneling();
    const auto yaw = engine::Quaternion::Euler(0, object->EulerAngles().y, 0);
    object->SetPose(SpawnUtils::GetVehicleSpawnPositionBySpawnpoint(nearest({"Road", "DesertRoad", "Crossing"}),
                                                                    yaw * Vector3::Forward, vehicle->Settings(), true),
                    yaw);
    vehicle->ResetVelocity();
}

}

ENGINE_DESCRIBE(App::WorldEdges) {}
