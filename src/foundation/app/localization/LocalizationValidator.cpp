/*
 * Checks the translated text tables against the English one. Each table goes from asset to lines
 * to a map from id to text, and Validate then looks up every English id in each other language.
 * The map for the other language is reused from one round to the next.
 */
#include "foundation/app/localization/LocalizationValidator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/TextFile.h"
#include "engine/core/Log.h"

namespace App {

void LocalizationValidator::Validate() const {
    engine::Map<int, std::string> english, other;
    Load_Internal("en", english);
    for (const char* language : {"fr", "es", "pt", "cs", "zht", "zhs", "de", "it", "ko", "ru", "jp", "vt"}) {
        // Load_Internal leaves the map alone when a table is missing, so without this the ids of
        // the language before would hide the gaps.
        other.Clear();
        Load_Internal(language, other);
        for (const auto [id, text] : english)
            if (!other.Contains(id)) engine::Log::Info("Language = {0}, Missing ID = {1}.", language, id);
    }
}

void LocalizationValidator::Load_Internal(std::string_view language, engine::Map<int, std::string>& database) {
    const std::string path = "Texts/" + std::string(language);
    if (!engine::Assets::Exists(path)) return;
    const auto asset = engine::Assets::Load<engine::TextFile>(path);
    if (!asset) return;
    database.Clear();
    // The lines are views into the asset's text, so the asset must outlive this call; the map gets
    // copies.
    CreateDatabase(SplitLines(asset->Text()), database);
}

void LocalizationValidator::CreateDatabase(const engine::List<std::string_view>& lines,
                                           engine::Map<int, std::string>& database) {
    for (const std::string_view line : lines) {
        const size_t blank = line.find(' ');
        if (blank == line.npos) continue;
        if (const auto id = engine::ReadNumber<int>(line.substr(0, blank)))
            database.Set(*id, std::string(line.substr(blank + 1)));
    }
}

engine::List<std::string_view> LocalizationValidator::SplitLines(std::string_view text) {
    engine::List<std::string_view> lines;
    while (!text.empty()) {
        const std::string_view line = text.substr(0, text.find_first_of("\r\n"));
        if (!line.empty()) lines.Add(line);
        // Takes the line and one break character, so "\r\n" leaves an empty line that is skipped.
        // A last line "2 B" without a break removes 3, not 4.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
    }
    return lines;
}

}
