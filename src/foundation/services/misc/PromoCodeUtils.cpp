#include "foundation/services/misc/PromoCodeUtils.h"
#include "engine/core/Error.h"
#include "engine/math/Random.h"

namespace App {

std::string PromoCodeUtils::GenerateCode(int length, const engine::List<std::string>& existing) {
    static constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    for (int attempt = 0; attempt < 10000; ++attempt) {
        std::string code;
        for (int i = 0; i < length; ++i) code += letters[size_t(engine::Random::Range(0, int(letters.size())))];
        if (!existing.Contains(code)) return code;
    }
    engine::Raise("Nearly all codes of this length are taken");
}

}
