/*
 * Lets a player's car swallow people and fire them out of a cannon. The detector sorts what enters
 * its trigger and calls the handlers that the control class installs; these pass people to the
 * collector, which queues their kinds and despawns them. While the player drives, each physics
 * step offers the attack button to the cannon, which takes the oldest kind from that queue, spawns
 * a new person and launches him as a ragdoll. Messages about entering and leaving a vehicle switch
 * the detector and set when sounds are due.
 */
#include "world/vehicles/cars/ClownCar.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"

ENGINE_DESCRIBE(App::HumanDetector) {}
ENGINE_DESCRIBE(App::HumanCollector) { ENGINE_FIELD(collectAudioClip); }
ENGINE_DESCRIBE(App::ClownCannon) {
    ENGINE_FIELD(shootAudionClip);
    ENGINE_FIELD(shootParticleSystem);
    ENGINE_FIELD(cadenceTime);
    ENGINE_FIELD(power);
    ENGINE_FIELD(MaxDistance);
    ENGINE_FIELD(commonAmmoReserves);
}
ENGINE_DESCRIBE(App::ClownTowerControl) { ENGINE_FIELD(cannonVerticalAngleMultiplicator); }
ENGINE_DESCRIBE(App::PlayerClownCarControl) {
    ENGINE_FIELD(backgroundSoundInterval);
    ENGINE_FIELD(effectSoundInterval);
    ENGINE_FIELD(backgroundSounds);
    ENGINE_FIELD(effectSounds);
}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

void HumanDetector::OnTriggerEnter(const Ref<engine::Collider>& other) {
    if (!IsActive) return;
    const WhoIsMasks& masks = WhoIs::Masks();
    // The order matters: the first kind that matches ends the search, even without a handler. The
    // ragdoll handler therefore sees only colliders that are neither of the other two kinds.
    for (const auto& [kinds, handler] : {std::pair{&masks.AllHumans(), &HumanDetected},
                                         {&masks.AllStreetVehicles(), &StreetVehicleDetected},
                                         {&masks.AllRagdollableHumans(), &HumanRagdollDetected}}) {
        const WhoIsResult found = WhoIs::Resolve(other, *kinds);
        if (found.IsEmpty()) continue;
        if (*handler) (*handler)(found.sceneling);
        return;
    }
}

void HumanCollector::OnInitialize() {
    spawner = gameplayDirector ? gameplayDirector->GetManager<HumanSpawner>() : nullptr;
    audioSource = FindComponent<engine::AudioSource>();
    humans.clear();
}

void HumanCollector::CollectHuman(const Ref<EnemyAgent>& citizen) {
    // A ragdoll enters the trigger with several limbs in one step: he counts once.
    if (!citizen || !citizen->IsSpawned() || !spawner) return;
    // The kind must be read before the despawn, as it is all that is kept of him. Someone without
    // settings counts as a civilian.
    humans.push_back(citizen->Settings() ? citizen->Settings()->Type() : EnemyType::Civil);
    spawner->Despawn(citizen, false);
    if (audioSource && collectAudioClip) audioSource->PlayOneShot(collectAudioClip);
}

// The queue must not be empty; `ClownCannon::Control` asks `HasHumans` first. People leave in the
// order they came in.
EnemyType HumanCollector::GetHuman() {
    const EnemyType oldest = humans.front();
    humans.pop_front();
    return oldest;
}

// --- Cannon

void ClownCannon::Initialize(const Ref<HumanCollector>& collector, const Ref<HumanSpawner>& spawner) {
    // Without a collector the cannon stays unset, and `Control` then refuses every shot.
    if (!collector) return;
    m_AudioSource = FindComponent<engine::AudioSource>();
    humanCollector = collector;
    humanSpawner = spawner;
}

