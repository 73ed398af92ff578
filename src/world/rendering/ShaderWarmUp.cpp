#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Device.h"
#include "engine/render/Drawing.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/save/SaveEntities.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"

namespace App {

/// Shadows, the first lamp and the first puddle each switch the world to other shader variants. This compiles them
/// behind the loading screen, once the voxel lighting has set its own keywords, and frees what only other scenes need.
class ShaderWarmUp final : public GameplayObject {
    ENGINE_TYPE(ShaderWarmUp)
    /// After the scene began to run. A scene that is drawn only later has left its loading screen.
    static constexpr int LastFrame = 5;

    void OnRun() override {
        m_FirstFrame = engine::Time::Frame();
        Zt::VoxelRendering::VoxelRenderingSystem::OnBeforeRenderingEvent().Add(this, &ShaderWarmUp::WarmUp);
    }

    void WarmUp() {
        Zt::VoxelRendering::VoxelRenderingSystem::OnBeforeRenderingEvent().RemoveAll(this);
        if (engine::Time::Frame() > m_FirstFrame + LastFrame) return;
        engine::Quality& quality = engine::Quality::Current();
        const engine::Quality before = quality;
        // The option for shadows counts only after some seconds.
        engine::Drawing::WarmUp(m_Materials.Span());
        engine::Drawing::WarmUp(m_IndirectMaterials.Span());
        if (gameplayDirector->Saves()->settingsSave.enableShadows) DirectionalLightBaked::TurnShadowsOn();
        engine::Drawing::WarmingUp().Raise(engine::Scenes::Active());
        WarmUpFrom(0);
        quality = before;
        engine::Shader::FreeUnused();
        engine::Device::Finish(); // the driver frees them in a thread of its own
    }

    /// Every combination of the keywords from this one on.
    void WarmUpFrom(int index) const {
        using enum engine::Drawing::Seen;
        if (index == m_Keywords.Count()) {
            engine::Drawing::WarmUp(m_Materials.Span(), false, InShadow);
            return engine::Drawing::WarmUp(m_IndirectMaterials.Span(), false, NearInShadow);
        }
        const bool wasOn = engine::Shader::IsGlobalKeyword(m_Keywords[index]);
        for (const bool isOn : {!wasOn, wasOn}) {
            engine::Shader::SetGlobalKeyword(m_Keywords[index], isOn);
            WarmUpFrom(index + 1);
        }
    }

    engine::List<engine::Held<engine::Material>>
        m_Materials,                       ///< one for each shader, keyword set and way to blend that is often seen
        m_IndirectMaterials;               ///< of what is drawn by arguments, all of it as if it were near
    engine::List<engine::Name> m_Keywords; ///< global ones that change during play
    int64_t m_FirstFrame = 0;
};

}

ENGINE_DESCRIBE(App::ShaderWarmUp) {
    ENGINE_FIELD(m_Materials);
    ENGINE_FIELD(m_IndirectMaterials);
    ENGINE_FIELD(m_Keywords);
}
