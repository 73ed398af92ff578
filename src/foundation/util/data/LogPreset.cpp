/*
 * Describes the log categories and presets by name and answers whether a message is wanted. The
 * category names come from the same list macro as the enumeration, so the two stay in step.
 */
#include "foundation/util/data/LogPreset.h"
#include "engine/core/Text.h"

ENGINE_DESCRIBE_ENUM(App::LogCategory) {
    using App::LogCategory;
#define LOG_CATEGORY(name) {#name, int(LogCategory::name)},
    type.values = {LOG_CATEGORIES(LOG_CATEGORY)};
#undef LOG_CATEGORY
}
ENGINE_DESCRIBE(App::LogPresetItem) {
    ENGINE_FIELD(Category);
    ENGINE_FIELD(Info);
    ENGINE_FIELD(Warning);
    ENGINE_FIELD(Error);
}
ENGINE_DESCRIBE(App::LogPreset) { ENGINE_FIELD(Presets); }

namespace App {

std::string LogPresetItem::ToText() const {
    return engine::FormatFixed("{0} Info: '{1}' Warning: '{2}' Error: '{3}'", engine::EnumText(Category), Info, Warning,
                               Error);
}

bool LogPreset::IsDefined(LogCategory category, bool isLog, bool isWarning, bool isError) const {
    const LogPresetItem* item = Presets.Find([&](const LogPresetItem& preset) { return preset.Category == category; });
    // A category without an item wants nothing. One match is enough: an item with only Error set
    // answers true when warnings and errors are asked for together.
    return item && ((isLog && item->Info) || (isWarning && item->Warning) || (isError && item->Error));
}

}
