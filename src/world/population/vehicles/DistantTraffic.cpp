/*
 * Keeps a fixed pool of simple cars moving on the road lanes at some distance from the player.
 * OnRun builds the pool; a car whose route is empty waits in it, Put sends it out and Remove takes
 * it back. Update first copies the places of the real vehicles, because Drive, Show and Refill all
 * test against that copy, then moves and fades the cars that have a route. At intervals it lets
 * Refill move one spare car to a random lane in view. A drawing callback reads the same cars for
 * their lamps.
 */
#include "world/population/vehicles/DistantTraffic.h"
#include "engine/core/Describe.h"
#include "engine/effects/Quads.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/population/PlainView.h"
#include "world/population/VehicleSpawner.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/DynamicScheme.h"
#include "world/vehicles/traffic/RoadGraph.h"

ENGINE_DESCRIBE(App::DistantTraffic) {
    ENGINE_FIELD(m_Shapes);
    ENGINE_FIELD(m_Paints);
    ENGINE_FIELD(m_LampGlow);
    ENGINE_FIELD(m_Share);
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

static constexpr float Farthest = 290; // metres from the hero
static constexpr float HalfLength = 3; // metres
static constexpr const char* LampsName = "distant headlights";

void DistantTraffic::OnRun() {
    const auto roads = ServiceLocator::Get<RoadsContainer>(false);
    const auto quality = m_GameplayDirector->QualityScheme();
    m_Spawner = m_GameplayDirector->GetManager<VehicleSpawner>();
    // Leaving here keeps m_Cars empty, so CanUpdate stays false and Update, which needs the
    // spawner and a pool that is not empty, does not run.
    if (!roads || !quality || !m_Spawner || m_Shapes.IsEmpty()) return;
    m_Roads = roads->roads;
    // Rounded down: a share of 1.3 and a limit of 25 real vehicles make 32 cars.
    m_Cars.resize(size_t(m_Share * float(quality->GetScheme().vehicleSpawn.maxVehicleCount1)));
    for (size_t i = 0; i < m_Cars.size(); ++i) {
        Car& car = m_Cars[i];
        car.object = m_Shapes[int(i) % m_Shapes.Count()]->Instantiate(Sceneling());
        car.object->SetActive(false);
        const auto renderer = car.object->FindComponent<engine::Renderer>();
        renderer->SetCastsShadows(false);
        // The paint changes once all shapes have had a turn, so each shape comes in several
        // colours. With 3 shapes and 4 paints, cars 0 to 2 get paint 0, cars 3 to 5 paint 1, and
        // car 12 starts again with paint 0.
        if (renderer->Materials().Count() > 1 && !m_Paints.IsEmpty())
            renderer->SetMaterial(m_Paints[int(i) / m_Shapes.Count() % m_Paints.Count()], 1);
        car.veil.Prepare(car.object);
    }
}

void DistantTraffic::OnObjectEnabled() {
    // The callback holds a bare `this`, so OnObjectDisabled has to remove it under the same name.
    engine::Drawing::AddCollector(LampsName,
                                  [this](engine::DrawList& list, const engine::View& view) { DrawLamps(list, view); });
}

void DistantTraffic::OnObjectDisabled() { engine::Drawing::Remove(LampsName); }

// Both directions are flattened, so looking up or down does not change the result; halfAngle is in
// degrees.
bool DistantTraffic::IsAhead(Vector3 place, float halfAngle) const {
    const auto camera = m_GameplayDirector->Camera();
    return camera &&
           Angle((place - camera->Sceneling()->Position()).Flat(), camera->Sceneling()->Forward().Flat()) < halfAngle;
}

float DistantTraffic::Draw() const {
    // Keeps the result below 1, so that an index made as int(Draw() * count) stays inside the
    // list: with 10 roads the highest product is 9.99, which gives 9.
    constexpr float Below1 = 0.999f;
    return Below1 * float(m_Chance() - m_Chance.min()) / float(m_Chance.max() - m_Chance.min());
}

float DistantTraffic::FromHero(const Car& car) const {
    return Distance(car.object->Position(), m_GameplayDirector->Player()->Position());
}

/// Metres from the hero: there the real ones are. Who flies leaves them behind, and sees the streets below him.
float DistantTraffic::Nearest(Vector3 place) const {
    // Up to Low the limit is the despawn distance of the real vehicles, and from Low to High it
    // shrinks to Closest. With a despawn distance of 145 m, a player 25 m above the place is
    // halfway, which gives 95 m.
    constexpr float Low = 15, High = 35, Closest = 45; // metres
    const float above = m_GameplayDirector->Player()->Position().y - place.y;
    return engine::Lerp(m_GameplayDirector->QualityScheme()->DynamicScheme().VehicleDespawnDistance(), Closest,
                        engine::InverseLerp(Low, High, above));
}

void DistantTraffic::Update(float seconds) {
    constexpr float RefillInterval = 0.12f; // seconds
    if (!m_GameplayDirector->Player()) return;
    m_Vehicles.Clear();
    m_Spawner->GetSpawnedVehicles(m_Vehicles);
    m_RealCars.clear();
    for (const auto& vehicle : m_Vehicles) m_RealCars.push_back({vehicle->Position(), bool(vehicle->driver)});
    for (Car& car : m_Cars) {
        if (!car.route) continue;
        Drive(car, seconds);
        // Drive may have removed the car at the end of its lane, so the route is tested again.
        if (car.route) Show(car, seconds);
    }
    // Starts at 0, so the first update refills at once. The timer is set anew instead of added to:
    // a long frame brings one refill, not several.
    if ((m_UntilRefill -= seconds) > 0) return;
    m_UntilRefill = RefillInterval;
    Refill();
}

// --- On the road

void DistantTraffic::Drive(Car& car, float seconds) {
    constexpr float Cruise = 11, Acceleration = 3, Braking = 6; // metres per second, and per second
    constexpr float Turning = 5;                                // a second
    // A lane that allows 12 gives 11 when straight and 9 when sharply curved.
    const float wanted =
        IsHeldUp(car) ? 0 : std::min(Cruise, car.segment->maxSpeed * (car.route->sharpCurved ? 0.75f : 1.0f));
    // Judged by the speed before this step. IsHeldUp compares this time with its patience, and
    // reaching 1 metre per second sets it back to 0.
    car.wait = car.speed < 1 ? car.wait + seconds : 0;
    car.speed = engine::MoveTowards(car.speed, wanted, (wanted > car.speed ? Acceleration : Braking) * seconds);
    car.along += car.speed * seconds;
    if (car.along > car.route->road->Length) {
        // No lane follows, so the car goes back to the pool; the caller sees it by the empty
        // route.
        if (!car.next) return Remove(car);
        // The overshoot is kept: 50.4 m on a lane of 50 m becomes 0.4 m on the next, so the car
        // does not jump back.
        car.along -= car.route->road->Length;
        car.route = car.next;
        ChooseNext(car);
    }
    // This also sets car.segment, which the rotation below and the speed limit of the next update
    // read, so it comes first.
    const Vector3 place = car.route->GetPosition(car.along, car.segment);
    // Turns by a share of the remaining angle, a tenth in a frame of 0.02 s, which rounds off the
    // corners between segments.
    const Quaternion heading = Slerp(car.object->Rotation(), car.route->GetRotation(car.segment), Turning * seconds);
    car.object->SetPose(place, heading);
}

void DistantTraffic::ChooseNext(Car& car) const {
    const Vector3 hero = m_GameplayDirector->Player()->Position();
    const int count = car.route->GetNextRouteCount();
    float best = -1;
    // Stays empty when there is no usable lane; Drive then takes the car away at the end of this
    // one.
    car.next = {};
    for (int i = 0; i < count; ++i) {
        const auto next = car.route->GetNextRoute(i);
        if (!next) continue;
        // Near him they turn away, so that few have to go.
        const float distance = Distance(next->GetEndPosition(), hero);
        // Lanes that end well away from the hero score from 1 to 2 at random. Those that end near
        // him score by distance, 0.34 at 100 m and 0.52 at 150 m, so they lose to the others, and
        // among themselves the farthest wins.
        const float value = distance < 1.2f * Nearest(next->GetEndPosition()) ? distance / Farthest : 1 + Draw();
        if (value <= best) continue;
        best = value;
        car.next = next;
    }
}

bool DistantTraffic::IsHeldUp(const Car& car) const {
    constexpr float Gap = 9, StopLine = 7, Patience = 7; // metres, seconds
    const Vector3 place = car.object->Position(), forward = car.object->Forward();
    // Tests a strip from 1 to 9 m ahead and 1.6 m to either side: a vehicle 6 m ahead and 1 m
    // aside counts, one 3 m aside on the next lane does not.
    const auto isBefore = [&](Vector3 other) {
        const Vector3 offset = other - place;
        const float ahead = Dot(offset, forward);
        return ahead > 1 && ahead < Gap && (offset - forward * ahead).Flat().Length() < 1.6f;
    };
    // Driverless vehicles count here too. After 7 s of waiting they no longer hold the car, or one
    // parked on the lane could keep it there for good.
    if (car.wait < Patience && std::ranges::any_of(m_RealCars, isBefore, &RealCar::place)) return true;
    const bool isAtEnd = car.next && car.route->road->Length - car.along < StopLine;
    const bool mayGo = !isAtEnd || car.wait > Patience || car.next->CanEnter();
    return !mayGo || std::ranges::any_of(m_Cars, [&](const Car& other) {
        if (&other == &car || !other.route) return false;
        // Distances along the lane decide the order. Of two cars at the same spot neither is
        // ahead, so they do not block each other. Patience does not lift this rule.
        if (other.route == car.route) return other.along > car.along && other.along - car.along < Gap;
        // The next lane and those that cross it matter in the last 7 m alone. Patience lifts this,
        // which ends a standoff between cars that wait for each other.
        if (!isAtEnd || car.wait > Patience) return false;
        return other.route == car.next ? other.along < Gap : car.next->mustBeEmptyRoutes.Contains(other.route);
    });
}

/// They would drive through it.
bool DistantTraffic::IsAmongRealOnes(Vector3 place) const {
    constexpr float Apart = 14; // metres
    return std::ranges::any_of(m_RealCars,
                               [&](const RealCar& car) { return car.isDriven && Distance(car.place, place) < Apart; });
}

void DistantTraffic::Show(Car& car, float seconds) const {
    constexpr float Duration = 0.9f; // seconds
    const float distance = FromHero(car);
    // The margin over Farthest, about 43 m, lets a car that Refill put at the outer edge drive on
    // outwards for a while before it goes.
    if (distance > 1.15f * Farthest) return Remove(car);
    // Stays set until Remove, so a car at the border does not flicker between fading in and out.
    if (distance < Nearest(car.object->Position()) || IsAmongRealOnes(car.object->Position())) car.isLeaving = true;
    // A car that is not in plain view can go at once, without the fade.
    if (car.isLeaving && car.opacity >= 1 && !IsInPlainView(m_GameplayDirector, car.object->Position(), HalfLength))
        return Remove(car);
    if (!car.isLeaving && car.opacity >= 1) return;
    car.opacity = engine::MoveTowards(car.opacity, car.isLeaving ? 0 : 1, seconds / Duration);
    // A car that Put has just placed is at opacity 0 as well, and has to stay; hence the second
    // condition.
    if (car.opacity <= 0 && car.isLeaving) return Remove(car);
    car.veil.Show(car.object, car.opacity);
}

/// White towards who looks at them from the front, else red.
void DistantTraffic::DrawLamps(engine::DrawList& list, const engine::View& view) const {
    constexpr float Front = 2.1f, Apart = 1.2f, Height = 0.65f; // metres
    constexpr float Radius = 0.3f, Growth = 0.004f;             // metres, and more for each metre of distance
    const auto sun = DirectionalLightBakedBase::Instance();
    // Without a sun the night is 0 and no lamps are drawn.
    const float night = sun ? 1 - sun->SkyWeight.x : 0;
    if (night <= 0 || view.isOrthographic || !m_LampGlow) return;
    engine::Quads quads(list, *m_LampGlow, view.position, nullptr, 0);
    for (const Car& car : m_Cars) {
        if (!car.route) continue;
        const Vector3 place = car.object->Position(), forward = car.object->Forward();
        const float distance = view.DistanceTo(place);
        // From 1 when the viewer is straight ahead to -1 when straight behind; the lower bound
        // avoids a division by zero at the car itself.
        const float facing = Dot(forward, (view.position - place) * (1 / std::max(distance, 1.0f)));
        engine::Color color = facing > 0 ? engine::Color{1, 0.93f, 0.78f} : engine::Color{1, 0.12f, 0.06f};
        // Falls to 0 seen from the side, which hides the switch between white and red. At night
        // 0.8, full opacity and facing 0.5 it is about 0.57.
        color.a = night * car.opacity * std::sqrt(std::abs(facing));
        // Grows from 0.3 m to 1.3 m at 250 m, so that far lamps do not shrink to nothing.
        const float radius = Radius + distance * Growth;
        // The axes of the view span the square, so it faces the camera however the car is turned.
        const Vector3 x = view.rotation * Vector3::Right * radius, y = view.rotation * Vector3::Up * radius;
        const Vector3 middle = place + forward * (facing > 0 ? Front : -Front) + Vector3::Up * Height;
        for (const float side : {-0.5f, 0.5f}) {
            const Vector3 lamp = middle + car.object->Right() * (side * Apart);
            quads.Add({lamp - x - y, lamp + x - y, lamp + x + y, lamp - x + y}, engine::Quads::Pack(color));
        }
    }
}

// --- Coming and going

void DistantTraffic::Put(Car& car, const Ref<TrafficRoute>& route, float along) const {
    // The spare may still be driving somewhere, with a veil, a waiting time and a leaving mark to
    // clear.
    Remove(car);
    car.route = route;
    car.along = along;
    const Vector3 place = route->GetPosition(along, car.segment);
    car.object->SetPose(place, route->GetRotation(car.segment));
    car.speed = std::min(8.0f, car.segment->maxSpeed);
    car.opacity = 0;
    ChooseNext(car);
    // Needs the new pose, as it measures from the object. It applies opacity 0 before the object
    // is activated, or the car would flash up fully visible for a moment.
    Show(car, 0);
    car.object->SetActive(true);
}

// Leaves along and speed as they are; Put sets both before the car drives again.
void DistantTraffic::Remove(Car& car) {
    car.veil.Lift();
    car.object->SetActive(false);
    car.route = car.next = {};
    car.isLeaving = false;
    car.opacity = 1;
    car.wait = 0;
}

void DistantTraffic::Refill() {
    constexpr float InView = 46; // degrees from the middle of the picture
    constexpr int Samples = 300, Looks = 4;
    constexpr float Apart = 14; // metres
    Car* spare = FindSpare();
    if (!spare || m_Roads.IsEmpty()) return;
    const Vector3 hero = m_GameplayDirector->Player()->Position();
    // Plain view is tested for at most 4 samples a refill, so the simpler tests come first and
    // sort out most places before that.
    for (int sample = 0, looks = 0; sample < Samples && looks < Looks; ++sample) {
        const auto& road = m_Roads[int(Draw() * float(m_Roads.Count()))];
        if (!road || road->routes.IsEmpty()) continue;
        const auto route = road->routes[int(Draw() * float(road->routes.Count()))];
        const float along = Draw() * road->Length;
        Ref<App::RoadSegment> segment;
        const Vector3 place = route->GetPosition(along, segment);
        const float distance = Distance(place, hero);
        // A tenth beyond the limit at which Show sends cars away, so a new one does not begin to
        // leave at once. The draw further down passes with a chance of about nearest / distance:
        // half of the places at twice that distance.
        const float nearest = 1.1f * Nearest(place);
        if (distance < nearest || distance > Farthest || !IsAhead(place, InView) || IsAmongRealOnes(place)) continue;
        // Or most would be dots on the horizon, and the streets before him empty.
        if (Draw() * distance > nearest) continue;
        const auto isNear = [&](const Car& car) {
            return car.route && Distance(car.object->Position(), place) < Apart;
        };
        if (std::ranges::any_of(m_Cars, isNear)) continue;
        ++looks;
        // At most one car is placed per refill. When no sample fits, a spare that was driving
        // simply drives on.
        if (IsInPlainView(m_GameplayDirector, place, 0, Farthest + HalfLength)) return Put(*spare, route, along);
    }
}

/// One that waits, or one that he does not see.
DistantTraffic::Car* DistantTraffic::FindSpare() {
    constexpr int Looks = 3;
    for (Car& car : m_Cars)
        if (!car.route) return &car;
    // m_Next persists between calls, so each search goes on where the last one stopped and the
    // cars take turns. The modulo needs a pool that is not empty, which CanUpdate ensures.
    for (int i = 0; i < Looks; ++i) {
        m_Next = (m_Next + 1) % m_Cars.size();
        if (!IsInPlainView(m_GameplayDirector, m_Cars[m_Next].object->Position(), HalfLength, 2 * Farthest))
            return &m_Cars[m_Next];
    }
    return nullptr;
}

}
