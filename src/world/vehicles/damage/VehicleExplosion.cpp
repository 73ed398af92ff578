/*
 * Runs a vehicle's engine fires from its health and blows it up once it is dead. The update picks
 * the flames and then, if the vehicle has died, calls Explode, which either puts a separate burned
 * wreck in its place or turns the vehicle itself into the wreck. The second way throws off parts,
 * burns the materials and disables components, and Repair undoes it from states recorded at set-up
 * and during the explosion. The flag m_IsExploded links these steps: it keeps the explosion from
 * repeating, and clearing it ends the burn-out and makes a late material load do nothing.
 */
#include "world/vehicles/damage/VehicleExplosion.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Wheel.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/FearData.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/FireManager.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/player/camera/CameraManager.h"
#include "world/population/DestroySceneling.h"
#include "world/population/Veil.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/projectiles/explosions/Explosion.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/WreckHelper.h"
#include "world/vehicles/damage/DamageableParts.h"
#include "world/vehicles/damage/Deformation.h"
#include "world/vehicles/damage/DeformationController.h"
#include "world/vehicles/effects/SireneController.h"
#include "world/water/BaseUnderwaterTrigger.h"

ENGINE_DESCRIBE(App::VehicleFireCustomPosition) {
    ENGINE_FIELD(ChildID);
    ENGINE_FIELD(LocalPosition);
    ENGINE_FIELD(LocalRotation);
    ENGINE_FIELD(LocalScale);
}
ENGINE_DESCRIBE(App::VehicleExplosion) {
    ENGINE_FIELD(forceDynamicWreck);
    ENGINE_FIELD(additionalDropOffParts);
    ENGINE_FIELD(burnedVehicleBlueprint);
    ENGINE_FIELD(engineFire1);
    ENGINE_FIELD(engineFire2);
    ENGINE_FIELD(wreckPosition);
    ENGINE_FIELD(tankTower);
    ENGINE_FIELD(engineFire1_reference);
    ENGINE_FIELD(engineFire2_reference);
    ENGINE_FIELD(fire1_position);
    ENGINE_FIELD(fire2_position);
    ENGINE_FIELD(fire1_subParticlesSettings);
    ENGINE_FIELD(fire2_subParticlesSettings);
    ENGINE_FIELD(ControlOnlyFires);
    ENGINE_FIELD(AddForceVehicleBool);
    ENGINE_FIELD(Car);
}

