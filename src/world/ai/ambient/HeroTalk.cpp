/*
 * Picks the numbers of the texts that suit the hero at this moment. Small predicates ask his
 * parts, his vehicle and the weather; `TextsAbout` and `CriesAbout` put the answers into tables of
 * topics, and `TextsOn` joins the rows that hold into one list. Nothing is kept between calls, so
 * each list reflects the state at its call.
 */
#include "world/ai/ambient/HeroTalk.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityManager.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/crime/CrimeManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponBase.h"
#include "world/weather/WeatherManager.h"

namespace App {

namespace {

// A run of consecutive texts: 71500 with a count of 3 gives 71500, 71501 and 71502. A count of 4
// would reach into the hat's texts, which begin at 71503.
struct Topic {
    bool isOn;
    int firstTextID, count;
};

engine::List<int> TextsOn(std::initializer_list<Topic> topics) {
    engine::List<int> texts;
    for (const Topic& topic : topics)
        for (int i = 0; topic.isOn && i < topic.count; ++i) texts.Add(topic.firstTextID + i);
    return texts;
}

bool IsRaining() {
    // Without a weather manager it counts as dry.
    const auto weather = ServiceLocator::Get<Weathers::WeatherManager>(false);
    return weather && weather->IsRaining();
}

bool UsesPower(const PlayerAgent& hero) {
    const auto& powers = hero.AbilityManager();
    // An active ability counts only while it runs; empty entries are skipped.
    return powers && powers->ActiveAbilities().Find([](const auto& power) { return power && power->IsRunning(); });
}

bool HasExtraArms(const PlayerAgent& hero) { return hero.Exoskeletons() && hero.Exoskeletons()->IsWorn(); }

bool Drives(const PlayerAgent& hero, std::initializer_list<VehicleType> types) {
    const auto vehicle = hero.GetVehicle();
    return vehicle && std::ranges::find(types, vehicle->type) != types.end();
}

bool DrivesMachine(const PlayerAgent& hero) {
    return Drives(hero, {VehicleType::Tank, VehicleType::Mech, VehicleType::Transformer});
}

}

// The hero needs a director and health; without clothes, weapons, crimes or a vehicle those topics
// are just off. On foot in the rain with only a hat he yields 71500 to 71504.
engine::List<int> TextsAbout(const PlayerAgent& hero) {
    constexpr float Battered = 0.4f; // share of his hit points
    const auto& clothes = hero.ClothesManager();
    const auto wears = [&](ClothesKind kind) { return clothes && clothes->GetWearedItem(kind); };
    const auto weapon = hero.Weapons() ? hero.Weapons()->CurrentWeapon() : nullptr;
    const auto crimes = hero.GameplayDirector()->GetManager<CrimeManager>();
    const auto vehicle = hero.GetVehicle();
    return TextsOn({
        {IsRaining() && !vehicle, 71500, 3},
        {wears(ClothesKind::Hat), 71503, 2},
        {wears(ClothesKind::Mask) || wears(ClothesKind::Glasses), 71505, 2},
        {weapon && weapon->IsArmed(), 71507, 3},
        {hero.Health()->GetCurrentHealth() < Battered, 71510, 2},
        {crimes && crimes->StarCount() > 0, 71512, 2},
        {HasExtraArms(hero), 71514, 2},
        {Drives(hero, {VehicleType::Mount, VehicleType::Animal}), 71516, 2},
        {DrivesMachine(hero), 71518, 2},
        {vehicle && vehicle->IsStreetVehicle(), 71520, 2},
        {UsesPower(hero), 71522, 2},
    });
}

// Never empty, as the first row always holds. Rain counts here even when he sits in a vehicle.
engine::List<int> CriesAbout(const PlayerAgent& hero) {
    return TextsOn({
        {true, 71350, 8},
        {DrivesMachine(hero), 71530, 2},
        {UsesPower(hero), 71532, 2},
        {IsRaining(), 71534, 2},
        {HasExtraArms(hero), 71536, 2},
    });
}

}
