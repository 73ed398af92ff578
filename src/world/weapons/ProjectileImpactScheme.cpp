/*
 * Chooses the impact effect for a struck object by what WhoIs says it is. The overload that takes
 * a contact classifies the object first, then passes the result to ResolveImpactBlueprintRaw. That
 * method tests the kinds in a fixed order and the first match wins, so moving a test can change
 * the effect of an object that fits several kinds.
 */
#include "world/weapons/ProjectileImpactScheme.h"
#include "engine/core/Describe.h"
#include "foundation/app/WhoIs.h"

ENGINE_DESCRIBE(App::ProjectileImpactScheme) {
    ENGINE_FIELD(concreteImpactBlueprint);
    ENGINE_FIELD(metalImpactBlueprint);
    ENGINE_FIELD(bloodImpactBlueprint);
    ENGINE_FIELD(foliageImpactBlueprint);
    ENGINE_FIELD(glassImpactBlueprint);
    ENGINE_FIELD(glassImpactFxBlueprint);
    ENGINE_FIELD(waterImpactBlueprint);
    ENGINE_FIELD(dirtImpactBlueprint);
}

namespace App {

ImpactBlueprintHelper::Effect ImpactBlueprintHelper::ResolveImpactBlueprint(const engine::Contact& collision,
                                                                            const Effect& explosion,
                                                                            const Scheme& scheme,
                                                                            bool emitImpactParticles) {
    const WhoIsResult whoIs = WhoIs::ResolveCollision(collision, WhoIs::Masks().BulletImpactResolving());
    return ResolveImpactBlueprintRaw(whoIs, explosion, scheme, emitImpactParticles);
}

ImpactBlueprintHelper::Effect ImpactBlueprintHelper::ResolveImpactBlueprintRaw(const WhoIsResult& whoIs,
                                                                               const Effect& explosion,
                                                                               const Scheme& scheme,
                                                                               bool emitImpactParticles) {
    // Without a scheme the explosion effect serves for whatever was struck, even if
    // emitImpactParticles is false.
    if (!scheme) return explosion;
    const WhoIsMasks& masks = WhoIs::Masks();
    const WhoIsEntities& entities = WhoIs::Entities();
    const auto isAny = [&](const auto&... kinds) { return (whoIs.Compare(kinds) || ...); };

    // Tested before emitImpactParticles, so blood shows even when the other impact particles are
    // off.
    if (isAny(masks.AllHumans(), entities.RagdollPart, masks.AllAnimals(), masks.AllMounts()))
        return scheme->bloodImpactBlueprint;
    // A match here gives no effect, even if the object also counts among the vehicles tested next.
    if (!emitImpactParticles || isAny(masks.AllStreetVehicles(), masks.AllRagdollableMounts())) return {};
    if (isAny(masks.AllVehicles(), entities.Breakable, entities.FallenVehiclePart)) return scheme->metalImpactBlueprint;
    if (isAny(entities.Foliage)) return scheme->foliageImpactBlueprint;
    if (isAny(entities.UnderwaterBlocker)) return {};
    if (isAny(entities.Water)) return scheme->waterImpactBlueprint;
    // Concrete is the fallback for whatever matched none of the kinds above.
    return isAny(entities.Grass) ? scheme->dirtImpactBlueprint : scheme->concreteImpactBlueprint;
}

}
