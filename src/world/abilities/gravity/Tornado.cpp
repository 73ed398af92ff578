/*
 * Runs a whirlwind that catches bodies entering its trigger, and the power that raises it. The
 * power creates the tornado inactive at the target point, switches it on when the cast ends, and
 * empties and destroys it when the power is deactivated. In between, each caught object gets an
 * item component that moves it, while the tornado keeps the list and pulls back strays.
 * `Initialize` and then `Activate` must both have run before anything is caught. Released items
 * finish their fall by themselves.
 */
#include "world/abilities/gravity/Tornado.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Payload.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Collider.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/gravity/AbilityGravityBase.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleInteractManager.h"

ENGINE_DESCRIBE(App::Tornado) {
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(releaseObjectOnExitTrigger);
    ENGINE_FIELD(fallDamageMultiplier);
    ENGINE_FIELD(rotateForceRatio);
    ENGINE_FIELD(springStrengthRatio);
    ENGINE_FIELD(humanTornadoLift);
    ENGINE_FIELD(humanRotationAxis);
    ENGINE_FIELD(vehicleTornadoLift);
    ENGINE_FIELD(vehicleRotationAxis);
    ENGINE_FIELD(fallDuration);
}
ENGINE_DESCRIBE(App::AbilityTornado) {
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(tornadoTemplate);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(m_InteractSkillID);
    ENGINE_FIELD(m_VehicleInteractSettings);
}
ENGINE_DESCRIBE(App::Storm) {}

