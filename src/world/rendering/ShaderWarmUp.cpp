#include "engine/core/Describe.h"
#include "engine/render/Device.h"
#include "engine/render/Drawing.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/save/SaveEntities.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"

namespace App {

/// Shadows, the first lamp and the first puddle each switch the world to other shader variants. This has them compiled
/// behind the loading screen, and frees what only other scenes needed.
class ShaderWarmUp final : public GameplayObject {
    ENGINE_TYPE(ShaderWarmUp)
    void OnInitialize() override { engine::Drawing::WarmingUp().AddUnique(this, &ShaderWarmUp::WarmUp); }
    void OnDeinitialize() override { engine::Drawing::WarmingUp().RemoveAll(this); }

    void WarmUp(const engine::Ref<engine::Scene>& scene) {
        if (scene != Sceneling()->Scene() || std::exchange(m_IsWarmingUp, true)) return;
        engine::Shader::FreeUnused();
        engine::Device::Finish(); // the driver frees them in a thread of its own
        engine::Quality& quality = engine::Quality::Current();
        const engine::Quality before = quality;
        engine::Drawing::WarmUp(m_Materials.Span());
        engine::Drawing::WarmUp(m_IndirectMaterials.Span());
        if (gameplayDirector->Saves()->settingsSave.enableShadows && quality.shadows == engine::Quality::Shadows::Off) {
            DirectionalLightBaked::TurnShadowsOn(); // the option counts only after some seconds
            engine::Drawing::WarmingUp().Raise(scene);
        }
        WarmUpFrom(0);
        quality = before;
        m_IsWarmingUp = false;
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
    bool m_IsWarmingUp = false;
};

}

ENGINE_DESCRIBE(App::ShaderWarmUp) {
    ENGINE_FIELD(m_Materials);
    ENGINE_FIELD(m_IndirectMaterials);
    ENGINE_FIELD(m_Keywords);
}
