#pragma once
#include "engine/core/Name.h"
#include "engine/math/Vector.h"
#include "world/combat/melee/AudioClips.h"

namespace App {

enum class FightHitHeight : int32_t { High, Mid };
enum class FightHitPower : int32_t { Weak, Medium, Stagger };
enum class BasicHitSide : int32_t { Front, Back, Left, Right };

/// One animator state of a move.
struct AnimationDefinition {
    ENGINE_RECORD(AnimationDefinition)
    /// The state's full path.
    engine::Name Hash() const;

    std::string name;              ///< below "Base Layer.AdvancedFightMachine."
    float maxRemainExitTime = 0;   ///< the move may end when at most so many seconds of this state remain
    bool preventYRotation = false; ///< the attacker turns more slowly toward the target
    bool kinematic = false;        ///< position and rotation come from the simulator's rig
    bool useCustomTransition = false;
    float customTransitionDuration = 0; ///< normalised time

private:
    mutable engine::Name hash; ///< empty until first use
};

/// A free-space test shape, in the frame of the simulator's camera anchor.
struct CapsuleDefinition {
    ENGINE_RECORD(CapsuleDefinition)
    engine::Vector3 start, end; ///< centres of the round ends
    float radius = 1;
};

struct FightHitDefinition {
    ENGINE_RECORD(FightHitDefinition)
    float damage = 0;
    FightHitHeight height = FightHitHeight::High;
    FightHitPower power = FightHitPower::Weak;
    float yAngleOffset = 0; ///< degrees; turns the reaction's direction and a stagger's push
};

/// An attack, a grab, or a victim's reaction to one of them.
struct FightMovementDefinition {
    ENGINE_RECORD(FightMovementDefinition)
    std::string tid;
    engine::List<AnimationDefinition> animations; ///< the first starts the move; a combo has two or more
    engine::List<FightHitDefinition> hits;        ///< `OnStrike` events name them by index
    bool useCustomHit = false;                    ///< a grab: the victim plays `customHitTid`
    std::string customHitTid;
    bool testSpace = false;
    CapsuleDefinition testSpaceCapsule;
    float ragdollTime = 0;         ///< seconds into the running state at which the victim falls
    bool alwaysRagdollize = false; ///< else only a dead victim falls
    bool useCustomRagdollSpeed = false;
    engine::Vector3 ragdollSpeed; ///< m/s, in the victim's frame
    float positionZoffset = 0;    ///< metres by which a grab stands the two closer than 1 m
    int unlockedAtSkillLevel = 0;
};

/// The catalogue of moves. Users point into it and hold the asset meanwhile.
class FightMovementDefinitions final : public engine::Asset {
    ENGINE_TYPE(FightMovementDefinitions)
public:
    using Moves = engine::List<FightMovementDefinition>;

    /// The first with this id. Logs an error and returns null when there is none.
    static const FightMovementDefinition* Find(const Moves& moves, std::string_view tid);
    void Check() const override;

    Moves definitions; ///< ordinary attacks
    Moves grabDefinitions;
    Moves hitDefinitions;       ///< reactions
    Moves customHitDefinitions; ///< the victims' parts of grabs
    Moves katanaDefinitions;
};

class FightSoundsDataform final : public engine::Asset {
    ENGINE_TYPE(FightSoundsDataform)
public:
    AudioClips strikeClips, missClips, hitClips;
};

}
