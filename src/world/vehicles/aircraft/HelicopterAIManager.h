#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class Payload;
class Spline;
}

namespace App {

class CrimeManager;
class HelicopterAI;

/// Puts a helicopter on some of the splines below it while the player has three stars or more.
class HelicopterRoutesManager : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(HelicopterRoutesManager)
public:
    bool CanUpdate() const override { return m_IsReady; }
    void Update(float deltaTime) override;

protected:
    enum class RouteState : int32_t { Inactive, Activating, Active };
    struct HelicopterData {
        RouteState State = RouteState::Inactive;
        std::optional<engine::Vector3>
            Center; ///< the player's distance is measured to it; without one it is never used
        engine::Ref<engine::Spline> Spline;
        engine::Ref<App::HelicopterAI> HelicopterAI;
        engine::InstanceLoad Handle;
    };

    virtual void SetUpRoute(HelicopterData& route) = 0;
    virtual bool IsRouteWanted(bool isPlayerInRange) const = 0;
    virtual void Launch(HelicopterData& route, const engine::Ref<engine::Sceneling>& helicopter) = 0;

    engine::List<HelicopterData> m_HeliData;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnRun() override { m_CheckTimer = 1; }
    void OnPlayerSpawned(const engine::Payload&, const engine::Payload&) { m_IsReady = true; }
    void OnPlayerDiedLate(const engine::Payload&, const engine::Payload&) { m_CheckTimer = 2; }
    void Activate(int index);
    void Deactivate(HelicopterData& route);

    engine::AssetLink<engine::Blueprint> m_HelicopterBlueprintRef;
    float m_RangeSqr = 10000; ///< square metres
    float m_CheckTimer = 0;   ///< seconds left
    engine::Ref<CrimeManager> m_CrimeManager;
    bool m_IsReady = false;
};

/// Sends an attack helicopter along every route near the player.
class HelicopterAIManager final : public HelicopterRoutesManager {
    ENGINE_TYPE(HelicopterAIManager)
public:
    /// Appends to the list.
    void GetSpawnedHelicopters(engine::List<engine::Ref<HelicopterAI>>& result) const;

private:
    void SetUpRoute(HelicopterData& route) override;
    bool IsRouteWanted(bool isPlayerInRange) const override { return isPlayerInRange; }
    void Launch(HelicopterData& route, const engine::Ref<engine::Sceneling>& helicopter) override;
};

/// Sends a harmless helicopter along every route far from the player.
class AIHelicopterManager final : public HelicopterRoutesManager {
    ENGINE_TYPE(AIHelicopterManager)
private:
    void SetUpRoute(HelicopterData& route) override;
    bool IsRouteWanted(bool isPlayerInRange) const override { return !isPlayerInRange; }
    void Launch(HelicopterData& route, const engine::Ref<engine::Sceneling>& helicopter) override;
};

}
