/*
 * Registers the fields of the fight-move records by name and holds the little logic these data
 * types have. An animation turns its name into the path of an animator state, Find looks a move up
 * by id, and Check rejects a catalogue with unusable moves. FightMovementHandler leans on that
 * check, since it starts a move with its first animation.
 */
#include "world/combat/melee/FightDefinitions.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "world/combat/melee/FightMovementHandler.h"

// The numbers repeat the enumerators' order, so a reordered enum needs the same change here.
ENGINE_DESCRIBE_ENUM(App::FightHitHeight) { type.values = {{"High", 0}, {"Mid", 1}}; }
ENGINE_DESCRIBE_ENUM(App::FightHitPower) { type.values = {{"Weak", 0}, {"Medium", 1}, {"Stagger", 2}}; }
ENGINE_DESCRIBE(App::AnimationDefinition) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(maxRemainExitTime);
    ENGINE_FIELD(preventYRotation);
    ENGINE_FIELD(kinematic);
    ENGINE_FIELD(useCustomTransition);
    ENGINE_FIELD(customTransitionDuration);
}
ENGINE_DESCRIBE(App::CapsuleDefinition) {
    ENGINE_FIELD(start);
    ENGINE_FIELD(end);
    ENGINE_FIELD(radius);
}
ENGINE_DESCRIBE(App::FightHitDefinition) {
    ENGINE_FIELD(damage);
    ENGINE_FIELD(height);
    ENGINE_FIELD(power);
    ENGINE_FIELD(yAngleOffset);
}
ENGINE_DESCRIBE(App::FightMovementDefinition) {
    ENGINE_FIELD(tid);
    ENGINE_FIELD(animations);
    ENGINE_FIELD(hits);
    ENGINE_FIELD(useCustomHit);
    ENGINE_FIELD(customHitTid);
    ENGINE_FIELD(testSpace);
    ENGINE_FIELD(testSpaceCapsule);
    ENGINE_FIELD(ragdollTime);
    ENGINE_FIELD(alwaysRagdollize);
    ENGINE_FIELD(useCustomRagdollSpeed);
    ENGINE_FIELD(ragdollSpeed);
    ENGINE_FIELD(positionZoffset);
    ENGINE_FIELD(unlockedAtSkillLevel);
}
ENGINE_DESCRIBE(App::FightMovementDefinitions) {
    ENGINE_FIELD(definitions);
    ENGINE_FIELD(grabDefinitions);
    ENGINE_FIELD(hitDefinitions);
    ENGINE_FIELD(customHitDefinitions);
    ENGINE_FIELD(katanaDefinitions);
}
ENGINE_DESCRIBE(App::FightSoundsDataform) {
    ENGINE_FIELD(strikeClips);
    ENGINE_FIELD(missClips);
    ENGINE_FIELD(hitClips);
}

namespace App {

engine::Name AnimationDefinition::Hash() const {
    // Built once: "Kick" becomes "Base Layer.AdvancedFightMachine.Kick", and a later change of
    // name has no effect.
    if (hash.IsEmpty()) hash = FightMovementHandler::AnimationStatesPrefix + name;
    return hash;
}

const FightMovementDefinition* FightMovementDefinitions::Find(const Moves& moves, std::string_view tid) {
    const auto* move = moves.Find([tid](const FightMovementDefinition& each) { return each.tid == tid; });
    if (!move) engine::Log::Error("There is no fight move '{0}'", tid);
    return move;
}

void FightMovementDefinitions::Check() const {
    for (const Moves* moves :
         {&definitions, &grabDefinitions, &hitDefinitions, &customHitDefinitions, &katanaDefinitions})
        for (const FightMovementDefinition& move : *moves) {
            // Run takes the first animation without a test, so an empty list must be caught here.
            if (move.animations.IsEmpty()) engine::Raise("Fight move '" + move.tid + "' has no animation");
            // A victim's move counts only if it is in customHitDefinitions; the same id in another
            // list does not help.
            if (move.useCustomHit &&
                !customHitDefinitions.Find([&](const auto& other) { return other.tid == move.customHitTid; }))
                engine::Raise("Grab '" + move.tid + "' has no victim move '" + move.customHitTid + "'");
        }
}

}
