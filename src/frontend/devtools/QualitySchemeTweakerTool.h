/*
 * Lists the tweakable numbers once and derives the members of the tool from that list. The
 * accessors lead from an entry to its part of the current scheme, and the .cpp expands the same
 * list for the buttons and texts. One more row in the list therefore adds a text, two buttons and
 * their handling together.
 */
#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Component.h"
#include "world/gameplay/QualitySchemeManager.h"

namespace engine {
class Button;
class Text;
}

namespace App {

class HumanSpawner;
class VehicleSpawner;

/// What can be changed: the name of its text, its part of the scheme, its field, one step.
#define TWEAKED_VALUES(X)                                   \
    X(maxHumans, HumanScheme, MaxSpawned, 1)                \
    X(despawnDistHumans, HumanScheme, DespawnDistance, 10)  \
    X(objMaxDist, ObjectsScheme, MaxDistance, 10)           \
    X(minDistance, VehicleScheme, minDistance, 10)          \
    X(maxDistance, VehicleScheme, maxDistance, 10)          \
    X(destroyDistance, VehicleScheme, destroyDistance, 10)  \
    X(maxBikeCount, VehicleScheme, maxBikeCount, 1)         \
    X(maxVehicleCount1, VehicleScheme, maxVehicleCount1, 1) \
    X(maxVehicleCount2, VehicleScheme, maxVehicleCount2, 1) \
    X(maxVehicleCount3, VehicleScheme, maxVehicleCount3, 1) \
    X(minRouteCount1, VehicleScheme, minRouteCount1, 1)     \
    X(minRouteCount2, VehicleScheme, minRouteCount2, 1)

/// Buttons that change how many people and vehicles the city holds, and how near, while the game runs. Nothing is
/// saved.
class QualitySchemeTweakerTool final : public engine::Component {
    ENGINE_TYPE(QualitySchemeTweakerTool)
public:
    // The three accessors return references into the manager's scheme, so writing through them
    // changes the running game's numbers. They need the manager that OnFirstFrame fetches.
    HumanSpawnScheme& HumanScheme() const { return m_qualitySchemeManager->GetScheme().humanSpawn; }
    PhysicalObjectScheme& ObjectsScheme() const { return m_qualitySchemeManager->GetScheme().physicalObject; }
    VehicleSpawnScheme& VehicleScheme() const { return m_qualitySchemeManager->GetScheme().vehicleSpawn; }

private:
    void OnFirstFrame() override;
    void OnObjectDestroyed() override;
    // Shows the first figures; after that, a click refreshes them.
    void OnGuiCreated(const engine::Payload&, const engine::Payload&) { Refresh(); }
    void Refresh();

    engine::Ref<QualitySchemeManager> m_qualitySchemeManager;
    engine::Ref<HumanSpawner> m_humanSpawner;
    engine::Ref<VehicleSpawner> m_vehicleSpawner;
// Undefined again after use, so that the next expansion can give TWEAKED another meaning.
#define TWEAKED(text, part, field, step) \
    engine::Ref<engine::Text> text;      \
    engine::Ref<engine::Button> text##Plus, text##Minus;
    TWEAKED_VALUES(TWEAKED)
#undef TWEAKED
};

}
