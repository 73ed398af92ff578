#pragma once
#include "engine/core/Name.h"
#include "engine/render/GraphicsBuffer.h"
#include "engine/render/Texture.h"

namespace engine {

/// Converts sRGB to linear.
Vector4 ToLight(Color color);
/// Converts linear to sRGB.
Color FromLinear(Color light);

/// Named shader values of a material, a renderer or a compute shader, or global ones. The most specific set wins.
class ShaderValues {
public:
    struct Value {
        enum class Kind : uint8_t { None, Int, Floats, Texture, Buffer };
        Name name;
        Kind kind = Kind::None;
        uint8_t width = 1; ///< floats in one element: 1, 4 or 16
        int integer = 0;
        std::array<float, 16> floats{}; ///< the first element
        std::vector<float> array;       ///< all elements when there is more than one
        Held<engine::Texture> texture;
        Held<GraphicsBuffer> buffer;
        std::span<const float> All() const {
            return array.empty() ? std::span<const float>(floats.data(), width) : array;
        }
    };

    void SetFloat(Name name, float value) { SetFloats(name, {&value, 1}, 1); }
    void SetInt(Name name, int value);
    void SetVector(Name name, Vector4 value) { SetFloats(name, {&value.x, 4}, 4); }
    void SetColor(Name name, Color value) { SetFloats(name, {&value.r, 4}, 4); }
    void SetMatrix(Name name, const Matrix4& value) { SetFloats(name, {&value.columns[0].x, 16}, 16); }
    void SetVectorArray(Name name, std::span<const Vector4> values) {
        SetFloats(name, {&values.data()->x, values.size() * 4}, 4);
    }
    void SetTexture(Name name, const Held<Texture>& value,
                    int storedMip = 0); ///< the mip that compute shaders store into
    void SetBuffer(Name name, const Held<GraphicsBuffer>& value);

    // Zero or null when it is not set
    float GetFloat(Name name) const;
    Vector4 GetVector(Name name) const;
    Color GetColor(Name name) const;
    Matrix4 GetMatrix(Name name) const;
    Held<Texture> GetTexture(Name name) const;
    Held<GraphicsBuffer> GetBuffer(Name name) const;

    bool Has(Name name) const { return Find(name) != nullptr; }
    const Value* Find(Name name) const;
    bool Remove(Name name);
    void Clear();
    bool IsEmpty() const { return m_Values.empty(); }
    int Count() const { return int(m_Values.size()); }
    /// Changes with each modification; unique across sets.
    uint64_t Stamp() const { return m_Stamp; }

    /// The fallback values of every shader.
    static ShaderValues& Global();

private:
    void SetFloats(Name name, std::span<const float> values, int width);
    Value& FindOrAdd(Name name);
    void Touch();

    std::vector<Value> m_Values; ///< by name
    uint64_t m_Stamp = 0;        ///< 0 while nothing was ever set
};

}
