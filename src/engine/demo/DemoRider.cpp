/*
 * Switches the player's walker between walking and sitting in a car. A press of E leaves the car
 * in m_Car or, when there is none, enters the nearest one in reach unless the walker is down. Both
 * ways go through SetOnFoot, which flips walking, collision, physics and animation together, and
 * both hand over the car's controls, its sound and the camera.
 */
#include "engine/demo/DemoRider.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/demo/DemoCamera.h"
#include "engine/demo/DemoCar.h"
#include "engine/demo/DemoCarSound.h"
#include "engine/demo/DemoTraffic.h"
#include "engine/demo/DemoWalker.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(engine::DemoRider) { type.Field("m_Reach", &DemoRider::m_Reach); }

namespace engine {

void DemoRider::OnFrame(float) {
    if (!Input::WentDown(KeyCode::E)) return;
    if (m_Car) GetOut();
    else if (const Ref<DemoCar> car = NearestCar(); car && !FindComponent<DemoWalker>()->IsDown()) GetIn(car);
}

Ref<DemoCar> DemoRider::NearestCar() const {
    List<Ref<DemoCar>> cars;
    Scenes::FindAll(cars);
    Ref<DemoCar> nearest;
    // Shrinks to the best distance so far, so it is limit and minimum at once. With 3.5 and cars
    // at 3 and then 2 metres, both pass in turn and the second wins; a car at exactly 3.5 is out
    // of reach.
    float reach = m_Reach;
    for (const Ref<DemoCar>& car : cars) {
        const float distance = Distance(car->Sceneling()->Position(), Sceneling()->Position());
        if (distance < reach) reach = distance, nearest = car;
    }
    return nearest;
}

void DemoRider::SetOnFoot(bool isOnFoot) {
    FindComponent<DemoWalker>()->SetWish({});
    FindComponent<DemoWalker>()->SetEnabled(isOnFoot);
    FindComponent<Collider>()->SetEnabled(isOnFoot);
    FindComponent<Body>()->SetKinematic(!isOnFoot);
    FindComponent<Animator>()->Play(isOnFoot ? "Grounded" : "Sit");
}

void DemoRider::GetIn(const Ref<DemoCar>& car) {
    m_Car = car;
    SetOnFoot(false);
    const Ref<engine::Sceneling> seat = car->Sceneling()->FindDeep("SeatDriver");
    Sceneling()->SetParent(seat);
    // The empty pose is relative to the seat, so the parent has to be set first.
    Sceneling()->SetLocalPose({}, {}, Vector3::One);
    // Whoever drove it has left.
    if (const Ref<DemoTraffic> traffic = car->FindComponent<DemoTraffic>()) traffic->SetEnabled(false);
    if (const Ref<engine::Sceneling> driver = car->Sceneling()->FindDeep("Driver")) driver->Destroy();
    if (const Ref<DemoCarSound> sound = car->FindComponent<DemoCarSound>()) sound->SetRunning(true);
    car->SetPlayer(true);
    if (const Ref<DemoCamera> camera = Scenes::Find<DemoCamera>()) camera->Follow(car->Sceneling(), 6.5f, 1.5f, 2.5f);
}

void DemoRider::GetOut() {
    const Ref<engine::Sceneling> car = m_Car->Sceneling();
    // Read before the car is given up, and passed to the body only after SetOnFoot has made it
    // dynamic again.
    const Vector3 velocity = car->FindComponent<Body>()->Velocity();
    m_Car->SetPlayer(false);
    m_Car->Drive(0, 0, true);
    if (const Ref<DemoCarSound> sound = m_Car->FindComponent<DemoCarSound>()) sound->SetRunning(false);
    m_Car = {};

    Vector3 place = car->Position() + Vector3::Up * 2;   // the roof is always free
    // Left, right, then behind: the first free spot wins, and the roof stays when none is.
    for (const Vector3 side : {car->Right() * -1.6f, car->Right() * 1.6f, car->Forward() * -3.2f}) {
        const Vector3 beside = car->Position() + side.Flat() + Vector3::Up * 0.2f;
        // The walker is still attached to the car here, so it is left out of the test and cannot
        // block its own way out.
        if (!Physics::IsCapsuleFree(beside + Vector3::Up * 0.35f, beside + Vector3::Up * 1.4f, 0.3f, {.hitsTriggers = false, .without = Sceneling()})) continue;
        place = beside;
        break;
    }
    Sceneling()->SetParent({});
    Sceneling()->SetPose(place, Quaternion::Euler(0, car->EulerAngles().y, 0));
    SetOnFoot(true);
    FindComponent<Body>()->SetVelocity(velocity);
    if (velocity.Length() > 6) FindComponent<DemoWalker>()->Knock(velocity);
    if (const Ref<DemoCamera> camera = Scenes::Find<DemoCamera>()) camera->Follow(Sceneling());
}

}
