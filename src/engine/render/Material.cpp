#include "engine/render/Material.h"

ENGINE_DESCRIBE(engine::Material) {}

namespace engine {

Vector4 ToLinear(Color c) {
    const auto channel = [](float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); };
    return {channel(c.r), channel(c.g), channel(c.b), c.a};
}

Held<Material> Material::Copy() const {
    const Held<Material> copy = NewAsset<Material>(Name(), m_Shader);
    copy->m_Values = m_Values;
    copy->m_Keywords = m_Keywords;
    copy->m_Queue = m_Queue;
    copy->m_State = m_State;
    return copy;
}

Vector4 Material::LinearColor() const {
    if (m_LinearStamp != m_Values.Stamp()) {
        m_LinearStamp = m_Values.Stamp();
        m_LinearColor = ToLinear(MainColor());
    }
    return m_LinearColor;
}

void Material::SetLinearColor(Color light) {
    const auto channel = [](float v) { return v <= 0.0031308f ? v * 12.92f : 1.055f * std::pow(v, 1 / 2.4f) - 0.055f; };
    SetMainColor({channel(light.r), channel(light.g), channel(light.b), light.a});
}

void Material::SetShader(const Held<engine::Shader>& shader) {
    m_Shader = shader;
    m_KeywordVersion = ~0u;
}

void Material::EnableKeyword(engine::Name keyword, bool isOn) {
    if (IsKeywordEnabled(keyword) == isOn) return;
    if (isOn) m_Keywords.push_back(keyword);
    else std::erase(m_Keywords, keyword);
    m_KeywordVersion = ~0u;
}

bool Material::IsKeywordEnabled(engine::Name keyword) const { return std::ranges::find(m_Keywords, keyword) != m_Keywords.end(); }

uint32_t Material::KeywordBits() const {
    if (m_KeywordVersion != Shader::GlobalKeywordVersion()) {
        m_KeywordVersion = Shader::GlobalKeywordVersion();
        m_KeywordBits = m_Shader ? m_Shader->KeywordBits(m_Keywords) | m_Shader->KeywordBits(Shader::GlobalKeywords()) : 0;
    }
    return m_KeywordBits;
}

}
