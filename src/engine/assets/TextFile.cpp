/*
 * Loads .txt files as TextFile assets: the first function reads and checks the bytes, and the
 * second copies them into a new asset.
 */
#include "engine/assets/TextFile.h"
#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::TextFile) { ENGINE_FIELD(m_Text); }

namespace engine {
namespace {

const AssetLoader s_Texts(
    {".txt"},
    [](const std::string& path) -> std::shared_ptr<void> {
        std::ifstream file(path, std::ios::binary);
        auto text = std::make_shared<std::string>(std::istreambuf_iterator(file), std::istreambuf_iterator<char>());
        // Buffer iterators set no failure at the end of a file, so this catches one that could not
        // be opened.
        if (!file) Raise("cannot be read");
        if (text->empty() || text->find('\0') != text->npos) Raise("is damaged: it holds no text");
        if (text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3); // the UTF-8 byte order mark
        return text;
    },
    [](const std::string&, std::shared_ptr<void> data) -> Asset* {
        auto* file = new TextFile;
        file->SetText(*static_cast<std::string*>(data.get()));
        return file;
    });

}
}
