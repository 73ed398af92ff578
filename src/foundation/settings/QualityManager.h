#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/scene/ISceneObject.h"

namespace App {

/// Turns the player's choice of graphics into what drawing may cost.
class QualityManager final : public engine::Component {
    ENGINE_TYPE(QualityManager)
public:
    /// The detail bias on the ground; height adds to it.
    float BaseLodBias() const { return m_BaseLodBias; }
    void SetBaseLodBias(float bias) { m_BaseLodBias = bias; }
    void SetQualityLevel(float level, bool enableShadows);
    /// The same before there is a scene: what is built while it loads then fits.
    static void Prepare(float level, bool enableShadows);

private:
    void OnObjectCreated() override;
    float m_BaseLodBias = 1;
};

/// Chooses what the device is taken for by the saved graphics quality, never more than it started with: when its scene
/// begins, and again when it ends.
class GraphicsTierSetting final : public engine::Component, public ISceneObject {
    ENGINE_TYPE(GraphicsTierSetting)
public:
    static constexpr const char* RootKeyPrefix = "SaveRoot";
    static int StartupTier; ///< 0..2; the largest int until the game has started

    static void Startup();
    void SetTier();
    static void SetTier(int graphicQuality);

    int Order() const override { return 100; }
    bool IsInitialized() const override { return false; }
    bool IsReadyForActivation() override { return true; }
    void Initialize(const engine::Ref<SceneBase>&) override { SetTier(); }
    void Run(const engine::Ref<SceneBase>&) override {}
    void Deinitialize() override { SetTier(); }
    void Update(float) override {}
    void LowMemoryWarning() override {}
};

}
