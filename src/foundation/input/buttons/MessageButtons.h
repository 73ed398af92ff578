/*
 * Turns two lists into button classes that differ only in the message they send. Each row names a
 * class and its id below MessageID, and rows of the second list add the name of a number field.
 * APP_BUTTON is defined to suit a list, expanded over it and undefined again, here for the classes
 * and in MessageButtons.cpp for their descriptions, so one new row serves both. At a click
 * AbstractMessageButton asks the class for GetMessageId and GetParam and sends both.
 * ClothesKindButton is written by hand, since its message depends on a field.
 */
#pragma once
#include "foundation/app/messaging/MessageID.h"
#include "foundation/input/buttons/AbstractMessageButton.h"
#include "foundation/records/ClothesKind.h"

namespace App {

/// Buttons that send one message without data.
#define APP_MESSAGE_BUTTONS(X)                                                          \
    X(BackToMusicMenuButton, DancingMiniGame::BackToMusicMenuPressed)                   \
    X(BuyShopItemButton, InputSignal::ShopBuyClicked)                                   \
    X(BuySongButton, DancingMiniGame::BuyMusicPressed)                                  \
    X(CircleButton, DancingMiniGame::SpadesPress)                                       \
    X(ClothesShopButton, InputSignal::ClothesShopClicked)                               \
    X(CrossButton, DancingMiniGame::DiamondsPress)                                      \
    X(CurrenyShopButton, InputSignal::PurchaseScreenOpenClicked)                        \
    X(DeleteCachedSongsButton, DancingMiniGame::DeleteCachedMusic)                      \
    X(DeleteCachedSongsConfirmationButton, DancingMiniGame::DeleteCachedMusicConfirmed) \
    X(DogReviveButton, Dog::ReviveButtonPressed)                                        \
    X(DownloadSongButton, DancingMiniGame::DownloadMusicPressed)                        \
    X(EnterVehicleShopButton, InputSignal::EnterVehicleShopClicked)                     \
    X(ExitDancingButton, DancingMiniGame::ExitDancingPressed)                           \
    X(ExitDancingSceneButton, DancingMiniGame::ExitDancingScenePressed)                 \
    X(GameSceneButton, InputSignal::GameSceneClicked)                                   \
    X(GunShopButton, InputSignal::GunShopClicked)                                       \
    X(LeaveDancingButton, DancingMiniGame::LeaveDancingPressed)                         \
    X(MenuSceneButton, InputSignal::MenuSceneClicked)                                   \
    X(NextWeaponButton, InputSignal::NextWeaponClicked)                                 \
    X(OptionsButton, InputSignal::OptionsClicked)                                       \
    X(PlayersGuideButton, Game::ShowPlayersGuide)                                       \
    X(PlaySongButton, DancingMiniGame::PlayMusicPressed)                                \
    X(PrivacyAdsConsentButton, InputSignal::ChangeAdsConsent)                           \
    X(PromoCodeButton, InputSignal::PromoCodeClicked)                                   \
    X(RefreshSongListButton, DancingMiniGame::RefreshSongListPressed)                   \
    X(ResetMenuButton, InputSignal::ResetMenuClicked)                                   \
    X(ResumeButton, InputSignal::ResumeClicked)                                         \
    X(SelectCharacterButton, InputSignal::SelectCharacterClicked)                       \
    X(ShopLeftButton, InputSignal::ShopLeftClicked)                                     \
    X(ShopRightButton, InputSignal::ShopRightClicked)                                   \
    X(ShowMainViewButton, InputSignal::ShowMainViewClicked)                             \
    X(ShowMapButton, InputSignal::ShowMapClicked)                                       \
    X(SquareButton, DancingMiniGame::HeartsPress)                                       \
    X(TriangleButton, DancingMiniGame::ClubsPress)                                      \
    X(WeaponSelectionButton, InputSignal::WeaponSelectionClicked)

/// The same with a number that content gives.
#define APP_NUMBER_BUTTONS(X)                                                   \
    X(AimAssistLevelButton, InputSignal::AimAssistLevelClicked, aimAssistLevel) \
    X(PlayerColorButton, InputSignal::PlayerColorClicked, colorIndex)           \
    X(QualityLevelButton, InputSignal::QualityLevelClicked, qualityLevel)

// Expands a row to a complete class: X(BuySongButton, DancingMiniGame::BuyMusicPressed) becomes
// BuySongButton, whose GetMessageId returns MessageID::DancingMiniGame::BuyMusicPressed. An id
// that MessageID lacks therefore fails to compile. GetParam is left as the base class has it.
#define APP_BUTTON(name, id)                                                 \
    class name final : public AbstractMessageButton {                        \
        ENGINE_TYPE(name)                                                    \
        engine::Name GetMessageId() const override { return MessageID::id; } \
    };
// The macro has to go once the list is expanded, because its name is defined again below with a
// third parameter. That one becomes the name of a field: PlayerColorButton gets an int colorIndex,
// which starts at 0 and which GetParam returns.
APP_MESSAGE_BUTTONS(APP_BUTTON)
#undef APP_BUTTON

#define APP_BUTTON(name, id, number)                                         \
    class name final : public AbstractMessageButton {                        \
        ENGINE_TYPE(name)                                                    \
        engine::Name GetMessageId() const override { return MessageID::id; } \
        engine::Payload GetParam() const override { return number; }         \
        int number = 0;                                                      \
    };
APP_NUMBER_BUTTONS(APP_BUTTON)
#undef APP_BUTTON

/// Opens a shelf of the clothes shop, or the choice of the hero.
class ClothesKindButton final : public AbstractMessageButton {
    ENGINE_TYPE(ClothesKindButton)
public:
    ClothesKind GetClothesKind() const { return clothesKind; }
    // A new kind counts from the next click on, as id and parameter are both read from the field
    // when the message is sent.
    void SetClothesKind(ClothesKind kind) { clothesKind = kind; }

private:
    // The id depends on the kind: Character gives CharacterSelectorClicked, Unsorted gives
    // ClothesKindClicked.
    engine::Name GetMessageId() const override;
    // The kind goes along with either message, so a receiver of ClothesKindClicked can tell the
    // shelves apart by it.
    engine::Payload GetParam() const override { return clothesKind; }

    // A button whose content sets no kind keeps Unsorted and so sends ClothesKindClicked with
    // Unsorted as its parameter.
    ClothesKind clothesKind = ClothesKind::Unsorted;
};

}
