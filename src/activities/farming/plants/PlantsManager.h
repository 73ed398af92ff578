#pragma once
#include "engine/math/Shapes.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioClip;
class Renderer;
}

namespace App {

class Field;
class FieldDetailsController;
class PlantGrowController;

/// A patch of a crop that is picked by hand.
class PlantSubCluster final : public engine::Component {
    ENGINE_TYPE(PlantSubCluster)
public:
    static constexpr float TimeToPickup = 1; ///< seconds

    bool AvaiableForPickup() const { return !IsPicked; }
    void Pickup();
    bool CheckPlayerWithin() const;
    /// Makes it pickable again.
    void Reset();

    engine::Bounds Box; ///< in the world
    bool IsPicked = false;

private:
    void OnFrame(float) override;
    void OnObjectDisabled() override;
    void SetHarvesting(bool isHarvesting) const;
    void PlayAny(const engine::List<engine::Held<engine::AudioClip>>& clips) const;

    engine::List<engine::Held<engine::AudioClip>> PickingSounds, PickedSounds;
    DurationTimer harvestTimer, deactivateTimer;
};

/// Divides the renderers below it into a grid of patches.
class PlantCluster final : public engine::Component {
    ENGINE_TYPE(PlantCluster)
public:
    void CreateSubClusters();

    engine::List<engine::Ref<PlantSubCluster>> SubClusters;

private:
    engine::Held<engine::Blueprint> SubClusterBlueprint;
    int SubclustersRows = 2, SubclustersColumns = 2; ///< along x and z
};

/// Draws one crop that has meshes of its own, and finds the patch that the player stands in.
class PlantGrowController final : public engine::Component {
    ENGINE_TYPE(PlantGrowController)
public:
    static constexpr int MAX_SUBCLUSTERS = 128;

    /// Loads the clusters; nothing when that is done or under way.
    void Initialize(const engine::Ref<Field>& field);
    void ResetClusters();
    void RefreshPickedSubClusters();
    float PickedPercent() const;

    float Growth = 0, Spoil = 0; ///< 0..1
    std::string PairedSettings;  ///< the crop's id
    engine::List<engine::Ref<engine::Renderer>> Renderers;

private:
    void OnFrame(float) override;
    void OnPhysicsStep(float) override;
    void CreateClusters();

    engine::AssetLink<engine::Blueprint> clustersBlueprintReference;
    std::optional<decltype(clustersBlueprintReference.LoadAsync())> m_Load;
    engine::Ref<Field> ParentField;
    engine::List<engine::Ref<PlantSubCluster>> m_Patches;
};

/// Drives what grows on a plot, and moves the plot on when its saved time windows end.
class PlantsManager final : public engine::Component {
    ENGINE_TYPE(PlantsManager)
public:
    static constexpr const char* WHEAT_ID = "farmingPlant.wheat";
    static constexpr float DEAD_PLANTS_HEIGHT = 0.7f;

    void Initialize();
    void InitializeGrass();
    void Deinitialize();
    void SwitchFieldState();
    /// Activates the grower of the plot's crop and no other.
    void ShowCropGrower();
    /// Nothing unless the plot's crop has meshes of its own.
    engine::Ref<PlantGrowController> CropGrower() const;
    float CustomMeshHarvestProgress() const;
    /// Bends the plants within `radius` metres outwards, in the trail map. Pressed texels keep their first imprint.
    void PressTrail(engine::Vector3 centre, float radius);

    engine::Ref<FieldDetailsController> detailsController;
    float Spoil = 0;                               ///< 0 fresh, 1 dead
    engine::Ref<PlantSubCluster> ActiveSubcluster; ///< where the player stands; may be nothing

private:
    void OnFrame(float) override;
    void SetPlantsHeight(float height);
    void SetSpoil(float spoil);
    void ResetClusters();
    void ClearTrail();
    void OnActiveFieldChanged(const engine::Payload&, const engine::Payload&) { BindTrail(); }
    void BindTrail() const;

    float UpdateFrequency = 1; ///< seconds
    engine::Ref<engine::Sceneling> spoiledParticles;
    engine::Ref<Field> field;
    engine::List<engine::Ref<PlantGrowController>> growControllers;
    DurationTimer updateTimer;
    engine::Picture m_Trail; ///< red and green: the bend; blue: 0 pressed, 1 untouched. Empty until something presses.
    engine::Held<engine::Texture> TrailMap;
};

}
