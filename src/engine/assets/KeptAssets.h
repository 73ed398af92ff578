#pragma once

namespace engine {

class Asset;

/// Reads each file of content only once in a process, and makes each mesh, texture, sound and other asset that nothing
/// changes only once, with its collision shapes: for tests, which start the game many times. Memory grows
/// with all they have seen.
void KeepImmutableAssets(bool isKeeping = true);
bool KeepsImmutableAssets();
bool IsKept(const Asset& asset);

}
