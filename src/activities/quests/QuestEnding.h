#pragma once
#include "activities/quests/Gestures.h"
#include "engine/scene/Component.h"

namespace App {

/// What one sees while the result is told: a picture below the quest, which outlives it. Its speaker is there, too,
/// wherever the hero is, and has the last word.
class QuestEnding final : public engine::Component {
    ENGINE_TYPE(QuestEnding)
public:
    void Show(bool isWon);
    void Hide();

private:
    void OnFrame(float) override;
    engine::Ref<engine::Sceneling> FindSpeaker() const;

    std::string m_Speaker;                ///< a quest giver; empty for nobody
    std::string m_Clip;                   ///< that he plays; empty for some words
    int m_WonTextID = 0;                  ///< his last word; 0 for what he has to say about the quest
    int m_LostTextID = 0;                 ///< the same after a failure; 0 for none
    engine::Ref<engine::Sceneling> m_Eye; ///< from where one sees it; may be missing

    engine::Ref<engine::Sceneling> m_Home, m_Shown; ///< while it is shown: its parent, and the speaker
    std::optional<Gestures> m_Gestures;
    bool m_WasPresent = false; ///< the speaker
    int m_News = 0;            ///< text, until it is said
    int m_FramesUntilNews = 0;
};

}
