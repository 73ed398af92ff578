#pragma once
#include "engine/scene/Component.h"
#include "world/vehicles/damage/IDeformable.h"

namespace App {

class CrumpleMesh;
class DropOff;
class FragmentablePart;

/// Lists the dentable meshes, loose parts and glass of one vehicle. Without it the hub sets up no deformation.
class DeformationController final : public engine::Component, public IDeformable {
    ENGINE_TYPE(DeformationController)
public:
    void Initialize(const engine::Ref<VehicleComponents>& vehicle) override;
    void Deinitialize() override {}

    const engine::List<engine::Ref<CrumpleMesh>>& Deformables() const { return deformables; }
    const engine::List<engine::Ref<DropOff>>& DropOffs() const { return dropOffs; }
    void DropOffAll();
    void ExplodeAllGlass(engine::Vector3 centerOfExplosion);
    void ActivateAllGlass(bool activate);

    // Authoring aids
    /// Gives the main cabs and the parts colliders and dentable meshes, and the parts a `DropOff`.
    void Apply();
    void RemoveComponents();
    void ApplyTagAndLayer();
    bool AreComponentsApplied() const { return componentsApplied; }

private:
    friend struct DeformationUtils;
    void OnFrame(float) override;
    void MakeDeformable(const engine::Ref<engine::Sceneling>& object);

    bool applyComponents = false;  ///< calls `Apply` in the next frame
    bool removeComponents = false; ///< calls `RemoveComponents` in the next frame
    float hardness = 0.6f;         ///< of the meshes that `Apply` adds
    engine::Ref<engine::Sceneling> mainParent;
    engine::List<engine::Ref<engine::Sceneling>> mainCabs, parts;

    engine::List<engine::Ref<CrumpleMesh>> deformables;
    engine::List<engine::Ref<FragmentablePart>> fragmentableParts;
    engine::List<engine::Ref<DropOff>> dropOffs;
    bool componentsApplied = false;
    bool tagAndLayerApplied = false;
    bool isInitialized = false;
};

/// Adds a box collider of the size of the object's renderer.
engine::Ref<engine::Collider> AddBoxAroundRenderer(const engine::Ref<engine::Sceneling>& object);

struct DeformationUtils {
    /// Replaces the vehicle's deformation with `DeformationLowQuality`, for good. Street vehicles stay as they are.
    static void SetLowQuality(const engine::Ref<VehicleComponents>& vehicle);
    /// The same for any object; `vehicle` is missing for wrecks.
    static void SetLowQuality(const engine::Ref<engine::Sceneling>& object,
                              const engine::Ref<VehicleComponents>& vehicle);
    /// Also strips the dentable meshes, the loose parts and their colliders.
    static void RemoveDeformations(const engine::Ref<VehicleComponents>& vehicle);
    static void DisableDeformationComponents(const engine::Ref<engine::Sceneling>& obj, bool destroyColliders);
};

}
