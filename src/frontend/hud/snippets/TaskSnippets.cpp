/*
 * Independent HUD pieces that carry shared game variables into texts, a bar and an icon. Mostly
 * they write when VarIsDirty reports a change, though the job's texts are switched on and off at
 * every refresh. The quest card also fits its own padding and width to its text, for which it
 * remembers the measures it had at first.
 */
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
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

class QuestInfoSnippet final : public BaseSnippet {
    ENGINE_TYPE(QuestInfoSnippet)
private:
    void OnRefresh(bool) override {
        const ObjectiveVars& objective = vars->objective;
        // Either change rewrites both texts, as the width of the card depends on the two together.
        if (!VarIsDirty(objective.shortDescription, objective.remainingText)) return;
        textDescription->SetText(objective.shortDescription.Value());
        textCountDown->SetText(objective.remainingText.Value());
        // Comes after the texts are set, because the width is measured from the new description.
        ShowCountdown(!objective.remainingText.Value().empty());
    }

    /// Alone, the objective stands in the middle.
    void ShowCountdown(bool isShown) {
        const auto card = FindComponent<engine::VerticalLayoutGroup>();
        engine::Vector4 padding = card->Padding();
        // Kept before the padding is overwritten for the first time; later the right side may
        // already hold the value of the left.
        if (m_RoomForCountdown == 0) m_RoomForCountdown = padding.z;
        // Equal sides centre the text: with 12 left and 80 right, the card has 12 and 12 without a
        // countdown.
        padding.z = isShown ? m_RoomForCountdown : padding.x;
        card->SetPadding(padding);
        textDescription->SetAlignment(isShown ? engine::TextAnchor::MiddleLeft : engine::TextAnchor::MiddleCenter);
        textCountDown->Sceneling()->SetActive(isShown);
        // No wider than its text, which breaks into lines where the card ends.
        constexpr float Spare = 4; // canvas units
        const auto frame = engine::RectTransform::Of(Sceneling());
        // Has to be read before the first SetWidth, or a narrowed card would become the limit.
        if (m_Widest == 0) m_Widest = frame->Width();
        // A text of 150 with paddings of 12 and 80 makes a card of 246. If the card began at 300,
        // a text of 260 would need 356 and is held to 300.
        frame->SetWidth(std::min(textDescription->PreferredSize().x + padding.x + padding.z + Spare, m_Widest));
    }

    Ref<engine::Text> textDescription, textCountDown;
    // Zero in this field and the next means not measured yet.
    float m_RoomForCountdown = 0; ///< canvas units, right of the objective
    float m_Widest = 0;           ///< canvas units, as content made the card
};

/// The caption and countdown of a job.
class SimpleMissionSnippet final : public BaseSnippet {
    ENGINE_TYPE(SimpleMissionSnippet)
private:
    void OnRefresh(bool) override {
        const SimpleMissionVars& mission = vars->simpleMission;
        // The countdown needs both flags, so it goes away with the job even if counterActive stays
        // set.
        counterText->Sceneling()->SetActive(mission.missionActive.Value() && mission.counterActive.Value());
        missionText->Sceneling()->SetActive(mission.missionActive.Value());
        if (VarIsDirty(mission.remainTime)) {
            const int seconds = mission.remainTime.Value();
            // Minutes wrap at the hour, so 125 and 3725 seconds both read 02:05.
            counterText->SetText(engine::Format("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60));
        }
        if (VarIsDirty(mission.missionLabel)) missionText->SetText(mission.missionLabel.Value());
    }

    Ref<engine::Text> counterText, missionText;
};

class VehicleButtonSnippet final : public BaseSnippet {
    ENGINE_TYPE(VehicleButtonSnippet)
private:
    void OnInitialize() override { image = FindComponent<engine::Image>(); }
    void OnRefresh(bool) override {
        // Type and ID choose the icon together, so a change of either one fetches it again.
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
// The two remembered measures are left out, as they are taken from the card while it runs.
ENGINE_DESCRIBE(App::QuestInfoSnippet) {
    ENGINE_FIELD(textDescription);
    ENGINE_FIELD(textCountDown);
}
ENGINE_DESCRIBE(App::SimpleMissionSnippet) {
    ENGINE_FIELD(counterText);
    ENGINE_FIELD(missionText);
}
// Has no fields, as the image is found on the snippet's own object.
ENGINE_DESCRIBE(App::VehicleButtonSnippet) {}
