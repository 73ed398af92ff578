#pragma once
#include "engine/core/Ref.h"

namespace App {

class GameplayDirector;

/// For questions that come by themselves: they wait until the hero stands about, and nobody and nothing wants anything
/// from him.
class QuietMoment {
public:
    /// Called each frame. True once it has been quiet for longer than so many seconds.
    bool Lasts(const engine::Ref<GameplayDirector>& director, float seconds, float deltaTime) {
        m_QuietFor = IsQuiet(director) ? m_QuietFor + deltaTime : 0;
        return m_QuietFor > seconds;
    }

private:
    static bool IsQuiet(const engine::Ref<GameplayDirector>& director);

    float m_QuietFor = 0; ///< seconds
};

}
