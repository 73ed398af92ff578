/*
 * Carries a vehicle through one transformation, from the request until the pilot is handed to
 * another form. Switch locks out further requests, and Switch_Internal checks this one, notes the
 * pose and detaches the pilot. The effect then plays, or is skipped when there is none. Its end
 * leads to TrySwitch, which either unseats the pilot and has the manager swap the forms, or brings
 * this form back. Initialize has to come first, since it supplies the pilot and both callbacks.
 */
#include "world/vehicles/transforming/TransformableObject.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/population/vehicles/TransformableObjectsSpawner.h"
#include "world/vehicles/VehicleAnimatorController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/transforming/TransformableObjectSpawnManager.h"
#include "world/vehicles/transforming/TransitionEffect.h"

namespace App {

using engine::Ref, engine::Vector3;

void TransformableObject::OnInitialize() {
    static TransformableID lastID = 0;
    m_TransformableObjectManager = ServiceLocator::Get<TransformableObjectSpawnManager>(false);
    if (!m_TransformableObjectManager) return Destroy();
    // Incremented before use, so the first instance gets 1 and 0 stays free to mean none.
    m_ID = ++lastID;
}

// Takes the whole family of forms down with this one. Its own vehicle ID is passed along so that
// the cache does not despawn it a second time.
void TransformableObject::OnDespawn() {
    if (m_TransformableObjectManager && m_TransformableObjectManager->TransformersSpawner)
        m_TransformableObjectManager->TransformersSpawner->Cache().DestroySchema(m_ID, VehicleID());
    m_Owner = {};
    m_CanShowTransformableButtons = true;
    ResetState();
}

std::string TransformableObject::VehicleID() const {
    const auto settings = vehicle ? vehicle->Settings() : nullptr;
    return settings ? settings->ID() : std::string();
}

// The manager is tested before it is used, and the schema lookup comes last. That lookup succeeds
// only when every listed form has a live object.
bool TransformableObject::IsAvailableTransformableObjects() const {
    return m_IsTransformable && m_CanShowTransformableButtons && m_TransformableObjectManager &&
           m_TransformableObjectManager->IsSpawnedBlueprints(m_TransformableObjectData, m_ID);
}

void TransformableObject::Initialize(std::function<void(const std::string&)> onPlayEffect,
                                     std::function<void()> onEffectEnd, const Ref<App::VehicleComponents>&,
                                     const Ref<engine::Sceneling>& owner) {
    if (!m_IsTransformable || !m_TransformableObjectManager) return;
    m_CanShowTransformableButtons = true;
    m_OnPlayEffect = std::move(onPlayEffect);
    m_OnPlayEffectEnd = std::move(onEffectEnd);
    m_Owner = owner;
    // The schema must exist before the manager looks for missing forms in it. A form that already
    // belongs to one keeps it.
    m_TransformableObjectManager->TransformersSpawner->Cache().CreateTransformingSchema(this);
    m_TransformableObjectManager->Initialize(m_TransformableObjectData, m_ID);
}

// Lowering the flag first turns away a second request while this one runs. A refusal raises it
// again at once. After a completed switch it stays down on the form left behind, until a pilot
// takes that form again or it despawns.
void TransformableObject::Switch(const std::string& vehicleID) {
    if (!std::exchange(m_CanShowTransformableButtons, false)) return;
    if (!Switch_Internal(vehicleID)) m_CanShowTransformableButtons = true;
}

// All checks come before the first change, so a refusal leaves pilot and vehicle as they were.
// RequireForm stands last because it may spawn a form.
bool TransformableObject::Switch_Internal(const std::string& vehicleID) {
    const auto* target = TransformableObjectSpawnManager::FindSettings(vehicleID, m_TransformableObjectData);
    if (!target || !m_Owner || vehicle->driver != m_Owner || vehicleID == VehicleID()) return false;
    if (!m_TransformableObjectManager->RequireForm(vehicleID, m_ID)) return false;
    m_ToVehicleID = vehicleID;
    // The pose is noted before the form is hidden, and later places both the effect and the
    // target.
    m_InitPosition = Position();
    m_InitRotation = Sceneling()->Rotation();
    m_Owner->SetLocalScale(AbstractVehicleDriver::MinPlayerScale);
    m_Owner->SetParent({}); // or he would be deactivated along with this form
    // Collected first, then detached, so that the hierarchy does not change during the search.
    // Forms left below this one would be deactivated with it.
    engine::List<Ref<TransformableObject>> forms;
    Sceneling()->FindAllInChildren(forms);
    for (const auto& form : forms) form->Sceneling()->SetParent({});
    if (!TryPlayEffect(*target)) OnPlayEffectEnd({});
    return true;
}

// Hides this form whether or not there is an effect. False tells the caller to finish the switch
// itself, as no effect will call back.
bool TransformableObject::TryPlayEffect(const TransformableSettings& target) {
    const auto effect = m_InstancedTransitionEffect = FindAndInstanceTransitionEffect(target);
    m_OnPlayEffect(m_ToVehicleID);
    if (!effect) return false;
    effect->Restart();
    effect->Sceneling()->SetActive(true);
    m_TransformableObjectManager->PlayAudio(m_TransformationSound.m_AudioClip);
    effect->Init(m_InitPosition, m_InitRotation, target, [self = Ref(this)](Vector3 position) {
        if (self) self->OnPlayEffectEnd(position);
    });
    effect->Activate();
    return true;
}

// Effects are filed under the ID of the form being left, so going from a car to a robot and back
// uses two of them. A later switch the same way can reuse the first.
Ref<TransitionEffectBase> TransformableObject::FindAndInstanceTransitionEffect(const TransformableSettings& target) {
    if (!target.m_TransitionEffect.IsSet()) return {};
    TransformableObjectsCache& cache = m_TransformableObjectManager->TransformersSpawner->Cache();
    if (const auto cached = cache.FindEffect(m_ID, target)) return cached;
    const auto effect = target.m_TransitionEffect.Load()
                            ->Instantiate(m_InitPosition, m_InitRotation, m_TransformableObjectManager->EffectCacheGO)
                            ->FindComponent<TransitionEffectBase>();
    cache.AddEffect(m_ID, effect);
    return effect;
}

void TransformableObject::OnPlayEffectEnd(Vector3 position) {
    // Zero means that no new position was given, as when the effect was skipped, and the noted one
    // stands.
    if (position != Vector3::Zero) m_InitPosition = position;
    TrySwitch();
}

bool TransformableObject::CanSwitch() const { return m_Owner && vehicle->driver == m_Owner; }

void TransformableObject::TrySwitch() {
    if (CanSwitch()) {
        // Called through a copy, so the function stays alive even if the member is assigned during
        // the call. The pilot leaves the old seat before he is given the new one.
        const auto unseat = m_OnPlayEffectEnd;
        unseat();
        ExecuteSwitch();
    } else { // the pilot died or was thrown out meanwhile
        Sceneling()->SetActive(true);
        m_CanShowTransformableButtons = true;
    }
    // Hidden rather than destroyed, since the cache still holds it for the next time.
    if (m_InstancedTransitionEffect) m_InstancedTransitionEffect->Sceneling()->SetActive(false);
    ResetState();
}

void TransformableObject::ExecuteSwitch() {
    m_TransformableObjectManager->Switch(m_TransformableObjectData, m_ToVehicleID, VehicleID(), m_Owner, m_InitPosition,
                                         m_InitRotation, this);
}

class CarTransformableObject final : public TransformableObject {
    ENGINE_TYPE(CarTransformableObject)
private:
    bool Switch_Internal(const std::string& vehicleID) override {
        if (!TransformableObject::Switch_Internal(vehicleID)) return false;
        // With no effect, a refused switch has already brought the form back by now; its animator
        // must then stay on.
        if (!Sceneling()->IsActive()) SetAnimating(false);
        return true;
    }

