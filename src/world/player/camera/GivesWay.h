#pragma once
#include "engine/scene/Component.h"
#include <vector>

namespace App {

enum class GivesWayKind {
    Figure,  ///< as a whole, also beside him when it stands right before the eye
    Tree,    ///< in a window around the hero; as a whole, but for its trunk, when it takes much of the picture
    Canopy,  ///< as a whole; it needs no collider
    Vehicle, ///< in a window around him; as a whole when the eye is in it or right above it
    Hat,     ///< as a whole, while its wearer aims or sits under a roof
};

/// How something gives way to the view when it hides the hero. Props need none: their colliders say `Fades`.
class GivesWay final : public engine::Component {
    ENGINE_TYPE(GivesWay)
public:
    static constexpr float Usual = 0.2f; ///< 0..1, what is left of something that hides him

    static const std::vector<GivesWay*>& All() { return Shown(); }

    GivesWayKind Kind() const { return m_Kind; }
    float Density() const { return m_Density; }
    float Reach() const { return m_Reach; }
    void Set(GivesWayKind kind, float reach = -1) {
        m_Kind = kind;
        m_Reach = reach;
    }

private:
    static std::vector<GivesWay*>& Shown() {
        static auto& shown = *new std::vector<GivesWay*>;
        return shown;
    }
    void OnObjectEnabled() override { Shown().push_back(this); }
    void OnObjectDisabled() override { std::erase(Shown(), this); }

    GivesWayKind m_Kind{};
    float m_Density = Usual; ///< what is left of it
    float m_Reach = -1;      ///< metres from the hero within which it always fades
};

}
