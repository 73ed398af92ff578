/*
 * Keeps the screens in one list and builds the enum from it. APP_PANEL_TYPES takes the name of
 * another macro and applies it to each pair of name and number. The enum below passes a macro that
 * writes enumerators, while PanelType.cpp passes one that writes pairs of text and number for the
 * engine's description. An entry added, renamed or renumbered here therefore changes in both
 * places at once. The list macro stays defined after the header because that other file expands it
 * again, whereas the small helper is undefined right after use.
 */
#pragma once

namespace App {

// Each entry states its own number, so its position does not matter and a new one shifts no other.
// The numbers run from 0 to 147, with 25, 35, 51, 72, 79, 88, 121 and 144 left out. Since
// templates hold the numbers, changing one would make them point to another screen. C++ accepts
// two enumerators with the same value, so a duplicate raises no error in the enum; check the list
// before choosing a number. Every line but the last needs its closing backslash, and a // comment
// inside would swallow the entries after it, because lines are joined before comments are removed.
#define APP_PANEL_TYPES(X)                                                                                                \
    X(Unknown, 0)                                                                                                         \
    X(Game, 1) X(Vehicle, 2) X(ClothesShop, 3) X(GunShop, 4) X(Pause, 5) X(Dead, 6) X(Busted, 7) X(Map, 8) X(             \
        MainMenu, 9) X(Helicopter, 10) X(Bicycle, 11) X(Options, 12) X(CharacterSelector, 13) X(Flying, 14)               \
        X(Tank, 15) X(RewardSelection, 16) X(Respawn, 17) X(Mech, 18) X(QuestOffer, 19) X(QuestNotification, 20) X(       \
            QuestCompleted, 21) X(QuestFailed, 22) X(ATMOffer, 23) X(HackingScreen, 24)                                   \
            X(SkateShop, 26) X(Airplane, 27) X(AirplaneSelection, 28) X(ExitGame, 29) X(DogShop, 30) X(DogRevive, 31)     \
                X(ConfirmDialog, 32) X(DogEquip, 33) X(DogRename, 34) X(HouseShop, 36) X(                                 \
                    FurnitureShop, 37) X(RestOffer, 38) X(Resting, 39) X(HouseRoomShop, 40) X(GarageOffer, 41)            \
                    X(GarageWithdraw, 42) X(LoadingScreen, 43) X(Message, 44) X(PlayersGuide, 45) X(                      \
                        MusicSelection,                                                                                   \
                        46) X(StockExchangeMarket, 47) X(StockExchageOwnedTransactions, 48)                               \
                        X(StockExchageSellTransaction, 49) X(StockExchangeBuyTransaction, 50) X(HairDressingShop, 52) X(  \
                            HairDresseingGame, 53) X(HairDressingResult,                                                  \
                                                     54) X(HairDressingCompletedGameResult,                               \
                                                           55) X(CurrencyExchange,                                        \
                                                                 56) X(RouletteGame,                                      \
                                                                       57) X(CasinoGame, 58)                              \
                            X(BlackJackGame, 59) X(LootGame, 60) X(LootConfirm, 61) X(LootShop, 62) X(                    \
                                NoIAPOffers, 63) X(DancingMiniGameMenu,                                                   \
                                                   64) X(DancingMiniGame, 65)                                             \
                                X(Skills, 66) X(AbilitySelection, 67) X(YesNoView, 68) X(LockpickingMinigame, 69) X(      \
                                    HorsesRaceGame,                                                                       \
                                    70) X(SuitsSlotGame, 71) X(Achievements, 73)                                          \
                                    X(NumbersGame, 74) X(                                                                 \
                                        AdsNotify, 75) X(AirTracksMinigame,                                               \
                                                         76) X(AirTracksSelection, 77)                                    \
                                        X(DoubledRewardView, 78) X(HackingCreditCard, 80) X(ATMHackingTypeOffer, 81) X(   \
                                            VehicleShopView,                                                              \
                                            82) X(Investments, 83) X(MarketingSelection, 84)                              \
                                            X(InvestmentEarningsInfo, 85) X(InvestmentTypesOffer, 86) X(                  \
                                                WeaponSelection, 87) X(ShopView,                                          \
                                                                       89) X(PrisonFightMainMenu, 90)                     \
                                                X(PrisonFightPreFight, 91) X(PrisonFightTournament, 92) X(                \
                                                    PrisonFightAdContinue,                                                \
                                                    93) X(PrisonFightEntrance, 94) X(DancingMiniGameEnterView, 95)        \
                                                    X(Glider, 96) X(Mount, 97) X(WingsuitMinigame, 98) X(                 \
                                                        WingsuitSelection,                                                \
                                                        99) X(WingsuitResults, 100) X(AerialMinigamesSelection, 101)      \
                                                        X(FastFoodDeliveryUpgrades, 102) X(Transformer, 103) X(           \
                                                            Animal,                                                       \
                                                            104) X(FarmingCropsShopView,                                  \
                                                                   105) X(TrailerShopView, 106)                           \
                                                            X(FarmingEnclosureView, 107) X(FarmingFieldsView, 108) X(     \
                                                                AdsInfoView,                                              \
                                                                109) X(Swiming,                                           \
                                                                       110) X(BoringManager, 111)                         \
                                                                X(BoringDeposit, 112) X(BoringHire, 113) X(               \
                                                                    BoringMinerUpgrade,                                   \
                                                                    114) X(BoringSell,                                    \
                                                                           115) X(BoringGame, 116)                        \
                                                                    X(BoringDepositUpgrade, 117) X(Drone, 118) X(         \
                                                                        DroneCameraMode,                                  \
                                                                        119) X(DroneStation,                              \
                                                                               120) X(ProgressTracker, 122)               \
                                                                        X(DailyRewards, 123) X(Challenges, 124) X(        \
                                                                            ChallengeTrack,                               \
                                                                            125) X(ShipSelection, 126)                    \
                                                                            X(CityShop, 127) X(CitySelection, 128) X(     \
                                                                                CloudSaveResolver,                        \
                                                                                129) X(AssetDownloader,                   \
                                                                                       130) X(SearchingTreasureGame, 131) \
                                                                                X(ResultWithRewardAds, 132) X(            \
                                                                                    SearchingNumberGame,                  \
                                                                                    133) X(OptionsControls,               \
                                                                                           134) X(GameDevel, 135)         \
                                                                                    X(CloudSaveLoading, 136) X(           \
                                                                                        RateAppPrompt,                    \
                                                                                        137) X(PromoCode,                 \
                                                                                               138) X(HotMenuView, 139)   \
                                                                                        X(HotFarmingMenuView,             \
                                                                                          140) X(LanguageSelection,       \
                                                                                                 141) X(Skate, 142)       \
                                                                                            X(Gyroboard, 143) X(          \
                                                                                                Leaderboards, 145)        \
                                                                                                X(AchievementsLoading,    \
                                                                                                  146)                    \
                                                                                                    X(SaveResetMenu,      \
                                                                                                      147)

/// The screens. Templates hold the numbers.
enum class PanelType : int32_t {
// Turns an entry into an enumerator: X(Pause, 5) becomes "Pause = 5,". The comma left after the
// last one is allowed in an enum. The name must be undefined again afterwards, because
// PanelType.cpp defines APP_VALUE with a different body, and redefining a macro that way is an
// error. There the same entry becomes {"Pause", 5}, so the text always matches the enumerator's
// spelling, and renaming an entry also changes the text the engine is given.
#define APP_VALUE(name, number) name = number,
    // Expands to 140 enumerators on this one line, so a compiler message about a bad entry may
    // point here as well as into the list. The fixed int32_t type allows a cast from any 32-bit
    // number, including one from the gaps such as 25, which then matches no enumerator; a switch
    // over screens needs a default for that. A value-initialized PanelType is 0 and so equals
    // Unknown.
    APP_PANEL_TYPES(APP_VALUE)
#undef APP_VALUE
};

}
