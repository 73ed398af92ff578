/*
 * Declares the component that follows a target at one of four speeds, and the order to do so.
 */
#pragma once
#include "agents/AgentComponent.h"

namespace App {

enum class NavmeshWalkerSpeed : int32_t { Stand, Walk, Run, RunFast };

/// Walks a character over the navigation mesh.
class NavmeshWalker final : public UpdatableAgentComponent {
    ENGINE_TYPE(NavmeshWalker)
public:
    void FollowTransform(const engine::Ref<engine::Component>& commander, const engine::Ref<engine::Sceneling>& target,
                         NavmeshWalkerSpeed speed, float timeOut = 0);
    // Refers to the member itself, so it shows later changes; copy it to keep a target.
    const engine::Ref<engine::Sceneling>& TargetTransform() const { return m_TargetTransform; }

private:
    engine::Ref<engine::Sceneling> m_TargetTransform; ///< that it follows
};

}
