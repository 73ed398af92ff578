#include "engine/core/Json.h"

namespace engine {
namespace {

bool IsNumberList(Json value) { return value.IsList() && (value[0].IsNumber() || IsNumberList(value[0])); }

bool IsMergeable(Json value) { return value.IsObject() || (value.IsList() && !IsNumberList(value)); }

/// What tells a member or a list item from its siblings; empty for items that are only appended.
std::string_view IdentityOf(Json container, Json item) {
    if (container.IsObject()) return item.Key();
    if (!item.IsObject()) return {};
    for (const char* key : {"id", "name"})
        if (item[key].IsText()) return item[key].Text();
    return {};
}

/// The children of all containers in order of first appearance, those with one identity together.
std::vector<std::vector<Json>> GroupChildren(std::span<const Json> containers) {
    std::vector<std::vector<Json>> groups;
    std::unordered_map<std::string_view, size_t> earlier;
    for (const Json container : containers) {
        const size_t firstNew = groups.size();
        for (const Json child : container) {
            const std::string_view identity = IdentityOf(container, child);
            const size_t index =
                identity.empty() ? groups.size() : earlier.emplace(identity, groups.size()).first->second;
            // Duplicates inside one file stay apart, so that the reader can report them.
            if (index < firstNew)
                groups[index].push_back(child);
            else
                groups.push_back({child});
        }
    }
    return groups;
}

}

JsonDocument JsonDocument::Merge(std::span<const JsonDocument> documents) {
    std::vector<Json> roots;
    for (const JsonDocument& document : documents) roots.push_back(document.Root());
    JsonDocument merged;
    merged.AppendMerged(roots);
    return merged;
}

void JsonDocument::AppendMerged(std::span<const Json> values) {
    // A value that cannot merge with those before it replaces them.
    size_t first = values.size() - 1;
    while (first > 0 && IsMergeable(values[first]) && IsMergeable(values[first - 1]) &&
           values[first - 1].Is() == values[first].Is())
        --first;
    values = values.subspan(first);
    const Json value = values.front();

    const auto store = [&](std::string_view text) {
        m_Data->text += text;
        return uint32_t(m_Data->text.size() - text.size());
    };
    auto& files = m_Data->files;
    Json::Node node = *value.m_Node;
    node.file = uint16_t(std::ranges::find(files, value.File()) - files.begin());
    if (node.file == files.size()) files.push_back(value.File());
    node.key = store(value.Key());
    if (value.IsText() || value.IsNumber()) node.text = store(value.Raw());

    const size_t index = m_Data->nodes.size();
    m_Data->nodes.push_back(node);
    if (value.IsObject() || value.IsList()) {
        const auto groups = GroupChildren(values);
        for (const auto& group : groups) AppendMerged(group);
        m_Data->nodes[index].count = uint32_t(groups.size());
    }
    m_Data->nodes[index].next = uint32_t(m_Data->nodes.size());
}

}
