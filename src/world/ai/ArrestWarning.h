#pragma once
#include "world/characters/Speech.h"

namespace App {

/// What a wanted driver hears before an officer pulls him out; until then he may still drive off or get out.
struct ArrestWarning {
    static constexpr float Duration = 3.5f; ///< seconds
    static void Say(const engine::Ref<engine::Sceneling>& officer) {
        constexpr std::array Texts{70768, 70769, 70770, 70771, 71320, 71321, 71322, 71323, 71324, 71325, 71326, 71327};
        Speech::SayNext(officer, Texts, 0);
    }
};

}
