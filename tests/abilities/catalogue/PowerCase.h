#pragma once
#include "support/PowerStage.h"

/// One row of the test over the whole catalogue (`PowerCatalogue.h`).
struct PowerCase {
    enum class Aim { Person, Ground, Car, Nothing }; ///< Ground: at the person's feet
    using Step = std::function<void(PowerStage&)>;

    const char* id;
    /// Asked each frame after the button goes down, until it holds.
    std::function<bool(PowerStage&)> effect;
    Aim aim = Aim::Ground;
    engine::Vector3 personAt{0, 0, 9}; ///< from the hero, who faces +z
    engine::Vector3 carAt{4, 0, 10};
    float pictureAt = 1; ///< seconds after the button goes down
    float limit = 10;    ///< seconds for the effect, and again for the power to end
    Step prepare;        ///< before each use: hurt the hero, put on an exoskeleton, ...
    Step trigger;        ///< in place of the button, for passives and powers of others; then energy is not checked
    Step follow;         ///< right after the picture: further presses
};

inline void PrintTo(const PowerCase& row, std::ostream* out) { *out << row.id; }

/// A family of powers. Each has a folder beside this file, so that they run side by side.
using PowerCases = std::vector<PowerCase>;
