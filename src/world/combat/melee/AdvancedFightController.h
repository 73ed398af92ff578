#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/combat/melee/FightDefinitions.h"
#include "world/combat/melee/FightMovementHandler.h"
#include "world/player/ICharacterModeProvider.h"

namespace engine {
enum class HumanBone : uint8_t;
}

namespace App {

class AnimationSimulator;
class Health;
class HitHandler;
class IEffectStartListener;
class MeleeWeaponController;
class PlayerVehicleImpactor;
class RagdollHelper;

/// Fights bare-handed: keeps a target in view, picks punches, kicks, combos and grabs, and deals their damage on the
/// clips' strike events.
class AdvancedFightController final : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(AdvancedFightController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::AdvancedFight; }
    bool Running() const override { return running; }
    void Run() override;
    void Stop() override;
    /// Every frame.
    void Control(bool attackPressed, bool attackPressedDown, bool isMagic);
    /// Every physics step, for the hero.
    void UpdateStrafe(engine::Vector3 cameraForward, float horizontalAxis, float verticalAxis);
    bool NeedStrafeWalk() const { return running && targetEnemy; }
    /// A flash where a blow lands, twice as large for a heavy one.
    void ShowImpact(const Health& victim, engine::HumanBone part, bool isHeavy) const;
    /// A grab runs.
    bool RunningCustomMovement() const { return running && IsGrabbing(); }
    FightMovementHandler& GetMovementHandler() { return movementHandler; }
    const FightMovementHandler& GetMovementHandler() const { return movementHandler; }
    const engine::Held<FightMovementDefinitions>& GetFightMovementDefinition() const { return movementDefinitions; }
    /// An NPC tries no grab for 10 s less its grab level.
    void ResetNpcComboTimer() { npcComboDelayTimer.Run(float(10 - grabDefinitionSkillLevel)); }
    float GetDamageWithBonuses(float baseDamage) const;
    /// Breaks the car window in front and arms the vehicle impactor, with this hit of the running move.
    void TryApplyVehicleDamage(int index);

    // Clip events
    void OnSwing();
    void OnStrike(int index);
    void OnRagdollOn();
    void OnEffectStart(const std::string& info);
    void OnSoundStart(int index);

    static constexpr float ArmsLength = 0.9f; ///< metres between two who fight

    engine::Event<> OnStartCombo;       ///< a move of two or more animations has started
    bool canUseGrabDefinitions = false; ///< of NPCs; the hero always can
    int grabDefinitionSkillLevel = 1;   ///< of NPCs, 0..10
    float damageMultiplier = 1;
    int debugIndex = -1; ///< forces the grab of this index

private:
    using Move = FightMovementHandler::Move;

    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnSpawned() override;
    void OnDespawned() override;
    void OnLateFrame(float deltaTime) override;

    bool IsGrabbing() const { return movementHandler.Definition() && movementHandler.Definition()->useCustomHit; }
    bool IsBeingHit() const;
    void AbortMove();
    void UpdateTarget();
    void RotateTowardsTarget() const;
    void UpdateStopping();
    void RunRandomMovement();
    /// Null when no grab is rolled, permitted or possible; else the simulator's rigs stand ready.
    Move TryPrepareGrab();
    bool IsGrabPermitted(const Health& victim) const;
    const FightMovementDefinition& ChooseGrab() const;
    bool HasSpaceFor(const FightMovementDefinition& grab) const;
    Move ChooseOrdinaryMove() const;
    void StartGrab(const FightMovementDefinition& grab);
    bool Strike(const FightHitDefinition& hit, int index);
    /// Makes a landed blow seen, and for the hero felt.
    void ShowBlow(const Health& victim, const FightHitDefinition& hit, int index) const;
    void TryBreakVehicleWindow(const FightHitDefinition& hit) const;
    void ReportMeleeAttack(const engine::Ref<Health>& victim);
    void OnAnimationChange(FightMovementHandler::Animation old, FightMovementHandler::Animation next);

    bool isPlayer = false;
    float castRadius = 1.7f;             ///< metres in which the hero looks for a target
    float lostTargetDistance = 2.2f;     ///< metres
    float rotateTowardsTargetSpeed = 10; ///< degrees per second
    engine::Held<FightMovementDefinitions> movementDefinitions;
    engine::List<std::string> movementTids, magicTids; ///< this fighter's moves in the catalogue
    engine::Ref<engine::AudioSource> audioSource;      ///< may be missing, like the next three
    engine::Held<FightSoundsDataform> fightSounds;
    AudioClips shouts;
    engine::Held<engine::Blueprint> m_BlowEffect;
    engine::Ref<PlayerVehicleImpactor> vehicleImpactor;

    engine::Ref<AnimationSimulator> animationSimulator; ///< without one there are no grabs
    engine::Ref<MeleeWeaponController> meleeWeaponController;
    engine::List<engine::Ref<IEffectStartListener>> effectListeners;
    FightMovementHandler movementHandler;
    engine::List<Move> definitions; ///< the ordinary moves, then the magic ones
    int m_OrdinaryCount = 0;
    std::map<int, engine::List<int>> grabDefinitionsBySkill; ///< indices into the catalogue's grabs, by level

    bool running = false;
    engine::Ref<engine::Sceneling> targetEnemy, targetBone;
    engine::Ref<Health> targetHealth, victimHealth;
    engine::Ref<RagdollHelper> targetRagdollHelper;
    engine::Ref<HitHandler> victimHitHandler;
    DurationTimer checkTargetTimer, fastStopTimer, slowStopTimer, attackButtonTimer, npcComboDelayTimer;
};

}
