#pragma once

namespace App {

struct DeveloperKeyShortcutsController {
    /// For developers, each frame: Q with the left control and shift keys wipes all progress and starts the game anew.
    static void Update();
};

}
