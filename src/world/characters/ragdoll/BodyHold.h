#pragma once
#include "engine/physics/Body.h"
#include "engine/scene/Layers.h"

namespace engine {
class Collider;
}

namespace App {

/// Takes over a person, vehicle or prop for a power or a weapon, and always gives it back: on `Release`, when the guard
/// is destroyed or reassigned, and before the target despawns.
///
///     m_Hold = BodyHold(victim, [this] { Drop(); });
///     m_Hold.BlockDespawn().BlockStandUp().MakeKinematic().DisableColliders().SetParent(m_Socket);
///
/// Any number of guards may hold one target. For each property the latest guard wins, and the original value returns
/// when the last one lets go, in whatever order. On an empty guard every call does nothing.
class BodyHold {
public:
    BodyHold() = default;
    /// `target` is the root object of the victim. `onLost` is called after the guard was released from outside: the
    /// target despawns, respawns or is destroyed. It is never called after `Release`.
    explicit BodyHold(const engine::Ref<engine::Sceneling>& target, std::function<void()> onLost = {});
    BodyHold(BodyHold&& other) noexcept = default;
    BodyHold& operator=(BodyHold&& other) noexcept;
    ~BodyHold();

    /// False once released or lost, so it never mistakes the next user of a pooled body for its victim.
    explicit operator bool() const { return bool(Target()); }
    engine::Ref<engine::Sceneling> Target() const;
    void Release();

    /// Counted locks: the despawner leaves the target alone; a ragdoll does not get up by itself.
    BodyHold& BlockDespawn(bool isBlocked = true);
    BodyHold& BlockStandUp(bool isBlocked = true);

    BodyHold& SetKinematic(const engine::Ref<engine::Body>& body, bool isKinematic);
    BodyHold& SetUsesGravity(const engine::Ref<engine::Body>& body, bool usesGravity);
    BodyHold& SetDrag(const engine::Ref<engine::Body>& body, float drag);
    BodyHold& SetAngularDrag(const engine::Ref<engine::Body>& body, float drag);
    BodyHold& SetFrozen(const engine::Ref<engine::Body>& body, engine::Freeze frozen);
    BodyHold& SetDetection(const engine::Ref<engine::Body>& body, engine::Detection detection);
    /// Every body of the target that is in the world. Ragdoll a person first if the limbs are meant.
    BodyHold& MakeKinematic();
    /// Takes back the seven calls above and keeps the rest.
    void RestoreBodies();
    void RestoreDrag();

    /// Any component of the target: a collider, the navigation agent, the animator.
    BodyHold& SetEnabled(const engine::Ref<engine::Component>& component, bool isEnabled);
    /// Every enabled collider of the target except wheels, and triggers unless asked for.
    BodyHold& DisableColliders(bool withTriggers = false);
    void RestoreColliders();

    /// Keeps the world pose. Release before `parent` is destroyed, or the target goes with it.
    BodyHold& SetParent(const engine::Ref<engine::Sceneling>& parent);
    void RestoreParent();
    /// Of the target or one of its children.
    BodyHold& SetLocalScale(const engine::Ref<engine::Sceneling>& object, engine::Vector3 scale);

    /// Reports the contacts of one of the target's bodies with these layers, through a detector of this guard's own.
    BodyHold& WatchContacts(const engine::Ref<engine::Body>& body, engine::LayerMask layers,
                            std::function<void(const engine::Contact&)> onContact);
    /// Anything else to undo. Runs once when the hold ends in any way while the target exists, latest first.
    BodyHold& OnRelease(std::function<void()> undo);

    static bool IsHeld(const engine::Ref<engine::Sceneling>& target);
    static bool IsDespawnBlocked(const engine::Ref<engine::Sceneling>& target);
    static bool IsStandUpBlocked(const engine::Ref<engine::Sceneling>& target);
    /// Ends every hold on the target and tells the holders. Agents and vehicles call it before they reset for the pool.
    static void ReleaseAll(const engine::Ref<engine::Sceneling>& target);

    struct State;

private:
    std::shared_ptr<State> m_State;
};

}
