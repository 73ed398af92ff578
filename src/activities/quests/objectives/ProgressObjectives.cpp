// Objectives that teach the economy and the hero's progression.
#include "activities/quests/TutorialServiceManager.h"
#include "activities/quests/objectives/ObjectiveUpgradeSkill.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/Ability.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/InteractiveObject.h"
#include "world/jobs/MissionManager.h"
#include "world/player/progression/SkillsManager.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

namespace App {

using engine::Payload, engine::Ref;

engine::Name ObjectiveUpgradeSkill::Message() const { return MessageID::Player::SkillUpgrade; }

bool ObjectiveUpgradeSkill::Counts(const Payload&, const Payload& payload) const {
    // A payload of another type gives null and doesn't count, nor does an upgrade of a different
    // skill.
    const auto skill = payload.As<SkillSettingsItem>();
    return skill && skill->ID() == m_SkillID;
}

/// At its last level there is nothing left to upgrade.
void ObjectiveUpgradeSkill::OnActivated() {
    const auto settings = SettingsManager::SkillSettings()->Find(m_SkillID);
    const auto skill = Player()->SkillsManager()->GetSkillSave(m_SkillID);
    // With five levels in the settings, a saved level of 5 finishes at once and 4 waits for the
    // message. A skill without settings or without a save entry is also treated as not yet
    // complete.
    const bool isLast = settings && skill && skill->Level() >= settings->Levels().Count();
    isLast ? Finish() : MessageGameplayObjective::OnActivated();
}

// Counts the activation of one named ability or, with no name set, of any ability that isn't
// passive.
class ObjectiveUseAbility final : public MessageGameplayObjective {
    ENGINE_TYPE(ObjectiveUseAbility)
private:
    engine::Name Message() const override { return MessageID::Player::AbilityActivate; }
    bool Counts(const Payload&, const Payload& payload) const override {
        const auto ability = payload.As<Ability>();
        if (!ability) return false;
        // The passive test applies only to the empty ID; a named ability counts even if it is
        // passive.
        return m_AbilityID.empty() ? !ability->Settings()->IsPassive() : ability->Settings()->ID() == m_AbilityID;
    }

    std::string m_AbilityID; ///< empty: whatever power the player himself uses
};

// Waits for an interaction whose sender is the chosen object. If that object sits below the
// objective in the scene, its registration follows the objective's activation and deactivation.
class ObjectiveUseInteractiveObject final : public MessageGameplayObjective {
    ENGINE_TYPE(ObjectiveUseInteractiveObject)
private:
    engine::Name Message() const override { return MessageID::InteractiveObject::Interaction; }
    bool Counts(const Payload& sender, const Payload&) const override {
        // The target is tested first because a sender of another type also gives null, and two
        // nulls would compare as equal.
        return targetInteractiveObject && sender.As<InteractiveObject>() == targetInteractiveObject;
    }

    /// One below the objective can only be used while that runs.
    bool OwnsTarget() const {
        // An object elsewhere in the scene is left alone here, so ending the objective doesn't
        // unregister something that others may still use.
        return targetInteractiveObject && targetInteractiveObject->Sceneling()->IsChildOf(Sceneling());
    }
    void OnActivated() override {
        MessageGameplayObjective::OnActivated();
        if (!OwnsTarget()) return;
        // It gets its director before it is registered, so that it is set up by the time it can be
        // used.
        targetInteractiveObject->Initialize(gameplayDirector);
        targetInteractiveObject->Register();
    }
    void OnDeactivated(ObjectiveDeactiveType type) override {
        MessageGameplayObjective::OnDeactivated(type);
        // Mirrors OnActivated through the same ownership test, so only what could be registered
        // there is unregistered.
        if (OwnsTarget()) targetInteractiveObject->Unregister();
    }

    Ref<InteractiveObject> targetInteractiveObject;
};

/// Hold a weapon, or bare hands.
class ObjectiveEquipWeapon final : public MessageGameplayObjective {
    ENGINE_TYPE(ObjectiveEquipWeapon)
private:
    Ref<WeaponSettingsItem> Wanted() const { return SettingsManager::WeaponSettings()->Find(weaponSettingsId); }
    // Bare hands are a catalogue entry too, the one with the gun type Unknown. Wanted() must not
    // be null here, which OnActivated makes sure of before anything else asks.
    bool WantsBareHands() const { return Wanted()->GunType() == GunType::Unknown; }
    bool IsWanted(const Ref<WeaponSettingsItem>& weapon) const {
        // No weapon at all arrives as null and matches only when bare hands are wanted.
        return weapon ? weapon->ID() == weaponSettingsId : WantsBareHands();
    }

    engine::Name Message() const override { return MessageID::Player::WeaponChanged; }
    bool Counts(const Payload&, const Payload& payload) const override {
        return IsWanted(payload.As<WeaponSettingsItem>());
    }

