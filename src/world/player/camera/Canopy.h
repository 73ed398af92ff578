#pragma once
#include "engine/scene/Component.h"
#include <vector>

namespace App {

/// Hides whoever stands behind or below it, and has no body of its own: an awning, a roof over a door, a felled
/// tree. The camera draws it translucent.
class Canopy final : public engine::Component {
    ENGINE_TYPE(Canopy)
public:
    static const std::vector<Canopy*>& All() { return Shown(); }

    /// Metres from the hero within which it always fades: it also hides whom he fights.
    void FadeWithin(float reach) { m_Reach = reach; }
    float Reach() const { return m_Reach; }

private:
    static std::vector<Canopy*>& Shown() {
        static auto& shown = *new std::vector<Canopy*>;
        return shown;
    }
    void OnObjectEnabled() override { Shown().push_back(this); }
    void OnObjectDisabled() override { std::erase(Shown(), this); }

    float m_Reach = -1; ///< below 0 only while he is hidden
};

}
