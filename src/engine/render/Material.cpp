#include "engine/render/Material.h"

ENGINE_DESCRIBE(engine::Material) {}

namespace engine {

Held<Material> Material::Copy() const {
    const Held<Material> copy = NewAsset<Material>(Name(), m_Shader);
    copy->m_Values = m_Values;
    copy->m_Keywords = m_Keywords;
    copy->m_Queue = m_Queue;
    copy->m_State = m_State;
    return copy;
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
