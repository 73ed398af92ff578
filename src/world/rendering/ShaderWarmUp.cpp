#include "engine/core/Describe.h"
#include "engine/render/Device.h"
#include "engine/render/Quality.h"
#include "engine/render/WarmUp.h"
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
    void OnInitialize() override { engine::WarmUp::Asked().AddUnique(this, &ShaderWarmUp::WarmUp); }
    void OnDeinitialize() override { engine::WarmUp::Asked().RemoveAll(this); }

    void WarmUp(const engine::Ref<engine::Scene>& scene) {
        if (scene != Sceneling()->Scene()) return;
        engine::Quality& quality = engine::Quality::Current();
        const bool areShadowsComing = // the option counts only after some seconds
            gameplayDirector->Saves()->settingsSave.enableShadows && quality.shadows == engine::Quality::Shadows::Off;
        if (!std::exchange(m_IsAskedAgain, areShadowsComing)) {
            engine::Shader::FreeUnused();
            engine::Device::Finish(); // the driver frees them in a thread of its own
            engine::WarmUp::Add(m_Materials.Span());
            engine::WarmUp::Add(m_IndirectMaterials.Span());
        }
        if (!areShadowsComing) return WarmUpFrom(0);
        const engine::Quality now = quality;
        DirectionalLightBaked::TurnShadowsOn();
        engine::WarmUp::AskAgain(std::exchange(quality, now));
    }

    /// Every combination of the keywords from this one on.
    void WarmUpFrom(int index) const {
        using enum engine::WarmUp::Seen;
        if (index == m_Keywords.Count()) {
            engine::WarmUp::Add(m_Materials.Span(), false, InShadow);
            return engine::WarmUp::Add(m_IndirectMaterials.Span(), false, NearInShadow);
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
    bool m_IsAskedAgain = false;
};

}

ENGINE_DESCRIBE(App::ShaderWarmUp) {
    ENGINE_FIELD(m_Materials);
    ENGINE_FIELD(m_IndirectMaterials);
    ENGINE_FIELD(m_Keywords);
}
