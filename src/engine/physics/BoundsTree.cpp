/*
 * Keeps Bullet's dynamic box trees well shaped, so that queries visit few nodes. Insert and Update
 * both end in Reinsert, which unhooks a leaf together with its parent node, finds the cheapest
 * place by surface area and hooks both in there. Ancestors are then refitted, with rotations on
 * the way up. Nodes are reused, so leaf pointers held by callers stay valid.
 */
#include "engine/physics/BoundsTree.h"

namespace engine::BoundsTree {

namespace {

float Area(const btDbvtVolume& box) {
    const btVector3 size = box.Lengths();
    return size.x() * size.y() + size.y() * size.z() + size.z() * size.x();
}

float MergedArea(const btDbvtNode* a, const btDbvtNode* b) {
    btDbvtVolume both;
    Merge(a->volume, b->volume, both);
    return Area(both);
}

/// Where the parent, or the tree, points at the node.
btDbvtNode*& LinkTo(btDbvt& tree, const btDbvtNode* node) {
    return node->parent ? node->parent->childs[node->parent->childs[1] == node] : tree.m_root;
}

/// Swaps a child with a grandchild on the other side, if that makes the grandchild's parent smaller.
void Rotate(btDbvtNode* node) {
    float bestGain = 0;
    btDbvtNode **child = nullptr, **grandchild = nullptr;
    for (int side = 0; side < 2; ++side) {
        btDbvtNode* other = node->childs[1 - side];
        if (other->isleaf()) continue;
        for (int i = 0; i < 2; ++i) {
            // The other child will hold the swapped child and the grandchild that stays. The
            // node's own box does not change, so only this one counts.
            const float gain = Area(other->volume) - MergedArea(node->childs[side], other->childs[1 - i]);
            if (!(gain > bestGain)) continue;
            bestGain = gain;
            child = &node->childs[side];
            grandchild = &other->childs[i];
        }
    }
    if (!child) return;
    btDbvtNode* inner = (*grandchild)->parent;
    std::swap((*child)->parent, (*grandchild)->parent);
    std::swap(*child, *grandchild);
    Merge(inner->childs[0]->volume, inner->childs[1]->volume, inner->volume);
}

/// Up to the first ancestor whose box stays as it is, or with `rotates` up to the root.
void Refit(btDbvtNode* node, bool rotates) {
    for (; node; node = node->parent) {
        const btDbvtVolume before = node->volume;
        Merge(node->childs[0]->volume, node->childs[1]->volume, node->volume);
        if (rotates)
            Rotate(node);
        else if (!NotEqual(before, node->volume))
            return;
    }
}

btDbvtNode* BestSibling(btDbvtNode* node, const btDbvtNode* leaf) {
    // Stopping at a node costs a new parent box there; descending costs the node's growth plus the
    // cost below. The merged box is in both and cancels out, which leaves the node's own area to
    // compare. For an inner child this is a lower bound.
    const auto costBelow = [&](const btDbvtNode* child) {
        return MergedArea(child, leaf) - (child->isleaf() ? 0 : Area(child->volume) - Area(leaf->volume));
    };
    while (!node->isleaf()) {
        const float left = costBelow(node->childs[0]), right = costBelow(node->childs[1]);
        if (Area(node->volume) < std::min(left, right)) break;
        node = node->childs[right < left];
    }
    return node;
}

/// The leaf takes its parent node along to its new place.
void Reinsert(btDbvt& tree, btDbvtNode* leaf) {
    btDbvtNode* parent = leaf->parent;
    // A lone leaf is the root and is already in place.
    if (!parent) return;
    btDbvtNode* sibling = parent->childs[parent->childs[0] == leaf];
    LinkTo(tree, parent) = sibling;
    sibling->parent = parent->parent;
    Refit(sibling->parent, false);

    sibling = BestSibling(tree.m_root, leaf);
    // The link must be changed first, because LinkTo finds it through the sibling's old parent.
    LinkTo(tree, sibling) = parent;
    parent->parent = std::exchange(sibling->parent, parent);
    parent->childs[0] = sibling;
    parent->childs[1] = leaf;
    Refit(parent, true);
}

}

btDbvtNode* Insert(btDbvt& tree, const btDbvtVolume& box, void* data) {
    btDbvtNode* leaf = tree.insert(box, data);
    Reinsert(tree, leaf);
    return leaf;
}

void Update(btDbvt& tree, btDbvtNode* leaf, btDbvtVolume box, float margin, const btVector3& ahead) {
    // Small movements within the enlarged box cost nothing.
    if (leaf->volume.Contain(box)) return;
    box.Expand({margin, margin, margin});
    // Grows only in the direction of travel: 0 to 1 with margin 0.1 and 2 ahead becomes -0.1 to
    // 3.1.
    box.SignedExpand(ahead);
    leaf->volume = box;
    Reinsert(tree, leaf);
}

}
