#include "world/vehicles/VehicleLeftBehind.h"
#include "engine/core/Describe.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarPaint.h"

ENGINE_DESCRIBE(App::VehicleLeftBehind) {}

namespace App {

using engine::Preferences;

static constexpr const char *IdKey = "parkedVehicle", *ReasonKey = "parkedVehicleReason",
                            *ColorKey = "parkedVehicleColor",
                            *PoseKeys[]{"parkedVehicleX", "parkedVehicleY", "parkedVehicleZ", "parkedVehicleYaw"};

static bool CanWait(const VehicleComponents& vehicle) {
    using enum VehicleType;
    const VehicleType type = vehicle.Settings()->Type();
    return vehicle.IsSpawned() && vehicle.IsPlayerOwner && !vehicle.driver && !vehicle.IsQuestLocked &&
           !(vehicle.health && vehicle.health->Dead()) &&
           (type == Car || type == Bike || type == Helicopter || type == Tank || type == Mech);
}

void VehicleLeftBehind::OnFrame(float deltaTime) {
    constexpr float CheckEvery = 0.5f;
    m_UntilCheck -= deltaTime;
    if (m_UntilCheck > 0 || SceneHelper::GetActiveSceneType() != SceneType::Game) return;
    m_UntilCheck = CheckEvery;
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    if (!hero || !hero->IsSpawned()) return;
    if (!std::exchange(m_IsBack, true)) BringBack(*director);
    if (const auto vehicle = hero->GetVehicle()) m_Vehicle = vehicle;
    if (m_Vehicle) Remember();
}

void VehicleLeftBehind::Remember() const {
    auto& store = Preferences::Shared();
    if (!CanWait(*m_Vehicle)) return store.Delete(IdKey);
    constexpr float Grain = 0.1f; // a body at rest still trembles
    const engine::Vector3 place = m_Vehicle->Position();
    const float pose[]{place.x, place.y, place.z, m_Vehicle->Sceneling()->EulerAngles().y};
    store.SetText(IdKey, m_Vehicle->Settings()->ID());
    store.SetInt(ReasonKey, int(m_Vehicle->SpawnReason));
    if (const auto paint = m_Vehicle->GetVehicleComponent<CarPaint>()) store.SetInt(ColorKey, paint->Color());
    for (int i = 0; i < 4; ++i) store.SetFloat(PoseKeys[i], std::round(pose[i] / Grain) * Grain);
}

void VehicleLeftBehind::BringBack(const GameplayDirector& director) {
    constexpr float Near = 100, Lift = 0.2f; // metres
    auto& store = Preferences::Shared();
    const std::string id = store.GetText(IdKey);
    float pose[4];
    for (int i = 0; i < 4; ++i) pose[i] = store.GetFloat(PoseKeys[i]);
    const engine::Vector3 place{pose[0], pose[1] + Lift, pose[2]};
    const auto spawner = director.GetManager<VehicleSpawner>();
    store.Delete(IdKey);
    if (id.empty() || !spawner || Distance(place, director.Player()->Position()) > Near) return;
    spawner->SpawnVehicle(id, place, engine::Quaternion::Euler(0, pose[3], 0),
                          [self = engine::Ref(this), reason = SpawnReason(store.GetInt(ReasonKey)),
                           color = store.GetInt(ColorKey, CarPaint::ShopColor)](const auto& vehicle) {
                              if (!vehicle) return;
                              vehicle->SetSpawnInfo(true, reason);
                              if (const auto paint = vehicle->template GetVehicleComponent<CarPaint>())
                                  paint->SetColor(color);
                              if (self && !self->m_Vehicle) self->m_Vehicle = vehicle;
                          });
}

}
