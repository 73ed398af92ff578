#pragma once
#include <BulletCollision/BroadphaseCollision/btDbvt.h>

/// Insertion into the library's AABB tree by the surface area heuristic. Its own picks the nearer child, so that in a
/// large scene, whose colliders come street by street and between a few huge ones, every query visits many more nodes.
namespace engine::BoundsTree {

btDbvtNode* Insert(btDbvt& tree, const btDbvtVolume& box, void* data);
/// Does nothing while the leaf's box still contains the new one; otherwise the leaf gets that box with a margin, and
/// with the room that it is about to need.
void Update(btDbvt& tree, btDbvtNode* leaf, btDbvtVolume box, float margin = 0, const btVector3& ahead = {0, 0, 0});

}
