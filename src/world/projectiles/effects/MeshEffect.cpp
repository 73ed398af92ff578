/*
 * Borrows a pooled effect, makes its mesh-sourced particles come from a renderer of the given
 * body, and on stopping unhooks that renderer before the instance goes back to the pool.
 */
#include "world/projectiles/effects/MeshEffect.h"
#include "engine/core/Describe.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/effects/ParticlesGroup.h"

ENGINE_DESCRIBE(App::MeshEffect) {}

namespace App {

using engine::Ref;

void MeshEffect::Spread(const Ref<engine::Sceneling>& mesh) {
    SetMesh(mesh ? mesh->FindInChildren<engine::Renderer>() : nullptr);
}

void MeshEffect::SetMesh(const Ref<engine::Renderer>& mesh) {
    engine::List<Ref<engine::Particles>> systems;
    Sceneling()->FindAllInChildren(systems, true);
    for (const auto& system : systems)
        if (system->m_Source == engine::Particles::Source::Mesh) system->m_Mesh = mesh;
}

void EffectData::Start(const Ref<SmartPooler>& pooler, const engine::Held<engine::Blueprint>& effect,
                       const Ref<engine::Sceneling>& mesh, float seconds) {
    // Whatever this record still holds goes back first, so it never has more than one instance.
    // This happens even when the arguments then turn out to be empty and nothing new starts.
    Stop();
    if (!pooler || !effect || !mesh) return;
    Ref<Poolable> poolable;
    const auto object = pooler->Pop(effect, mesh->Position(), effect->Root()->LocalRotation(), poolable);
    MeshEffect = object->FindInChildren<App::MeshEffect>();
    Particles = object->FindInChildren<ParticlesGroup>();
    PoolableMeshEffect = poolable;
    poolable->UpdatePushTime(seconds);
    if (MeshEffect) MeshEffect->Spread(mesh);
    if (Particles) Particles->Play();
}

void EffectData::Stop() {
    // The other two references belong to the same instance, so this one decides for all three.
    // Once the pool has the instance back, it is left alone and only the record is emptied.
    if (PoolableMeshEffect) {
        if (Particles) Particles->Stop();
        if (MeshEffect) MeshEffect->Clear();
        PoolableMeshEffect->Push();
    }
    *this = {};
}

}
