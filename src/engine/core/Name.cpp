/*
 * Keeps one table of texts for the whole process, where the id of a name is its position. The
 * constructor finds or adds a text and `Text` reads it back, both under one mutex; id 0 is the
 * empty text.
 */
#include "engine/core/Name.h"

namespace engine {
namespace {

// A deque does not move its strings when it grows at the end, so the views used as keys in `ids`
// and the references from `Text` stay valid.
struct Names {
    std::mutex mutex;
    std::deque<std::string> texts{""};
    std::unordered_map<std::string_view, uint32_t> ids{{"", 0}};
};

Names& All() {
    static Names& names = *new Names; // outlives every static that still asks for a text
    return names;
}

}

Name::Name(std::string_view text) {
    if (text.empty()) return;
    Names& names = All();
    std::lock_guard lock(names.mutex);
    if (auto found = names.ids.find(text); found != names.ids.end()) {
        m_Id = found->second;
        return;
    }
    m_Id = uint32_t(names.texts.size());
    names.ids.emplace(names.texts.emplace_back(text), m_Id);
}

const std::string& Name::Text() const {
    Names& names = All();
    std::lock_guard lock(names.mutex);
    return names.texts[m_Id];
}

}
