#pragma once
#include "engine/assets/Assets.h"
#include "foundation/settings/ReuseActionController.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {
class Blueprint;
}

namespace App {

/// Something that belongs to a time of the year, on the player's own clock. Dates read "2026-12-24 18:00:00"; with one
/// that cannot be read the event is never due.
class TimeEventSettingsItem : public SettingsItem {
    ENGINE_TYPE(TimeEventSettingsItem)
public:
    std::string m_Start, m_End;
    APP_SETTING(bool, m_IsActiveRepeat, IsActiveRepeat)
    bool m_IsTerminateOnCompletedRepeat = false; ///< one repetition is enough
    APP_SETTING(int, m_MaxRepeat, MaxRepeat)
    APP_SETTING(bool, m_IsActiveDelay, IsActiveDelay) ///< repetitions are `m_ActionDelay` apart
    std::string m_StartAction;                        ///< gifts and the like come from here on
    APP_SETTING(DurationSettings, m_ActionDelay, ActionDelay)

    std::optional<engine::DateTime> Start() const { return engine::DateTime::Read(m_Start); }
    std::optional<engine::DateTime> End() const { return engine::DateTime::Read(m_End); }
    std::optional<engine::DateTime> StartAction() const { return engine::DateTime::Read(m_StartAction); }
    App::DateTimeType DateTimeType() const { return App::DateTimeType::Local; }
    engine::DateTime GetDateTimeNow() const;
    bool IsTerminateOnCompletedRepeat() const { return m_IsTerminateOnCompletedRepeat && m_IsActiveRepeat; }

    bool IsBetween() const; ///< both ends included
    bool IsBefore() const;
    bool IsBeforeAction() const;
    bool IsAfter() const;
    bool IsMaxRepeatLimitExceeded(int repeatedCount) const { return m_IsActiveRepeat && repeatedCount >= m_MaxRepeat; }
};

/// What an event adds to one scene.
struct SceneBlueprintSettings {
    ENGINE_RECORD(SceneBlueprintSettings)
    APP_SETTING(std::string, m_SceneID, SceneID)
    APP_SETTING(engine::List<engine::AssetLink<engine::Blueprint>>, m_AssetReferences, AssetReferences)
};

class GameEventSettingsItem final : public TimeEventSettingsItem {
    ENGINE_TYPE(GameEventSettingsItem)
public:
    static constexpr const char* DefaultValidatorName = "GameEventDefaultValidator";

    APP_SETTING(std::string, m_ValidatorName, ValidatorName) ///< decides whether it may run; empty for the default one
    APP_SETTING(engine::List<App::SceneBlueprintSettings>, m_SceneBlueprintSettings, SceneBlueprintSettings)
};

class GameEventItemsSettingsAsset final : public SettingsAsset<GameEventSettingsItem> {
    ENGINE_TYPE(GameEventItemsSettingsAsset)
public:
    /// Dates that cannot be read are faults of the content.
    void Check() const override;
};

struct MappingFileItemSettings {
    ENGINE_RECORD(MappingFileItemSettings)
    APP_SETTING(std::string, m_ID, ID)
    APP_SETTING(std::string, m_FileName, FileName)
};

/// The picture file of each kind of notification banner.
class MappingNotificationsSettings final : public engine::Asset {
    ENGINE_TYPE(MappingNotificationsSettings)
public:
    /// The first with this key.
    const MappingFileItemSettings* operator[](std::string_view id) const;
    void Clear() { m_Items.Clear(); }
    void AddItem(MappingFileItemSettings item) { m_Items.Add(std::move(item)); }

private:
    engine::List<MappingFileItemSettings> m_Items;
};

}
