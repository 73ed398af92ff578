#pragma once
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

class DemoWalker;
class NavAgent;

/// Sends a walker from place to place over the navigation mesh: its agent plans, the steps of its animation carry it.
class DemoStroller final : public Component {
    ENGINE_TYPE(DemoStroller)
private:
    void OnFirstFrame() override;
    void OnFrame(float delta) override;

    float m_Reach = 18; ///< metres around where it started
    float m_Pause = 2;  ///< seconds at most between two ways
    Ref<NavAgent> m_Agent;
    Ref<DemoWalker> m_Walker;
    Vector3 m_Home;
    Vector3 m_Synced;   ///< where the agent was put last
    Vector3 m_Way;      ///< smoothed, metres a second
    float m_Wait = 0;   ///< seconds
    float m_HeldUp = 0; ///< seconds it has pushed against something
};

}
