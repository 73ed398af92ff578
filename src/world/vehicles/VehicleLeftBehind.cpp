/*
 * Twice a second in the game scene, saves up to three of the hero's waiting vehicles to the
 * preferences. The first check with a spawned hero brings the saved ones back before anything is
 * saved, because saving overwrites the same slots. While those vehicles load, saving is held back
 * until each has reported or patience runs out.
 */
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
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/cars/CarPaint.h"

ENGINE_DESCRIBE(App::VehicleLeftBehind) {}

namespace App {

using engine::Preferences, engine::Ref;

static constexpr int Most = 3;     ///< vehicles
static constexpr float Near = 100; ///< metres

/// What is kept of the vehicle with that number.
static std::string Key(const char* field, int number) {
    // Slot 0 has no number: field "X" gives "parkedVehicleX" for slot 0 and "parkedVehicleX2" for
    // slot 2.
    return std::string("parkedVehicle") + field + (number > 0 ? std::to_string(number) : "");
}
static constexpr const char *Id = "", *Reason = "Reason", *Color = "Color", *Pose[]{"X", "Y", "Z", "Yaw"};

static bool CanWait(const VehicleComponents& vehicle) {
    using enum VehicleType;
    constexpr std::array Kinds{Car,     Bike,      Helicopter, Tank,     Mech,
                               Bicycle, Gyroboard, Skateboard, Unicycle, Transformer};
    // The settings are tested before their type is read, so the order of these conditions matters.
    return vehicle.IsSpawned() && vehicle.IsPlayerOwner && !vehicle.driver && !vehicle.IsQuestLocked &&
           !(vehicle.health && vehicle.health->Dead()) && vehicle.Settings() &&
           std::ranges::find(Kinds, vehicle.Settings()->Type()) != Kinds.end();
}

void VehicleLeftBehind::OnFrame(float deltaTime) {
    constexpr float CheckEvery = 0.5f;
    m_UntilCheck -= deltaTime;
    // Leaves the timer run down in other scenes, so the first frame back in the game scene checks
    // at once.
    if (m_UntilCheck > 0 || SceneHelper::GetActiveSceneType() != SceneType::Game) return;
    m_UntilCheck = CheckEvery;
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    if (!hero || !hero->IsSpawned()) return;
    if (!std::exchange(m_IsBack, true)) BringBack(*director);
    if (const auto vehicle = hero->GetVehicle()) m_Driven = vehicle;
    // Falls by 0.5 per check, so 20 seconds last 40 checks; the fortieth saves even if a vehicle
    // is still awaited.
    if (m_Awaited > 0) m_Patience -= CheckEvery;
    if (m_Awaited == 0 || m_Patience <= 0) Remember(*director);
}

void VehicleLeftBehind::Remember(const GameplayDirector& director) const {
    const engine::Vector3 hero = director.Player()->Position();
    const auto away = [&](const auto& vehicle) { return Distance(vehicle->Position(), hero); };
    VehiclesManager::Vehicles left;
    director.GetManager<VehiclesManager>()->GetAllSpawnedVehiles(left);
    // May add an empty reference when he has not driven yet; the filter below drops it before
    // looking further.
    left.AddUnique(m_Driven);
    left.RemoveAll([&](const auto& one) { return !one || !CanWait(*one) || away(one) > Near; });
    std::ranges::sort(left, {}, away);
    // Slot 0 gets the nearest vehicle. Slots beyond the list are cleared, so with one vehicle
    // left, 1 and 2 lose their ids.
    for (int i = 0; i < Most; ++i) Store(i, i < left.Count() ? left[i] : nullptr);
}

void VehicleLeftBehind::Store(int number, const Ref<VehicleComponents>& vehicle) {
    auto& store = Preferences::Shared();
    // Removing the id is enough, since `BringBack` skips a slot without one whatever its other
    // values are.
    if (!vehicle) return store.Delete(Key(Id, number));
    constexpr float Grain = 0.1f; // a body at rest still trembles
    const engine::Vector3 place = vehicle->Position();
    const float pose[]{place.x, place.y, place.z, vehicle->Sceneling()->EulerAngles().y};
    store.SetText(Key(Id, number), vehicle->Settings()->ID());
    store.SetInt(Key(Reason, number), int(vehicle->SpawnReason));
    const auto paint = vehicle->GetVehicleComponent<CarPaint>();
    store.SetInt(Key(Color, number), paint ? paint->Color() : CarPaint::ShopColor);
    // Rounds to tenths, so 12.34 is stored as 12.3 and small tremors mostly leave the value
    // unchanged.
    for (int i = 0; i < 4; ++i) store.SetFloat(Key(Pose[i], number), std::round(pose[i] / Grain) * Grain);
}

void VehicleLeftBehind::BringBack(const GameplayDirector& director) {
    // Rounding can store a height up to 0.05 m too low; the lift more than makes up for that.
    constexpr float Lift = 0.2f; // metres
    const auto& store = Preferences::Shared();
    const auto spawner = director.GetManager<VehicleSpawner>();
    for (int i = 0; i < Most && spawner; ++i) {
        const std::string id = store.GetText(Key(Id, i));
        float pose[4];
        for (int k = 0; k < 4; ++k) pose[k] = store.GetFloat(Key(Pose[k], i));
        const engine::Vector3 place{pose[0], pose[1] + Lift, pose[2]};
        if (id.empty() || Distance(place, director.Player()->Position()) > Near) continue;
        // Counted before the request, so the count also holds if the callback runs at once.
        ++m_Awaited;
        // Reason and colour are read now and kept by the callback, because a load that outlasts
        // the patience may find its slot overwritten.
        spawner->SpawnVehicle(id, place, engine::Quaternion::Euler(0, pose[3], 0),
                              [self = Ref(this), reason = SpawnReason(store.GetInt(Key(Reason, i))),
                               color = store.GetInt(Key(Color, i), CarPaint::ShopColor)](const auto& vehicle) {
                                  // An empty result lowers the count too. If this component is
                                  // gone, the vehicle is still set up.
                                  if (self) --self->m_Awaited;
                                  if (!vehicle) return;
                                  // Marks it as the player's, without which `CanWait` would drop
                                  // it at the next save.
                                  vehicle->SetSpawnInfo(true, reason);
                                  if (const auto paint = vehicle->template GetVehicleComponent<CarPaint>())
                                      paint->SetColor(color);
                              });
    }
}

}
