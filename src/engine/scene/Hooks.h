#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Runs the life of components: created, enabled, first frame, the hooks of each step and frame, disabled, destroyed.
class Hooks {
public:
    /// Brings the active flags below these objects up to date; hooks of what changed run inside the call.
    static void Refresh(std::span<Sceneling* const> roots);
    /// After a component was added or its own flag was written.
    static void Refresh(Component& component);

    /// Whether a component of the object writes one of these hooks.
    static bool Writes(const Sceneling& object, HookSet hooks);

    static void RunPhysicsStep(float step);
    static void RunFrame(float delta);
    static void RunLateFrame(float delta);
    /// Calls each component of the object that writes this hook, disabled ones too, whatever they do to one another.
    /// False when there is none.
    static bool Tell(Sceneling& object, Hook hook, const char* name, const std::function<void(Component&)>& call);

    /// From now on no more hooks but the last two, which `Bury` runs at the end of the frame.
    static void Leave(Component& component);
    static void Bury(Sceneling* object);
    static void Bury(Component* component);
    /// The last two hooks of everything below, at once: all disabled ones, then all destroyed ones, each by its order.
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
