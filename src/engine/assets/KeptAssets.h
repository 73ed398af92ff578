#pragma once

namespace engine {

class Asset;

/// Loads each mesh, texture, sound and other asset that nothing changes only once in a process: for tests, which start
/// the game many times.
void KeepImmutableAssets();
bool KeepsImmutableAssets();
bool IsKept(const Asset& asset);

}
