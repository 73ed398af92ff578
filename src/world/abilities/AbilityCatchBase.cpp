/*
 * Connects the catching powers to the ThrowFightController on their object. Activation makes other
 * catching powers let go, pauses the weapons and starts the catch; the attack button then throws
 * or swings what is held. OnUpdate watches the controller's phase and ends the power once it is
 * None. The phase and isObjectInHands() are the shared state by which the methods decide, so the
 * power itself keeps no record of the object. Arming a weapon, ending the power or the owner's
 * death drops it.
 */
#include "world/abilities/AbilityCatchBase.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/abilities/AbilityManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/catching/ThrowFightController.h"
#include "world/weapons/VirtualTarget.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AbilityCatchBase) {}
ENGINE_DESCRIBE(App::AbilityCatchAndThrowObject) {}
ENGINE_DESCRIBE(App::AbilityCatchAndFight) {}

namespace App {

using engine::Vector3;

void AbilityCatchBase::OnInitialized() {
    m_Controller = FindComponent<App::ThrowFightController>();
    // The controller is used untested here and in most methods, so the power's object must carry
    // one.
    m_Controller->Initialize(this);
}

float AbilityCatchBase::GetEnergyConsumationModifier() { return Percentual(AttributeType::CatchAndThrowEnergyCost); }
bool AbilityCatchBase::CanActivate() { return Ability::CanActivate() && !m_Controller->isObjectInHands(); }
bool AbilityCatchBase::IsHolding() const {
    // False once the throw has begun, although the object may still be in the hands; this keeps
    // Drop and the attack button from releasing it twice.
    return m_Controller->isObjectInHands() && !m_Controller->ThrowPhaseInProgress();
}

void AbilityCatchBase::OnActivated(Vector3) {
    constexpr float ShortestRun = 1; // seconds
    // One owner may have several catching powers, but his hands are shared, so whatever another
    // one holds is released before this catch.
    for (const auto& slot : PlayerOwner()->AbilityManager()->ActiveAbilities())
        if (const auto other = slot.As<AbilityCatchBase>();
            other && other != this && other->m_Controller->isObjectInHands())
            other->m_Controller->ThrowDisabled();
    SetWeponVisibility(false); // the other power has resumed them
    // OnUpdate asks to deactivate in each frame without a phase. This time makes CanDeactivate
    // refuse at first, so a power started at 20 cannot end that way until 21 has passed.
    m_DeactivationReadyTime = engine::Time::Now() + ShortestRun;
    // AddUnique because OnDeactivated, which removes the handler, does not run on every way out:
    // OnDisabled leaves it in place.
    if (const auto& weapons = AgentOwner()->WeaponsComponent)
        weapons->WeaponArmed().AddUnique(this, &AbilityCatchBase::Drop);
}

void AbilityCatchBase::OnUpdate(float) {
    if (m_Controller->CurrentPhase() == App::ThrowFightController::Phase::None) Deactivate();
}

void AbilityCatchBase::Drop() {
    // Uses a power of 0, where a real throw passes the owner's attribute.
    if (IsHolding()) m_Controller->ThrowObject(true, 0);
}

void AbilityCatchBase::OnDeactivated() {
    // Let go first, while the power's object is still shown; the base hides it. The owner's death
    // calls this method directly, without the cooldown that Deactivate sets.
    Drop();
    Ability::OnDeactivated();
    if (AgentOwner() && AgentOwner()->WeaponsComponent)
        AgentOwner()->WeaponsComponent->WeaponArmed().Remove(this, &AbilityCatchBase::Drop);
}

void AbilityCatchBase::OnDisabled() {
    Ability::OnDisabled();
    // Tests the hands alone, not IsHolding, so an object in the middle of a throw is released too.
    if (m_Controller && m_Controller->isObjectInHands()) m_Controller->ThrowDisabled();
}

// --- Throwing

bool AbilityCatchAndThrowObject::CanActivate() {
    return AbilityCatchBase::CanActivate() && ThrowFightController()->isPossibleToCatchThrowingObject();
}

void AbilityCatchAndThrowObject::OnActivated(Vector3 position) {
    AbilityCatchBase::OnActivated(position);
    ThrowFightController()->CatchThrowingObject();
}

bool AbilityCatchAndThrowObject::ProcessAttackButton() {
    // False tells the caller that the press was not used.
    if (!IsHolding() || ThrowFightController()->CurrentPhase() == App::ThrowFightController::Phase::None) return false;
    // Must be set before ThrowObject, so that the throw starts with the current aim.
    ThrowFightController()->aimPosition = GetThrowPosition();
    ThrowFightController()->ThrowObject(false, Attribute(AttributeType::CatchAndThrowPower));
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::ThrowThings);
    // Starts the cooldown at the throw; Deactivate sets it anew when the power ends.
    SetCooldownTimer();
    return true;
}

Vector3 AbilityCatchAndThrowObject::GetThrowPosition() const {
    // Without target aiming, the zero vector is what goes into aimPosition.
    if (!Settings()->UseTargetPosition()) return {};
    return ClampToRange(Owner()->Position(), gameplayDirector->VirtualTarget()->Sceneling()->Position(),
                        Settings()->MaxRange());
}

// --- Fighting

bool AbilityCatchAndFight::CanActivate() {
    return AbilityCatchBase::CanActivate() && ThrowFightController()->isPossibleToCatchFightingObject();
}

void AbilityCatchAndFight::OnActivated(Vector3 position) {
    AbilityCatchBase::OnActivated(position);
    ThrowFightController()->CatchFightingObject();
}

bool AbilityCatchAndFight::ProcessAttackButton() {
    App::ThrowFightController& controller = *ThrowFightController();
    if (!IsHolding() || controller.CurrentPhase() == App::ThrowFightController::Phase::None) return false;
    const float hits = Attribute(AttributeType::CatchAndFightMaxHits);
    // Fractions are cut off, so 3.7 gives 3. The bound keeps the cast within int, since converting
    // an infinite or too large float is undefined.
    controller.maxObjectAttackHits = std::abs(hits) < 1e9f ? int(hits) : -1; // infinite: no limit
    // These values are written at each swing, so attribute changes count from the next press.
    controller.damageForceMultiplier = Percentual(AttributeType::CatchAndFightDamagePower);
    controller.maxDamageDistance = Attribute(AttributeType::CatchAndFightDistance);
    controller.ObjectBothHandsAttack();
    SetCooldownTimer();
    return true;
}

}
