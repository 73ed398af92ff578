#pragma once
#include <BulletCollision/BroadphaseCollision/btDbvt.h>

/// Insertion into the library's AABB tree by the surface area heuristic. Its own picks the nearer child, so that in a
/// large scene, whose colliders come street by street and between a few huge ones, every query visits many more nodes.
namespace engine::BoundsTree {

btDbvtNode* Insert(btDbvt& tree, const btDbvtVolume& box, void* data);
/// Does nothing while the leaf's box still contains the new one; otherwise the leaf gets that box with a margin.
void Update(btDbvt& tree, btDbvtNode* leaf, btDbvtVolume box, float margin);

}
