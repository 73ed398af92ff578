#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/map/MapIcon.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/vehicles/aircraft/HelicopterAIManager.h"

namespace App {

using engine::Ref;

/// Whoever flees sees on the map who is after him.
class PursuerMarks final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(PursuerMarks)
public:
    bool CanUpdate() const override { return bool(m_People); }
    void Update(float) override {
        constexpr float Interval = 0.5f; // seconds; the icons follow by themselves
        if (m_Timer.InProgress()) return;
        m_Timer.Run(Interval);
        FindPursuers();
        m_Marks.RemoveAll([this](const Mark& one) {
            if (one.pursuer && m_Pursuers.Contains(one.pursuer)) return false;
            one.icon.OnDisable();
            return true;
        });
        for (const auto& pursuer : m_Pursuers)
            if (!m_Marks.Find([&](const Mark& one) { return one.pursuer == pursuer; }))
                m_Marks.Add({pursuer, {m_Icon, pursuer}}).icon.OnEnable();
    }

private:
    struct Mark {
        Ref<engine::Sceneling> pursuer;
        Zt::Map::NativeMapIcon icon;
    };

    void OnInitialize() override { m_People = m_GameplayDirector->GetManager<HumanSpawner>(); }
    void OnDeinitialize() override {
        for (const Mark& one : m_Marks) one.icon.OnDisable();
        m_Marks.Clear();
    }

    /// Officers on foot, the vehicles of others, helicopters.
    void FindPursuers() {
        const auto hero = m_GameplayDirector->Player();
        m_Pursuers.Clear();
        if (!hero) return;
        for (const auto& one : m_People->SpawnedEnemies()) {
            if (!one.Is<CopEnemyAgent>() || !one->IsAlive() || !one->TargetsManager()->HasTarget(hero)) continue;
            const auto vehicle = one->GetVehicle();
            m_Pursuers.AddUnique(vehicle ? vehicle->Sceneling() : one->Component::Sceneling());
        }
        engine::List<Ref<HelicopterAI>> helicopters;
        if (const auto manager = m_GameplayDirector->GetManager<HelicopterAIManager>())
            manager->GetSpawnedHelicopters(helicopters);
        for (const auto& helicopter : helicopters) m_Pursuers.Add(helicopter->Sceneling());
    }

    engine::Held<Zt::Map::MapIconDataform> m_Icon;
    engine::List<Mark> m_Marks;
    engine::List<Ref<engine::Sceneling>> m_Pursuers;
    Ref<HumanSpawner> m_People;
    DurationTimer m_Timer;
};

}

ENGINE_DESCRIBE(App::PursuerMarks) { ENGINE_FIELD(m_Icon); }
