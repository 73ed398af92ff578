#pragma once
#include "engine/core/List.h"

namespace App {

struct PromoCodeUtils {
    /// Random capital letters and digits; none of the existing codes.
    static std::string GenerateCode(int length, const engine::List<std::string>& existing);
};

}
