/*
 * Holds the parts of the activity entities that need no template: times as text, the late merge of
 * a cloud copy, and the text for the log. A time must be read with the encoding that wrote it,
 * because the compact form has a pattern of its own.
 */
#include "foundation/save/activities/ActivitySaveEntity.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "foundation/save/cloud/ICloudDataSynchronizer.h"

namespace App {

using engine::DateTime;

// 5 March 2024, 07:08:09 becomes 20240305070809.
static constexpr const char* CompactTimePattern = "yyyyMMddHHmmss";

std::string TimeText::Write(DateTime time, TimeEncoding encoding) {
    switch (encoding) {
    case TimeEncoding::Compact: return time.ToText(CompactTimePattern, engine::Culture::Fixed);
    case TimeEncoding::InvariantGeneral: return time.ToText("MM/dd/yyyy HH:mm:ss", engine::Culture::Fixed);
    case TimeEncoding::LocalGeneral: break;
    }
    return time.ToText("G",
                       engine::Culture::Fixed); // the same in every language, so that a change of it loses no timer
}

std::optional<DateTime> TimeText::Read(std::string_view text, TimeEncoding encoding, DateTime::Clock clock) {
    auto time = encoding == TimeEncoding::Compact ? DateTime::Read(text, CompactTimePattern) : DateTime::Read(text);
    // The text names no zone, so the clock is set after parsing and the hour is not shifted: 07:08
    // stays 07:08 on either clock.
    if (time) time->clock = clock;
    return time;
}

void detail::MergePendingCloudSlot(SaveEntities& saveEntities, SlotType slotType) {
    if (!MergeHelper::IsRequiredMerge(saveEntities, slotType)) return;
    CloudSaveSlots& slots = saveEntities.CloudDataSynchronizer()->CloudSaveSlots();
    // A slot type that is not in the list is passed over.
    if (const SlotBase* slot = slots.FindItem(slotType)) slot->MergeCloudData(saveEntities, slots, true);
}

std::string detail::DumpText(const AbstractSaveEntity& entity, const char* name) {
    // Reads the store and not the member, so a change that is not saved yet does not show in the
    // dump.
    const engine::Preferences::Value value = entity.Store().Get(entity.GetFullParamKey(name));
    // Stays empty when the value is none of the three types below.
    std::string text;
    if (const int* number = std::get_if<int>(&value)) text = std::to_string(*number);
    if (const float* number = std::get_if<float>(&value)) text = engine::FormatFixed("{0}", *number);
    if (const std::string* stored = std::get_if<std::string>(&value)) text = *stored;
    return engine::FormatFixed("  {0}: {1}", name, text);
}

void detail::DumpActivityValues(const std::string& entityKey, const std::string& settingsID,
                                const std::string& values) {
    engine::Log::Info("EntityKey: {0} SettingsID {1}{2}", entityKey, settingsID, values);
}

}