namespace App {

using engine::Ref, engine::Vector3;

constexpr float PullBackStrength = 20; ///< newtons for each metre
constexpr float TornadoFadeTime = 2;   ///< seconds

namespace {

// Silent when `KillSounds` gives null, as it does for a person without health left.
void PlayItemKillSound(const TornadoItemBase& item) {
    if (const AbilityClips* clips = item.KillSounds()) item.PlaySound(GetRandomElement(*clips));
}

}

void Tornado::Initialize(const WhoIsMask& humans, Vector3 position, const AbilitySounds& clips,
                         const Ref<engine::Sceneling>& caster, float newMaxDistance, float newRadius, float newDamage) {
    allHumansDef = humans;
    sounds = clips;
    owner = caster;
    damage = newDamage;
    Sceneling()->SetPosition(position);
    if (newMaxDistance != 0) maxDistance = newMaxDistance;
    if (newRadius != 0) radius = newRadius;
    m_Body = FindComponent<engine::Body>();
    // Forces do not move a kinematic body, so the springs tied to it pull the caught bodies and
    // leave the tornado in place.
    m_Body->SetKinematic(true);
    if (radius != 0) FindComponent<engine::CapsuleCollider>()->SetRadius(radius);
    isInitialized = true;
}

void Tornado::Activate(std::shared_ptr<VehicleInteractManager> vehicleInteractManager) {
    m_VehicleInteractManager = std::move(vehicleInteractManager);
    isActivated = true;
}

void Tornado::Deactive() {
    // Items are taken off one by one and told to fall, not destroyed, so each lives on until it
    // lands or its time is up. With a `fallDuration` of 0 or less they end at once.
    while (!targets.IsEmpty())
        if (const auto item = targets.TakeLast()) item->Fall(fallDuration);
    isActivated = false;
    m_VehicleInteractManager.reset(); // it reads the power's settings, and the power may go first
}

void Tornado::OnTriggerEnter(const Ref<engine::Collider>& other) {
    const auto object = other->Sceneling();
    // Passes over colliders without a body, the caster's own children and whatever is tagged as
    // player.
    if (isInitialized && isActivated && other->Body() && !object->IsChildOf(owner) && object->Tag() != Tags::Player)
        TryAddHumanOrVehicle(other);
}

bool Tornado::TryAddHumanOrVehicle(const Ref<engine::Collider>& other) {
    if (const WhoIsResult vehicle = WhoIs::Resolve(other, WhoIs::Masks().AllVehicles()); !vehicle.IsEmpty()) {
        if (const auto rider = ThrowRiderClear(vehicle.sceneling->FindComponent<VehicleComponents>(), owner)) {
            // Remembered for the rest of this tornado's life: other colliders of the same bike may
            // enter next, and the check below then leaves it where it is. The rider check comes
            // first, so someone found riding it later is still taken.
            m_LeftBehind.Add(vehicle.sceneling);
            AddTornadoItem<HumanTornadoItem>(rider->Sceneling());
            return true;
        }
        if (m_LeftBehind.Contains(vehicle.sceneling)) return false;
        AddTornadoItem<VehicleTornadoItem>(vehicle.sceneling);
    }
    // Reached after a vehicle was added as well, since the same collider may also resolve to a
    // person.
    const WhoIsResult human = WhoIs::Resolve(other, allHumansDef);
    if (human.IsEmpty() || human.sceneling->Tag() == Tags::Player || !human.sceneling->FindComponent<HumanAgent>())
        return false;
    AddTornadoItem<HumanTornadoItem>(human.sceneling);
    return true;
}

template <class Item>
void Tornado::AddTornadoItem(const Ref<engine::Sceneling>& object) {
    // A ragdoll or vehicle can enter with many colliders; the first one lists it and the others
    // stop here.
    if (targets.Find([&](const Ref<TornadoItemBase>& item) { return item && item->Sceneling() == object; })) return;
    if (m_VehicleInteractManager && !m_VehicleInteractManager->CanInteract(object)) return;
    // An item still on the object, for example one that is falling, is reused, and `Activate` ties
    // it to this tornado.
    const Ref<TornadoItemBase> item = object->FindOrAdd<Item>();
    item->Activate(this);
    // `Activate` returns early when there is no body to hold. The new item is then still inactive,
    // and `Deactivate` releases its hold and removes it.
    if (!item->IsActive()) return item->Deactivate();
    targets.Add(item);

    const AbilityClips& impacts = std::is_same_v<Item, HumanTornadoItem> ? sounds.HumanImpacts : sounds.VehicleImpacts;
    const auto playSounds = [impacts](const TornadoItemBase& body) {
        body.PlaySound(GetRandomElement(impacts));
        PlayItemKillSound(body);
    };
    // By value: a long fall can outlast the tornado.
    item->CollisionHit = [playSounds, damage = damage, share = fallDamageMultiplier,
                          owner = owner](TornadoItemBase& body, const engine::Contact&) {
        // Knocks while the body is still whirling do no damage.
        if (body.State() != GravityState::Falling) return;
        // Cleared before the damage so that only the first impact of the fall counts.
        // `WatchImpacts` runs a copy of the callback, so this does not destroy the code being run.
        body.CollisionHit = {};
        // With `damage` 0, a share of 0.3 and a maximum health of 200, the landing costs 60.
        if (const auto health = body.FindComponent<Health>())
            health->ApplyDamage(damage > 0 ? damage : health->MaxHealth() * share, DamageTypes::Ability, owner, {}, 0);
        playSounds(body);
    };
    playSounds(*item);
}

void Tornado::OnPhysicsStep(float) {
    if (!isInitialized || !isActivated) return;
    // Items destroy themselves after a fall or when their body is lost, so dead entries must go
    // before the loop uses their bodies.
    targets.RemoveAll([](const Ref<TornadoItemBase>& item) { return !item || !item->Rigidbody(); });
    for (const auto& item : targets) {
        const Vector3 way = Sceneling()->Position() - item->Rigidbody()->Position();
        const bool isNear = way.Length() <= maxDistance;
        // Grows with the whole distance, not just the excess: with a limit of 20 metres, a body 25
        // metres away is pulled with 500 newtons. Its item is switched off below until it is back
        // in range.
        if (!isNear) item->Rigidbody()->AddForce(way * PullBackStrength);
        item->SetEnabled(isNear);
    }
}

void Tornado::OnTriggerExit(const Ref<engine::Collider>& other) {
    // The collider may be a limb, hence the search through the parents; one limb leaving is enough
    // to release the whole person.
    const auto item =
        isInitialized && isActivated && releaseObjectOnExitTrigger ? other->FindInParents<TornadoItemBase>() : nullptr;
    if (!item) return;
    // Must leave the list, or the physics step would go on pulling it back and switching it off
    // during its fall.
    targets.Remove(item);
    item->Fall(fallDuration);
    PlayItemKillSound(*item);
}

// --- The power

float AbilityTornado::GetFinalDamage() { return Raised(Settings()->BaseDamage(), AttributeType::TornadoDamage); }
float AbilityTornado::GetEnergyConsumationModifier() { return Percentual(AttributeType::TornadoEnergyCost); }

void AbilityTornado::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    // Created each time: it reads the skill's level once.
    m_VehicleInteractManager =
        std::make_shared<VehicleInteractManager>(&m_VehicleInteractSettings, PlayerOwner(), m_InteractSkillID);
    const auto object = tornadoTemplate->Instantiate();
    // Stays inactive through the cast; `OnCastingFinished` wakes it.
    object->SetActive(false);
    tornado = object->FindComponent<Tornado>();
    if (tornado)
        return tornado->Initialize(AllHumansMask(), position, sounds, Owner(), maxDistance, Settings()->Radius(),
                                   GetFinalDamage());
    engine::Log::Error("Component '{0}' not found on game object with name '{1}'.", "Tornado", object->Name());
    object->Destroy();
}

void AbilityTornado::OnCastingFinished() {
    Ability::OnCastingFinished();
    // Null when the template has no `Tornado`; the object was destroyed in `OnActivated`.
    if (!tornado) return;
    tornado->Sceneling()->SetActive(true);
    tornado->Activate(m_VehicleInteractManager);
}

void AbilityTornado::OnDeactivated() {
    Ability::OnDeactivated();
    // Emptied first, so a repeated call finds nothing to end. If the cast was broken off, the
    // tornado is still inactive and has no items to drop.
    const Ref<Tornado> ending = std::exchange(tornado, {});
    if (!ending) return;
    ending->Deactive();
    engine::List<Ref<engine::Particles>> systems;
    ending->Sceneling()->FindAllInChildren(systems);
    for (const auto& system : systems) system->Stop(false);
    // The object outlives the power by 2 seconds while its stopped particles fade. It catches
    // nothing in that time, as `Deactive` has cleared `isActivated`.
    ending->Sceneling()->Destroy(TornadoFadeTime);
}

}
