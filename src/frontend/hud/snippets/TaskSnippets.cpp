#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "foundation/gui/TopCentreItem.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "frontend/hud/snippets/BaseSnippet.h"

// What the HUD shows of the boss, the quest, the job and the vehicle in reach.

namespace App {

using engine::Ref;

class BossStatsSnippet final : public BaseSnippet {
    ENGINE_TYPE(BossStatsSnippet)
private:
    void OnRefresh(bool) override {
        if (VarIsDirty(vars->boss.name)) bossName->SetText(vars->boss.name.Value());
        if (VarIsDirty(vars->boss.health)) healthBar->SetProgress(vars->boss.health.Value());
    }

    Ref<engine::Text> bossName;
    Ref<ProgressBar> healthBar;
};

/// What he has to do. It lights up when it changes, and a new task is heard, too.
class TaskSnippet : public BaseSnippet {
    ENGINE_TYPE(TaskSnippet)
protected:
    void ShowTask(engine::Text& text, const std::string& task) {
        const auto words = [](std::string of) {
            std::erase_if(of, [](unsigned char letter) { return letter >= '0' && letter <= '9'; });
            return of;
        };
        if (!task.empty() && text.GetText() != task) {
            m_Light = 1;
            if (words(text.GetText()) != words(task)) CameraSounds::Play(m_NewSound);
        }
        text.SetText(task);
    }
    void FadeLight(engine::Text& text) {
        constexpr float Seconds = 1.6f;
        constexpr engine::Color Amber{0.97f, 0.7f, 0.26f, 1};
        if (m_Light <= 0) return;
        m_Light = std::max(m_Light - engine::Time::Delta() / Seconds, 0.0f);
        text.SetTint(Lerp(engine::Color::White, Amber, m_Light));
    }

    engine::Held<engine::AudioClip> m_NewSound; ///< may be missing
    float m_Light = 0;                          ///< 1 when it is new
};

/// The objective of the quest. It waits while he has a job, unless its time runs.
class QuestInfoSnippet final : public TaskSnippet {
    ENGINE_TYPE(QuestInfoSnippet)
private:
    void OnRefresh(bool) override {
        const ObjectiveVars& objective = vars->objective;
        FadeLight(*textDescription);
        const BoolVar& hasJob = vars->simpleMission.missionActive;
        if (!VarIsDirty(objective.shortDescription, objective.remainingText, hasJob)) return;
        const bool isWaiting = hasJob.Value() && objective.remainingText.Value().empty();
        ShowTask(*textDescription, isWaiting ? "" : objective.shortDescription.Value());
        textCountDown->SetText(objective.remainingText.Value());
        ShowCountdown(!objective.remainingText.Value().empty());
    }

    /// Alone, the objective stands in the middle.
    void ShowCountdown(bool isShown) {
        const auto card = FindComponent<engine::VerticalLayoutGroup>();
        engine::Vector4 padding = card->Padding();
        if (m_RoomForCountdown == 0) m_RoomForCountdown = padding.z;
        padding.z = isShown ? m_RoomForCountdown : padding.x;
        card->SetPadding(padding);
        textDescription->SetAlignment(isShown ? engine::TextAnchor::MiddleLeft : engine::TextAnchor::MiddleCenter);
        textCountDown->Sceneling()->SetActive(isShown);
        FindComponent<TopCentreItem>()->SetIsGauge(isShown);
        // No wider than its text, which breaks into lines where the card ends.
        constexpr float Spare = 4; // canvas units
        const auto frame = engine::RectTransform::Of(Sceneling());
        if (m_Widest == 0) m_Widest = frame->Width();
        frame->SetWidth(std::min(textDescription->PreferredSize().x + padding.x + padding.z + Spare, m_Widest));
    }

    Ref<engine::Text> textDescription, textCountDown;
    float m_RoomForCountdown = 0; ///< canvas units, right of the objective
    float m_Widest = 0;           ///< canvas units, as content made the card
};

/// The caption and countdown of a job.
class SimpleMissionSnippet final : public TaskSnippet {
    ENGINE_TYPE(SimpleMissionSnippet)
private:
    void OnRefresh(bool) override {
        const SimpleMissionVars& mission = vars->simpleMission;
        FadeLight(*missionText);
        counterText->Sceneling()->SetActive(mission.missionActive.Value() && mission.counterActive.Value());
        FindComponent<TopCentreItem>()->SetIsGauge(counterText->Sceneling()->IsActiveSelf());
        missionText->Sceneling()->SetActive(mission.missionActive.Value());
        if (VarIsDirty(mission.remainTime)) {
            const int seconds = mission.remainTime.Value();
            counterText->SetText(engine::Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60));
        }
        if (VarIsDirty(mission.missionLabel, mission.missionActive))
            ShowTask(*missionText, mission.missionActive.Value() ? mission.missionLabel.Value() : "");
    }

    Ref<engine::Text> counterText, missionText;
};

class VehicleButtonSnippet final : public BaseSnippet {
    ENGINE_TYPE(VehicleButtonSnippet)
private:
    void OnInitialize() override { image = FindComponent<engine::Image>(); }
    void OnRefresh(bool) override {
        if (VarIsDirty(vars->vehicleType, vars->vehicleID))
            image->SetSprite(
                SettingsManager::GameSettings()->GetVehicleIcon(vars->vehicleType.Value(), vars->vehicleID.Value()));
    }

    Ref<engine::Image> image;
};

}

ENGINE_DESCRIBE(App::BossStatsSnippet) {
    ENGINE_FIELD(bossName);
    ENGINE_FIELD(healthBar);
}
ENGINE_DESCRIBE(App::TaskSnippet) { ENGINE_FIELD(m_NewSound); }
ENGINE_DESCRIBE(App::QuestInfoSnippet) {
    ENGINE_FIELD(textDescription);
    ENGINE_FIELD(textCountDown);
}
ENGINE_DESCRIBE(App::SimpleMissionSnippet) {
    ENGINE_FIELD(counterText);
    ENGINE_FIELD(missionText);
}
ENGINE_DESCRIBE(App::VehicleButtonSnippet) {}
