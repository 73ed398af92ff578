#pragma once
#include "engine/core/Ref.h"

namespace engine {
class Text;
}

namespace App {

struct TextHelper {
    /// Shows the text of an id, and behind it a text of the caller's own. A `LocalizedText` beside it does so itself
    /// and is switched off for an own text.
    static void SetText(const engine::Ref<engine::Text>& text, int textID, bool isUpperCase = false,
                        const std::string& addCustomText = {});
};

}
