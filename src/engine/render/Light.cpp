#include "engine/render/Light.h"

#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(engine::Light::Kind) { type.values = {{"Sun", 0}, {"Point", 1}, {"Spot", 2}}; }

ENGINE_DESCRIBE(engine::Light) {
    type.Field("m_Kind", &Light::m_Kind);
    type.Field("m_Color", &Light::m_Color);
    type.Field("m_Intensity", &Light::m_Intensity);
    type.Field("m_Range", &Light::m_Range);
    type.Field("m_SpotAngle", &Light::m_SpotAngle);
    type.Field("m_ShadowStrength", &Light::m_ShadowStrength);
}

namespace engine {

static std::vector<Light*>& Lights() {
    static std::vector<Light*>& lights = *new std::vector<Light*>;
    return lights;
}

std::span<Light* const> Light::All() { return Lights(); }
void Light::OnObjectEnabled() { Lights().push_back(this); }
void Light::OnObjectDisabled() { std::erase(Lights(), this); }

}
