#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/jobs/garbage/ContainerParameters.h"

namespace App {

/// The spot of one container. It restores a container that was thrown off or wrecked once the player has
/// left.
class DumpsterController final : public BaseBehaviour {
    ENGINE_TYPE(DumpsterController)
public:
    void Initialize(const engine::Ref<App::GameplayDirector>& director);
    void UpdateState(float deltaTime, engine::Vector3 playerPosition, float distanceSqr);
    void OnReviveDumpster(bool useDefaultPosition);
    /// Replaces the container by a wreck.
    void OnDestroyDumpster();

    const engine::Ref<AIPointController>& AIPoint() const { return m_AIPoint; }
    const engine::Ref<App::ContainerParameters>& ContainerParameters() const { return m_ContainerParameters; }
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return m_GameplayDirector; }

private:
    void OnWreckEffectBlueprintReceived(const engine::AssetLink<engine::Blueprint>&,
                                        const engine::Held<engine::Blueprint>& blueprint);

    engine::Ref<engine::Sceneling> FreshDumpster; ///< the container

    engine::Ref<AIPointController> m_AIPoint;
    engine::Ref<App::ContainerParameters> m_ContainerParameters;
    engine::Ref<App::GameplayDirector> m_GameplayDirector;
    engine::Vector3 m_DefaultPosition;
    engine::Quaternion m_DefaultRotation;
    float m_DestroyTimer = 0; ///< minimum seconds that the wreck stays
    engine::Ref<GameplayEffect> m_DumpsterWreck;
};

/// Ticks the dumpster spots below it.
class DumpsterManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(DumpsterManager)
public:
    const engine::List<engine::Ref<DumpsterController>>& Dumpsters() const { return m_Dumpsters; }
    const engine::List<engine::Ref<engine::Sceneling>>& Landfills() const { return m_Landfills; }

    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;

private:
    void OnInitialize() override;

    engine::List<engine::Ref<DumpsterController>> m_Dumpsters;
    engine::List<engine::Ref<engine::Sceneling>> m_Landfills;
    float m_DistanceSqr = 0; ///< of the player's distance at which a spot is restored
};

/// Spilt garbage, which vanishes when the player has left.
class TrashController final : public BaseBehaviour {
    ENGINE_TYPE(TrashController)
private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    engine::Ref<class Health> playerHealth;
};

}
