/*
 * Describes log presets to the engine and answers whether a category lets a kind of message
 * through.
 */
#include "engine/core/Text.h"
#include "util/data/LogPreset.h"

ENGINE_DESCRIBE_ENUM(App::LogCategory) {
    using App::LogCategory;
// Turns each listed category into its name and number, so the description follows LOG_CATEGORIES
// by itself.
#define LOG_CATEGORY(name) {#name, int(LogCategory::name)},
    type.values = {LOG_CATEGORIES(LOG_CATEGORY)};
#undef LOG_CATEGORY
}
ENGINE_DESCRIBE(App::LogPresetItem) {
    type.Field("Category", &LogPresetItem::Category);
    type.Field("Info", &LogPresetItem::Info);
    type.Field("Warning", &LogPresetItem::Warning);
    type.Field("Error", &LogPresetItem::Error);
}
ENGINE_DESCRIBE(App::LogPreset) { type.Field("Presets", &LogPreset::Presets); }

namespace App {

std::string LogPresetItem::ToText() const {
    return engine::FormatFixed("{0} Info: '{1}' Warning: '{2}' Error: '{3}'", engine::EnumText(Category), Info, Warning, Error);
}

// One requested kind that is switched on is enough: asking for info and warning succeeds with only
// Warning set. A category without a preset gives false.
bool LogPreset::IsDefined(LogCategory category, bool isLog, bool isWarning, bool isError) const {
    const LogPresetItem* item = Presets.Find([&](const LogPresetItem& preset) { return preset.Category == category; });
    return item && ((isLog && item->Info) || (isWarning && item->Warning) || (isError && item->Error));
}

}
