#pragma once
#include "engine/scene/Blueprint.h"

namespace engine {
class Collider;
struct Contact;
}

namespace App {

struct WhoIsResult;

/// Impact effects by surface. Each may be empty.
class ProjectileImpactScheme final : public engine::Asset {
    ENGINE_TYPE(ProjectileImpactScheme)
public:
    engine::Held<engine::Blueprint> concreteImpactBlueprint, metalImpactBlueprint, bloodImpactBlueprint,
        foliageImpactBlueprint;
    engine::Held<engine::Blueprint> glassImpactBlueprint, glassImpactFxBlueprint, waterImpactBlueprint,
        dirtImpactBlueprint;
};

/// Picks the effect for what a shot or an explosion has struck: `explosion` without a scheme, and possibly none.
struct ImpactBlueprintHelper {
    using Effect = engine::Held<engine::Blueprint>;
    using Scheme = engine::Held<ProjectileImpactScheme>;

    static Effect ResolveImpactBlueprint(const engine::Ref<engine::Collider>&, const Effect& explosion,
                                         const Scheme& scheme, const WhoIsResult& whoIs, bool emitImpactParticles) {
        return ResolveImpactBlueprintRaw(whoIs, explosion, scheme, emitImpactParticles);
    }
    static Effect ResolveImpactBlueprint(const engine::Contact& collision, const Effect& explosion,
                                         const Scheme& scheme, bool emitImpactParticles);
    static Effect ResolveImpactBlueprintRaw(const WhoIsResult& whoIs, const Effect& explosion, const Scheme& scheme,
                                            bool emitImpactParticles);
};

}
