#pragma once
#include "world/characters/Speech.h"

namespace App {

/// What a wanted driver hears before an officer pulls him out; until then he may still drive off or get out.
struct ArrestWarning {
    static constexpr float Duration = 3.5f; ///< seconds
    static void Say(const engine::Ref<engine::Sceneling>& officer) {
        constexpr int FirstText = 70768, Count = 4;
        Speech::SayNext(officer, FirstText, Count, 0);
    }
};

}
