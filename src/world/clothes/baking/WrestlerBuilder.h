#pragma once
#include "engine/scene/Sceneling.h"
#include "world/clothes/baking/CustomInfo.h"

namespace engine {
class SkinnedRenderer;
}

namespace App {

/// Binds the skinned meshes of separate models to one skeleton, by the names of their bones.
class WrestlerBuilder {
public:
    using Object = engine::Ref<engine::Sceneling>;

    explicit WrestlerBuilder(const Object& skeleton) : _skeleton(skeleton) {}
    virtual ~WrestlerBuilder() = default;
    /// Replaces the previous build.
    virtual void Build(const CustomInfo& info) = 0;
    virtual void Destroy() = 0;

    /// Among the bones that the skeleton had at the first call; weapon holders are left out.
    Object FindBone(const std::string& name);
    /// A new child of the skeleton with the model's meshes; empty when there is no such model.
    Object CombineMesh(const std::string& modelPath, const CustomizationItem* item);
    /// Stretches legs and arms; 1 is the authored height.
    void ChangeCharactereHeight(float ratio);

protected:
    Object _skeleton;

private:
    void CacheBones(const Object& bone);
    engine::Ref<engine::SkinnedRenderer> ProcessSkinnedMeshRenderer(const Object& parent,
                                                                    const engine::SkinnedRenderer& source);

    std::map<std::string, Object> _cacheBones;
};

/// Builds head and body, and sets the height.
class CustomWrestlerBuilder : public WrestlerBuilder {
public:
    CustomWrestlerBuilder(const Object& skeleton, const AssetsManager& catalogue)
        : WrestlerBuilder(skeleton), _assetsManager(catalogue) {}
    void Build(const CustomInfo& info) override;
    void Destroy() override;

protected:
    Object AddModel(const std::string& modelPath, const CustomizationItem& item);

    Object _casheHead, _casheBody; ///< either may be missing

private:
    const AssetsManager& _assetsManager;
    Object _root;
};

/// Adds tattoos and garments.
class CustomDressedWrestlerBuilder final : public CustomWrestlerBuilder {
public:
    using CustomWrestlerBuilder::CustomWrestlerBuilder;
    void Build(const CustomInfo& info) override;
    /// What lies below an item of that type, in the latest build.
    engine::List<Object> FindBodyParts(CustomizationItemTypes type) const;

private:
    void PaintTextureItems(const CustomInfo& info) const;
    void BuildMeshItem(CustomizationItem& item, engine::Color highlight, BodyTypes body);
};

}
