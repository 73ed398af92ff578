/*
 * Defines the settings of the start-up checkers, the object that holds them, and the checkers
 * themselves. Initialize passes the director and the list of settings to a checker, which picks
 * its own entry by type and takes its start delay from it. The owner then asks IsAllowedExecution
 * and calls Execute each frame until IsExecuted is true. Checkers with a daily limit also load and
 * save a record under their GetID.
 */
#pragma once
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/gui/RarityTextColors.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/save/MonitoringDataSaveEntity.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class LevelUpNotifyControl;
class LootSystemSaveEntity;
class ViewsManager;

// --- What content sets

class StartUpSystemSettingsBase : public engine::Object {
    ENGINE_TYPE(StartUpSystemSettingsBase)
public:
    float StartDelay() const { return m_StartDelay; }

private:
    float m_StartDelay = 0; ///< seconds after the scene was loaded
};

class BoosterActivateSystemSettings final : public StartUpSystemSettingsBase {
    ENGINE_TYPE(BoosterActivateSystemSettings)
public:
    float BetweenDelay() const { return betweenDelay; }

private:
    float betweenDelay = 0.5f; ///< seconds before each notice
};

class LootStartRewardSystemSettings final : public StartUpSystemSettingsBase {
    ENGINE_TYPE(LootStartRewardSystemSettings)
public:
    const engine::List<std::string>& LootBoxIDs() const { return m_LootBoxIDs; }
    engine::Ref<App::RarityTextColors> RarityTextColors() const { return m_RarityTextColors; }

private:
    engine::List<std::string> m_LootBoxIDs;
    // App:: is needed because the method RarityTextColors hides the type of the same name inside
    // this class.
    engine::Held<App::RarityTextColors> m_RarityTextColors;
};

class FreeSkillsPointNotifySystemSettings final : public StartUpSystemSettingsBase {
    ENGINE_TYPE(FreeSkillsPointNotifySystemSettings)
};

// Holds one settings object for each checker and offers them as a list of their common base, so a
// checker need not know this class's members.
class StartUpCheckerServiceData final : public engine::Object {
    ENGINE_TYPE(StartUpCheckerServiceData)
public:
    using SettingsList = engine::List<engine::Ref<StartUpSystemSettingsBase>>;
    // The entries refer to the members themselves, not to copies. Their order is free, since they
    // are looked up by type.
    SettingsList Settings() {
        return {&m_BoosterActivateSystemSettings, &m_LootStartRewardSystemSettings,
                &m_FreeSkillsPointNotifySystemSettings};
    }

private:
    BoosterActivateSystemSettings m_BoosterActivateSystemSettings;
    LootStartRewardSystemSettings m_LootStartRewardSystemSettings;
    FreeSkillsPointNotifySystemSettings m_FreeSkillsPointNotifySystemSettings;
};

// --- Checkers

/// Something that may be due when a game scene starts.
class StartUpCheckerBase : public engine::Object {
public:
    // The director and the data are stored before Initialize_Internal, because overrides may
    // already use them, as LoadExecutedData does with the director.
    void Initialize(const engine::Ref<GameplayDirector>& director,
                    const engine::Ref<StartUpCheckerServiceData>& serviceData) {
        m_GameplayDirector = director;
        ServiceData = serviceData;
        Initialize_Internal(serviceData->Settings());
    }
    /// Again each frame until it is done.
    void Execute(float deltaTime) {
        // Nothing runs without settings, so Execute_Internal may use Settings unchecked.
        if (IsInitialized()) Execute_Internal(deltaTime);
    }
    // Not const, because a checker may keep what it looked up here for Execute, as the loot
    // checker does with its save entity.
    bool IsAllowedExecution() { return IsAllowedExecution_Internal(); }

    virtual bool IsInitialized() const { return m_IsInitialized; }
    // Compared by the service with the seconds since the scene was loaded: with 2, the first
    // Execute comes in the first update at or after 2 seconds.
    virtual float StartDelay() const { return m_StartDelay; }
    virtual void SetStartDelay(float seconds) { m_StartDelay = seconds; }

