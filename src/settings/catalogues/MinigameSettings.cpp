/*
 * Describes the settings of the card minigames and of the prison fights to the engine. The card
 * games share a base with the grid size, card data, win count, attempts and reward range, and the
 * treasure game nests a set of number game settings inside its own item. Prison fights are one
 * settings object with fees and rewards as plain fields and the fights as lists per difficulty.
 * There is no logic here, so the described names and the members they point to are all that can go
 * out of step.
 */
#include "settings/catalogues/MinigameSettings.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::PexaGameGUIDataItem) {
    type.Field("m_AssetReferenceSprite", &PexaGameGUIDataItem::m_AssetReferenceSprite);
    type.Field("m_AssetReferenceAudioClip", &PexaGameGUIDataItem::m_AssetReferenceAudioClip);
    type.Field("m_ActionCardType", &PexaGameGUIDataItem::m_ActionCardType);
}
// Holds the columns and rows as two separate numbers, so the number of cells is not stored and has
// to be derived: 4 columns and 3 rows make 12.
ENGINE_DESCRIBE(App::PexeGameSettingsBase) {
    type.Field("m_ColumnsCount", &PexeGameSettingsBase::m_ColumnsCount);
    type.Field("m_RowsCount", &PexeGameSettingsBase::m_RowsCount);
    type.Field("m_GUIGameDataItems", &PexeGameSettingsBase::m_GUIGameDataItems);
    type.Field("m_WinCardsCount", &PexeGameSettingsBase::m_WinCardsCount);
    type.Field("m_TurnCardAttemptsCount", &PexeGameSettingsBase::m_TurnCardAttemptsCount);
    type.Field("m_MinMultiplicatorReward", &PexeGameSettingsBase::m_MinMultiplicatorReward);
    type.Field("m_MaxMultiplicatorReward", &PexeGameSettingsBase::m_MaxMultiplicatorReward);
    type.Field("m_StepReward", &PexeGameSettingsBase::m_StepReward);
}
// Adds no field of its own, but the type still gets a description, as
// SearchingTreasureGameSettingsItem has a described field for number game settings.
ENGINE_DESCRIBE(App::SearchingNumberGameSettings) {}
ENGINE_DESCRIBE(App::SearchingTreasureGameSettingsItem) {
    type.Field("m_MaliciousCardsCount", &SearchingTreasureGameSettingsItem::m_MaliciousCardsCount);
    type.Field("m_SearchingNumberGameCardsCount", &SearchingTreasureGameSettingsItem::m_SearchingNumberGameCardsCount);
    type.Field("m_AllowedAttemptsCount", &SearchingTreasureGameSettingsItem::m_AllowedAttemptsCount);
    type.Field("m_ResetDuration", &SearchingTreasureGameSettingsItem::m_ResetDuration);
    // This field and the next are named as IDs, so they point to settings kept elsewhere and hold
    // no ad data themselves.
    type.Field("m_ReduceBlockTimeAdInGameSettingsItemID", &SearchingTreasureGameSettingsItem::m_ReduceBlockTimeAdInGameSettingsItemID);
    type.Field("m_DoubleRewardAdInGameSettingsItemID", &SearchingTreasureGameSettingsItem::m_DoubleRewardAdInGameSettingsItemID);
    type.Field("m_SearchingNumberGameSettings", &SearchingTreasureGameSettingsItem::m_SearchingNumberGameSettings);
}
ENGINE_DESCRIBE(App::SearchingTreasureGameSettings) { DescribeItems(type); }
// One fight is a list of enemies, wrapped in its own type so that the difficulty lists below can
// be lists of fights.
ENGINE_DESCRIBE(App::PrisonFightSettingsItem) { type.Field("fightedEnemies", &PrisonFightSettingsItem::fightedEnemies); }
ENGINE_DESCRIBE(App::PrisonFightSettings) {
    // Tournament and quick fight values come in threes: enter fee, money won, experience won. With
    // one tournament and three quick fight levels that makes twelve plain fields, so a new quick
    // fight level needs three more.
    type.Field("TournamentEnterFee", &PrisonFightSettings::TournamentEnterFee);
    type.Field("TournamentWinMoney", &PrisonFightSettings::TournamentWinMoney);
    type.Field("TournamentWinExp", &PrisonFightSettings::TournamentWinExp);
    type.Field("QuickFight_EasyEnterFee", &PrisonFightSettings::QuickFight_EasyEnterFee);
    type.Field("QuickFight_EasyWinMoney", &PrisonFightSettings::QuickFight_EasyWinMoney);
    type.Field("QuickFight_EasyWinExp", &PrisonFightSettings::QuickFight_EasyWinExp);
    type.Field("QuickFight_ModerateEnterFee", &PrisonFightSettings::QuickFight_ModerateEnterFee);
    type.Field("QuickFight_ModerateWinMoney", &PrisonFightSettings::QuickFight_ModerateWinMoney);
    type.Field("QuickFight_ModerateWinExp", &PrisonFightSettings::QuickFight_ModerateWinExp);
    type.Field("QuickFight_HardEnterFee", &PrisonFightSettings::QuickFight_HardEnterFee);
    type.Field("QuickFight_HardWinMoney", &PrisonFightSettings::QuickFight_HardWinMoney);
    type.Field("QuickFight_HardWinExp", &PrisonFightSettings::QuickFight_HardWinExp);
    type.Field("enemiesBlueprintRefs", &PrisonFightSettings::enemiesBlueprintRefs);
    type.Field("easyDifficultyFights", &PrisonFightSettings::easyDifficultyFights);
    type.Field("moderateDifficultyFights", &PrisonFightSettings::moderateDifficultyFights);
    type.Field("hardDifficultyFights", &PrisonFightSettings::hardDifficultyFights);
    // Pro has a list of fights like the other difficulties but no QuickFight fields, so code that
    // runs over the difficulties cannot expect a fee and rewards for each of them.
    type.Field("proDifficultyFights", &PrisonFightSettings::proDifficultyFights);
}
