/*
 * Types a text page by page and then either leaves it standing or hides it after a wait.
 * Initialize prepares the text, Show cuts it into pages and resets the typing, and each Refresh
 * then advances the state by one step.
 */
#include "activities/quests/screens/MonologTextControl.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/util/text/TextTagParser.h"

ENGINE_DESCRIBE(App::MonologTextControl) {
    ENGINE_FIELD(textContent);
    ENGINE_FIELD(symbolsPerSecond);
    ENGINE_FIELD(isHideAfterTyping);
    ENGINE_FIELD(hideInSecondsAfterTyping);
    ENGINE_FIELD(isShowColorAfterTyping);
}

namespace App {

void MonologTextControl::Initialize(std::string text) {
    TextTagParser textTagParser;
    if (isShowColorAfterTyping) textTagParser.RegisterTag<ColorTextTag>();
    // Must read the text before the next line moves it away.
    textDescription = textTagParser.ReplaceTags(text);
    originalText = std::move(text);
}

void MonologTextControl::Show() {
    Sceneling()->SetActive(true);
    state = State::Typing;
    m_Typewriter = {};
    pages = Typewriter::SplitIntoPages(textDescription);
}

void MonologTextControl::Refresh() {
    if (!IsActive()) return;
    if (state == State::Typing)
        Type();
    else if (state == State::Done && isShowColorAfterTyping)
        textContent->SetText(originalText);
    else if (state == State::WaitingToHide && waitingTimer.Done())
        Hide();
}

void MonologTextControl::Type() {
    if (m_Typewriter.IsTyping()) {
        m_Typewriter.Update(engine::Time::UnscaledDelta());
    } else if (!pages.IsEmpty()) {
        m_Typewriter.Start(pages[0], symbolsPerSecond);
        // Pages leave the list as they start, so an empty list means the last one is already under
        // way.
        pages.RemoveAt(0);
    } else if (!Content().empty()) {
        // Reached when the last page has stopped typing; with an empty Content the state stays
        // Typing.
        state = isHideAfterTyping ? State::WaitingToHide : State::Done;
        waitingTimer.Run(float(hideInSecondsAfterTyping));
    }
    textContent->SetText(m_Typewriter.Laid());
}

}
