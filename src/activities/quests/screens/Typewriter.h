#pragma once
#include "engine/core/List.h"

#include <string>

namespace App {

/// Reveals a text letter by letter, at most one each frame. A markup tag appears whole, with the letter that follows
/// it.
class Typewriter {
public:
    /// At line breaks and at a written backslash-n; empty pages are dropped.
    static engine::List<std::string> SplitIntoPages(std::string_view text);

    void Start(std::string page, int symbolsPerSecond);
    /// Once a frame, with real seconds.
    void Update(float deltaTime);
    /// Shows the whole page. False when it was not typing.
    bool Stop();
    bool IsTyping() const { return m_IsTyping; }
    std::string Content() const { return m_Page.substr(0, m_Shown); }
    /// With the rest of the page, unseen: each word stands from its first letter on where it will stay.
    std::string Laid() const;

private:
    void TypeNext();

    std::string m_Page;
    size_t m_Shown = 0;               ///< bytes
    float m_Interval = 0, m_Wait = 0; ///< seconds
    bool m_IsTyping = false;
};

}
