/*
 * Builds the lists of kinds and matches tagged objects against them. A collider is matched by its
 * own tag or by climbing from a child tag to the root tag, while a contact or an object is matched
 * by its own tag alone. Both ways end in CreateResult, which applies the caller's set of handled
 * objects. Kinds are told apart by address, so the tables that hold them are never moved or freed
 * while the program runs.
 */
#include "foundation/app/WhoIs.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"

ENGINE_DESCRIBE(App::WhoIsInitializer) {}

namespace App {

using engine::Ref;
using engine::Sceneling;

// --- Masks

WhoIsMasks::WhoIsMasks(const WhoIsEntities& e) {
    // Masks that feed others are filled first: ships is subtracted below, and the merged masks
    // read allVehicles and allHumans. Moving a line above its sources would leave kinds out
    // without an error.
    ships = {&e.Ship};
    allMounts = {&e.Mount};
    allRagdollableMounts = {&e.RagdollableMount};
    boss = {&e.Boss};
    drones = {&e.Drone};
    player = {&e.Player};
    allVehicles = {&e.Vehicle, &e.Bicycle, &e.Gyroboard, &e.Skateboard, &e.Unicycle, &e.Mount, &e.Glider, &e.Ship};
    // Eight kinds less Ship leave seven, still in the order of allVehicles.
    allCrashableVehicles = SubtractMask(allVehicles, ships);
    allHumans = {&e.Player, &e.Enemy, &e.Animal};
    // RagdollablePlayer shares its root tag with Player but is another kind, so a result found
    // through this mask does not compare equal to Player.
    allRagdollableHumans = {&e.RagdollablePlayer, &e.RagdollableEnemy, &e.Animal};
    allAnimals = {&e.Dog, &e.Animal};
    allStreetVehicles = {&e.Bicycle, &e.Gyroboard, &e.Skateboard, &e.Unicycle};
    bulletImpactResolving = MergeMasks({allHumans,
                                        allVehicles,
                                        allAnimals,
                                        allMounts,
                                        boss,
                                        {&e.RagdollPart, &e.Breakable, &e.FallenVehiclePart, &e.Foliage, &e.Water}});
    firetruckWater = MergeMasks({allRagdollableHumans, allVehicles, {&e.Animal}});
    molotovExplosion =
        MergeMasks({allRagdollableHumans, allVehicles, allRagdollableMounts, {&e.DestroyableVegetation}});
    flamethrower =
        MergeMasks({allRagdollableHumans, allVehicles, allRagdollableMounts, {&e.DestroyableVegetation, &e.Animal}});
    weapon = MergeMasks({allRagdollableHumans, allVehicles, {&e.DestroyableVegetation}});
    garageInterior = {&e.Vehicle, &e.Player, &e.Skateboard};
    garageExterior = {&e.Vehicle, &e.Player, &e.Skateboard, &e.Glider};
    // Takes over the kinds of garageExterior, so it has to follow it.
    garageControlZone = garageExterior;
    aiScanner = MergeMasks({allVehicles, {&e.Player, &e.Dog, &e.Boss}});
    pullableByRope = MergeMasks({allVehicles, {&e.RagdollableEnemy, &e.Animal}});
    blockRope = {&e.Water};
    aiCarBoxSensor = MergeMasks({allVehicles, {&e.RagdollableEnemy, &e.Player}});
    burnable = {&e.DestroyableVegetation, &e.Foliage};
    // The plain kinds come first: a collider on the object tagged Player resolves as Player, while
    // one tagged RagdollPart below it fails there and resolves as RagdollablePlayer.
    bossVictims = MergeMasks({allHumans, allAnimals, allRagdollableHumans, {&e.Vehicle}});
    allDestroyable = {&e.Breakable, &e.Foliage, &e.DestroyableVegetation};
    // Subtracting after the merge matters, because allVehicles brings Ship in.
    splashable = SubtractMask(
        MergeMasks(
            {allHumans, allVehicles, allAnimals, {&e.RagdollPart, &e.Breakable, &e.FallenVehiclePart, &e.Bullet}}),
        ships);
    allAlive = MergeMasks({allHumans, allAnimals, boss});
}

// The order of the arguments becomes the order in which kinds are tried, so put the mask that
// should win first.
WhoIsMask WhoIsMasks::MergeMasks(std::initializer_list<WhoIsMask> masks) {
    WhoIsMask merged;
    for (const WhoIsMask& mask : masks) merged.AddRange(mask);
    return merged;
}

// Removes by address, not by tag: subtracting Player would leave RagdollablePlayer in. The target
// itself is unchanged.
WhoIsMask WhoIsMasks::SubtractMask(const WhoIsMask& targetMask, const WhoIsMask& subtracted) {
    WhoIsMask rest = targetMask;
    rest.RemoveAll([&](const auto* definition) { return subtracted.Contains(definition); });
    return rest;
}

// --- Who is it?

const WhoIs::Tables* WhoIs::s_Current = nullptr;

void WhoIs::Initialize() {
    // A list keeps its elements in place when it grows, so pointers from masks to their kinds stay
    // valid. Each call adds one more set of tables.
    static std::list<Tables> all; // features may keep kinds and masks
    s_Current = &all.emplace_back();
}

WhoIsResult WhoIs::CreateResult(const Ref<Sceneling>& transform, const WhoIsItemDefinition& definition,
                                UsedTransforms* usedTransforms) {
    // Without a set, each match counts. With one, the first collider of a car inserts its root and
    // gets a result, and the second finds it there and gets a skipped one. The set is keyed by
    // object, not by kind.
    if (!usedTransforms || usedTransforms->insert(transform).second) return {transform, &definition};
    WhoIsResult result({}, &definition);
    result.skipped = true;
    return result;
}

// The collider must exist, as it is used at once.
WhoIsResult WhoIs::Resolve(const Ref<engine::Collider>& collider, const WhoIsItemDefinition& definition,
                           UsedTransforms* usedTransforms) {
    Ref<Sceneling> at = collider->Sceneling();
    // Bicycle has hasColliderOnRoot false, so a collider on the object tagged Bicycle does not
    // pass here.
    if (definition.hasColliderOnRoot && at->Tag() == definition.rootTag)
        return CreateResult(at, definition, usedTransforms);
    if (!definition.childTags.Contains(at->Tag())) return {};
    // Starts at the parent, so the collider's own object is not taken for the root. For
    // BicycleCollider under an untagged frame under Bicycle, it steps over the frame and stops at
    // Bicycle; without such a root it runs out of parents and the result is empty.
    do at = at->Parent();
    while (at && at->Tag() != definition.rootTag);
    return at ? CreateResult(at, definition, usedTransforms) : WhoIsResult();
}

WhoIsResult WhoIs::Resolve(const Ref<engine::Collider>& collider, const WhoIsMask& mask,
                           UsedTransforms* usedTransforms) {
    // A skipped result counts as empty, so later kinds are still tried.
    for (const WhoIsItemDefinition* definition : mask.Span())
        if (const WhoIsResult result = Resolve(collider, *definition, usedTransforms); !result.IsEmpty()) return result;
    return {};
}

// Child tags and hasColliderOnRoot play no part, so Player and RagdollablePlayer match the same
// objects here.
WhoIsResult WhoIs::ResolveSceneling(const Ref<Sceneling>& sceneling, const WhoIsItemDefinition& definition,
                                    UsedTransforms* usedTransforms) {
    return sceneling->Tag() == definition.rootTag ? CreateResult(sceneling, definition, usedTransforms) : WhoIsResult();
}

WhoIsResult WhoIs::ResolveSceneling(const Ref<Sceneling>& sceneling, const WhoIsMask& mask,
                                    UsedTransforms* usedTransforms) {
    // The first kind with the right root tag ends the search, even when its object was handled
    // before; the caller then gets the skipped result with its kind.
    for (const WhoIsItemDefinition* definition : mask.Span())
        if (sceneling->Tag() == definition->rootTag) return CreateResult(sceneling, *definition, usedTransforms);
    return {};
}

WhoIsResult WhoIs::ResolveCollision(const engine::Contact& collision, const WhoIsItemDefinition& definition,
                                    UsedTransforms* usedTransforms) {
    return ResolveSceneling(collision.object, definition, usedTransforms);
}

WhoIsResult WhoIs::ResolveCollision(const engine::Contact& collision, const WhoIsMask& mask,
                                    UsedTransforms* usedTransforms) {
    return ResolveSceneling(collision.object, mask, usedTransforms);
}

}
