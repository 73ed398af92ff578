#pragma once

namespace App {

/// A gameplay screen on which Escape, the key for both pause and back, sometimes means back.
struct IPauseKeyTaker {
    virtual ~IPauseKeyTaker() = default;
    /// True when the screen has used this press itself, so that the game does not pause.
    virtual bool TakePauseKey() = 0;
};

}
