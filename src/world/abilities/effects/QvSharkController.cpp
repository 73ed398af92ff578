/*
 * Moves a shark with its victim, lets it bite and takes the body away. StartAttack picks the
 * victim, blocks his despawn and shows the shark; after a short wait Surface sets the attack type
 * on the animator. From there the events of the clips call the registered operations, which kill
 * the victim and later finish the attack. Until he is dead the shark follows him, and afterwards
 * he follows its jaw. Initialization must come first, because it looks up the jaw and hides the
 * shark. The test script at the end goes through the same two calls.
 */
#include "world/abilities/effects/QvSharkController.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/player/CharacterModesHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/sound/AudioManager.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::QvSharkController) {
    ENGINE_FIELD(bloodParticles);
    ENGINE_FIELD(waterJetParticles);
    ENGINE_FIELD(waterBackGroundParticles);
    ENGINE_FIELD(sharkAttackSound);
    ENGINE_FIELD(splashWaterSound);
    ENGINE_FIELD(chramstSound);
    // The clip events find their methods by these names, so a name changed here must be changed in
    // the clips as well.
    type.Operation("SharkControllsPlayer", &QvSharkController::SharkControllsPlayer);
    type.Operation("FinishAttack", &QvSharkController::FinishAttack);
    type.Operation("PlaySharkAttackSound", &QvSharkController::PlaySharkAttackSound);
    type.Operation("PlaySplashWaterSound", &QvSharkController::PlaySplashWaterSound);
    type.Operation("PlayChramstSound", &QvSharkController::PlayChramstSound);
    type.Operation("PlayBloodParticles", &QvSharkController::PlayBloodParticles);
    type.Operation("PlayWaterBackgroundParticles", &QvSharkController::PlayWaterBackgroundParticles);
    type.Operation("PlayWaterJetParticles", &QvSharkController::PlayWaterJetParticles);
}

ENGINE_DESCRIBE(App::QvSharkFlag) {}

ENGINE_DESCRIBE(App::SharkTestScript) { ENGINE_FIELD(sharkBlueprint); }

namespace App {

using engine::Animator, engine::Camera, engine::Input, engine::KeyCode, engine::Particles, engine::Physics,
    engine::Quaternion, engine::Random, engine::Ray, engine::RayHit, engine::Ref, engine::Runlet, engine::Seconds;

void QvSharkController::Initialization(const Ref<engine::Sceneling>& killer) {
    owner = killer;
    jawTransform = Sceneling()->FindDeep("CenterPoint");
    Sceneling()->SetActive(false);
}

void QvSharkController::StartAttack(const Ref<engine::Sceneling>& target, const Ref<VehicleComponents>& vehicle) {
    // The target may be a part of the victim, such as a limb, so the agent is looked for in its
    // parents. Without one, a running attack goes on untouched.
    const auto victim = target ? target->FindInParents<Agent>() : nullptr;
    if (!victim) return;
    sharkTarget = victim;
    targetVehicle = vehicle;
    // The callback empties sharkTarget, and the frame methods and clip events check for that
    // before they use the victim.
    m_Hold = BodyHold(victim->Sceneling(), [this] { sharkTarget = {}; });
    m_Hold.BlockDespawn();
    Sceneling()->SetActive(false); // rewinds an attack that is under way
    Sceneling()->SetPosition(victim->Sceneling()->Position());
    Sceneling()->SetActive(true);
    StartRunlet(Surface());
}

Runlet QvSharkController::Surface() {
    // The shark stays under the victim for 1.5 to 2 seconds before an attack clip is chosen.
    co_await Seconds(Random::Range(1.5f, 2.0f));
    FindComponent<Animator>()->SetInteger("AttackType", Random::Range(1, 4));
}

void QvSharkController::OnFrame(float) {
    if (!sharkTarget || sharkTarget->Health()->Dead()) return;
    // Flat drops the height from his heading, so the shark stays level when he leans.
    Sceneling()->SetPose(sharkTarget->Sceneling()->Position(),
                         Quaternion::Look(sharkTarget->Sceneling()->Forward().Flat()));
}

// The counterpart of OnFrame: it starts once the victim is dead, and carries his whole body to the
// jaw in each late frame.
void QvSharkController::OnLateFrame(float) {
    if (!sharkTarget || !sharkTarget->Health()->Dead()) return;
    // Kinematic in the jaws and through the ground: with physics, the limbs would stay on the street.
    m_Hold.MakeKinematic().DisableColliders();
    MoveWhole(sharkTarget->Sceneling(), jawTransform->Position());
}

void QvSharkController::SharkControllsPlayer() {
    if (!sharkTarget) return;
    const auto victim = sharkTarget;
    const auto rider = victim.As<HumanAgent>();
    // He may have left the vehicle or changed to another since the attack began, and then its
    // present driver must not be thrown off.
    if (targetVehicle && rider && rider->GetVehicle() == targetVehicle)
        targetVehicle->KickOffCurrentDriver(true, false);
    victim->Health()->Kill(owner, DamageTypes::Ability, 0);
    ServiceLocator::SendMessage(MessageID::WorldEvent::PersonKilledByAbility, this, victim);
}

void QvSharkController::FinishAttack() {
    // StartAttack blocked his despawn, so the hold has to go before Despawn is called.
    m_Hold.Release();
    // A boss survives the bite, and stays.
    if (const auto victim = std::exchange(sharkTarget, {}); victim && victim->Health()->Dead()) {
        victim->Despawn();
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeType::KillPeopleWithSharkAbility);
    }
    Sceneling()->SetActive(false);
}

