/*
 * Declares the rows of the fields list: a shared base for plots with one type each for empty
 * plots, crops and pens, plus a separate line type for the popup. The base owns the common
 * buttons, the events and the advert offer; derived types add widgets, texts and, for crops and
 * pens, their own order of focus. A caller creates a row, runs InitRow, subscribes to the events
 * and then calls RefreshUI whenever the plot may have changed.
 */
#pragma once
#include "activities/farming/screens/FarmScreen.h"
#include "engine/core/Event.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/records/FieldState.h"
#include "foundation/services/ads/RewardedAdOffer.h"

namespace App {

// Names are enough here, as the header uses these types through pointers and references.
class FarmingFieldSaveEntity;
class FarmingNotificationSaveEntity;
class ProgressBar;

/// A plot in the fields list.
class Row_Base : public GameplayManager, public StripedRow {
    ENGINE_TYPE(Row_Base)
public:
    using RowEvent = engine::Event<const engine::Ref<Row_Base>&>;

    virtual void InitRow(bool isAlternate, const engine::Ref<App::GameplayDirector>& director,
                         const engine::Ref<Field>& field);
    virtual void RefreshUI();
    /// Gives keys and gamepad the first of its buttons that is shown.
    virtual void SelectFirstButton() const { SelectFirstShown({teleportButton, skipStateButton, alertButton}); }

    // Raised with the row itself, so one handler can serve many rows and read fieldInstance.
    RowEvent OnSkipFieldState, OnTeleport, OnAlert;
    engine::Ref<Field> fieldInstance;

protected:
    using Button = engine::Ref<engine::Button>;
    using Label = engine::Ref<engine::Text>;
    using Sprite = engine::Held<engine::Sprite>;

    static void SelectFirstShown(std::initializer_list<Button> buttons);

    Label fieldNameText, stateText; ///< a pen has no state text
    engine::Ref<engine::Image> smallIcon;
    Button teleportButton, alertButton;
    Button skipStateButton; ///< may be missing
    // Taken from the plot in InitRow; RefreshUI reads it without a check.
    std::shared_ptr<FarmingFieldSaveEntity> saveEntity;
    RewardedAdOffer m_SkipOffer;
    ListenerScope m_Listeners{this};

private:
    void SkipByAdvert();

    static inline int SELECTED_FIELD_ID = -1; ///< of the row whose skip button was pressed last
    // Stays set for the life of the row, which allows one skip until the list is built anew.
    bool adSkipped = false;
};

/// A plot that is overgrown or mown.
class Row_EmptyItemControl final : public Row_Base {
    ENGINE_TYPE(Row_EmptyItemControl)
public:
    void RefreshUI() override;

private:
    Sprite grassIcon, cuttedIcon;
    // Default text numbers. 19551 is also the default readyTextID of the crop rows, so a mown plot
    // and a just bought one read the same.
    int grassyTextID = 19550, cuttedTextID = 19551, empty = 19312;
};

/// A plot with a crop, or resting after one.
class Row_FieldItemControl final : public Row_Base {
    ENGINE_TYPE(Row_FieldItemControl)
public:
    void InitRow(bool isAlternate, const engine::Ref<App::GameplayDirector>& director,
                 const engine::Ref<Field>& field) override;
    void RefreshUI() override;
    // Skipping the wait comes first here when that button is shown; the base prefers teleport.
    void SelectFirstButton() const override { SelectFirstShown({skipStateButton, teleportButton, alertButton}); }

private:
    std::string StateName(FieldState state) const;
    /// Empty in the states that wait for work, not for time.
    std::string TimeLeft(FieldState state) const;

    std::string skipWaitingAdInGameID;
    Sprite deadFieldIcon, resetingFieldIcon;
    engine::Ref<ProgressBar> progressProgressBar;
    Label progressText, adSkipText;
    engine::Ref<engine::Image> adSkipImage;
    int readyTextID = 19551, ploughedTextID = 19552, seededTextID = 19553, wateredTextID = 19554, growingTextID = 19555,
        grownTextID = 19556, harvestedTextID = 19557, resetingTextID = 19558, deadTextID = 19559,
        remainingTextID = 19560, spoilTextID = 19561, skipTextID = 23444;
};

/// A pen.
class Row_EnclosureItemControl final : public Row_Base {
    ENGINE_TYPE(Row_EnclosureItemControl)
public:
    void InitRow(bool isAlternate, const engine::Ref<App::GameplayDirector>& director,
                 const engine::Ref<Field>& field) override;
    void RefreshUI() override;
    // A pen's first choice is its animal list, ahead of the buttons it shares with other plots.
    void SelectFirstButton() const override {
        SelectFirstShown({animalListButton, teleportButton, skipStateButton, alertButton});
    }

    RowEvent OnAnimalList;

private:
    Sprite animalIcon;
    Button animalListButton;
    Label capacityText, foodText;
    int enclosureTextID = 19313, capacityTextID = 19314, foodStatusTextID = 19322;
};

/// One line of a plot's news.
class Row_NotificationItemControl final : public engine::Component, public StripedRow {
    ENGINE_TYPE(Row_NotificationItemControl)
public:
    void InitRow(bool isAlternate, const FarmingNotificationSaveEntity& notification);

private:
    engine::Ref<engine::Text> text;
};

}
