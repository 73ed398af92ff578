// The ridden animals, which differ in how they attack.
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "world/vehicles/AnimationBehaviour.h"
#include "world/vehicles/mounts/AnimalController.h"
#include "world/vehicles/mounts/ThrowAwayAttack.h"
#include "world/vehicles/transforming/AnimatorHandlers.h"
#include "world/weapons/mounted/WeaponController.h"

namespace App {

using engine::Ref;

/// One attack at a time: standing, running or flying.
class SimpleAnimalController final : public AnimalController {
    ENGINE_TYPE(SimpleAnimalController)
private:
    static constexpr std::string_view STAND_ATTACK = "StandAttack", FLY_ATTACK = "FlyAttack";

    // During an attack Walk isn't called, so the animal gets no new heading or speed until the
    // flag is cleared.
    bool CanUpdateMovement() const override {
        return AnimalController::CanUpdateMovement() && !AnimatorHandler->Attack();
    }

    void SetIsActive(bool isActive) override {
        AnimalController::SetIsActive(isActive);
        StopListening(); // an attack that was cut off never exits
    }

    void Attack(bool isAttack) override {
        // A list that isn't empty means an attack is in progress, and further presses are dropped
        // until it exits. Releasing the button does nothing, as the animation ends the attack.
        if (!isAttack || !m_Listened.IsEmpty()) return;
        Animator->FindBehaviours(m_Listened);
        // Without a behaviour nothing would report the exit, and the attack flag would never be
        // cleared, so the attack isn't begun at all.
        if (m_Listened.IsEmpty()) return;
        if (m_AttackAudioClip) FindComponent<engine::AudioSource>()->PlayOneShot(m_AttackAudioClip);
        // In the air the plain attack is chosen at whatever speed. On the ground 3 m/s gives the
        // running attack and 0 the standing one.
        const bool isRunning = !IsFlying() && AnimatorHandler->Speed() >= 0.1f;
        isRunning ? AnimatorHandler->SetRunAttack(true) : AnimatorHandler->SetAttack(true);
        for (const auto& behaviour : m_Listened) {
            behaviour->OnNotify().Add(this, &SimpleAnimalController::OnNotify);
            behaviour->OnExitEvent().Add(this, &SimpleAnimalController::OnExit);
        }
    }

    // A standing attack uses the second attack alone if there is one. A flying attack launches the
    // weapon, if present, and also makes the first attack; other notifications make just the
    // first.
    void OnNotify(const Ref<AnimationBehaviour>& behaviour) {
        if (behaviour->ID() == STAND_ATTACK && m_SecondAttack) return m_SecondAttack->Attack();
        if (behaviour->ID() == FLY_ATTACK && m_FlyWeapon) m_FlyWeapon->LaunchWeapon();
        m_ThrowAwayAttack->Attack();
    }

    void OnExit(const Ref<AnimationBehaviour>&) {
        // Both flags are cleared, since the exit doesn't say which of them the attack had set.
        AnimatorHandler->SetRunAttack(false);
        AnimatorHandler->SetAttack(false);
        StopListening();
    }

    void StopListening() {
        // The list is emptied before the loop, which also makes the controller ready for the next
        // attack. References that have become empty are skipped.
        for (const auto& behaviour : std::exchange(m_Listened, {})) {
            if (!behaviour) continue;
            behaviour->OnNotify().Remove(this, &SimpleAnimalController::OnNotify);
            behaviour->OnExitEvent().Remove(this, &SimpleAnimalController::OnExit);
        }
    }

    // Used without a check, so it must be assigned.
    Ref<ThrowAwayAttack> m_ThrowAwayAttack;
    Ref<ThrowAwayAttack> m_SecondAttack; ///< in place of the first while it stands; may be missing
    engine::Held<engine::AudioClip> m_AttackAudioClip;
    Ref<WeaponController> m_FlyWeapon; ///< may be missing
    /// While it attacks, those of every attack: another one plays if it takes off or lands meanwhile.
    engine::List<Ref<AnimationBehaviour>> m_Listened;
};

/// One attack animation, which sweeps once for each press made before its notification.
class DinosaurController : public AnimalController {
    ENGINE_TYPE(DinosaurController)
private:
    void SetIsActive(bool isActive) override {
        AnimalController::SetIsActive(isActive);
        // Presses that were never spent would otherwise be added to the first attack after the
        // change of rider.
        m_Presses = 0;
    }

    void Attack(bool isAttack) override {
        // The base passes the value on to the animator, so a call with false ends the attack there
        // and goes no further.
        AnimalController::Attack(isAttack);
        if (!isAttack) return;
        if (m_AttackAudioClip) FindComponent<engine::AudioSource>()->PlayOneShot(m_AttackAudioClip);
        ++m_Presses;
        // Several presses share one subscription, or each notification would arrive more than
        // once. Without a behaviour to wait for, the sweep happens at once.
        if (const auto behaviour = Animator->FindBehaviour<AnimationBehaviour>())
            behaviour->OnNotify().AddUnique(this, &DinosaurController::OnNotify);
        else
            OnNotify({});
    }

    void OnNotify(const Ref<AnimationBehaviour>&) {
        // Three presses before the notification make three sweeps here; a notification with no
        // press outstanding makes none.
        for (; m_Presses > 0; --m_Presses) m_ThrowAwayAttack->Attack();
        AnimatorHandler->SetAttack(false);
    }

    Ref<ThrowAwayAttack> m_ThrowAwayAttack;
    engine::Held<engine::AudioClip> m_AttackAudioClip;
    int m_Presses = 0;
};

// Has no behaviour of its own, so a change to DinosaurController reaches this class and
// TriceratopsController alike.
class TRexController final : public DinosaurController {
    ENGINE_TYPE(TRexController)
};
class TriceratopsController final : public DinosaurController {
    ENGINE_TYPE(TriceratopsController)
};

}

ENGINE_DESCRIBE(App::SimpleAnimalController) {
    ENGINE_FIELD(m_ThrowAwayAttack);
    ENGINE_FIELD(m_SecondAttack);
    ENGINE_FIELD(m_AttackAudioClip);
    ENGINE_FIELD(m_FlyWeapon);
}
ENGINE_DESCRIBE(App::DinosaurController) {
    ENGINE_FIELD(m_ThrowAwayAttack);
    ENGINE_FIELD(m_AttackAudioClip);
}
ENGINE_DESCRIBE(App::TRexController) {}
ENGINE_DESCRIBE(App::TriceratopsController) {}
