/*
 * Describes events bound to dates, the blueprints they use in scenes and the mapping of ids to
 * file names. The time questions compare an event's dates with one clock, DateTimeService. A
 * missing date counts as not running, so an event with neither start nor end is before and after
 * at once but never between.
 */
#include "settings/catalogues/GameEventSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "util/time/DateTimeService.h"

ENGINE_DESCRIBE(App::TimeEventSettingsItem) {
    type.Field("m_Start", &TimeEventSettingsItem::m_Start);
    type.Field("m_End", &TimeEventSettingsItem::m_End);
    type.Field("m_IsActiveRepeat", &TimeEventSettingsItem::m_IsActiveRepeat);
    type.Field("m_IsTerminateOnCompletedRepeat", &TimeEventSettingsItem::m_IsTerminateOnCompletedRepeat);
    type.Field("m_MaxRepeat", &TimeEventSettingsItem::m_MaxRepeat);
    type.Field("m_IsActiveDelay", &TimeEventSettingsItem::m_IsActiveDelay);
    type.Field("m_StartAction", &TimeEventSettingsItem::m_StartAction);
    type.Field("m_ActionDelay", &TimeEventSettingsItem::m_ActionDelay);
}
ENGINE_DESCRIBE(App::SceneBlueprintSettings) {
    type.Field("m_SceneID", &SceneBlueprintSettings::m_SceneID);
    type.Field("m_AssetReferences", &SceneBlueprintSettings::m_AssetReferences);
}
ENGINE_DESCRIBE(App::GameEventSettingsItem) {
    type.Field("m_ValidatorName", &GameEventSettingsItem::m_ValidatorName);
    type.Field("m_SceneBlueprintSettings", &GameEventSettingsItem::m_SceneBlueprintSettings);
}
ENGINE_DESCRIBE(App::GameEventItemsSettingsAsset) { DescribeItems(type); }
ENGINE_DESCRIBE(App::MappingFileItemSettings) {
    type.Field("m_ID", &MappingFileItemSettings::m_ID);
    type.Field("m_FileName", &MappingFileItemSettings::m_FileName);
}
ENGINE_DESCRIBE(App::MappingNotificationsSettings) { type.Field("m_Items", &MappingNotificationsSettings::m_Items); }

namespace App {

// The tests below take the time from here, so they agree on the clock.
engine::DateTime TimeEventSettingsItem::GetDateTimeNow() const { return DateTimeService::Now(); }

// Needs both dates; without one of them the event is not running.
bool TimeEventSettingsItem::IsBetween() const {
    const auto start = Start(), end = End();
    return start && end && DateTimeUtils::IsBetweenInterval(*start, *end, GetDateTimeNow());
}

// Without a start the event counts as not yet begun. At the exact start time it is no longer
// before.
bool TimeEventSettingsItem::IsBefore() const {
    const auto start = Start();
    return !start || *start > GetDateTimeNow();
}

// The same rule as IsBefore, applied to the date of the action.
bool TimeEventSettingsItem::IsBeforeAction() const {
    const auto start = StartAction();
    return !start || *start > GetDateTimeNow();
}

// Without an end the event counts as over, while at the exact end time it is not over yet.
bool TimeEventSettingsItem::IsAfter() const {
    const auto end = End();
    return !end || *end < GetDateTimeNow();
}

// Tests the three dates of each event, so that a mistyped one is reported with its event id and
// text instead of passing for a missing date. An empty date is allowed. The order of start and end
// is not tested.
void GameEventItemsSettingsAsset::Check() const {
    for (const GameEventSettingsItem& event : items)
        for (const std::string* date : {&event.m_Start, &event.m_End, &event.m_StartAction})
            if (!date->empty() && !engine::DateTime::Read(*date))
                engine::Raise(engine::FormatFixed("{0}: \"{1}\" is no date such as 2026-12-24 18:00:00", event.ID(), *date));
}

// Gives the first entry with the id, or null if there is none, so test the result before use.
const MappingFileItemSettings* MappingNotificationsSettings::operator[](std::string_view id) const {
    return m_Items.Find([&](const MappingFileItemSettings& item) { return item.ID() == id; });
}

}
