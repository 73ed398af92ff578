#pragma once
#include "engine/assets/Asset.h"

namespace engine {

class TreeNode;

/// A ".tree.json" file: see docs/ai.md. A file with any fault fails to load.
class BehaviourTree final : public Asset {
    ENGINE_TYPE(BehaviourTree)
public:
    BehaviourTree();
    ~BehaviourTree() override;

    /// Raises an error that names file and line of each fault.
    static Held<BehaviourTree> Parse(std::string text, std::string fileName);
    /// A copy of all nodes, not bound to an owner yet.
    std::unique_ptr<TreeNode> Instantiate() const;

private:
    friend struct TreeFile;
    std::unique_ptr<TreeNode> m_Root;
};

}
