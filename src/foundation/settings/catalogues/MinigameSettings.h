#pragma once
#include "engine/assets/Assets.h"
#include "foundation/records/ActionCardType.h"
#include "foundation/records/FightDifficulty.h"
#include "foundation/settings/DurationSettings.h"
#include "foundation/settings/SettingsAsset.h"

namespace engine {

class AudioClip;
class Blueprint;
class Sprite;

}

namespace App {

/// The face and sound of one kind of card.
struct PexaGameGUIDataItem {
    ENGINE_RECORD(PexaGameGUIDataItem)
    APP_SETTING(engine::AssetLink<engine::Sprite>, m_AssetReferenceSprite, AssetReferenceSprite)
    APP_SETTING(engine::AssetLink<engine::AudioClip>, m_AssetReferenceAudioClip, AssetReferenceAudioClip)
    APP_SETTING(App::ActionCardType, m_ActionCardType, ActionCardType)
};

/// A game of turning cards.
class PexeGameSettingsBase : public SettingsItem {
    ENGINE_TYPE(PexeGameSettingsBase)
public:
    APP_SETTING(int, m_ColumnsCount, ColumnsCount, 5)
    APP_SETTING(int, m_RowsCount, RowsCount, 5)
    APP_SETTING(engine::List<PexaGameGUIDataItem>, m_GUIGameDataItems, GUIGameDataItems)
    APP_SETTING(int, m_WinCardsCount, WinCardsCount, 3)
    APP_SETTING(int, m_TurnCardAttemptsCount, TurnCardAttemptsCount, 3) ///< cards that may be turned
    // A winning card pays the step this many times.
    APP_SETTING(int, m_MinMultiplicatorReward, MinMultiplicatorReward, 1)
    APP_SETTING(int, m_MaxMultiplicatorReward, MaxMultiplicatorReward, 7)
    APP_SETTING(int, m_StepReward, StepReward, 100)
};

/// The inner game: guess a number, hear "higher" or "lower".
class SearchingNumberGameSettings final : public PexeGameSettingsBase {
    ENGINE_TYPE(SearchingNumberGameSettings)
};

/// What can be found in a dumpster. Cards of no kind below are empty.
class SearchingTreasureGameSettingsItem final : public PexeGameSettingsBase {
    ENGINE_TYPE(SearchingTreasureGameSettingsItem)
public:
    APP_SETTING(int, m_MaliciousCardsCount, MaliciousCardsCount, 3)
    APP_SETTING(int, m_SearchingNumberGameCardsCount, SearchingNumberGameCardsCount, 5)
    APP_SETTING(int, m_AllowedAttemptsCount, AllowedAttemptsCount, 1) ///< games until it is blocked
    APP_SETTING(ReuseActionSetting, m_ResetDuration, ResetDuration)   ///< of the block
    APP_SETTING(std::string, m_ReduceBlockTimeAdInGameSettingsItemID,
                ReduceBlockTimeAdInGameSettingsItemID) ///< adverts
    APP_SETTING(std::string, m_DoubleRewardAdInGameSettingsItemID, DoubleRewardAdInGameSettingsItemID)
    APP_SETTING(App::SearchingNumberGameSettings, m_SearchingNumberGameSettings, SearchingNumberGameSettings)
};
class SearchingTreasureGameSettings final : public SettingsAsset<SearchingTreasureGameSettingsItem> {
    ENGINE_TYPE(SearchingTreasureGameSettings)
};

/// One fight of the prison's club: the opponents in turn.
class PrisonFightSettingsItem final : public SettingsItem {
    ENGINE_TYPE(PrisonFightSettingsItem)
public:
    APP_SETTING(engine::List<FightDifficulty>, fightedEnemies, FightedEnemies)
};

class PrisonFightSettings final : public engine::Asset {
    ENGINE_TYPE(PrisonFightSettings)
public:
    int TournamentEnterFee = 400, TournamentWinMoney = 1600, TournamentWinExp = 4000;
    int QuickFight_EasyEnterFee = 50, QuickFight_EasyWinMoney = 100, QuickFight_EasyWinExp = 500;
    int QuickFight_ModerateEnterFee = 100, QuickFight_ModerateWinMoney = 200, QuickFight_ModerateWinExp = 1000;
    int QuickFight_HardEnterFee = 200, QuickFight_HardWinMoney = 400, QuickFight_HardWinExp = 2000;
    APP_SETTING(engine::List<engine::AssetLink<engine::Blueprint>>, enemiesBlueprintRefs, EnemiesBlueprintRefs)
    APP_SETTING(engine::List<PrisonFightSettingsItem>, easyDifficultyFights, EasyDifficultyFights)
    APP_SETTING(engine::List<PrisonFightSettingsItem>, moderateDifficultyFights, ModerateDifficultyFights)
    APP_SETTING(engine::List<PrisonFightSettingsItem>, hardDifficultyFights, HardDifficultyFights)
    APP_SETTING(engine::List<PrisonFightSettingsItem>, proDifficultyFights, ProDifficultyFights)
};

}
