#pragma once
#include "engine/math/Vector.h"
#include "world/weapons/IAttackableObject.h"

namespace App {

class Agent;

enum class FearType : int32_t { ForceFear, GunFire, Explosion, CrimeScene, CripplingDamage, HitByVehicle };
enum class NoiseType : int32_t { WeaponShot, Explosion, ProjectileImpact };

/// A reason to run, for a minute. Times are game time.
struct FearData {
    static constexpr float Duration = 60; ///< seconds

    FearData() = default;
    FearData(App::FearType fearType, engine::Vector3 sourcePosition, const engine::Ref<IAttackableObject>& initiator,
             float timeStamp)
        : SourcePosition(sourcePosition),
          FearType(fearType),
          EndTime(timeStamp + Duration),
          Initiator(initiator),
          TimeStamp(timeStamp) {}

    /// Once expired, it stays expired.
    bool IsValid();

    engine::Vector3 SourcePosition;
    App::FearType FearType = App::FearType::ForceFear;
    float EndTime = 0;                        ///< -1 once expired
    engine::Ref<IAttackableObject> Initiator; ///< may be nobody
    float TimeStamp = 0;                      ///< when it happened
};

/// A heard noise.
struct NoiseData : engine::Object {
    NoiseData() = default;
    NoiseData(NoiseType type, engine::Vector3 position, const engine::Ref<Agent>& initiator)
        : Type(type), Position(position), Initiator(initiator) {}

    NoiseType Type = NoiseType::WeaponShot;
    engine::Vector3 Position;
    engine::Ref<Agent> Initiator; ///< may be nobody
};

struct NoiseDataExtension {
    static FearData ToFearData(const NoiseData& noise, float time);
};

}
