#pragma once

namespace engine {

/// Gives the next frame more time to finish background loads. Call it in each frame in which the player only waits;
/// otherwise loads get a slice too short to be felt.
void RaiseLoadingPriority();
/// How long this frame may spend on finishing assets, and as long again on making instances of them.
std::chrono::milliseconds LoadingBudget();

bool IsReadingAssets();
bool IsLoadingScene();

}
