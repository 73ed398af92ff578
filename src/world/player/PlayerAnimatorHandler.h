/*
 * Gives the rest of the game named access to a human's animator: parameters, triggers, states,
 * blends and layer weights. Most of it is generated from the APP_HUMAN lists, which are expanded
 * once here for the accessors, once for the enums and once in OnInitialize for the tables, so that
 * one entry in a list keeps all three in step. Parameters live in the animator itself, while
 * states, machines and blends are objects held here and handed out by reference.
 */
#pragma once
#include "foundation/util/animation/AutoBlend.h"
#include "world/characters/AgentComponent.h"
#include "world/player/AnimatorNames.h"
#include "world/player/WingsAnimationHandler.h"
#include "world/population/IResetable.h"
#include "world/vehicles/ThrowOutAnimation.h"

namespace App {

/// The game's access to a human's animator: each property reads and writes it directly.
class PlayerAnimatorHandler : public AgentComponent, public IResetable {
    ENGINE_TYPE(PlayerAnimatorHandler)
public:
    const engine::Ref<engine::Animator>& Animator() const { return animator; }

// The three forms differ in what a setter does: the first names the parameter after the property,
// the second takes the setter and the animator's text separately, and the third also passes the
// value on to the wings, if there are any, so that they move with the body.
#define APP_SAME(Kind, Name) APP_ANIMATOR_PARAMETER(animator, Kind, Name, Set##Name, #Name)
#define APP_OTHER(Kind, Property, Setter, Text) APP_ANIMATOR_PARAMETER(animator, Kind, Property, Setter, Text)
#define APP_WINGS(Kind, Name)                                      \
    APP_ANIMATOR_PARAMETER(animator, Kind, Name, Set##Name, #Name, \
                           if (wingsAnimatorHandler) wingsAnimatorHandler->Set##Name(value))
    APP_HUMAN_PARAMETERS(APP_SAME, APP_OTHER, APP_WINGS)
#undef APP_SAME
#undef APP_OTHER
#undef APP_WINGS
    APP_ANIMATOR_READS(animator, Float, SkaterYOffset, "SkaterYOffset")
    void SetGliderMovemetnsForce(float force) { SetGliderMovemetntsForce(force); }

// The name is static, so it is built at the first call and then shared by all handlers.
#define APP_TRIGGER(Method, Text)             \
    void Method() {                           \
        static const engine::Name name(Text); \
        animator->SetTrigger(name);           \
    }
    APP_HUMAN_TRIGGERS(APP_TRIGGER)
#undef APP_TRIGGER
    void CancelTriggerFrontFlip();
    // Sets the KO phase along with the trigger, which the generated triggers cannot do.
    void TriggerKOHit();

    // Updated by those who blend them
#define APP_BLEND(Name, Text, Speed) \
    AutoBlend& Name() { return m_Blends[int(Blend::Name)]; }
    APP_HUMAN_BLENDS(APP_BLEND)
#undef APP_BLEND

#define APP_STATE(Name, Path) \
    const AnimatorState& Name() const { return m_States[int(State::Name)]; }
    APP_HUMAN_STATES(APP_STATE, APP_STATE)
#undef APP_STATE
    /// Of the current vehicle, if it has one.
    const AnimatorState& ThrowOutDriverState() const;
    int ThrowOutAnimCount() const { return int(throwOutAnimations.size()); }
    // The numbers follow the order in which OnInitialize fills m_Machines; change both together.
    const AnimatorMachine& FightMachine() const { return m_Machines[0]; }
    const AnimatorMachine& MagicMachine() const { return m_Machines[1]; }
    const AnimatorMachine& CarMachine() const { return m_Machines[2]; }
    const AnimatorMachine& BicycleDrivingMachine() const { return m_Machines[3]; }
    const AnimatorMachine& BikeDrivingMachine() const { return m_Machines[4]; }
    const AnimatorMachine& ClimbMachine() const { return m_Machines[5]; } ///< without the exit

    // 0..1
    float TorsoGunLayerWeight() const { return animator->LayerWeight(1); }
    void SetTorsoGunLayerWeight(float weight) { animator->SetLayerWeight(1, weight); }
    float LaserHandLayerWeight() const { return animator->LayerWeight(2); }
    void SetLaserHandLayerWeight(float weight) { animator->SetLayerWeight(2, weight); }
    // Layer 3 is the one whose states OnInitialize registers under GrenadeTorsoLayer.
    float GrenadeLayerWeight() const { return animator->LayerWeight(3); }
    void SetGrenadeLayerWeight(float weight) { animator->SetLayerWeight(3, weight); }
    float HoldObjectLayerWeight() const { return animator->LayerWeight(4); }
    void SetHoldObjectLayerWeight(float weight) { animator->SetLayerWeight(4, weight); }

    /// He climbs, fights, flies, rests or the like, so that they can hold nothing else.
    bool AreHandsBusy() const;
    /// Back to standing, even if the animator was disabled.
    void ResetStates() override;
    /// The body became kinematic or dynamic.
    void ResetRagdollDependendingParam(bool isKinematic);

    // Of the present vehicle, filled by its driver
    engine::List<ThrowOutAnimation> throwOutAnimations, throwOutVictimAnimations;

protected:
    void OnInitialize(const engine::Ref<Agent>& owner) override;

private:
#define APP_NAME(Name, ...) Name,
    // Used purely as indices. Reordering an APP_HUMAN list is harmless, since the enum and the
    // table move together.
    enum class State { APP_HUMAN_STATES(APP_NAME, APP_NAME) };
    enum class Blend { APP_HUMAN_BLENDS(APP_NAME) };
#undef APP_NAME

    engine::Ref<engine::Animator> animator;
    engine::Ref<WingsAnimationHandler> wingsAnimatorHandler; ///< may be missing
    // The accessors return references into these lists, so they are filled once and must not grow
    // while somebody holds such a reference.
    engine::List<AnimatorState> m_States;
    engine::List<AnimatorMachine> m_Machines;
    engine::List<AutoBlend> m_Blends;
};

}