void QvSharkController::PlayRandomHere(const AbilityClips& clips) const {
    if (const auto audio = ServiceLocator::Get<AudioManager>())
        audio->Play(GetRandomElement(clips), Sceneling()->Position(), 10, 100);
}

void QvSharkController::PlayBloodParticles() {
    // The blood appears at the jaw, not at the victim, and stays for 3 seconds.
    if (sharkTarget) SpawnTimed(bloodParticles, jawTransform->Position(), {}, 3);
}

void QvSharkController::PlayParticles(const Ref<Particles>& particles) {
    if (!particles) return;
    particles->Sceneling()->SetActive(true);
    particles->Play();
}

void SharkTestScript::OnFrame(float) {
    const auto camera = Camera::Main();
    if (!camera || !Input::WentDown(KeyCode::MouseLeft)) return;
    const Ray ray = camera->ScreenRay(Input::MousePosition());
    std::array<RayHit, 32> hits;
    // Goes through what the ray met within 100 metres, up to 32 hits, and does not end at the
    // first match. One click can therefore summon sharks for several victims.
    for (const RayHit& hit : std::span(hits).first(Physics::CastRay(hits, ray.origin, ray.direction, 100))) {
        const auto object = hit.collider->Sceneling();
        if (object->Tag() == Tags::Enemy || object->Tag() == Tags::Interaction) {
            InvokeShark(object, {});
            continue;
        }
        // A hit on a vehicle counts for its driver, and only while he is in one of the modes
        // listed below. The vehicle is passed on so that he can be thrown off it before the kill.
        const auto vehicle = object->Root()->FindComponent<VehicleComponents>();
        const auto driver = vehicle ? vehicle->GetCurrentDriver() : nullptr;
        const auto modes = driver ? driver->FindComponent<CharacterModesHandler>() : nullptr;
        const auto ridden = CharacterMode::Bike | CharacterMode::Bicycle | CharacterMode::Gyroboard |
                            CharacterMode::Skateboard | CharacterMode::Unicycle;
        if (modes && modes->ContainsRunningProvidersFlags(ridden)) InvokeShark(driver->Sceneling(), vehicle);
    }
}

void SharkTestScript::InvokeShark(const Ref<engine::Sceneling>& victim, const Ref<VehicleComponents>& vehicle) {
    // One ray can hit several colliders of the same object, and the flag keeps it to one shark.
    // Nothing here removes the flag, so a second click on that object does nothing.
    if (victim->FindComponent<QvSharkFlag>()) return;
    victim->AddComponent<QvSharkFlag>();
    const auto shark = sharkBlueprint->Instantiate()->FindComponent<QvSharkController>();
    // Nobody is named as the killer. This call hides the shark, so it must come before
    // StartAttack, which shows it.
    shark->Initialization({});
    shark->StartAttack(victim, vehicle);
}

}
