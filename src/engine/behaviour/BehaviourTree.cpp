/*
 * Turns JSON text into a tree of nodes and hands out copies of it. The asset loader and Parse
 * share one path: the nodes are built from the described types, then the same JSON is walked again
 * for what those types cannot tell. Both passes collect their faults in one reader, and any fault
 * raises a single error that lists them all.
 */
#include "engine/behaviour/BehaviourTree.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Authored.h"
#include "engine/behaviour/TreeNode.h"

ENGINE_DESCRIBE(engine::BehaviourTree) {}

namespace engine {

/// Reads a tree and checks what the described types alone cannot: bindings and missing children.
struct TreeFile {
    static std::unique_ptr<BehaviourTree> Read(Json file) {
        RecordReader reader(RecordForm::Authored);
        if (!file.IsObject() || !file["root"]) file.Fail("a tree needs a \"root\"");
        for (const Json member : file)
            if (member.Key() != "root" && member.Key() != "variables")
                reader.Fault(member, "a tree has only \"variables\" and \"root\"");
        auto tree = std::make_unique<BehaviourTree>();
        tree->m_Root.reset(static_cast<TreeNode*>(reader.ReadObject(file["root"], &TreeNode::StaticType()).release()));
        CheckNode(reader, file["root"], file["variables"]);

        std::string faults;
        for (const std::string& fault : reader.Faults()) faults += (faults.empty() ? "" : "\n") + fault;
        if (!faults.empty()) Raise(faults);
        return tree;
    }

    // Walks the JSON rather than the built nodes, so that a fault can point at the member that
    // caused it.
    static void CheckNode(RecordReader& reader, Json node, Json variables) {
        if (node.Is() == Json::Kind::Null) return reader.Fault(node, "a node should stand here");
        const Type* type = node.IsObject() && node["type"].IsText() ? Type::Find(node["type"].Text()) : nullptr;
        if (!type) return; // the reader has reported it
        // Only asked of types that have such a field. An empty list counts as missing: Parallel,
        // for one, ticks its first child without looking.
        for (const char* required : {"child", "children", "tree"})
            if (type->FindField(required) && (!node[required] || (node[required].IsList() && !node[required].Count())))
                reader.Fault(node, "a " + type->Name() + " needs \"" + required + "\"");
        for (const Json member : node) {
            const Field* field = type->FindField(member.Key());
            if (!field) continue;
            const ValueType& value = *field->value;
            if (value.kind == ValueType::Kind::Polymorphic) {
                CheckNode(reader, member, variables);
            } else if (value.element && value.element->kind == ValueType::Kind::Polymorphic) {
                for (const Json child : member) CheckNode(reader, child, variables);
            } else if (value.kind == ValueType::Kind::Custom && member.IsText() && member.Text().starts_with('$')) {
                // "$speed" needs a "speed" entry under "variables" whose text equals the name of
                // the field's value type; with no "variables" at all the empty Json fails the same
                // test.
                const std::string name(member.Text().substr(1));
                const Json kind = variables.IsObject() ? variables[name] : Json();
                if (!kind.IsText() || kind.Text() != value.name)
                    reader.Fault(member, "\"variables\" must declare \"" + name + "\": \"" + value.name + "\"");
            }
        }
    }
};

namespace {

// The first step's result reaches the second as a void pointer, so the cast there must match what
// ReadContent returns.
const AssetLoader s_Trees(
    {".tree.json"}, [](const std::string& path) -> std::shared_ptr<void> { return ReadContent(path); },
    [](const std::string&, std::shared_ptr<void> data) -> Asset* {
        return TreeFile::Read(static_cast<JsonDocument*>(data.get())->Root()).release();
    });

}

// Defined here, where TreeNode is a complete type, as the unique_ptr to it needs.
BehaviourTree::BehaviourTree() = default;
BehaviourTree::~BehaviourTree() = default;

Held<BehaviourTree> BehaviourTree::Parse(std::string text, std::string fileName) {
    return TreeFile::Read(JsonDocument(std::move(text), std::move(fileName)).Root()).release();
}

// Copying leaves m_Root untouched, so each owner's nodes keep their own running state.
std::unique_ptr<TreeNode> BehaviourTree::Instantiate() const {
    if (!m_Root) Raise("The behaviour tree '" + Name() + "' is empty");
    return std::unique_ptr<TreeNode>(static_cast<TreeNode*>(CopyObject(*m_Root)));
}

}
