#pragma once
#include "engine/render/Shader.h"

namespace engine {

/// A shader with values and keywords. Shared by all renderers that use it, unless one asks for its own copy.
class Material final : public Asset {
    ENGINE_TYPE(Material)
public:
    Material() = default;
    explicit Material(const Held<Shader>& shader) : m_Shader(shader) {}
    /// A copy with the same name, values and keywords.
    Held<Material> Copy() const;

    const Held<engine::Shader>& Shader() const { return m_Shader; }
    void SetShader(const Held<engine::Shader>& shader);

    ShaderValues& Values() { return m_Values; }
    const ShaderValues& Values() const { return m_Values; }
    Color MainColor() const { return m_Values.Has("_Color") ? m_Values.GetColor("_Color") : Color::White; }
    /// The main colour in linear space, cached.
    Vector4 LightColor() const;
    void SetMainColor(Color color) { m_Values.SetColor("_Color", color); }
    void SetLinearColor(Color light) { SetMainColor(FromLinear(light)); }

    void EnableKeyword(engine::Name keyword, bool isOn = true);
    bool IsKeywordEnabled(engine::Name keyword) const;
    const std::vector<engine::Name>& Keywords() const { return m_Keywords; }
    /// Of its own and the global keywords, those its shader knows; GLOSS and TEXTURED follow from `_Gloss` and
    /// `_MainTex`.
    uint32_t KeywordBits() const;

    /// The render queue; lower is earlier, and from 2500 on draws are sorted back to front. The shader's unless set.
    int Queue() const { return m_Queue >= 0 ? m_Queue : m_Shader ? m_Shader->Queue() : 2000; }
    void SetQueue(int queue) { m_Queue = queue; }

    /// Replaces the state of all passes; without it each pass has its own.
    const std::optional<RenderState>& State() const { return m_State; }
    void SetState(std::optional<RenderState> state) { m_State = state; }

private:
    Held<engine::Shader> m_Shader;
    ShaderValues m_Values;
    std::vector<engine::Name> m_Keywords;
    int m_Queue = -1;
    std::optional<RenderState> m_State;
    mutable Vector4 m_LightColor{1, 1, 1, 1};
    mutable uint64_t m_LightStamp = 0;
    mutable uint64_t m_KeywordStamp = 0;
    mutable uint32_t m_KeywordBits = 0, m_KeywordVersion = ~0u;
};

}
