#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "engine/scene/Runlet.h"

namespace engine {

class Sceneling;
class Collider;
struct Contact;
struct ParticleContact;

/// A component of a scene object. Override the hooks you need; only those are called.
class Component : public Object {
    ENGINE_TYPE(Component)
public:
    using EngineComponent = Component;
    Component() = default;
    ~Component() override = default;

    Ref<engine::Sceneling> Sceneling() const;
    bool IsEnabled() const { return m_IsEnabled; }
    /// Stops first frame, frame, physics step and late frame hooks only: contacts, coroutines and messages still
    /// arrive.
    void SetEnabled(bool isEnabled);
    bool IsActiveAndEnabled() const;

    /// The first component of this class or interface on the same object; null when there is none.
    template <class T>
    Ref<T> FindComponent() const;
    template <class T>
    Ref<T> FindInChildren(bool alsoInactive = false) const;
    template <class T>
    Ref<T> FindInParents(bool alsoInactive = false) const;

    /// Ends when the object is deactivated or destroyed, not when only this component is disabled.
    RunletHandle StartRunlet(Runlet runlet) { return Runlets::Start(*this, std::move(runlet)); }
    void StopAllRunlets() { Runlets::StopAll(*this); }
    CallHandle CallLater(float seconds, std::function<void()> call) {
        return Runlets::Later(*this, seconds, std::move(call), 0, false);
    }
    CallHandle CallRepeating(float seconds, float every, std::function<void()> call) {
        return Runlets::Later(*this, seconds, std::move(call), every, false);
    }

    /// Removes this component alone.
    void Destroy();
    /// "City/Hero/Hand (Lantern)", for messages.
    std::string Path() const;

    // The engine's hooks, in life cycle order. None is called on a display-only copy.
    virtual void OnObjectCreated() {} ///< once, when the object first becomes active
    virtual void OnObjectEnabled() {} ///< at every activation
    virtual void OnFirstFrame() {}    ///< once, before the first frame or physics step
    virtual void OnPhysicsStep(float) {}
    virtual void OnFrame(float) {}
    virtual void OnLateFrame(float) {}
    virtual void OnObjectDisabled() {}
    virtual void OnObjectDestroyed() {} ///< only when it was created
    virtual void OnContactEnter(const Contact&) {}
    virtual void OnContactStay(const Contact&) {}
    virtual void OnContactExit(const Contact&) {}
    virtual void OnTriggerEnter(const Ref<Collider>&) {}
    virtual void OnTriggerStay(const Ref<Collider>&) {}
    virtual void OnTriggerExit(const Ref<Collider>&) {}
    virtual void OnRendererVisible() {}
    virtual void OnRendererHidden() {}
    virtual void OnRootMotion() {}           ///< overriding it takes over the animator's root motion
    virtual void OnInverseKinematics(int) {} ///< for the animator's first layer and each that shapes the pose
    virtual void OnParticleHit(const ParticleContact&) {}

private:
    friend class engine::Sceneling;
    friend class Hooks;
    friend class TreeReader;
    friend class Runlets;
    friend struct CanvasTree;

    enum State : uint8_t { Fresh, Created, Gone };
    engine::Sceneling* m_Sceneling = nullptr;
    const Type* m_Type = nullptr;
    State m_State = Fresh;
    bool m_IsEnabled = true;
    bool m_IsOn = false; ///< enabled hook has run, disabled not yet
    bool m_HasStarted = false;
    bool m_IsDisplayOnly = false;
    bool m_HasRunlets = false;
    std::array<int, 3> m_Places{-1, -1,
                                -1}; ///< in the lists of physics step, frame and late frame hooks, -1 when absent
};

/// Components that belong to the engine itself: renderers, colliders, sounds, animators. "Every behaviour" of an
/// object leaves them out.
class Builtin : public Component {
    ENGINE_TYPE(Builtin)
public:
    /// Renderers and skeletons say yes: their hooks run on display-only copies too.
    virtual bool RunsOnDisplay() const { return false; }
    /// Just destroyed: must not be found from now on. Its last hooks follow at the end of the frame.
    virtual void OnMarkedDestroyed() {}
};

void ReportFailure(const Component* component, const char* what, const std::exception* error);

/// Calls into the game: an error is logged with the component's path and ends only this call. False when it failed.
template <class F>
bool Guarded(const Component* component, const char* what, F&& call) {
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        ReportFailure(component, what, &error);
    } catch (...) {
        ReportFailure(component, what, nullptr);
    }
    return false;
}
}

#include "engine/scene/Sceneling.h" // what the look-ups above need
