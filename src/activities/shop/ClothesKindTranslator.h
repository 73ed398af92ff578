#pragma once
#include "foundation/records/ClothesKind.h"

namespace App {

/// The names of clothes kinds in the player's language.
struct ClothesKindTranslator {
    static int GetTextID(ClothesKind kind); ///< 0 for a kind without a text
    /// The enumerator's name for a kind without a text.
    static std::string Translate(ClothesKind kind);
};

}