namespace App {

using engine::List, engine::Ref, engine::Vector3;

constexpr float SmallFireShare = 0.3f; ///< of the hit points
constexpr float LargeFireShare = 0.15f;
constexpr float DynamicWreckLifetime = 45; ///< seconds

// --- Set-up

void VehicleExplosion::OnInitialize() {
    health = FindComponent<Health>();
    underwaterTrigger = FindComponent<BaseUnderwaterTrigger>();
    deformation = FindComponent<Deformation>();
    destroyer = FindComponent<DestroySceneling>();
    audioSource = FindComponent<engine::AudioSource>();
    List<Ref<engine::Component>> behaviours;
    Sceneling()->FindAllInChildren(behaviours);
    // The states are recorded while the vehicle is whole, since Repair puts back exactly these.
    // DestroySceneling is left out because its countdown has to go on while the other components
    // are disabled.
    componentStatesMemory.Clear();
    for (const auto& behaviour : behaviours)
        if (!behaviour.Is<engine::Builtin>() && !behaviour.Is<DestroySceneling>())
            componentStatesMemory.Add({behaviour, behaviour->IsEnabled()});

    explosion = Sceneling()->FindOrAdd<Explosion>();
    // Without this entry the weapon settings stay unset, and the explosion later skips its blast.
    if (const auto weapon = SettingsManager::WeaponSettings()->Find("Explosions.VehicleExplosion")) {
        explosionData.WeaponSettings = weapon;
        explosionData.AgentDamage = weapon->m_WeaponDamage.m_HumanDamage.m_Damage;
        explosionData.VehicleDamage = weapon->m_WeaponDamage.m_VehicleDamage.m_Damage;
        explosionData.AgentDamageType = explosionData.VehicleDamageType = DamageTypes::Explosion;
    }
    CollectDropoffParts();
}

// Must run while the parts are still attached, because each entry records its parent and pose on
// construction. Emptying the list first keeps a second set-up from doubling it.
void VehicleExplosion::CollectDropoffParts() {
    dynamicDropoffParts.Clear();
    for (const auto& wheel : vehicle->wheelDeformations)
        dynamicDropoffParts.Add({wheel->Sceneling(), 4, engine::Random::Range(2.0f, 4.0f)});
    for (const AdditionalPart& part : additionalDropOffParts)
        dynamicDropoffParts.Add({part.Transform, part.Mass, part.AdditionalExplosionForce, part.ExplosionCenterOffset});
    List<Ref<DropOff>> dropOffs;
    Sceneling()->FindAllInChildren(dropOffs);
    // No force is given here, so it is drawn at the first drop. A part that is also listed above
    // appears twice, which does no harm: the first Drop leaves it without a parent and the second
    // returns at once.
    for (const auto& dropOff : dropOffs) dynamicDropoffParts.Add({dropOff->Sceneling(), 14});
}

void VehicleExplosion::OnDeinitialize() {
    for (engine::InstanceLoad& load : m_FireLoads) load.Release();
    // The emptied list also lets the next OnSpawn start the loads again.
    m_FireLoads.Clear();
    firesInitialized = false;
}

void VehicleExplosion::OnSpawn() {
    // Fires that are already in place are just switched off. Otherwise loading starts once, and a
    // respawn while it is under way adds no second set.
    if (engineFire1 && engineFire2) {
        firesInitialized = true;
        ShowFires(false, false);
    } else if (m_FireLoads.IsEmpty()) {
        LoadFire(engineFire1, engineFire1_reference, fire1_position, fire1_subParticlesSettings);
        LoadFire(engineFire2, engineFire2_reference, fire2_position, fire2_subParticlesSettings);
    }
}

void VehicleExplosion::LoadFire(Object& fire, const engine::AssetLink<engine::Blueprint>& reference,
                                const Object& place, const List<VehicleFireCustomPosition>& children) {
    if (!reference.IsSet()) return;
    const engine::InstanceLoad& load =
        m_FireLoads.Add(engine::Blueprint::InstantiateAsync(reference.address, this, place));
    // The callback holds references to the slot and the child list, so callers must pass members
    // of this component and not temporaries.
    load.Then(this, [this, &fire, &children](const Object& instance) {
        if (!instance) return;
        fire = instance;
        fire->SetActive(false);
        fire->SetLocalPose({}, {}, Vector3::One);
        for (const VehicleFireCustomPosition& child : children)
            fire->Child(child.ChildID)->SetLocalPose(child.LocalPosition, child.LocalRotation, child.LocalScale);
        // The loads may finish in either order; whichever comes second finds both slots filled and
        // sets the flag.
        firesInitialized = engineFire1 && engineFire2;
    });
}

// --- Fire

void VehicleExplosion::ShowFires(bool isSmall, bool isLarge) {
    engineFire1->SetActive(isSmall);
    engineFire2->SetActive(isLarge);
}

void VehicleExplosion::Process() {
    if (!IsFireInitialized()) return;
    isExplosionInitialized = true;
    const float share = health->GetCurrentHealth();
    const bool isUnderWater = underwaterTrigger && underwaterTrigger->IsUnderWater();
    // A negative fireCooledAt means that nothing has put the fire out. Otherwise it stays out
    // until an attack falls within a window that grows with time: cooled at 100 and asked at 110,
    // the window is 11 seconds and reaches back to 99.
    const bool isExtinguished =
        fireCooledAt >= 0 && !health->AttackedRecently(float(engine::Time::Now() - fireCooledAt) + 1);
    if (share > SmallFireShare || isUnderWater || isExtinguished) return ShowFires(false, false);
    // A share of 0.25 shows the small fire and 0.1 the large one. The limits themselves count as
    // burning: 0.3 is still small and 0.15 already large.
    ShowFires(share > LargeFireShare, share <= LargeFireShare);
    // Once the fire has flared up again the mark is dropped, or the flames would go out when the
    // attack is no longer recent.
    fireCooledAt = -1;
}

bool VehicleExplosion::IsInFire() {
    if (!IsFireInitialized()) return false;
    // Before the first update both fires are merely hidden, which says nothing about health, so
    // they are worked out now.
    if (!isExplosionInitialized) Process();
    return engineFire1->IsActiveSelf() || engineFire2->IsActiveSelf();
}

void VehicleExplosion::CoolDownFire() {
    if (!firesInitialized) return;
    // The time has to be kept as well as hiding the flames, because the next Process would
    // otherwise light them again at the same low health.
    fireCooledAt = engine::Time::Now();
    ShowFires(false, false);
}

void VehicleExplosion::OnUpdate(float) {
    Process();
    // Without fire templates it explodes all the same: only an exploded vehicle is ever despawned.
    const bool isLoadingFires = std::ranges::any_of(m_FireLoads, [](const auto& load) { return !load.IsDone(); });
    // Waiting for the loads keeps a vehicle that dies early from exploding before its fires are
    // there. With ControlOnlyFires it burns but is not blown up from here.
    if (health->Dead() && !m_IsExploded && !ControlOnlyFires && !isLoadingFires) Explode();
}

// --- Explosion

void VehicleExplosion::Explode() {
    // Set before the wreck is made, because the BurnOut started on the way runs no longer than
    // this flag holds.
    m_IsExploded = true;
    // The hub, place, speed and driver are read up front, since the steps below kill the occupants
    // and may despawn the vehicle.
    const auto hub = vehicle;
    const Vector3 position = Position();
    const Vector3 velocity = hub->Rigidbody() ? hub->Rigidbody()->Velocity() : Vector3();
    const Object driver = hub->driver;
    // Cars become their own wreck, as does anything with forceDynamicWreck; other types are
    // replaced by the burned blueprint.
    useWreckBlueprint = hub->type != VehicleType::Car && !forceDynamicWreck;
    const Object wreck = useWreckBlueprint ? CreateBurnedWreck(velocity) : Sceneling();
    if (!useWreckBlueprint) BecomeDynamicWreck(velocity);

    // This follows the making of the wreck, which still asks who the driver is in order to choose
    // the camera.
    CharactersInVehicle::Kill(hub);
    if (const auto ragdoll = driver ? driver->FindComponent<RagdollHelper>() : nullptr;
        ragdoll && (hub->type == VehicleType::Tank || hub->type == VehicleType::Mech))
        ragdoll->SetRagdollVelocity(Sceneling()->Up() * 12);
    if (AddForceVehicleBool && Car) PushAlongPlayer(wreck, 15000);
    if (const auto container = FindInChildren<ContainerParameters>()) container->OnDestroyDumper();
    // A dynamic wreck is the vehicle itself, so it stays and is left to its DestroySceneling
    // timer.
    if (useWreckBlueprint) hub->Despawn();
    NoiseData noise(NoiseType::Explosion, position, {});
    ServiceLocator::SendMessage(MessageID::Noise::Occurred, this, &noise);
}

// The fires given here come into use at the next OnSpawn, which finds both slots filled and loads
// nothing.
void VehicleExplosion::SetParts(const Object& smallFire, const Object& largeFire,
                                const engine::Held<engine::Blueprint>& wreck, const Object& wreckPlace) {
    engineFire1 = smallFire;
    engineFire2 = largeFire;
    burnedVehicleBlueprint = wreck;
    wreckPosition = wreckPlace;
}

VehicleExplosion::Object VehicleExplosion::CreateBurnedWreck(Vector3 velocity) {
    // Without a blueprint there is no wreck to push, but the vehicle is still despawned by
    // Explode.
    if (!burnedVehicleBlueprint) return {};
    // The place may come from a marker, but the rotation is the vehicle's own.
    const Object wreck = burnedVehicleBlueprint->Instantiate((wreckPosition ? wreckPosition : Sceneling())->Position(),
                                                             Sceneling()->Rotation());
    if (const auto body = wreck->FindComponent<engine::Body>()) body->SetVelocity(velocity);
    if (const auto fire = wreck->FindComponent<FireManager>(); fire && fire->WreckFire())
        fire->WreckFire()->SetActive(!(underwaterTrigger && underwaterTrigger->IsUnderWater()));
    if (gameplayDirector->IsLowQuality()) {
        DeformationUtils::SetLowQuality(wreck, {});
    } else {
        List<Ref<IDeformable>> deformables;
        wreck->FindAllInChildren(deformables);
        // The wreck has no hub, so its pieces are initialised with an empty one.
        for (const auto& deformable : deformables) deformable->Initialize({});
    }
    if (const auto helper = vehicle->type == VehicleType::Tank ? wreck->FindComponent<WreckHelper>() : nullptr) {
        helper->FixTankTower(vehicle->cameraTarget, tankTower);
        if (vehicle->driver && vehicle->driver->Tag() == Tags::Player)
            gameplayDirector->CameraManager()->SetWreckCamera(helper);
    }
    return wreck;
}

void VehicleExplosion::BecomeDynamicWreck(Vector3 velocity) {
    const auto& effects = gameplayDirector->EffectsManager();
    if (const auto effect = effects->GetEffect(effects->wreckExplosionBlueprint)) effect->Activate(Position());
    for (DynamicDropoffPart& part : dynamicDropoffParts) part.Drop(velocity);
    for (const auto& wheel : vehicle->AllWheelColliders) wheel->SetEnabled(false);
    if (deformation) {
        deformation->ActivateAllGlass(false);
        deformation->Explode(Position());
    }
    if (audioSource && effects->glassExplosionClips && vehicle->type == VehicleType::Car) {
        // The source has to be enabled before it can play; Repair disables it again.
        audioSource->SetEnabled(true);
        audioSource->PlayOneShot(effects->glassExplosionClips->GetRandomClip());
    }
    explosionData.Position = Position();
    if (explosionData.WeaponSettings) explosion->Explode(explosionData, LayerMasks::TargetsOfEnemyProjectiles);

    if (destroyer) {
        // The timer is set up before BurnOut starts, since that reads the seconds left from it.
        destroyer->DespawnTimer = DynamicWreckLifetime;
        destroyer->SetEnabled(true);
        destroyer->IsActive = true;
    }
    StartRunlet(BurnOut());
    if (const auto siren = vehicle->GetVehicleComponent<SireneController>()) siren->Stop();
    if (vehicle->NavmeshAgent) vehicle->NavmeshAgent->SetEnabled(false);
    KeyloadAssetsManager::LoadAsync<engine::Material>(SettingsManager::GameSettings()->Materials.BurnedMaterialAddress,
                                                      this,
                                                      [this](const auto& burned) { ApplyBurnedMaterial(burned); });
    // Disabling comes last, after the siren, the glass and the blast have done their work through
    // these components.
    for (const ComponentMemory& memory : componentStatesMemory)
        if (memory.Component) memory.Component->SetEnabled(false);
}

/// The fire goes out, and what flew off fades with the wreck.
engine::Runlet VehicleExplosion::BurnOut() {
    // Veils and parts share an index, so the list of parts must not change while this runs.
    std::vector<Veil> veils(dynamicDropoffParts.size());
    // The loop ends when a repair clears the flag or the destroyer is gone. The wait sits in the
    // loop header, so the continue below still lets a frame pass.
    for (bool isBurning = true; destroyer && m_IsExploded; co_await engine::NextFrame()) {
        const float left = destroyer->SecondsLeft();
        if (left > BurnOutTime) continue;
        if (std::exchange(isBurning, false)) Veil::Extinguish(Sceneling());
        for (int i = 0; i < int(veils.size()); ++i)
            if (const auto part = dynamicDropoffParts[i].Dropped())
                veils[size_t(i)].Show(part, left / Veil::DepartureTime);
    }
}

void VehicleExplosion::ApplyBurnedMaterial(const engine::Held<engine::Material>& burned) {
    // The material may arrive after a repair, when it must no longer be applied. A backup that is
    // already filled is kept, since a second one would record the burned material as the original.
    if (!burned || !m_IsExploded || !materialBackup.IsEmpty()) return;
    // Overrides end first, so that the backup does not take them for the renderer's own materials.
    MaterialOverride::EndAll(vehicle->Sceneling());
    for (const auto& renderer : vehicle->AllRenderers) {
        if (!renderer.Is<engine::MeshRenderer>()) continue;
        materialBackup.Add({renderer, renderer->Materials()});
        // Each slot gets the burned material: a renderer with three materials gets a list of
        // three.
        renderer->SetMaterials(List<engine::Held<engine::Material>>(renderer->Materials().size(), burned));
    }
}

void VehicleExplosion::PushAlongPlayer(const Object& object, float impulse) const {
    const auto player = gameplayDirector->Player();
    const auto body = object ? object->FindComponent<engine::Body>() : nullptr;
    // The push follows the player's facing, not the object's. As an impulse it is divided by the
    // mass: 15000 adds 10 metres per second to a body of 1500 kg.
    if (player && body) body->AddForce(player->Sceneling()->Forward() * impulse, engine::Push::Impulse);
}

void VehicleExplosion::AddForceVehicle(float power) {
    // The flag stays set, so a later explosion pushes the wreck as well, provided that Car is set.
    AddForceVehicleBool = true;
    PushAlongPlayer(Sceneling(), power);
}

// --- Repair

void VehicleExplosion::OnDespawn() {
    // Parts go back even if no repair follows. Those that are in place are unaffected, so Repair
    // can reset them again.
    for (DynamicDropoffPart& part : dynamicDropoffParts) part.Reset();
}

void VehicleExplosion::Repair() {
    if (firesInitialized) ShowFires(false, false);
    isExplosionInitialized = false;
    fireCooledAt = -1;
    // Only what the explosion did is undone: a car that is repaired on the road keeps its driver's control.
    if (!std::exchange(m_IsExploded, false) || useWreckBlueprint) return;

    for (DynamicDropoffPart& part : dynamicDropoffParts) part.Reset();
    for (const auto& wheel : vehicle->AllWheelColliders) wheel->SetEnabled(true);
    if (deformation) deformation->ActivateAllGlass(true);
    if (audioSource) audioSource->SetEnabled(false);
    for (const MaterialBackup& backup : materialBackup)
        if (backup.renderer) backup.renderer->SetMaterials(backup.materials);
    // Must be emptied, or the next explosion would find a backup and leave the vehicle unburned.
    materialBackup.Clear();
    // Each component returns to its recorded state, so one that was disabled at set-up stays
    // disabled.
    for (const ComponentMemory& memory : componentStatesMemory)
        if (memory.Component) memory.Component->SetEnabled(memory.DefaultState);
    // The current mode is set once more at the end, because the loop above has just restored
    // states from set-up that take no account of it.
    if (const auto& modes = vehicle->VehicleModesHandler) modes->SetMode(modes->Mode());
}

}
