/*
 * Holds small components that work independently of each other: they detach an object, fade a
 * light, mark scenery as static, swap the shaders of materials or report the births and deaths of
 * particles. Most of them act once, at creation or in the first frame. The light and the particles
 * are followed in every frame.
 */
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/render/Material.h"
#include "world/rendering/voxel/VoxelLight.h"

// What designers hang on effects and scenery. Only content names these.
#include "world/rendering/HighlightMaterials.h"

namespace App {

using engine::Held, engine::List, engine::Ref;

/// Leaves its parent and stays where it is.
class Deparent final : public engine::Component {
    ENGINE_TYPE(Deparent)
private:
    void OnFirstFrame() override {
        // Without a delay it lets go within the first frame itself instead of through a timer.
        if (delay == 0)
            Detach();
        else
            CallLater(delay, [this] { Detach(); });
    }
    // Runs once: after letting go, the component has no more to do and removes itself.
    void Detach() {
        Sceneling()->SetParent(nullptr);
        Destroy();
    }
    float delay = 0; ///< seconds
};

// Dims a light evenly down to zero: a strength of 2 at a speed of 0.5 lasts four seconds. The
// component stays on afterwards and keeps writing zero.
class LightFadeOut final : public engine::Component {
    ENGINE_TYPE(LightFadeOut)
private:
    void OnFrame(float deltaTime) override {
        // The last step is usually larger than what is left, and the limit keeps the strength from
        // going negative.
        voxelLight->m_strenght = std::max(0.0f, voxelLight->m_strenght - fadeOutSpeed * deltaTime);
        voxelLight->UpdateData();
    }
    Ref<VoxelLight> voxelLight;
    float fadeOutSpeed = 0; ///< strength lost in a second
};

namespace {
// Marks the object first and then everything below it, at any depth.
void SetStaticWithChildren(const Ref<engine::Sceneling>& object) {
    object->SetStatic(true);
    for (const Ref<engine::Sceneling>& child : object->Children()) SetStaticWithChildren(child);
}
}

/// Promises that the listed objects stay where they are, so that they are drawn together.
class StaticBatchingArrayRuntime final : public engine::Component {
    ENGINE_TYPE(StaticBatchingArrayRuntime)
private:
    void OnFirstFrame() override {
        // Entries may be empty. Children of a listed object are not marked unless they are listed
        // too.
        for (const Ref<engine::Sceneling>& object : scenelingsToBatch)
            if (object) object->SetStatic(true);
    }
    List<Ref<engine::Sceneling>> scenelingsToBatch;
};

// Makes the same promise for its own object and all that is below it in the first frame; what is
// attached later is not marked.
class StaticBatchingRuntime final : public engine::Component {
    ENGINE_TYPE(StaticBatchingRuntime)
private:
    void OnFirstFrame() override { SetStaticWithChildren(Sceneling()); }
};

// Gathers the materials once, skipping empty slots. Renderers that join later keep their shader
// when the highlight is switched.
void HighlightMaterials::OnObjectCreated() {
    List<Ref<engine::Renderer>> renderers;
    Sceneling()->FindAllInChildren(renderers);
    for (const auto& renderer : renderers)
        for (int i = 0; i < renderer->Materials().Count(); ++i)
            if (renderer->Materials()[i]) materials.Add(renderer->OwnMaterial(i));
}

void HighlightMaterials::SetShader(const char* name) {
    const Held<engine::Shader> shader = engine::Shader::Find(name);
    for (const Held<engine::Material>& material : materials) material->SetShader(shader);
}

/// Tells when particles of the system beside it are thrown out and when they are gone.
class ParticleSystemActions final : public engine::Component {
    ENGINE_TYPE(ParticleSystemActions)
public:
    engine::Event<> _particleWasBorn, _particleDead;
    engine::Event<engine::Vector3> _particleDeadWithPos; ///< where it was last

private:
    using Flying = engine::Particles::Flying;
    void OnObjectCreated() override {
        _particleSystem = FindComponent<engine::Particles>();
        if (!_particleSystem) engine::Log::Error("Missing particle system!");
    }
    // Compares the particles of this frame with those of the last one by their numbers. With 4, 5,
    // 7 before and 5, 7, 8, 9 now, 4 has died and two were born. A particle that comes and goes
    // between two looks raises no event.
    void OnLateFrame(float) override {
        if (!_particleSystem) return;
        m_Before.swap(m_Particles);
        _particleSystem->FindFlying(m_Particles);
        // The old mark is kept for the count below, since the next line moves `m_Newest` on.
        const uint32_t newest = m_Newest;
        if (!m_Particles.empty()) m_Newest = std::max(m_Newest, m_Particles.back().number);
        m_Dead.clear();
        // Both lists must be in ascending order of number, for this and for `back()` above. The
        // results are taken from `m_Before`, so they carry the last known position.
        std::ranges::set_difference(m_Before, m_Particles, std::back_inserter(m_Dead), {}, &Flying::number,
                                    &Flying::number);
        const auto born =
            std::ranges::count_if(m_Particles, [&](const Flying& particle) { return particle.number > newest; });
        for (auto i = born; i > 0; --i) _particleWasBorn.Raise();
        for (const Flying& particle : m_Dead) {
            _particleDead.Raise();
            _particleDeadWithPos.Raise(particle.position);
        }
    }
    Ref<engine::Particles> _particleSystem;
    std::vector<Flying> m_Particles, m_Before, m_Dead;
    // The highest number seen so far. It does not fall when all particles are gone, so old numbers
    // are not counted as births again.
    uint32_t m_Newest = 0;
};

}

ENGINE_DESCRIBE(App::Deparent) { ENGINE_FIELD(delay); }
ENGINE_DESCRIBE(App::LightFadeOut) {
    ENGINE_FIELD(voxelLight);
    ENGINE_FIELD(fadeOutSpeed);
}
ENGINE_DESCRIBE(App::StaticBatchingArrayRuntime) { ENGINE_FIELD(scenelingsToBatch); }
ENGINE_DESCRIBE(App::StaticBatchingRuntime) {}
ENGINE_DESCRIBE(App::HighlightMaterials) {}
// The particle system is not a field here, because OnObjectCreated looks for it on the same
// object.
ENGINE_DESCRIBE(App::ParticleSystemActions) {
    type.Event("_particleWasBorn", &ParticleSystemActions::_particleWasBorn);
    type.Event("_particleDead", &ParticleSystemActions::_particleDead);
    type.Event("_particleDeadWithPos", &ParticleSystemActions::_particleDeadWithPos);
}
