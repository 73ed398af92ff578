#pragma once
#include "activities/quests/tutorials/TutorialView.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/gui/ITutorialDialog.h"

namespace App {

/// Handles "tutorials.showTutorialView": decides whether that tutorial is shown, remembers it for the installation, and
/// closes it at one of its messages.
class TutorialManager final : public GameplayManager, public ITutorialDialog {
    ENGINE_TYPE(TutorialManager)
public:
    /// The scene's; nothing when it has none.
    static engine::Ref<TutorialManager> Instance();
    static bool IsFarmingTutorial(std::string_view tutorialID);

    bool IsDialogVisible() const override { return tutorialView && tutorialView->IsDialogActive(); }
    bool TakesInput() const override { return IsDialogVisible() && !tutorialView->isHiddenDialog(); }
    bool IsUnderWay() const override;
    void RefreshSize() override {
        if (tutorialView) tutorialView->RefreshSize();
    }
    /// The tutorial shown last names it as its successor.
    bool IsNextInLine(std::string_view tutorialID) const;
    /// A repeatable one: only if it was shown last.
    bool WasAlreadyShown(const std::string& tutorialID) const;
    void MarkVehicleToBuy(std::string vehicleID) { lastMarkedVehicle = std::move(vehicleID); }
    /// True if the marked id starts with this one; also clears the mark.
    bool IsVehicleMarked(std::string_view vehicleID);
    /// What the arrow, the hole and the pulse may snap to.
    void SetCustomTransformForArrow(const engine::Ref<engine::Sceneling>& target);
    void ConnectView();

    engine::Ref<TutorialView> tutorialView; ///< found on first use; may be missing

private:
    using Payload = engine::Payload;

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnShowTutorial(const Payload&, const Payload& tutorialID);
    void OnDialogClosing(const Payload&, const Payload& settings);
    void OnForceClose(const Payload&, const Payload&);
    void ListenToCloseMessages(const engine::Ref<TutorialViewItemSettings>& settings, bool isListening);
    void SaveUsedIDs() const;

    engine::List<std::string> usedDialogIDs; ///< of the non-repeatable tutorials, in the order shown
    bool viewConnected = false;
    std::string lastTutorialID, lastMarkedVehicle;
};

}