    bool IsExecuted = false; ///< it has done its work

protected:
    virtual bool IsAllowedExecution_Internal() = 0;
    virtual void Execute_Internal(float deltaTime) = 0;
    virtual void Initialize_Internal(const StartUpCheckerServiceData::SettingsList& settings) = 0;

    // At most once a day, for those that ask for it
    virtual std::string GetID() const = 0;
    // Not called by the base: a checker with a daily limit calls it in Initialize_Internal, tests
    // CanExecutedByTime among its conditions, and calls SaveExecutedTime when it has run.
    virtual void LoadExecutedData();
    virtual bool CanExecutedByTime() const;
    virtual void SaveExecutedTime();

    engine::Ref<StartUpCheckerServiceData> ServiceData;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    bool m_IsInitialized = false;
    std::shared_ptr<StartUpCheckerSaveDataItem> m_SaveData; ///< nothing for those without a daily limit

private:
    float m_StartDelay = 0;
};

/// With settings of its own.
template <class T>
class StartUpChecker : public StartUpCheckerBase {
protected:
    // Finds the settings and copies their delay. Without them the delay is 0 and the checker stays
    // uninitialized, so Execute does nothing.
    void Initialize_Internal(const StartUpCheckerServiceData::SettingsList& settings) override {
        Settings = GetSettings(settings);
        SetStartDelay(Settings ? Settings->StartDelay() : 0);
        m_IsInitialized = bool(Settings);
    }
    // Takes the first entry of type T, so two checkers with the same T would share one entry.
    engine::Ref<T> GetSettings(const StartUpCheckerServiceData::SettingsList& settings) const {
        return FirstOfType<T>(settings);
    }

    engine::Ref<T> Settings;
};

class LootRewardStartUpChecker final : public StartUpChecker<LootStartRewardSystemSettings> {
public:
    // Set only after the gift has been handed out and saved, whereas IsExecuted is already true
    // when the work begins.
    bool ExecutedInThisLaunchGame = false;
    engine::Event<engine::Ref<LootRewardStartUpChecker>> OnExecuted;

private:
    std::string GetID() const override { return "LootRewardChecker"; }
    bool IsAllowedExecution_Internal() override;
    void Execute_Internal(float) override;

    LootSystemSaveEntity* lootSystemSaveEntity = nullptr; ///< lives as long as the game's saves
};

class BoosterActivateStartUpChecker final : public StartUpChecker<BoosterActivateSystemSettings> {
public:
    // Raised after the last notice, and also when no booster was active.
    engine::Event<engine::Ref<BoosterActivateStartUpChecker>> OnExecuted;

private:
    std::string GetID() const override { return "BoosterChecker"; }
    // An override must call the base version, or Settings stays empty and the checker never runs.
    void Initialize_Internal(const StartUpCheckerServiceData::SettingsList& settings) override;
    bool IsAllowedExecution_Internal() override;
    void Execute_Internal(float) override;

    // Kept between frames, as each call announces one booster at most; it returns to 0 at the end.
    int m_CurrentIdx = 0; ///< of the next booster to tell about
    DurationTimer m_Timer;
    engine::Ref<CameraSounds> m_CameraSounds;
};

class FreeSkillPointStartUpChecker final : public StartUpChecker<FreeSkillsPointNotifySystemSettings> {
private:
    // The key of the saved record; with another one, the date of the last question would not be
    // found.
    std::string GetID() const override { return "FreeSkillPointsChecker"; }
    void Initialize_Internal(const StartUpCheckerServiceData::SettingsList& settings) override;
    bool IsAllowedExecution_Internal() override;
    void Execute_Internal(float) override;
    // Added to the context's event for each question and removed when the answer arrives.
    void OnViewResult(engine::Ref<YesNoViewContext> context);

    engine::Ref<ViewsManager> m_ViewsManager;
    engine::Ref<LevelUpNotifyControl> m_LevelUpNotifyControl; ///< may be missing
};

}
