/*
 * Keeps a material's values, keywords and state, and works out from them what drawing needs: a
 * linear main colour and a mask of shader keywords. Both are cached in mutable members and
 * compared with the stamp of the values on each call; the mask also depends on the version of the
 * global keywords. Changes to the shader or the own keywords move neither, so those methods set
 * `m_KeywordVersion` to ~0u by hand.
 */
#include "engine/render/Material.h"

ENGINE_DESCRIBE(engine::Material) {}

namespace engine {

Vector4 ToLight(Color c) { return {c.r * c.r, c.g * c.g, c.b * c.b, c.a}; }

Color FromLinear(Color c) {
    // Within half a step of 255 of the exact curve, without its powers.
    const auto channel = [](float v) {
        const float a = std::sqrt(std::max(0.0f, v)), b = std::sqrt(a), c = std::sqrt(b);
        // At 1 the factors add up to 1; near 0 the sum falls below zero, hence the outer clamp.
        return std::max(0.0f, 0.662002687f * a + 0.684122060f * b - 0.323583601f * c - 0.0225411470f * v);
    };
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

Vector4 Material::LightColor() const {
    if (m_LightStamp != m_Values.Stamp()) {
        m_LightStamp = m_Values.Stamp();
        m_LightColor = ToLight(MainColor());
    }
    return m_LightColor;
}

void Material::SetShader(const Held<engine::Shader>& shader) {
    m_Shader = shader;
    m_KeywordVersion = ~0u;
}

void Material::EnableKeyword(engine::Name keyword, bool isOn) {
    // Also keeps a keyword from being listed twice.
    if (IsKeywordEnabled(keyword) == isOn) return;
    if (isOn)
        m_Keywords.push_back(keyword);
    else
        std::erase(m_Keywords, keyword);
    m_KeywordVersion = ~0u;
}

bool Material::IsKeywordEnabled(engine::Name keyword) const {
    return std::ranges::find(m_Keywords, keyword) != m_Keywords.end();
}

uint32_t Material::KeywordBits() const {
    if (m_KeywordVersion != Shader::GlobalKeywordVersion() || m_KeywordStamp != m_Values.Stamp()) {
        static const engine::Name gloss = "GLOSS", textured = "TEXTURED", glossValue = "_Gloss",
                                  mainTexture = "_MainTex";
        m_KeywordVersion = Shader::GlobalKeywordVersion();
        m_KeywordStamp = m_Values.Stamp();
        m_KeywordBits = 0;
        if (!m_Shader) return 0;
        m_KeywordBits = m_Shader->KeywordBits(m_Keywords) | m_Shader->KeywordBits(Shader::GlobalKeywords());
        // "-FADE" clears FADE even when it is on globally. GLOSS and TEXTURED come after this, so
        // "-GLOSS" does not hold back a positive `_Gloss`.
        for (const engine::Name keyword : m_Keywords)
            if (const std::string_view text = keyword.Text(); text.starts_with('-'))
                m_KeywordBits &= ~m_Shader->KeywordBit(text.substr(1));
        if (m_Values.GetFloat(glossValue) > 0) m_KeywordBits |= m_Shader->KeywordBit(gloss);
        if (m_Values.GetTexture(mainTexture)) m_KeywordBits |= m_Shader->KeywordBit(textured);
    }
    return m_KeywordBits;
}

}
