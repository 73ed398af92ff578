#pragma once

namespace engine {

/// The engine's callbacks on a component. Only classes that override a hook are called.
#define ENGINE_HOOKS(X)  \
    X(ObjectCreated)     \
    X(ObjectEnabled)     \
    X(FirstFrame)        \
    X(PhysicsStep)       \
    X(Frame)             \
    X(LateFrame)         \
    X(ObjectDisabled)    \
    X(ObjectDestroyed)   \
    X(ContactEnter)      \
    X(ContactStay)       \
    X(ContactExit)       \
    X(TriggerEnter)      \
    X(TriggerStay)       \
    X(TriggerExit)       \
    X(RendererVisible)   \
    X(RendererHidden)    \
    X(RootMotion)        \
    X(InverseKinematics) \
    X(ParticleHit)

enum class Hook : uint8_t {
#define ENGINE_HOOK(name) name,
    ENGINE_HOOKS(ENGINE_HOOK)
#undef ENGINE_HOOK
        Count
};

/// A set of hooks as bits.
using HookSet = uint32_t;
constexpr HookSet Bit(Hook hook) { return 1u << int(hook); }

}
