/*
 * Keeps one list of the enabled lights, maintained by their enable and disable hooks and exposed
 * by Light::All.
 */
#include "engine/render/Light.h"

#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(engine::Light::Kind) { type.values = {{"Sun", 0}, {"Point", 1}, {"Spot", 2}}; }

ENGINE_DESCRIBE(engine::Light) {
    ENGINE_FIELD(m_Kind);
    ENGINE_FIELD(m_Color);
    ENGINE_FIELD(m_Intensity);
    ENGINE_FIELD(m_Range);
    ENGINE_FIELD(m_SpotAngle);
    ENGINE_FIELD(m_ShadowStrength);
}

namespace engine {

static std::vector<Light*>& Lights() {
    static std::vector<Light*>& lights = *new std::vector<Light*>;
    return lights;
}

std::span<Light* const> Light::All() { return Lights(); }
void Light::OnObjectEnabled() { Lights().push_back(this); }
// Erasing a light that isn't listed does nothing, so being disabled and then marked destroyed is
// fine.
void Light::OnObjectDisabled() { std::erase(Lights(), this); }

}
