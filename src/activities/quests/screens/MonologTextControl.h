#pragma once
#include "activities/quests/screens/Typewriter.h"
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Text;
}

namespace App {

/// A speech box that types its text in real time, page after page, and may hide itself afterwards.
class MonologTextControl final : public engine::Component {
    ENGINE_TYPE(MonologTextControl)
public:
    void Initialize(std::string text);
    void Show();
    /// By its owner, once a frame.
    void Refresh();
    void Hide() { Sceneling()->SetActive(false); }
    bool IsActive() const { return IsActiveAndEnabled(); }
    /// Completes the page; false when none was being typed.
    bool StopTyping() { return m_Typewriter.Stop(); }
    std::string Content() const { return m_Typewriter.Content(); }

private:
    enum class State : int32_t { Typing, Done, WaitingToHide };
    void Type();

    engine::Ref<engine::Text> textContent;
    int symbolsPerSecond = 20;
    bool isHideAfterTyping = true;
    int hideInSecondsAfterTyping = 2;   ///< game time
    bool isShowColorAfterTyping = true; ///< typed without its colour tags; they show at the end, unless it hides

    std::string originalText, textDescription;
    engine::List<std::string> pages; ///< still to type
    Typewriter m_Typewriter;
    State state = State::Typing;
    DurationTimer waitingTimer;
};

}
