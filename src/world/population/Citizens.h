/*
 * Holds the data from which the kind of a new citizen or the category of a new vehicle is rolled.
 * Both tables build on RollTable and differ in their records, which each offer a Probability; that
 * of traffic can be scaled at run time.
 */
#pragma once
#include "engine/core/Type.h"
#include "foundation/records/EnemyType.h"
#include "world/population/RollTable.h"

namespace App {

enum class VehicleCategory : int32_t;
/// What a new citizen does.
enum class CitizenType : int32_t { Walker, Activity, StreetVehicle, Chat };

struct CitizenRollData {
    ENGINE_RECORD(CitizenRollData)
    App::CitizenType CitizenType() const { return m_CitizenType; }
    int Probability() const { return m_Probability; }

    App::CitizenType m_CitizenType{};
    int m_Probability = 0;
};

struct CitizensRollTable : RollTable<CitizenRollData> {
    ENGINE_RECORD(CitizensRollTable)
};

struct TrafficRollData {
    ENGINE_RECORD(TrafficRollData)
    VehicleCategory Category() const { return m_Category; }
    int BaseProbability() const { return m_Probability; }
    // Rounded up, so that a small multiplier does not remove a category: 5 times 0.1 gives 1. Only
    // a product of zero or less gives none.
    int Probability() const { return int(std::ceil(Multiplier * float(m_Probability))); }

    VehicleCategory m_Category{};
    int m_Probability = 0;
    float Multiplier = 1; ///< set before every roll
};

struct TrafficRollTable : RollTable<TrafficRollData> {
    ENGINE_RECORD(TrafficRollTable)
};

/// Who is out in a special part of the city, such as a beach.
struct SpecificAISpawnSettings {
    ENGINE_RECORD(SpecificAISpawnSettings)
    App::EnemyType EnemyType{};
    std::string NavmeshLayer; ///< the area's name
    bool DaySpawn = true, NightSpawn = true;
    engine::List<CitizenType> PossibleTypes{CitizenType::Walker, CitizenType::Chat, CitizenType::Activity,
                                            CitizenType::StreetVehicle};
};

}
