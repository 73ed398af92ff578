#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"
#include "world/projectiles/effects/MeshEffect.h"
#include "world/sound/AudioClipsDataform.h"

namespace engine {
class AudioSource;
}

namespace App {

class ClothesManagerBase;
class WeaponBase;
enum class ClothesKind : int32_t;

/// Sets a human on fire, by flames or acid, and gives him electric shocks.
class HumanFireManager final : public UpdatableAgentComponent, public IResetable {
    ENGINE_TYPE(HumanFireManager)
public:
    static constexpr float YellDelay = 1.5f;
    static constexpr float HeatDamage = 2, PlayerHeatDamage = 2; ///< for each unit of heat
    static constexpr float HitDamage = 25, PlayerHitDamage = 25; ///< every two seconds
    static constexpr float burnEffectDuration = 11;              ///< seconds

    /// Much heat within a short time sets him on fire.
    void Heat(float amount, const engine::Ref<engine::Sceneling>& aggressor, float crimeMultiplier);
    /// Burns for 11 seconds from now, or until he swims. The weapon, if any, sets the damage and the attacker.
    void StartFire(const engine::Ref<engine::Sceneling>& aggressor, bool isAcid, const engine::Ref<WeaponBase>& weapon);
    void StopFire();
    /// One shock in his life, unless something stops it.
    void StartElectricity(const engine::Ref<engine::Sceneling>& aggressor, float damage);
    void StopElectricity();
    bool IsBurning() const { return stopTimer.InProgress(); }
    bool IsBurningByAcid() const { return IsBurning() && typeIsAcid; }
    bool IsElectrified() const { return electricityTimer.InProgress(); }

    /// Seconds that the scream lasts; 0 without one.
    float PlayYell();
    void SetNextYellTime(float delay);
    engine::List<engine::Held<engine::AudioClip>> GetYellClips() const;
    /// The visible mesh there: the worn item of that kind, else his body.
    engine::Ref<engine::Sceneling> GetMesh(ClothesKind kind) const;
    void ResetStates() override;

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override;
    void OnDespawned() override { ResetStates(); }
    void OnRespawned() override { ResetStates(); }
    void OnUpdate(float deltaTime) override;
    void HurtByFire();
    void SwitchToMuscles();
    void LoadEffect(const engine::AssetLink<engine::Blueprint>& address, EffectData& effect,
                    const DurationTimer& timer);
    engine::Ref<engine::Sceneling> ShownMesh() const { return mesh3 ? mesh3 : mesh; }

    bool useSmallFireEffect = false;
    engine::Held<AudioClipsDataform> yellClips; ///< may be missing
    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<engine::Sceneling> mesh;            ///< his body
    engine::Ref<engine::Sceneling> mesh2;           ///< the hero's, when the first one is not shown
    engine::Ref<ClothesManagerBase> clothesManager; ///< may be missing
    engine::Held<engine::Blueprint> muscle;         ///< the skinless body; only if there is one
    engine::List<engine::Ref<engine::Sceneling>> meshLods;
    float muscleBodyTime = 2; ///< seconds until the skin is gone

    engine::Ref<engine::Sceneling> mesh3; ///< the skinless body while it is shown
    bool isPlayer = false;
    float heat = 0; ///< 0..1
    bool typeIsAcid = false;
    engine::Ref<engine::Sceneling> agressor;
    engine::Ref<WeaponBase> weapon;
    double nextYellTime = 0; ///< game time
    DurationTimer stopTimer, hitTimer, electricityTimer, muscleBodyTimer;
    EffectData fireEffect, electricityEffect;
    int lives = 0; ///< effects that load for an earlier life are dropped
};

}
