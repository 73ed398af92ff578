/*
 * Takes the hero through one lockpicking attempt, either for a trigger in the city or for a caller
 * with its own position, reward and callback. Both StartLockpicking overloads go through Prepare,
 * store the values of the attempt and call Start. OnUpdate turns the hero to the lock and asks for
 * the scene when the kneeling time is over; the Show message then reaches OnShow, which begins the
 * game. EndLockpicking closes the attempt, also on death. m_IsPicking is true from Start to
 * EndLockpicking and keeps attempts from overlapping.
 */
#include "activities/money/lockpicking/PlayerLockpicker.h"

#include "activities/money/lockpicking/LockpickingManager.h"
#include "activities/money/lockpicking/LockpickingSceneManager.h"
#include "activities/money/lockpicking/LockpickingTrigger.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/crime/CrimeManager.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/weapons/PlayerWeaponsComponent.h"

ENGINE_DESCRIBE(App::PlayerLockpicker) { ENGINE_FIELD(m_SearchSound); }

namespace App {

using engine::Ref;

void PlayerLockpicker::OnInitialize(const Ref<Agent>&) {
    constexpr float ResetSeconds = 1200;
    lockpickingSceneManager = gameplayDirector->GetManager<LockpickingSceneManager>();
    ServiceLocator::SubscribeMessage(MessageID::Lockpicking::Show, this, &PlayerLockpicker::OnShow);
    // 1200 seconds are 20 minutes, counted from the initialization of this component.
    CallLater(ResetSeconds, [this] { ResetLocks(); });
}

void PlayerLockpicker::ResetLocks() {
    if (const auto locks = gameplayDirector->GetManager<LocksReferencer>()) locks->SaveLocks(true);
}

// Decides whether an attempt may start, and must be called before the values of the new attempt
// are stored. It refuses silently during a running attempt or without a scene manager, and with a
// message when the player has one star or more.
bool PlayerLockpicker::Prepare() {
    constexpr int WantedTextID = 11802;
    if (m_IsPicking || !lockpickingSceneManager) return false;
    if (const auto crimes = gameplayDirector->GetManager<CrimeManager>(); crimes && crimes->StarCount() >= 1)
        return Feedback::ShowRefusal(this, WantedTextID), false;
    // Left over from the last attempt, the callback would be run for the wrong lock and the
    // trigger would be marked as cracked by an attempt that has none. This comes after the
    // refusals, so that a refused start leaves a running attempt untouched.
    lockpickingDoneAction = {};
    currentTrigger = {};
    return true;
}

void PlayerLockpicker::StartLockpicking(const Ref<LockpickingTrigger>& trigger) {
    if (!Prepare()) return;
    currentTrigger = trigger;
    m_curMoneyForLockpicking = trigger->moneyForLockpicking;
    m_curLockDifficulty = trigger->lockDifficulty;
    m_curLockAppearance = trigger->lockAppereance;
    m_targetLockPosition = trigger->Position();
    Start();
}

void PlayerLockpicker::StartLockpicking(LockDifficulty difficulty, engine::Vector3 lockPosition,
                                        std::function<void(bool)> onComplete, int moneyReward) {
    if (!Prepare()) return;
    lockpickingDoneAction = std::move(onComplete);
    m_curMoneyForLockpicking = moneyReward;
    m_curLockDifficulty = difficulty;
    m_curLockAppearance = LockAppereance::Rusted;
    m_targetLockPosition = lockPosition;
    Start();
}

void PlayerLockpicker::Start() {
    static const engine::Name Kneeling = "Base Layer.WorkMachine.LockpickingStart";
    const auto hero = owner.Cast<PlayerAgent>();
    m_IsPicking = true;
    hero->PlayerAnimatorHandler()->SetUseLockpick(true);
    hero->Animator()->Play(Kneeling, 0, 0);
    startLockpickTimer.Run(START_LOCKPICK_DURATION);
    m_SecondsHeard = 0;
    if (hero->Weapons()->IsWeaponArmed()) hero->WeaponInventory()->SwitchToUnarmed(GunType::Unknown);
    hero->ShotController()->HideDefaultWeapon();
    hero->MeleeWeaponController()->HideDefaultWeapon();
    // Control is taken from the player here and given back only in EndLockpicking, so an attempt
    // has to end there.
    hero->PlayerController()->controlled = false;
}

void PlayerLockpicker::OnUpdate(float deltaTime) {
    constexpr float TurnSpeed = 360; // degrees per second
    if (!m_IsPicking) return;
    // Only the horizontal direction counts, so the hero does not tilt towards a high or low lock.
    // Closer than 0.01 there is no usable direction and he keeps his rotation.
    if (const engine::Vector3 toLock = (m_targetLockPosition - Position()).Flat(); toLock.Length() > 0.01f)
        Sceneling()->SetRotation(
            RotateTowards(Sceneling()->Rotation(), engine::Quaternion::Look(toLock), TurnSpeed * deltaTime));
    // Plays the search sound as each full second of kneeling passes. With 3.5 seconds it sounds
    // just after 1, 2 and 3 seconds; a fourth would need more than 4.
    if (startLockpickTimer.Running() &&
        START_LOCKPICK_DURATION - startLockpickTimer.GetRemainingTime() > float(m_SecondsHeard + 1)) {
        ++m_SecondsHeard;
        if (const auto sounds = ServiceLocator::Get<CameraSounds>(false)) sounds->PlayOneShot(m_SearchSound, 0.3f);
    }
    if (!startLockpickTimer.Done()) return;
    // Stopped before the scene is asked for, so that the following frames do not ask for it again.
    startLockpickTimer.Stop();
    lockpickingSceneManager->ShowLockpicking();
}

void PlayerLockpicker::OnShow(const engine::Payload&, const engine::Payload&) {
    if (!m_IsPicking) return lockpickingSceneManager->LeaveLockpicking(); // he died while it loaded
    lockpickingSceneManager->Manager()->Begin(this, {m_curLockAppearance, m_curLockDifficulty});
}

void PlayerLockpicker::OnDied(const Ref<engine::Sceneling>&, DamageTypes) { EndLockpicking(false); }

void PlayerLockpicker::Reward() {
    const float bonus = AgentExtensions::GetAttributeValuePercentual(owner, AttributeType::LockpickingReward);
    // The bonus is a fraction of the base money and is cut to a whole number: 150 with a bonus of
    // 0.25 gives 150 + 37 = 187. A result of zero makes no entry in the wallet.
    if (const int money = m_curMoneyForLockpicking + int(float(m_curMoneyForLockpicking) * bonus); money != 0)
        CurrencyManager::Add(gameplayDirector->Saves()->playerSave, money, CurrencyType::GameMoney);
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, AchievementsIds::lockpick_locks, 1);
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "lockpick_money", m_curMoneyForLockpicking);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::UnlockLocks);
    if (!currentTrigger) return;
    // The flag has to be set before SaveLocks, which copies it from the trigger into the save.
    currentTrigger->isCracked = true;
    gameplayDirector->GetManager<LocksReferencer>()->SaveLocks(false);
    currentTrigger->SetActive(false);
}

void PlayerLockpicker::EndLockpicking(bool success) {
    // Clears the flag and tests its old value in one step, so a repeated call, such as a death
    // after the game has ended, neither pays nor punishes twice.
    if (!std::exchange(m_IsPicking, false)) return;
    const auto hero = owner.Cast<PlayerAgent>();
    startLockpickTimer.Stop();
    hero->PlayerAnimatorHandler()->SetUseLockpick(false);
    hero->ShotController()->ShowDefaultWeapon();
    hero->MeleeWeaponController()->ShowDefaultWeapon();
    if (success)
        Reward();
    else if (const auto crimes = gameplayDirector->GetManager<CrimeManager>())
        crimes->MarkCrime(CrimeType::Lockpicking, 0);
    // Sent after failure too, with an empty trigger, because LockpickingSceneManager closes the
    // scene on this message whatever the result.
    ServiceLocator::SendMessage(MessageID::Lockpicking::Completed, this, success ? currentTrigger : nullptr);
    hero->PlayerController()->controlled = true;
    // The callback is taken out of the field before it runs, so it can start another attempt with
    // a new callback without that one being erased.
    if (const auto done = std::exchange(lockpickingDoneAction, {})) done(success);
}

}