bool ClownCannon::Control(bool isAttackPressed) {
    if (!isAttackPressed || !humanCollector || isFiring || !humanCollector->HasHumans() || cooldownTimer.InProgress())
        return false;
    // The cooldown starts and the person leaves the queue before the spawn is tried, so a failed
    // spawn still uses up both and returns true.
    cooldownTimer.Run(cadenceTime);
    StartRunlet(Fire(humanCollector->GetHuman(), Position(), Sceneling()->Forward()));
    return true;
}

// Position and direction are taken by value because the coroutine goes on after the caller's
// temporaries are gone.
engine::Runlet ClownCannon::Fire(EnemyType type, Vector3 position, Vector3 direction) {
    const auto citizen = humanSpawner->Spawn(type, position, true, false, {}, HumanSpawner::SpawnedSex::Random);
    if (!citizen) co_return;
    isFiring = true;
    citizen->SetPositionAndRotation(position, Quaternion::Look(-Sceneling()->Up(), direction), false);
    co_await engine::NextFrame();
    // Cleared before the check below, so the cannon can fire again even if the person vanished
    // during the frame.
    isFiring = false;
    if (!citizen || !citizen->IsSpawned()) co_return;
    citizen->SetActive(true);
    AgentExtensions::SetRagdollState(citizen, true);
    AgentExtensions::SetRagdollStandUpTimer(citizen, 5);
    const auto ragdoll = citizen->RagdollHelper();
    // Scaling by the whole mass makes the launch speed independent of weight: a power of 20 on 80
    // kilograms is an impulse of 1600, which is 20 metres per second for the body as a whole. The
    // push acts on the first body part, and the others are dragged along.
    ragdoll->BodyParts()[0].rigidbody->AddForce(power * ragdoll->GetTotalBodyMass() * direction, engine::Push::Impulse);
    PlaySound(shootAudionClip);
    if (shootParticleSystem) shootParticleSystem->Play();
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "cannon_clown", 1);
}

void ClownCannon::FocusMissileOuterTo(Vector3 target) { Sceneling()->SetForward(target - Position()); }

// Goes through `Control`, so the cooldown and an empty queue still hold the shot back;
// `isShooting` is set either way.
void ClownCannon::Shoot() {
    isShooting = true;
    Control(true);
}

// --- Turret

Quaternion ClownTowerControl::CannonRotation(float pitch) const {
    Quaternion cannon = TankTowerControl::CannonRotation(pitch);
    // Scaling x alone changes the pitch, and normalizing makes it a rotation again. For a pure
    // pitch of 40 degrees and a factor of 0.5, x drops from 0.342 to 0.171 while w stays 0.940,
    // which gives about 20.6 degrees.
    cannon.x *= cannonVerticalAngleMultiplicator;
    return cannon.Normalized();
}

// --- Control

void PlayerClownCarControl::OnInitialize() {
    input = ServiceLocator::GetInput();
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    towerControl = FindInChildren<ITankTowerControl>(true);
    clownCannon = FindInChildren<ClownCannon>(true);
    detector = FindInChildren<HumanDetector>(true);
    humanCollector = FindInChildren<HumanCollector>(true);
    // Both sources are optional: `TryPlay` returns at once without one. The cannon, the detector
    // and the collector must exist among the children.
    for (const auto& [source, name] : {std::pair{&audioBackground, "Music"}, {&audioEffects, "ActionEffects"}})
        if (const auto object = Sceneling()->FindDeep(name)) *source = object->FindComponent<engine::AudioSource>();

    clownCannon->Initialize(humanCollector, gameplayDirector ? gameplayDirector->GetManager<HumanSpawner>() : nullptr);
    detector->HumanDetected = [this](const auto& human) { OnHumanDetected(human); };
    detector->StreetVehicleDetected = [this](const auto& object) { OnStreetVehicleDetected(object); };
    detector->HumanRagdollDetected = [this](const auto& human) {
        if (human->Tag() != Tags::Player) Collect(human);
    };
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleEnter, this, &PlayerClownCarControl::OnPlayerEntered);
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleLeave, this, &PlayerClownCarControl::OnPlayerLeft);
}

