#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"
#include "foundation/app/gameplay/IGameplayManager.h"

namespace engine {
class Blueprint;
}

namespace App {

class BreakableItem;
class GameplayDirector;
class GameplayEffect;
class VoxelLight;

/// Street furniture that shows a pooled effect when something happens to it.
class StreetObjectBase : public engine::Component, public IGameplayObject {
    ENGINE_TYPE(StreetObjectBase)
public:
    bool GetIsReadyForRun() final { return GetIsReadyForRun_Internal(); }
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) final;
    void Deinitialize() final { Deinitialize_Internal(); }
    void Run() final { Run_Internal(); }

    /// A pooled instance that is not shown yet; false when the template is missing or no gameplay effect.
    static bool TryGetEffect(const engine::Held<engine::Blueprint>& blueprint,
                             const engine::Ref<GameplayDirector>& director, engine::Ref<GameplayEffect>& effect);

protected:
    using Reference = engine::AssetLink<engine::Blueprint>;

    virtual void Initialize_Internal() {}
    virtual void Deinitialize_Internal() {}
    virtual bool GetIsReadyForRun_Internal() { return true; }
    virtual void Run_Internal() {}
    virtual void ActivateEffect_Intenal(const engine::Ref<GameplayEffect>&) {}
    /// Within 35 metres of the player.
    virtual bool CanUseEffect(engine::Vector3 position) const;
    virtual void OnBlueprintReceived(const Reference& reference, const engine::Held<engine::Blueprint>& blueprint);
    void LoadEffect(const Reference& reference);

    engine::Ref<GameplayDirector> m_GameplayDirector;
};

class Dumpster final : public StreetObjectBase {
    ENGINE_TYPE(Dumpster)
public:
    const std::string& DumpsterSettingsID() const { return m_DumpsterSettingsID; }
    void PlayDumpsterToxicGas();

private:
    void Initialize_Internal() override;
    void ActivateEffect_Intenal(const engine::Ref<GameplayEffect>& effect) override;

    std::string m_DumpsterSettingsID; ///< of its card game
    engine::Vector3 m_InitPosition;
};

/// Sprays water from where it stood once it is knocked over.
class Hydrant final : public StreetObjectBase {
    ENGINE_TYPE(Hydrant)
private:
    void Initialize_Internal() override;
    void Deinitialize_Internal() override;
    void ActivateEffect_Intenal(const engine::Ref<GameplayEffect>& effect) override;
    void OnBroken();

    engine::Ref<BreakableItem> m_BreakableItem;
    engine::Vector3 m_InitPosition;
};

/// Goes dark and throws sparks when it is knocked over.
class StreetLamp final : public StreetObjectBase {
    ENGINE_TYPE(StreetLamp)
private:
    void Initialize_Internal() override;
    void Deinitialize_Internal() override;
    void ActivateEffect_Intenal(const engine::Ref<GameplayEffect>& effect) override;
    void OnBroken();

    engine::Ref<BreakableItem> m_BreakableItem;
    engine::Ref<VoxelLight> m_LightBaked; ///< may be missing
    engine::Vector3 m_SparksLocalPosition, m_ElectricityEffectLocalPosition;
};

}
