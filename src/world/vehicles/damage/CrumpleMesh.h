#pragma once
#include "engine/core/Event.h"
#include "engine/physics/Contact.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"
#include "world/vehicles/IVehicleComponent.h"
#include "world/vehicles/damage/IDeformable.h"

namespace engine {
class MeshCollider;
class MeshRenderer;
}

namespace App {

/// A mesh that collisions and weapons dent. It draws the shared mesh until its first dent and again after a full
/// repair, so undamaged vehicles cost no memory and batch together.
class CrumpleMesh final : public engine::Component, public IDeformable, public IRepairable {
    ENGINE_TYPE(CrumpleMesh)
public:
    static constexpr float IMPACT_MAX_VELOCITY = 50; ///< metres per second

    /// Dents around a world point. The force divided by the hardness is both the dent's radius and its depth, in
    /// metres.
    void Deform(engine::Vector3 point, engine::Vector3 force);
    /// The mean vertex displacement, with thin axes weighing more.
    float StructuralDamage() const;
    /// The mean over this mesh and all below it.
    float AverageStructuralDamage() const;
    /// Takes this share (0..1) of every dent back, or only of those within `radius` of a world point.
    void Repair(float share, std::optional<engine::Vector3> point = {}, float radius = 0);
    void Repair() override;
    /// Raised at the end of a frame in which the mesh changed.
    engine::Event<const engine::Ref<CrumpleMesh>&>& OnDeform() { return m_OnDeform; }

    void Initialize(const engine::Ref<VehicleComponents>& vehicle) override;
    void Deinitialize() override;

    float Hardness = 1;                                       ///< divides every force
    float MaxDeformationRadius = 0;                           ///< metres; 0 is no limit
    float MaxVertexMov = 0;                                   ///< metres from the undeformed position; 0 is no limit
    float RandomFactorDeformation = 0;                        ///< 0..1
    engine::Vector3 DeformationsScale = engine::Vector3::One; ///< along the world's axes
    bool DeformMeshCollider = false;
    bool LimitDeformationToMeshBounds = true;
    bool RecalculateNormals = true;
    engine::Color DeformedColor;                  ///< vertex colour that dents fade towards
    float ColorDeformationDistance = 0;           ///< metres at which that colour is reached; 0 turns colouring off
    engine::Ref<CrumpleMesh> Master;              ///< found at initialisation: the one on its rigid body
    bool OverrideMaster = false;                  ///< keep its own settings
    engine::Ref<engine::MeshRenderer> MeshFilter; ///< that of its own object unless set
    engine::Contact LastContact;                  ///< without its points

private:
    void OnContactEnter(const engine::Contact& contact) override;
    void Collide(const engine::Contact& contact, const engine::ContactPoint& point, engine::Vector3 velocity);
    bool PrepareMesh();
    engine::Color BaseColor(size_t vertex) const;
    engine::Runlet ApplyAtEndOfFrame();
    void Apply();
    void RecalculateDentedNormals();

    engine::Held<engine::Mesh> m_Source;              ///< undeformed and shared
    engine::Held<engine::Mesh> m_Deformed;            ///< empty while there are no dents
    engine::Ref<engine::MeshCollider> m_MeshCollider; ///< may be missing
    engine::List<engine::Ref<CrumpleMesh>> allDeformables;
    engine::Event<const engine::Ref<CrumpleMesh>&> m_OnDeform;
    engine::Vector3 parentScaleFactor = engine::Vector3::One;
    mutable float structuralDamage = 0; ///< -1 when stale
    engine::RunletHandle applyingChanges;
    float hardnessOrg = 1;
    float randomFactorDeformationOrg = 0;
    engine::Vector3 deformationScaleOrg = engine::Vector3::One;
    bool isInitialized = false;
};

}
