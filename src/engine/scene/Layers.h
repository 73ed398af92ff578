#pragma once
#include "engine/core/Name.h"

namespace engine {

template <class T>
struct CustomValue;

/// The authored table of tags, the 32 layers and their collision matrix.
class Layers {
public:
    static constexpr int Default = 0, IgnoreRays = 2, UI = 5;

    static int Find(std::string_view name); ///< -1 when unknown
    static const std::string& NameOf(int layer);
    static bool Touch(int a, int b) { return s_Touch[a & 31] >> (b & 31) & 1; }
    static void SetTouch(int a, int b, bool isTouching);
    /// The mask of layers that `layer` collides with.
    static uint32_t TouchedBy(int layer) { return s_Touch[layer & 31]; }
    /// False when the table has tags, but not this one: content may only use those.
    static bool IsTag(Name tag);

    /// Reads the table again; throws with file and line. That of the content is read by itself at the start and before
    /// the first look-up by name.
    static void Load(const std::string& path);

private:
    static uint32_t s_Touch[32];
};

/// A set of layers as bits; content lists their names.
struct LayerMask {
    uint32_t bits = 0;
    static constexpr uint32_t Everything = ~0u;
    bool Has(int layer) const { return bits >> (layer & 31) & 1; }
    friend bool operator==(LayerMask, LayerMask) = default;
};

/// ["Default", "Water"], or "Everything".
template <>
struct CustomValue<LayerMask> {
    static constexpr const char* name = "list of layers";
    static std::string ToText(LayerMask mask);
    static void FromText(LayerMask& mask, std::string_view json);
};

}
