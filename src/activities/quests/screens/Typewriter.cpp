/*
 * Cuts a text into pages and reveals one page a letter at a time. Start stores the page and types
 * its first letter at once; Update then counts the wait down and calls TypeNext when it runs out.
 * m_Shown is a byte offset that the methods share: Content ends there and Laid begins its unseen
 * part there.
 */
#include "activities/quests/screens/Typewriter.h"
#include "foundation/app/localization/LocalizationManager.h"

namespace App {

engine::List<std::string> Typewriter::SplitIntoPages(std::string_view text) {
    engine::List<std::string> pages;
    const std::string lines = LocalizationManager::ReplaceNewLines(text);
    // "a\r\nb" gives the pages "a" and "b": the empty piece between the two break characters is
    // skipped.
    for (size_t start = 0, end; start < lines.size(); start = end + 1) {
        end = std::min(lines.find_first_of("\r\n", start), lines.size());
        if (end > start) pages.Add(lines.substr(start, end - start));
    }
    return pages;
}

void Typewriter::Start(std::string page, int symbolsPerSecond) {
    m_Page = std::move(page);
    m_Shown = 0;
    // A speed below 1 counts as 1, which also avoids a division by zero.
    m_Interval = 1.0f / float(std::max(symbolsPerSecond, 1));
    TypeNext();
}

void Typewriter::Update(float deltaTime) {
    if (m_IsTyping && (m_Wait -= deltaTime) <= 0) TypeNext();
}

void Typewriter::TypeNext() {
    // Judged before the step, so typing ends one interval after the last letter appears.
    m_IsTyping = m_Shown < m_Page.size();
    m_Wait = m_Interval;
    // Handles several tags in a row; a '<' without a later '>' counts as a letter.
    while (m_Shown < m_Page.size() && m_Page[m_Shown] == '<' && m_Page.find('>', m_Shown) != std::string::npos)
        m_Shown = m_Page.find('>', m_Shown) + 1;
    if (m_Shown < m_Page.size()) ++m_Shown;
    while (m_Shown < m_Page.size() && (m_Page[m_Shown] & 0xc0) == 0x80) ++m_Shown; // the rest of a UTF-8 sequence
}

std::string Typewriter::Laid() const {
    std::string rest;
    for (size_t at = m_Shown; at < m_Page.size(); ++at) {
        const size_t end = m_Page[at] == '<' ? m_Page.find('>', at) : std::string::npos;
        if (end != std::string::npos)
            at = end;
        else
            rest += m_Page[at];
    }
    // The two zeros at the end of the colour are its alpha, so the rest takes up room unseen. Its
    // tags were left out above.
    return rest.empty() ? Content() : Content() + "<color=#00000000>" + rest + "</color>";
}

bool Typewriter::Stop() {
    m_Shown = m_Page.size();
    return std::exchange(m_IsTyping, false);
}

}
