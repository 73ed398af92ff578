#pragma once

namespace App {

/// Silences the world behind the screens.
class AudioSourcePauseManager {
public:
    void SetPauseByView(bool isGameplayView);
};

}
