/*
 * Keeps one shared list of occluders, which each joins when its object is enabled and leaves when
 * that is disabled or marked destroyed.
 */
#include "engine/render/Occluder.h"

#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::Occluder) {
    ENGINE_FIELD(m_Center);
    ENGINE_FIELD(m_Size);
}

namespace engine {

static std::vector<Occluder*>& Occluders() {
    // Never freed, so an occluder that goes at exit can still leave the list.
    static std::vector<Occluder*>& occluders = *new std::vector<Occluder*>;
    return occluders;
}

std::span<Occluder* const> Occluder::All() { return Occluders(); }
void Occluder::OnObjectEnabled() { Occluders().push_back(this); }
void Occluder::OnObjectDisabled() { std::erase(Occluders(), this); }

}
