/*
 * Replaces a body by a skeleton one second after certain deaths. `HealthDied` switches the updates
 * on and, for the fitting kinds of damage, starts the timer and the flames; `OnUpdate` does the
 * latter for a corpse that burns though something else killed it. When the time is up, `Emit`
 * takes a skeleton from the pool, lays it bone by bone over the body, hands it the flames and
 * despawns the body. `ResetStates` cancels a pending skeleton and gives back flames that have not
 * been handed over.
 */
#include "world/characters/damage/SkeletonEmitter.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Ragdoll.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/population/SmartPooler.h"

ENGINE_DESCRIBE(App::SkeletonMappingItem) {
    ENGINE_FIELD(bone);
    ENGINE_FIELD(difference);
}
ENGINE_DESCRIBE(App::SkeletonMappingDataform) {
    ENGINE_FIELD(skeletonBlueprint);
    ENGINE_FIELD(burnedSkeletonBlueprint);
    ENGINE_FIELD(greenSkeletonBlueprint);
    ENGINE_FIELD(electrifiedSkeletonBlueprint);
    ENGINE_FIELD(skeletonFireBlueprint);
    ENGINE_FIELD(greenSkeletonFireBlueprint);
    ENGINE_FIELD(items);
}
ENGINE_DESCRIBE(App::Skeleton) {
    ENGINE_FIELD(fireParent);
    ENGINE_FIELD(lifeTime);
}
ENGINE_DESCRIBE(App::SkeletonEmitter) {
    ENGINE_FIELD(mapping);
    ENGINE_FIELD(fireParent);
}

namespace App {

using engine::Ref;

constexpr float EmitTime = 1;    ///< seconds from the death to the skeleton
constexpr float FlamesTime = 15; ///< that it burns

void Skeleton::OnObjectCreated() {
    // Without an animator there are no bodies, and the physics step has nothing to settle.
    if (const auto figure = FindComponent<engine::Animator>())
        for (const engine::RagdollPart& part : CreateRagdollBodies(figure, 12)) bodies.Add(part.body);
}

void Skeleton::OnPhysicsStep(float step) {
    settling.Step(step, [this](const auto& call) {
        for (const auto& body : bodies) call(*body);
    });
}

static void HangOn(const Ref<engine::Sceneling>& object, const Ref<engine::Sceneling>& parent) {
    object->SetParent(parent, false);
    object->SetLocalPose({}, {}, object->LocalScale());
}

void SkeletonEmitter::OnInitialize(const Ref<Agent>& agent) {
    fireManager = agent->GetAgentComponent<HumanFireManager>();
    if (agent->Health()) agent->Health()->OnDie().AddUnique(this, &SkeletonEmitter::HealthDied);
}

void SkeletonEmitter::OnDeinitialize() {
    if (owner->Health()) owner->Health()->OnDie().Remove(this, &SkeletonEmitter::HealthDied);
}

void SkeletonEmitter::HealthDied(const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes kind, float) {
    // Needed after every death, even by a bullet: only `OnUpdate` finds out whether the corpse is
    // on fire.
    SetEnabled(true);
    if (kind == DamageTypes::Laser || kind == DamageTypes::Burn || kind == DamageTypes::Acid ||
        kind == DamageTypes::Electricity)
        StartEmitProccess(kind);
}

void SkeletonEmitter::StartEmitProccess(bool isAcid) {
    // Starts before the checks, so the skeleton also comes when there are no flames or no place
    // for them.
    emitTimer.Run(EmitTime);
    const auto& flames = isAcid ? mapping->greenSkeletonFireBlueprint : mapping->skeletonFireBlueprint;
    const auto pooler = gameplayDirector ? gameplayDirector->SmartPooler() : nullptr;
    if (!flames || !pooler || !fireParent) return;
    Ref<Poolable> poolable;
    HangOn(pooler->Pop(flames, {}, {}, poolable), fireParent);
    // Longer than the timer: the flames burn for 1 second on the body and then for about 14 on the
    // skeleton, which lasts 30 by default.
    poolable->UpdatePushTime(FlamesTime);
    // Flames from an earlier start go back to the pool, as nothing would refer to them once `fire`
    // is overwritten.
    if (fire) fire->Push();
    fire = poolable;
}

void SkeletonEmitter::ResetStates() {
    emitTimer.Stop();
    if (fire) fire->Push();
    fire = {};
}

void SkeletonEmitter::OnUpdate(float) {
    if (!emitTimer.Running()) {
        // The living need no updates; the next death switches them on again.
        if (owner->IsAlive()) return SetEnabled(false);
        if (fireManager && fireManager->IsBurning()) StartEmitProccess(fireManager->IsBurningByAcid());
    }
    if (emitTimer.Done()) Emit();
}

void SkeletonEmitter::Emit() {
    // Also keeps `Emit` from running again in the next frame if it returns early below; a corpse
    // that still burns then gets a new timer from `OnUpdate`.
    emitTimer.Stop();
    const DamageTypes kind = owner->Health()->DeathDamageType;
    // The cause of death decides, not the flames: somebody shot while acid burns him gets acid
    // flames but the plain skeleton, as does a victim of a laser without the flames of acid.
    const auto& blueprint = kind == DamageTypes::Acid          ? mapping->greenSkeletonBlueprint
                            : kind == DamageTypes::Burn        ? mapping->burnedSkeletonBlueprint
                            : kind == DamageTypes::Electricity ? mapping->electrifiedSkeletonBlueprint
                                                               : mapping->skeletonBlueprint;
    const auto pooler = gameplayDirector ? gameplayDirector->SmartPooler() : nullptr;
    if (!blueprint || !pooler) return;
    Ref<Poolable> poolable;
    const auto object = pooler->Pop(blueprint, owner->Position(), owner->Component::Sceneling()->Rotation(), poolable);
    const auto bones = object->FindComponent<engine::Animator>();
    for (const SkeletonMappingItem& item : mapping->items) {
        const auto own = bones ? bones->Bone(item.bone) : nullptr,
                   body = owner->Animator() ? owner->Animator()->Bone(item.bone) : nullptr;
        if (!own || !body) continue;
        // The difference is multiplied on the right, so it turns the bone about its own axes,
        // however the body lies.
        own->SetPose(body->Position(), body->Rotation() * item.difference);
        const auto ownBody = own->FindComponent<engine::Body>(), bodyBody = body->FindComponent<engine::Body>();
        // Lets the bones go on with the body's movement instead of starting from rest.
        if (ownBody && bodyBody) ownBody->SetVelocity(bodyBody->Velocity());
    }
    if (const auto skeleton = object->FindComponent<Skeleton>()) {
        poolable->UpdatePushTime(skeleton->lifeTime);
        if (fire && skeleton->fireParent) {
            HangOn(fire->Sceneling(), skeleton->fireParent);
            // If it were kept, `ResetStates` would take the flames off the skeleton.
            fire = {}; // now owned by the skeleton
        }
    }
    // Comes last, since position, bones and velocities are read from the body above.
    owner->Despawn();
}

}
