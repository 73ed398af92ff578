/*
 * Lets people drop through the ground by making their colliders ignore what lies under the hole.
 * OnTriggerEnter records each drop as a Fall with both collider lists, and SetFalling applies or
 * reverts exactly those lists. Every way out, be it time, height, disabling or respawn, goes
 * through EndFalls. The shaft is on and the parent effect is off while falls are left. Initialize
 * and Spawn supply the sea renderers and the player's collider that SetFalling compares with.
 */
#include "world/ai/machines/bosses/hazards/FallThroughHoleTrigger.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/player/CharacterControl.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE(App::FallThroughHoleTrigger) {
    ENGINE_FIELD(GroundRaycastMask);
    ENGINE_FIELD(TimeToSwitchRenderersVisibility);
    ENGINE_FIELD(Shaft);
}

namespace App {

using engine::Collider, engine::Ref, engine::Vector3;

void FallThroughHoleTrigger::Initialize() {
    if (std::exchange(m_IsInitialized, true)) return;
    // Only renderers that are enabled now are kept, so the end of a fall cannot switch on one that
    // was off to begin with.
    for (const auto& water : ServiceLocator::GetScenelings(Tags::Water))
        if (const auto renderer = water->FindComponent<engine::Renderer>(); renderer && renderer->IsEnabled())
            m_SeaRenderers.Add(renderer);
    if (Shaft) WaterManager::AddUnderwaterBlocker(Shaft);
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &FallThroughHoleTrigger::OnPlayerRespawned);
}

void FallThroughHoleTrigger::Spawn(const Ref<Agent>& owner) {
    if (const auto player = owner ? owner->GameplayDirector()->Player() : nullptr)
        m_PlayerCollider = player->CapsuleCollider();
}

void FallThroughHoleTrigger::OnTriggerEnter(const Ref<Collider>& collider) {
    constexpr float SearchRadius = 6, SearchHeight = 9; // metres
    const engine::Name tag = collider->Sceneling()->Tag();
    const auto agent = collider->FindInParents<Agent>();
    if (!collider->Body() || (tag != Tags::Player && tag != Tags::Enemy) || !agent) return;
    if (agent->IsQuestOnly) return; // an objective may need him
    Fall fall;
    fall.faller = agent->FindComponent<Collider>();
    // The agent's own collider is the key, so a second body part touching the trigger neither adds
    // a fall nor restarts the timer.
    if (m_Falls.Find([&](const Fall& other) { return other.faller == fall.faller; })) return;
    if (tag == Tags::Player) {
        fall.colliders.Add(fall.faller);
    } else if (const auto ragdoll = agent->FindComponent<RagdollHelper>()) { // his steps would carry him across
        KnockDown(agent, TimeToSwitchRenderersVisibility);
        for (const auto& part : ragdoll->BodyParts()) fall.colliders.Add(part.collider);
    }

    std::array<engine::RayHit, 6> hits;
    // The cast starts 9 m above the hole and is 6 m wide to each side, to catch the ground around
    // the opening as well as under it. It takes up to six colliders.
    const int count =
        engine::Physics::CastSphere(hits, Position() + Vector3::Up * SearchHeight, SearchRadius, Vector3::Down, 999,
                                    {.layers = GroundRaycastMask, .hitsTriggers = false});
    for (const engine::RayHit& hit : std::span(hits).first(count)) fall.ground.Add(hit.collider);
    fall.height = Position().y;
    fall.timer.Run(TimeToSwitchRenderersVisibility);
    SetFalling(m_Falls.Add(fall), true);
    if (Shaft) Shaft->Sceneling()->SetActive(true); // not before, or the sea beside the hole would be gone, too
    if (const auto effect = FindInParents<GameplayEffect>()) effect->SetEnabled(false); // it must not run out meanwhile
}

// Call it with the same Fall for both directions: the ground is not searched again, so a changed
// list would leave some pairs ignored.
void FallThroughHoleTrigger::SetFalling(const Fall& fall, bool isFalling) const {
    if (!fall.faller) return;
    for (const auto& collider : fall.colliders)
        for (const auto& ground : fall.ground)
            if (collider && ground) collider->SetIgnored(ground, isFalling);
    if (const auto control = fall.faller->FindComponent<CharacterControl>())
        control->IgnoredGround = isFalling ? fall.ground : engine::List<Ref<Collider>>();
    // Only the player's own fall hides the sea. An NPC who drops in leaves it visible.
    if (fall.faller != m_PlayerCollider) return;
    for (const auto& sea : m_SeaRenderers)
        if (sea) sea->SetEnabled(!isFalling);
}

void FallThroughHoleTrigger::EndFalls(const std::function<bool(const Fall&)>& isOver) {
    // The predicate also reverts the fall, because its lists are gone once the entry is removed.
    const int ended = m_Falls.RemoveAll([&](const Fall& fall) {
        if (!isOver(fall)) return false;
        SetFalling(fall, false);
        return true;
    });
    // While one of two falls is still running, the shaft has to stay and the effect has to wait.
    // Frames in which nothing ended stop here, too.
    if (ended == 0 || !m_Falls.IsEmpty() || !Sceneling()) return;
    if (Shaft) Shaft->Sceneling()->SetActive(false);
    if (const auto effect = FindInParents<GameplayEffect>(true)) effect->SetEnabled(true);
}

void FallThroughHoleTrigger::OnFrame(float) {
    constexpr float OutOfHole = 1.5f; // metres above it; a hero may fly out
    // For a hole at height 2, the fall is over once the faller is above 3.5, even if the timer
    // still runs.
    EndFalls([](const Fall& fall) {
        return fall.timer.Done() || (fall.faller && fall.faller->Sceneling()->Position().y > fall.height + OutOfHole);
    });
}

void FallThroughHoleTrigger::OnObjectDisabled() {
    // Without this, the fallers would go on ignoring the ground after the hole is switched off, as
    // nothing would time their falls any more.
    EndFalls([](const Fall&) { return true; });
}

void FallThroughHoleTrigger::OnPlayerRespawned(const engine::Payload&, const engine::Payload&) {
    // The respawned player needs solid ground at once, while the others keep falling.
    EndFalls([&](const Fall& fall) { return fall.faller == m_PlayerCollider; });
}

}
