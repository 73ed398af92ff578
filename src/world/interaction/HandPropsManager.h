#pragma once
#include "engine/animation/Skeleton.h"
#include "foundation/util/data/ObjectManager.h"
#include "world/interaction/HandPropsHolder.h"

namespace engine {
class Animator;
}

namespace App {

/// A thing that people take into their hand for a while, such as a telephone.
class HandProp final : public BaseBehaviour, public IManagedSceneling {
    ENGINE_TYPE(HandProp)
public:
    void Spawn(const engine::Ref<HandPropsHolder>& holder) { Attach(holder->Sceneling()); }
    /// On the bone where it is at home.
    void Spawn(const engine::Animator& person);

    const std::string& AssetGUID() const override { return m_AssetGuid; }
    bool IsActive() const override { return m_IsActive; }
    void Initialize(const std::string& assetGUID, const engine::Ref<GameplayDirector>&,
                    const ReturnToCache& returnToCache) override;
    void Deinitialize() override {}
    void Deactivate() override;
    void UpdateStatus(float) override {}

private:
    void Attach(const engine::Ref<engine::Sceneling>& holder);

    std::string m_AssetGuid;
    bool m_IsActive = false;
    ReturnToCache m_ReturnToCache;
    engine::HumanBone m_Bone = engine::HumanBone::RightHand;
};

class HandPropsManager final : public ObjectManager<HandProp> {
    ENGINE_TYPE(HandPropsManager)
};

}
