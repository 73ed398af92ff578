#pragma once

namespace engine {

class Asset;

/// Reads each file of content only once in a process, and makes each mesh, texture, sound and other asset that nothing
/// changes only once, with its collision shapes: for tests, which start the game many times.
void KeepImmutableAssets();
bool KeepsImmutableAssets();
bool IsKept(const Asset& asset);

}
