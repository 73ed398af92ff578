#pragma once
#include "engine/core/List.h"
#include "engine/core/Map.h"

namespace App {

/// Reads tables of texts: a line is an id, a blank and the text. All other lines count for nothing.
class LocalizationValidator {
public:
    /// Logs every English id that another language lacks.
    void Validate() const;

    /// In place of what the map holds; a missing table leaves it as it is.
    static void Load_Internal(std::string_view language, engine::Map<int, std::string>& database);
    /// The later line of an id counts.
    static void CreateDatabase(const engine::List<std::string_view>& lines, engine::Map<int, std::string>& database);
    /// Without empty ones.
    static engine::List<std::string_view> SplitLines(std::string_view text);
};

}