void PlayerClownCarControl::OnObjectDestroyed() {
    // The subscriptions are made in `OnInitialize`, so before that there is nothing to undo.
    if (!isInitialized) return;
    ServiceLocator::UnsubscribeMessage(MessageID::Player::VehicleEnter, this, &PlayerClownCarControl::OnPlayerEntered);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::VehicleLeave, this, &PlayerClownCarControl::OnPlayerLeft);
}

void PlayerClownCarControl::OnPhysicsStep(float) {
    if (!isInitialized) return;
    // The turret is sent home only out of player control, so a state that something else has set
    // stays as it is.
    if (vehicleModesHandler->Mode() == VehicleMode::Player) {
        towerControl->SetState(TankTowerState::PlayerControl);
        if (clownCannon->Control(input->WaterShoot.GetButton())) TryEffectSound();
    } else if (towerControl->CurrentTankTowerState() == TankTowerState::PlayerControl) {
        towerControl->SetState(TankTowerState::Home);
    }
}

void PlayerClownCarControl::OnPlayerEntered(const engine::Payload&, const engine::Payload& data) {
    // The message names the vehicle that was entered, so entering another one switches this
    // detector off.
    detector->IsActive = data.As<VehicleComponents>() == vehicle;
    if (!IsActiveAndEnabled()) return;
    // A time of now makes an effect due at once, while the music waits for one interval.
    nextEffectSoundTime = engine::Time::SinceSceneLoaded();
    TryEffectSound();
    nextBackgroundSountTime = engine::Time::SinceSceneLoaded() + backgroundSoundInterval.GetRandomValue();
}

void PlayerClownCarControl::OnPlayerLeft(const engine::Payload&, const engine::Payload&) {
    detector->IsActive = false;
    // `TryPlay` takes 0 as switched off.
    nextBackgroundSountTime = 0;
}

void PlayerClownCarControl::OnHumanDetected(const Ref<engine::Sceneling>& human) {
    if (human->Tag() == Tags::Player) return;
    // The list is reused between calls and must be emptied, or earlier drivers could count for
    // this person. Someone seated in a vehicle is left there; someone without any driver component
    // is collected.
    drivers.Clear();
    human->FindAllInChildren(drivers);
    if (std::ranges::none_of(drivers, [](const auto& driver) { return driver->SittingInVehicle(); })) Collect(human);
}

void PlayerClownCarControl::OnStreetVehicleDetected(const Ref<engine::Sceneling>& object) {
    if (const auto hub = object->FindComponent<VehicleComponents>(); hub && hub->GetCurrentDriver())
        hub->KickOffCurrentDriver(true, false);
    Collect(object);
}

void PlayerClownCarControl::Collect(const Ref<engine::Sceneling>& object) {
    // The collector ignores an object without an `EnemyAgent`, but the sound is tried all the
    // same.
    humanCollector->CollectHuman(object->FindComponent<EnemyAgent>());
    TryEffectSound();
}

void PlayerClownCarControl::TryPlay(const Ref<engine::AudioSource>& source, const Clips& clips,
                                    const FloatRange& interval, double& nextTime) {
    const double now = engine::Time::SinceSceneLoaded();
    if (!source || clips.IsEmpty() || nextTime == 0 || now < nextTime) return;
    if (!source->IsPlaying() || !source->Clip()) {
        const auto& clip = clips[engine::Random::Range(0, clips.Count())];
        // The due time stays as it was, so the next call draws another clip.
        if (!clip) return;
        source->SetClip(clip);
        source->Play();
    }
    // Counts the pause from the end of the clip. At time 100 with an interval of 8, a fresh clip
    // of 5 seconds gives 113; one already 3 seconds in is not restarted and gives 110.
    nextTime = now + interval.GetRandomValue() + source->Clip()->Length() - source->PlayPosition();
}

}
