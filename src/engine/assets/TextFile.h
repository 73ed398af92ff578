#pragma once
#include "engine/assets/Asset.h"

namespace engine {

/// Plain text that ships with the game: a ".txt" file.
class TextFile final : public Asset {
    ENGINE_TYPE(TextFile)
public:
    const std::string& Text() const { return m_Text; }
    void SetText(std::string text) { m_Text = std::move(text); }

private:
    std::string m_Text;
};

}
