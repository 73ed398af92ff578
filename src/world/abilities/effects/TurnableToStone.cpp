/*
 * Covers a body in stone or ice, holds it still and later breaks it. In TurnableToStone,
 * TurnToStone starts frozenTimer, whose end leads through OnFrame to Shatter; a body that dies
 * there waits for resetTimer and then ResetStone. Thaw is the common way out and also serves as
 * the callback of m_Hold, so isFrozen may turn false in the middle of another method. CharacterIce
 * runs its wait as a runlet and leaves the undoing to its m_Hold. In both, Initialize has to come
 * first, as it sets rootNode.
 */
#include "world/abilities/effects/TurnableToStone.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/effects/Particles.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/ai/AICharacterController.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/ShotController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/WreckDestroyer.h"

ENGINE_DESCRIBE(App::TurnableToStone) {
    ENGINE_FIELD(frozenWaitTime);
    ENGINE_FIELD(stoneMaterial);
    ENGINE_FIELD(transparentMat);
    ENGINE_FIELD(freezeFX);
    ENGINE_FIELD(shatterFX);
}
ENGINE_DESCRIBE(App::CharacterIce) {
    ENGINE_FIELD(frozenWaitTime);
    ENGINE_FIELD(stoneMaterial);
    ENGINE_FIELD(freezeFX);
    ENGINE_FIELD(shatterFX);
    ENGINE_FIELD(freezeLight);
    ENGINE_FIELD(fadeStart);
    ENGINE_FIELD(fadeEnd);
    ENGINE_FIELD(fadeTime);
    ENGINE_FIELD(pauseTime);
    type.Operation("Initialize", &CharacterIce::Initialize);
    type.Operation("TurnToStone", &CharacterIce::TurnToStone);
}

