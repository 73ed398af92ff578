/*
 * Keeps named shader values in one vector sorted by name, so that lookups are binary searches and
 * a name has one slot, whatever kind it holds. Setters compare with the stored value first and
 * return when nothing differs; otherwise FindOrAdd stamps the set and hands out the slot to fill.
 * Stamps come from one counter shared by all sets, so two separate changes never get the same one.
 */
#include "engine/render/ShaderValues.h"

namespace engine {

// Allocated once and never deleted, so it can still be used while other statics are being
// destroyed.
ShaderValues& ShaderValues::Global() {
    static ShaderValues& values = *new ShaderValues;
    return values;
}

void ShaderValues::Touch() {
    static uint64_t stamps = 0;
    m_Stamp = ++stamps;
}

const ShaderValues::Value* ShaderValues::Find(Name name) const {
    const auto found = std::ranges::lower_bound(m_Values, name, {}, &Value::name);
    return found != m_Values.end() && found->name == name ? &*found : nullptr;
}

// Stamps the set even when the name exists, so call it only when a change follows. An insertion
// moves other values: references from here and pointers from Find do not outlive it.
ShaderValues::Value& ShaderValues::FindOrAdd(Name name) {
    Touch();
    const auto found = std::ranges::lower_bound(m_Values, name, {}, &Value::name);
    if (found != m_Values.end() && found->name == name) return *found;
    Value fresh;
    fresh.name = name;
    return *m_Values.insert(found, std::move(fresh));
}

void ShaderValues::SetFloats(Name name, std::span<const float> values, int width) {
    // Setting what is there already must cost nothing: game code does it every frame.
    if (const Value* old = Find(name);
        old && old->kind == Value::Kind::Floats && old->width == width && std::ranges::equal(old->All(), values))
        return;
    Value& value = FindOrAdd(name);
    value.kind = Value::Kind::Floats;
    value.width = uint8_t(width);
    // Three vectors arrive as 12 floats of width 4: the first four go here, all 12 into the array.
    // A single vector leaves the array empty, which All() reads as one element.
    std::copy_n(values.data(), std::min(values.size(), size_t(width)), value.floats.data());
    // Casting a float beyond the range of int is undefined, hence the bound below 2147483647. NaN
    // fails the comparison as well and gives 0; 2.7 gives 2.
    value.integer = std::abs(value.floats[0]) < 2e9f ? int(value.floats[0]) : 0;
    if (values.size() > size_t(width))
        value.array.assign(values.begin(), values.end());
    else
        value.array.clear();
}

void ShaderValues::SetInt(Name name, int number) {
    if (const Value* old = Find(name); old && old->kind == Value::Kind::Int && old->integer == number) return;
    Value& value = FindOrAdd(name);
    value.kind = Value::Kind::Int;
    value.width = 1;
    value.integer = number;
    // Lets GetFloat read what was set as an int; above 2^24 it may be rounded.
    value.floats[0] = float(number);
    value.array.clear();
}

void ShaderValues::SetTexture(Name name, const Held<Texture>& texture, int storedMip) {
    if (const Value* old = Find(name);
        old && old->kind == Value::Kind::Texture && old->texture == texture && old->integer == storedMip)
        return;
    Value& value = FindOrAdd(name);
    value.kind = Value::Kind::Texture;
    value.texture = texture;
    value.integer = storedMip;
}

void ShaderValues::SetBuffer(Name name, const Held<GraphicsBuffer>& buffer) {
    if (const Value* old = Find(name); old && old->kind == Value::Kind::Buffer && old->buffer == buffer) return;
    Value& value = FindOrAdd(name);
    value.kind = Value::Kind::Buffer;
    value.buffer = buffer;
}

float ShaderValues::GetFloat(Name name) const {
    const Value* v = Find(name);
    return v ? v->floats[0] : 0;
}
Vector4 ShaderValues::GetVector(Name name) const {
    const Value* v = Find(name);
    return v ? Vector4{v->floats[0], v->floats[1], v->floats[2], v->floats[3]} : Vector4();
}
Color ShaderValues::GetColor(Name name) const {
    const Vector4 v = GetVector(name);
    return {v.x, v.y, v.z, v.w};
}
Matrix4 ShaderValues::GetMatrix(Name name) const {
    Matrix4 matrix;
    if (const Value* v = Find(name); v && v->width == 16) std::memcpy(&matrix, v->floats.data(), sizeof(matrix));
    return matrix;
}
Held<Texture> ShaderValues::GetTexture(Name name) const {
    const Value* v = Find(name);
    return v ? v->texture : Held<Texture>();
}
Held<GraphicsBuffer> ShaderValues::GetBuffer(Name name) const {
    const Value* v = Find(name);
    return v ? v->buffer : Held<GraphicsBuffer>();
}

bool ShaderValues::Remove(Name name) {
    // Erasing keeps the others in order, which the binary search needs.
    if (!std::erase_if(m_Values, [&](const Value& v) { return v.name == name; })) return false;
    Touch();
    return true;
}

void ShaderValues::Clear() {
    if (m_Values.empty()) return;
    m_Values.clear();
    // A new stamp, not 0, so that a comparison of stamps notices the loss.
    Touch();
}

}
