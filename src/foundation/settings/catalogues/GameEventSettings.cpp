/*
 * Registers the records of timed events and notification banners and works out where the present
 * moment lies in relation to an event's dates. The dates are stored as text and parsed anew on
 * each question, then compared with the clock of DateTimeService. Check goes over the same texts
 * beforehand and reports the ones that cannot be read.
 */
#include "foundation/settings/catalogues/GameEventSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Error.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DateTimeService.h"

ENGINE_DESCRIBE(App::TimeEventSettingsItem) {
    ENGINE_FIELD(m_Start);
    ENGINE_FIELD(m_End);
    ENGINE_FIELD(m_IsActiveRepeat);
    ENGINE_FIELD(m_IsTerminateOnCompletedRepeat);
    ENGINE_FIELD(m_MaxRepeat);
    ENGINE_FIELD(m_IsActiveDelay);
    ENGINE_FIELD(m_StartAction);
    ENGINE_FIELD(m_ActionDelay);
}
ENGINE_DESCRIBE(App::SceneBlueprintSettings) {
    ENGINE_FIELD(m_SceneID);
    ENGINE_FIELD(m_AssetReferences);
}
ENGINE_DESCRIBE(App::GameEventSettingsItem) {
    ENGINE_FIELD(m_ValidatorName);
    ENGINE_FIELD(m_SceneBlueprintSettings);
}
ENGINE_DESCRIBE(App::GameEventItemsSettingsAsset) { DescribeItems(type); }
ENGINE_DESCRIBE(App::MappingFileItemSettings) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_FileName);
}
ENGINE_DESCRIBE(App::MappingNotificationsSettings) { ENGINE_FIELD(m_Items); }

namespace App {

engine::DateTime TimeEventSettingsItem::GetDateTimeNow() const { return DateTimeService::Now(); }

bool TimeEventSettingsItem::IsBetween() const {
    const auto start = Start(), end = End();
    // The tests for both dates come first because `*start` and `*end` may be used only when
    // filled.
    return start && end && DateTimeUtils::IsBetweenInterval(*start, *end, GetDateTimeNow());
}

bool TimeEventSettingsItem::IsBefore() const {
    const auto start = Start();
    // A start that cannot be read counts as still to come. At the very second of the start this is
    // already false, which fits the inclusive IsBetween.
    return !start || *start > GetDateTimeNow();
}

bool TimeEventSettingsItem::IsBeforeAction() const {
    const auto start = StartAction();
    return !start || *start > GetDateTimeNow();
}

bool TimeEventSettingsItem::IsAfter() const {
    const auto end = End();
    // An unreadable end counts as past, so with two unreadable dates IsBefore and IsAfter are both
    // true and IsBetween is false.
    return !end || *end < GetDateTimeNow();
}

// Empty dates are passed over; text is reported only if it is there and DateTime::Read turns it
// down.
void GameEventItemsSettingsAsset::Check() const {
    for (const GameEventSettingsItem& event : items)
        for (const std::string* date : {&event.m_Start, &event.m_End, &event.m_StartAction})
            if (!date->empty() && !engine::DateTime::Read(*date))
                engine::Raise(
                    engine::FormatFixed("{0}: \"{1}\" is no date such as 2026-12-24 18:00:00", event.ID(), *date));
}

// Null if no entry has the key. The pointer leads into `m_Items`, so do not keep it across Clear.
const MappingFileItemSettings* MappingNotificationsSettings::operator[](std::string_view id) const {
    return m_Items.Find([&](const MappingFileItemSettings& item) { return item.ID() == id; });
}

}