namespace App {

using engine::Ref;

constexpr float ShatteredTime = 2; ///< seconds that a shattered body stays, invisible

namespace {

// Adds the edges instead of multiplying them, so a flat mesh still counts: 2 by 1 by 0 gives 3,
// where its volume would be 0.
float SizeOf(const Ref<engine::Renderer>& renderer) {
    const engine::Vector3 size = renderer->WorldBounds().Size();
    return size.x + size.y + size.z;
}

/// The meshes of a vehicle or an agent.
engine::List<Ref<engine::Renderer>> MeshesOf(const Ref<engine::Sceneling>& body, bool isVehicle) {
    auto renderers =
        isVehicle ? body->FindComponent<VehicleComponents>()->AllRenderers : body->FindComponent<Agent>()->Renderers;
    // SizeOf and the particle systems use what is left without a null check.
    renderers.RemoveAll(
        [](const Ref<engine::Renderer>& renderer) { return !renderer || BaseMaterialCount(*renderer) == 0; });
    return renderers;
}

/// Hangs the effect under the body, and lets its particles come from `mesh`, if there is one.
void AttachEffect(const Ref<engine::Sceneling>& effect, const Ref<engine::Sceneling>& body,
                  const Ref<engine::Renderer>& mesh) {
    // Stays empty without a mesh, and the particles then keep their authored source.
    engine::List<Ref<engine::Particles>> systems;
    if (mesh) effect->FindAllInChildren(systems, true);
    for (const auto& system : systems) {
        system->m_Source = engine::Particles::Source::Mesh;
        system->m_Mesh = mesh;
    }
    effect->SetParent(body, false);
    effect->SetLocalPose({}, {}, effect->LocalScale());
}

}

void TurnableToStone::Initialize(const engine::Type& type, const Ref<engine::Sceneling>& targetGO) {
    const bool isVehicle = type.IsA(VehicleComponents::StaticType());
    rootNode = targetGO;
    isPlayer = targetGO->Tag() == Tags::Player;
    targetHealth = targetGO->FindComponent<Health>();
    // Later steps tell a vehicle by this null.
    agent = isVehicle ? nullptr : targetGO->FindComponent<Agent>();
    const auto meshes = MeshesOf(targetGO, isVehicle);
    freezeFX->SetActive(false);
    shatterFX->SetActive(false);
    // The largest mesh emits the particles. The empty case is split off because `max` of an empty
    // range is undefined.
    AttachEffect(Sceneling(), targetGO, meshes.IsEmpty() ? nullptr : std::ranges::max(meshes.Span(), {}, SizeOf));
}

void TurnableToStone::TurnToStone(float damage) {
    // A second call while frozen neither restarts the timer nor replaces the damage.
    if (isFrozen || rootNode->FindComponent<WreckDestroyer>()) return;
    if (agent && AgentExtensions::IsRagdolled(agent)) return targetHealth->Kill({}, DamageTypes::None, 0);
    PlaySafe(FindComponent<engine::AudioSource>());
    isFrozen = true;
    Damage = damage;
    // Has to exist before FreezeHuman and SetKinematic, which register with it what is to be
    // undone.
    m_Hold = BodyHold(rootNode, [this] { Thaw(); });
    m_Look.Apply(rootNode, stoneMaterial);
    freezeFX->SetActive(true);
    if (agent) FreezeHuman();
    m_Hold.SetKinematic(rootNode->FindComponent<engine::Body>(), true);
    if (isPlayer) {
        // The first hurt from outside ends the hero's freeze early, through Shatter(true), which
        // leaves out the stored damage. AddUnique keeps one subscription however often he is
        // petrified.
        targetHealth->OnDamage().AddUnique(this, &TurnableToStone::OnPlayerHurt);
        targetHealth->OnDie().AddUnique(this, &TurnableToStone::OnPlayerHurt);
    }
    frozenTimer.Run(frozenWaitTime);
}

void TurnableToStone::FreezeHuman() {
    const auto human = agent.As<HumanAgent>();
    if (const auto animator = agent->Animator()) {
        animator->SetEnabled(false);
        m_Hold.OnRelease([animator, human] {
            // Decided at release, not now: a hero or citizen who is by then deep in a ragdoll
            // keeps his animator off. An agent that is no HumanAgent gets it back regardless.
            animator->SetEnabled(!human || !human->RagdollHelper() || !human->RagdollHelper()->VeryRagdolled());
        });
    }
    // The player's nav agent is left as it is.
    if (!isPlayer) m_Hold.SetEnabled(agent->NavMeshAgent(), false);
    if (const auto gun = human ? human->ShotController() : nullptr) {
        gun->SetEnabled(false);
        gun->HideDefaultWeapon();
        m_Hold.OnRelease([gun] { gun->SetEnabled(true); }); // it rests by itself when nothing is drawn
    }
    if (const auto npc = agent.As<EnemyAgent>(); npc && npc->AICharacterController())
        npc->AICharacterController()->OnUncontrolledMovementEntered();
}

void TurnableToStone::OnFrame(float) {
    if (frozenTimer.Done())
        Shatter(false);
    else if (resetTimer.Done())
        ResetStone();
}

// `noDamage` matters for the player alone; anyone else is killed either way.
void TurnableToStone::Shatter(bool noDamage) {
    frozenTimer.Stop();
    StopListening(); // or the damage below would shatter him once more
    shatterFX->SetActive(true);
    // Comes before the damage, so a death finds the bodies already given back.
    m_Hold.RestoreBodies();
    if (!isPlayer)
        targetHealth->Kill({}, DamageTypes::Internal, 0);
    else if (!noDamage)
        targetHealth->ApplyDamage(Damage, DamageTypes::None, {}, {}, 0);
    if (!isFrozen) return; // it died and despawned
    // Reached by a hero who survived: he thaws at once, without the invisible wait.
    if (!targetHealth->Dead()) return ResetStone();
    m_Look.Apply(rootNode, transparentMat);
    resetTimer.Run(ShatteredTime);
}

void TurnableToStone::ResetStone() {
    // Thaw clears the flag, so it is read beforehand. Without it, a call on a body that was never
    // frozen would go on to kill it.
    const bool wasFrozen = isFrozen;
    Thaw();
    if (!wasFrozen || isPlayer) return;
    // Covers a call made while the stone still holds: ending the freeze this way does not spare a
    // citizen or vehicle.
    if (!targetHealth->Dead()) targetHealth->Kill({}, DamageTypes::Internal, 0);
    // Follows Thaw, so the agent despawns with his own materials and components back. A vehicle
    // has no agent and stays.
    if (agent && targetHealth->Dead()) agent->Despawn();
}

void TurnableToStone::Thaw() {
    frozenTimer.Stop();
    resetTimer.Stop();
    // Clears the flag before the rest is undone, so a call that comes in meanwhile stops here and
    // nothing is restored twice.
    if (!std::exchange(isFrozen, false)) return;
    for (const auto& effect : {freezeFX, shatterFX})
        if (effect) effect->SetActive(false);
    StopListening();
    m_Look.Restore();
    // Runs the actions registered in FreezeHuman, such as turning the animator and gun back on.
    m_Hold.Release();
}

void TurnableToStone::StopListening() {
    if (!targetHealth) return;
    targetHealth->OnDamage().Remove(this, &TurnableToStone::OnPlayerHurt);
    targetHealth->OnDie().Remove(this, &TurnableToStone::OnPlayerHurt);
}

// --- Ice

void CharacterIce::Initialize(const Ref<engine::Sceneling>& targetGO) {
    rootNode = targetGO;
    isVehicle = targetGO->Tag() == Tags::Vehicle;
    auto meshes = MeshesOf(targetGO, isVehicle);
    // Drops skinned meshes from a vehicle and unskinned ones from a character: for a vehicle `true
    // == true` removes the skinned mesh, for a character `false == false` removes the rigid one.
    meshes.RemoveAll(
        [&](const Ref<engine::Renderer>& mesh) { return mesh.Is<engine::SkinnedRenderer>() == isVehicle; });
    freezeFX->SetActive(false);
    shatterFX->SetActive(false);
    // Unlike the stone, the ice takes the smallest mesh left.
    AttachEffect(Sceneling(), targetGO, meshes.IsEmpty() ? nullptr : std::ranges::min(meshes.Span(), {}, SizeOf));
}

void CharacterIce::TurnToStone() {
    m_Look.Apply(rootNode, stoneMaterial);
    freezeFX->SetActive(true);
    m_Hold = BodyHold(rootNode); // all of it is undone when the body despawns
    // The capture reads the layer now, before the next line changes it; registered later, it would
    // restore Default.
    m_Hold.OnRelease([root = rootNode, layer = rootNode->Layer()] { root->SetLayer(layer); });
    rootNode->SetLayer(Layers::Default);
    if (!isVehicle) m_Hold.SetEnabled(rootNode->FindComponent<engine::Animator>(), false);
    if (const auto body = FindComponent<engine::Body>()) body->SetFrozen(engine::Freeze::Position);
    StartRunlet(FreezeWait());
    startFade = true;
}

engine::Runlet CharacterIce::FreezeWait() {
    co_await engine::Seconds(frozenWaitTime);
    freezeWait = true;
    rootNode->FindComponent<Health>()->Kill({}, DamageTypes::None, 0);
    // Goes through m_Hold, so the colliders come back on release along with the rest.
    if (const auto ragdoll = rootNode->FindComponent<RagdollHelper>())
        for (const RagdollHelper::BodyPart& part : ragdoll->BodyParts()) m_Hold.SetEnabled(part.collider, false);
    // Without a parent the light no longer moves or disappears with the body.
    if (freezeLight) freezeLight->Sceneling()->SetParent({});
    shatterFX->SetActive(true);
}

engine::Runlet CharacterIce::FadeLight() {
    for (float t = 0; t < fadeTime;) {
        // A pause holds `t` but not the loop, which goes on writing the same intensity every
        // frame. Fading from 4 to 0 in 1 second, the light is at 3 after 0.25. A fadeTime of 0
        // skips the loop, and with it the division.
        if (pauseTime == 0) t += engine::Time::Delta();
        freezeLight->SetIntensity(engine::Lerp(fadeStart, fadeEnd, t / fadeTime));
        co_await engine::NextFrame();
    }
}

}