    void ResetState() override {
        TransformableObject::ResetState();
        SetAnimating(true);
    }

    void SetAnimating(bool isOn) const {
        if (const auto animator = FindComponent<VehicleAnimatorController>()) animator->SetEnabled(isOn);
    }
};

// These only mark the kind of a form.
class AnimalTransformableObject final : public TransformableObject {
    ENGINE_TYPE(AnimalTransformableObject)
};
class HelicopterTransformableObject final : public TransformableObject {
    ENGINE_TYPE(HelicopterTransformableObject)
};
class TransformerTransformableObject final : public TransformableObject {
    ENGINE_TYPE(TransformerTransformableObject)
};

}

ENGINE_DESCRIBE(App::TransformableSettings) {
    ENGINE_FIELD(m_VehicleID);
    ENGINE_FIELD(m_TransitionEffect);
}
ENGINE_DESCRIBE(App::TransformableObjectData) { ENGINE_FIELD(m_AvailableSettings); }
ENGINE_DESCRIBE(App::TransformationSound) { ENGINE_FIELD(m_AudioClip); }
// Only the configured values are described; pilot, callbacks and ID belong to the running
// instance.
ENGINE_DESCRIBE(App::TransformableObject) {
    ENGINE_FIELD(m_TransformableObjectData);
    ENGINE_FIELD(m_IsTransformable);
    ENGINE_FIELD(m_TransformationSound);
}
ENGINE_DESCRIBE(App::CarTransformableObject) {}
ENGINE_DESCRIBE(App::AnimalTransformableObject) {}
ENGINE_DESCRIBE(App::HelicopterTransformableObject) {}
ENGINE_DESCRIBE(App::TransformerTransformableObject) {}
