/*
 * Describes kinds of things by tags, groups them into ordered masks and answers which kind a
 * collider, contact or object is. One set of tables holds the kinds together with the masks that
 * point at them, and the static calls read the current set, creating it on first use. A result
 * carries the root object and the address of the matching kind, so it can be compared later
 * without reading tags again. Callers that keep a kind or mask should take it anew after
 * Initialize, or their comparisons with new results fail.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "foundation/app/Tags.h"

namespace engine {
// Declarations are enough, as the signatures below only refer to these types; includers are spared
// the physics headers.
class Collider;
struct Contact;
}

namespace App {

/// One kind of thing that can be met in the world, told by its tags. Compared by identity.
class WhoIsItemDefinition {
public:
    // An empty childTag becomes an empty list, not a list with one empty name, which would set
    // hasChild and switch off the root match.
    explicit WhoIsItemDefinition(engine::Name rootTag, engine::Name childTag = {}, bool hasColliderOnRoot = false)
        : WhoIsItemDefinition(rootTag,
                              childTag.IsEmpty() ? engine::List<engine::Name>() : engine::List<engine::Name>{childTag},
                              hasColliderOnRoot) {}
    // A kind without child tags has to match on its root, or no collider could match it. So Dog,
    // with no child tag, gets hasColliderOnRoot true although false is passed; Bicycle, with one,
    // keeps false; Vehicle asks for true and accepts both places.
    WhoIsItemDefinition(engine::Name rootTag, engine::List<engine::Name> childTags, bool hasColliderOnRoot)
        : rootTag(rootTag),
          childTags(std::move(childTags)),
          hasChild(!this->childTags.IsEmpty()),
          hasColliderOnRoot(hasColliderOnRoot || !hasChild) {}
    // A copy would carry the same tags at another address and so compare as a different kind.
    WhoIsItemDefinition(const WhoIsItemDefinition&) = delete;

    const engine::Name rootTag;                 ///< of its topmost object
    const engine::List<engine::Name> childTags; ///< of colliders below that belong to it
    // Members are initialised in the order of declaration: this one reads childTags and the next
    // one reads this, so keep the three in sequence.
    const bool hasChild;
    const bool hasColliderOnRoot; ///< a collider with the root tag is enough
};

// The masks store the addresses of these members, so the struct must stay where it was built.
// Several kinds may share a root tag and differ only in the colliders they accept.
struct WhoIsEntities {
    // Player takes colliders on the tagged object alone, RagdollablePlayer also those tagged
    // RagdollPart below it, and Bicycle only those tagged BicycleCollider below it. Vehicle
    // accepts either of two child tags as well as its root.
    const WhoIsItemDefinition Player{Tags::Player}, Enemy{Tags::Enemy},
        RagdollablePlayer{Tags::Player, Tags::RagdollPart, true},
        RagdollableEnemy{Tags::Enemy, Tags::RagdollPart, true}, RagdollPart{Tags::RagdollPart},
        Vehicle{Tags::Vehicle, {Tags::VehicleCollider, Tags::HandleTrigger}, true},
        FallenVehiclePart{Tags::FallenVehiclePart}, Gyroboard{Tags::Gyroboard, Tags::GyroboardCollider},
        Bicycle{Tags::Bicycle, Tags::BicycleCollider}, Skateboard{Tags::Skateboard, Tags::SkateboardCollider},
        Glider{Tags::Glider, Tags::GliderCollider}, Unicycle{Tags::Unicycle, Tags::UnicycleCollider},
        Breakable{Tags::Breakable}, Dog{Tags::Dog}, Boss{Tags::Boss},
        DestroyableVegetation{Tags::DestroyableVegetation}, Foliage{Tags::Foliage}, Mount{Tags::Mount},
        RagdollableMount{Tags::Mount, Tags::RagdollPart, true}, Animal{Tags::Animal}, WaterSplash{Tags::WaterSplash},
        Grass{Tags::Grass}, UnderwaterBlocker{Tags::UnderwaterBlocker}, Bullet{Tags::Bullet}, Water{Tags::Water},
        Drone{Tags::Drone}, Ship{Tags::Ship};
};

/// Kinds in the order in which they are tried.
using WhoIsMask = engine::List<const WhoIsItemDefinition*>;

// Holds plain pointers into the WhoIsEntities it was built from and does not own them, so those
// entities must outlive it and each copy of its masks.
class WhoIsMasks {
public:
    explicit WhoIsMasks(const WhoIsEntities& entities);
    static WhoIsMask MergeMasks(std::initializer_list<WhoIsMask> masks);
    static WhoIsMask SubtractMask(const WhoIsMask& targetMask, const WhoIsMask& subtracted);

    // The getters return references to the members, not copies. Those taken through WhoIs::Masks()
    // stay valid after another Initialize, but then list the kinds of the older set.
    const WhoIsMask& Player() const { return player; }
    const WhoIsMask& AllVehicles() const { return allVehicles; }
    const WhoIsMask& AllCrashableVehicles() const { return allCrashableVehicles; }
    const WhoIsMask& AllHumans() const { return allHumans; }
    // Also finds a player or enemy through a ragdoll part, which AllHumans does not.
    const WhoIsMask& AllRagdollableHumans() const { return allRagdollableHumans; }
    const WhoIsMask& AllAnimals() const { return allAnimals; }
    // Vehicle, Mount, Glider and Ship are left out.
    const WhoIsMask& AllStreetVehicles() const { return allStreetVehicles; }
    const WhoIsMask& BulletImpactResolving() const { return bulletImpactResolving; }
    const WhoIsMask& FiretruckWater() const { return firetruckWater; }
    const WhoIsMask& MolotovExplosion() const { return molotovExplosion; }
    const WhoIsMask& Flamethrower() const { return flamethrower; }
    const WhoIsMask& Weapon() const { return weapon; }
    const WhoIsMask& GarageInterior() const { return garageInterior; }
    const WhoIsMask& GarageExterior() const { return garageExterior; }
    // The same kinds as GarageExterior.
    const WhoIsMask& GarageControlZone() const { return garageControlZone; }
    const WhoIsMask& AIScanner() const { return aiScanner; }
    const WhoIsMask& PullableByRope() const { return pullableByRope; }
    const WhoIsMask& BlockRope() const { return blockRope; }
    const WhoIsMask& AICarBoxSensor() const { return aiCarBoxSensor; }
    const WhoIsMask& Burnable() const { return burnable; }
    const WhoIsMask& BossVictims() const { return bossVictims; }
    const WhoIsMask& AllDestroyable() const { return allDestroyable; }
    const WhoIsMask& AllMounts() const { return allMounts; }
    // Accepts the mount's root and its ragdoll parts, where AllMounts accepts the root only.
    const WhoIsMask& AllRagdollableMounts() const { return allRagdollableMounts; }
    const WhoIsMask& Boss() const { return boss; }
    const WhoIsMask& Drones() const { return drones; }
    const WhoIsMask& Splashable() const { return splashable; }
    // Has no ragdollable kinds, so a collider tagged RagdollPart resolves to nothing here even
    // below a living enemy.
    const WhoIsMask& AllAlive() const { return allAlive; }
    const WhoIsMask& Ships() const { return ships; }

private:
    // The constructor assigns these in its body, so their order here has no effect; the order of
    // the assignments does.
    WhoIsMask player, allVehicles, allCrashableVehicles, allHumans, allRagdollableHumans, allAnimals, allStreetVehicles,
        bulletImpactResolving, firetruckWater, molotovExplosion, flamethrower, weapon, garageInterior, garageExterior,
        garageControlZone, aiScanner, pullableByRope, blockRope, aiCarBoxSensor, burnable, bossVictims, allDestroyable,
        allMounts, allRagdollableMounts, boss, drones, splashable, allAlive, ships;
};

// Three states: found, with object and kind; not found, with neither; skipped, with a kind but no
// object.
struct WhoIsResult {
    WhoIsResult() = default;
    WhoIsResult(const engine::Ref<engine::Sceneling>& transform, const WhoIsItemDefinition* definition)
        : transform(transform), sceneling(transform), definition(definition) {}

    // Tests the object, not the kind, since a skipped result still has its kind.
    bool IsEmpty() const { return !transform; }
    // Needs a kind from the same set of tables as the result. A skipped result can still compare
    // true, so check IsEmpty as well where that matters.
    bool Compare(const WhoIsItemDefinition& other) const { return definition == &other; }
    // The null test keeps a result without a kind from being looked up in the mask.
    bool Compare(const WhoIsMask& mask) const { return definition && mask.Contains(definition); }

    engine::Ref<engine::Sceneling> transform, sceneling; ///< its topmost object, twice
    const WhoIsItemDefinition* definition = nullptr;
    bool skipped = false; ///< found, but handled before: counts as empty
};

/// Tells which of some kinds a collider, a contact or an object belongs to, by its tags; `Identify` of
/// world/hits/Hits.h then knows its parts. An event that may reach one thing through several
/// colliders hands over the set of those it has handled: each is then found once.
class WhoIs {
public:
    using UsedTransforms = std::unordered_set<engine::Ref<engine::Sceneling>>;

    // The first call builds the tables if nothing has done so yet.
    static const WhoIsEntities& Entities() { return Current().entities; }
    static const WhoIsMasks& Masks() { return Current().masks; }
    /// Makes all kinds anew. Kinds taken before still work, but equal none of the new ones.
    static void Initialize();

    static WhoIsResult Resolve(const engine::Ref<engine::Collider>& collider, const WhoIsItemDefinition& definition,
                               UsedTransforms* usedTransforms = nullptr);
    // Kinds are tried from first to last, so with overlapping kinds the order of the mask decides
    // which one is reported.
    static WhoIsResult Resolve(const engine::Ref<engine::Collider>& collider, const WhoIsMask& mask,
                               UsedTransforms* usedTransforms = nullptr);
    /// By the root tag of the object that was hit alone; so is `ResolveSceneling`.
    static WhoIsResult ResolveCollision(const engine::Contact& collision, const WhoIsItemDefinition& definition,
                                        UsedTransforms* usedTransforms = nullptr);
    static WhoIsResult ResolveCollision(const engine::Contact& collision, const WhoIsMask& mask,
                                        UsedTransforms* usedTransforms = nullptr);
    static WhoIsResult ResolveSceneling(const engine::Ref<engine::Sceneling>& sceneling,
                                        const WhoIsItemDefinition& definition,
                                        UsedTransforms* usedTransforms = nullptr);
    static WhoIsResult ResolveSceneling(const engine::Ref<engine::Sceneling>& sceneling, const WhoIsMask& mask,
                                        UsedTransforms* usedTransforms = nullptr);

    // The second argument may be a kind or a mask; overload resolution picks the matching Resolve.
    // With a set this is more than a question: a true answer records the object, so asking again
    // with the same set gives false.
    static bool Compare(const engine::Ref<engine::Collider>& collider, const auto& what,
                        UsedTransforms* usedTransforms = nullptr) {
        return !Resolve(collider, what, usedTransforms).IsEmpty();
    }
    static bool CompareCollision(const engine::Contact& collision, const auto& what,
                                 UsedTransforms* usedTransforms = nullptr) {
        return !ResolveCollision(collision, what, usedTransforms).IsEmpty();
    }
    // Looks at the given object only, so passing a child of a vehicle gives false unless the child
    // has a wanted root tag itself.
    static bool CompareSceneling(const engine::Ref<engine::Sceneling>& sceneling, const auto& what,
                                 UsedTransforms* usedTransforms = nullptr) {
        return !ResolveSceneling(sceneling, what, usedTransforms).IsEmpty();
    }

private:
    // entities must be declared before masks, whose initialiser takes the addresses of its
    // members.
    struct Tables {
        WhoIsEntities entities;
        WhoIsMasks masks{entities};
    };
    static const Tables& Current() {
        if (!s_Current) Initialize();
        return *s_Current;
    }
    // The one place that fills the set of handled objects; each kind of match goes through it.
    static WhoIsResult CreateResult(const engine::Ref<engine::Sceneling>& transform,
                                    const WhoIsItemDefinition& definition, UsedTransforms* usedTransforms);

    // Points at the newest tables, which the list inside Initialize owns; null until the first
    // use.
    static const Tables* s_Current;
};

// Put on an object, it renews the tables when that object is created.
class WhoIsInitializer final : public engine::Component {
    ENGINE_TYPE(WhoIsInitializer)
private:
    // Kinds cached before this runs no longer equal those in new results, so fetch them
    // afterwards.
    void OnObjectCreated() override { WhoIs::Initialize(); }
};

}
