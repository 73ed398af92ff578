#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Runs the component life cycle: created, enabled, first frame, per-step and per-frame hooks, disabled, destroyed.
class Hooks {
public:
    /// Brings the active flags below these objects up to date; hooks of what changed run synchronously.
    static void Refresh(std::span<Sceneling* const> roots);
    /// After a component was added or its own flag was written.
    static void Refresh(Component& component);

    /// Whether a component of the object overrides one of these hooks.
    static bool Writes(const Sceneling& object, HookSet hooks);

    static void RunPhysicsStep(float step);
    static void RunFrame(float delta);
    static void RunLateFrame(float delta);
    /// Calls each component of the object that overrides this hook, disabled ones too; safe against changes during the
    /// calls. False when there is none.
    static bool Tell(Sceneling& object, Hook hook, const char* name, const std::function<void(Component&)>& call);

    /// From now on no more hooks but the last two, which `FinishDestruction` runs at the end of the frame.
    static void Leave(Component& component);
    static void FinishDestruction(Sceneling* object);
    static void FinishDestruction(Component* component);
    /// The last two hooks of everything below, immediately: all disabled ones, then all destroyed ones, each by its
    /// order.
    static void RunLast(Sceneling& object);
    static void RunLast(Component& component);
    /// End of the frame: last hooks, then memory.
    static void FreeGone();

private:
    class EachTime;
    static EachTime s_EachTime[3];

    static bool Runs(const Component& component, Hook hook);
    static void Create(Component& component);
    static void SwitchOn(Component& component);
    static void SwitchOff(Component& component);
    static void RunDisabled(Component& component);
    static void RunDestroyed(Component& component);
    static void RunStarts();
};

}
