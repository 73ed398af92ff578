#pragma once
#include "engine/core/Text.h"

namespace App {

/// A record's name in upper case; without a name, its id less every "car.".
inline std::string RowTitle(const std::string& name, std::string id) {
    if (!name.empty()) return engine::ToUpper(name);
    constexpr std::string_view Prefix = "car.";
    for (size_t at = id.find(Prefix); at != id.npos; at = id.find(Prefix, at)) id.erase(at, Prefix.size());
    return engine::ToUpper(id);
}

}