    void OnActivated() override {
        // An ID that the catalogue doesn't know can never be satisfied, so the objective fails
        // before WantsBareHands would use the null entry.
        if (!Wanted()) return Fail();
        WeaponsComponent& weapons = *Player()->WeaponsComponent;
        // Checked before autoEquip: a player who already holds the weapon sends no change to wait
        // for, and needs nothing put into his hand.
        if (IsWanted(weapons.CurrentWeapon() ? weapons.CurrentWeapon()->Settings() : nullptr)) return Finish();
        if (!autoEquip) return MessageGameplayObjective::OnActivated();
        // Bare hands skip the inventory check, since there is nothing to own.
        if (WantsBareHands())
            weapons.UnequipWeapon();
        else if (!checkInventory || weapons.AvailableWeapons().Contains(Wanted()))
            weapons.EquipWeapon(Wanted(), !Player()->GetVehicle()); // a driver takes it up when he gets out
        else
            return;
        Finish();
    }

    // Applies the same catalogue test at validation that OnActivated repeats when the objective
    // starts.
    bool OnValidateObjective() override { return GameplayObjective::OnValidateObjective() && Wanted(); }

    std::string weaponSettingsId;
    bool autoEquip = false;      ///< puts it into his hand instead of waiting
    bool checkInventory = false; ///< but only when he owns it
};

/// Earn money with jobs.
class ObjectiveEarnMoney final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveEarnMoney)
private:
    void OnInitialized() override { missionManager = ServiceLocator::Get<MissionManager>(); }
    void OnActivated() override {
        // Added as unique, so a repeated activation doesn't count one mission's reward twice.
        missionManager->MissionFinished().AddUnique(this, &ObjectiveEarnMoney::OnMissionFinished);
    }
    void OnMissionFinished() {
        // Sums what the missions pay, not what the player holds, so spending doesn't set him back.
        // With an earnAmount of 1000, rewards of 400 and 700 make 1100 and finish it on the second
        // mission.
        if ((currentReward += missionManager->GetRewards()) >= earnAmount) Finish();
    }
    // Leaving the objective drops the partial sum and the subscription, so the next attempt starts
    // from zero.
    void OnDeactivated(ObjectiveDeactiveType) override { OnReset(); }
    void OnReset() override {
        currentReward = 0;
        // A reset may come before OnInitialized has fetched the manager, hence the null check.
        if (missionManager) missionManager->MissionFinished().RemoveAll(this);
    }
    // An amount of zero or less would be reached by the first finished mission, whatever it paid.
    bool OnValidateObjective() override { return GameplayObjective::OnValidateObjective() && earnAmount > 0; }

    int earnAmount = 0, currentReward = 0; ///< game money
    Ref<MissionManager> missionManager;
};

/// Pays money into the player's bank account. In the tutorial it only tops his means up to the amount.
class ObjectiveAddBankDeposit final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveAddBankDeposit)
private:
    // Paid in the tutorial when the player already has enough, so that the deposit still grows a
    // little.
    static constexpr int TokenAmount = 5;

    void OnActivated() override {
        PlayerSaveEntity& playerSave = gameplayDirector->Saves()->playerSave;
        // Cash and bank balance both count as his means. The subtraction runs in 64 bits, so large
        // balances can't overflow it.
        const int64_t missing = int64_t(addedMoney) - playerSave.Score.Value() - playerSave.BankDeposit.Value();
        // Take addedMoney as 500. In the tutorial, 120 in cash and 80 in the bank leave 300 to
        // pay; with 600 in all the difference is negative and TokenAmount is paid. Outside the
        // tutorial he gets the full 500 whatever he has.
        const int amount = !TutorialServiceManager::IsTutorial(gameplayDirector) ? addedMoney
                           : missing > 0                                         ? int(missing)
                                                                                 : TokenAmount;
        // The whole amount goes to the bank even when it is cash that he lacks; Score isn't
        // changed here.
        playerSave.BankDeposit.SetValue(playerSave.BankDeposit.Value() + amount);
        playerSave.BankDeposit.Save();
        playerSave.RefreshScoreMemory();
        Finish();
    }

    int addedMoney = 0;
};

}

ENGINE_DESCRIBE(App::ObjectiveUpgradeSkill) { ENGINE_FIELD(m_SkillID); }
ENGINE_DESCRIBE(App::ObjectiveUseAbility) { ENGINE_FIELD(m_AbilityID); }
ENGINE_DESCRIBE(App::ObjectiveUseInteractiveObject) { ENGINE_FIELD(targetInteractiveObject); }
ENGINE_DESCRIBE(App::ObjectiveEquipWeapon) {
    ENGINE_FIELD(weaponSettingsId);
    ENGINE_FIELD(autoEquip);
    ENGINE_FIELD(checkInventory);
}
// currentReward isn't described because it is running state, which OnReset clears, and not a
// setting.
ENGINE_DESCRIBE(App::ObjectiveEarnMoney) { ENGINE_FIELD(earnAmount); }
ENGINE_DESCRIBE(App::ObjectiveAddBankDeposit) { ENGINE_FIELD(addedMoney); }
