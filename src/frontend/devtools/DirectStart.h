#pragma once

namespace App {

/// Runs the normal start-up to the main menu and then loads the scene with this id of the scene settings, stepping the
/// loop itself. A first-run tutorial is skipped. Returns once that scene runs; false when it does not.
bool StartInScene(const std::string& sceneID);
/// The same without the menu, in a fraction of the time. What later scenes take over from it, the music, is missing.
bool StartPastMenu(const std::string& sceneID);

}
