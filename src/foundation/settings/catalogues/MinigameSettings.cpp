/*
 * Gives the engine a description of the card games and prison fights declared in the header,
 * member by member. PexeGameSettingsBase carries the board, the attempts and the reward range, and
 * both card games derive from it. A treasure game also holds a whole number game as a member, so
 * one entry configures the outer board and the inner one. Prison fights stand apart, with fees and
 * prizes per tier beside the lists of fights.
 */
#include "foundation/settings/catalogues/MinigameSettings.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE(App::PexaGameGUIDataItem) {
    ENGINE_FIELD(m_AssetReferenceSprite);
    ENGINE_FIELD(m_AssetReferenceAudioClip);
    ENGINE_FIELD(m_ActionCardType);
}
ENGINE_DESCRIBE(App::PexeGameSettingsBase) {
    ENGINE_FIELD(m_ColumnsCount);
    ENGINE_FIELD(m_RowsCount);
    ENGINE_FIELD(m_GUIGameDataItems);
    ENGINE_FIELD(m_WinCardsCount);
    ENGINE_FIELD(m_TurnCardAttemptsCount);
    // With the defaults of 1, 7 and a step of 100, a winning card pays from 100 to 700.
    ENGINE_FIELD(m_MinMultiplicatorReward);
    ENGINE_FIELD(m_MaxMultiplicatorReward);
    ENGINE_FIELD(m_StepReward);
}
// Empty because the class adds no members to PexeGameSettingsBase.
ENGINE_DESCRIBE(App::SearchingNumberGameSettings) {}
ENGINE_DESCRIBE(App::SearchingTreasureGameSettingsItem) {
    // These counts share one board with m_WinCardsCount: the defaults 3, 5 and 3 take 11 of the 5
    // x 5 = 25 cards.
    ENGINE_FIELD(m_MaliciousCardsCount);
    ENGINE_FIELD(m_SearchingNumberGameCardsCount);
    ENGINE_FIELD(m_AllowedAttemptsCount);
    ENGINE_FIELD(m_ResetDuration);
    ENGINE_FIELD(m_ReduceBlockTimeAdInGameSettingsItemID);
    ENGINE_FIELD(m_DoubleRewardAdInGameSettingsItemID);
    ENGINE_FIELD(m_SearchingNumberGameSettings);
}
ENGINE_DESCRIBE(App::SearchingTreasureGameSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::PrisonFightSettingsItem) { ENGINE_FIELD(fightedEnemies); }
ENGINE_DESCRIBE(App::PrisonFightSettings) {
    // By default the tournament prize is four times its fee (400 to 1600), while each quick fight
    // pays twice its fee, such as 50 to 100.
    ENGINE_FIELD(TournamentEnterFee);
    ENGINE_FIELD(TournamentWinMoney);
    ENGINE_FIELD(TournamentWinExp);
    ENGINE_FIELD(QuickFight_EasyEnterFee);
    ENGINE_FIELD(QuickFight_EasyWinMoney);
    ENGINE_FIELD(QuickFight_EasyWinExp);
    ENGINE_FIELD(QuickFight_ModerateEnterFee);
    ENGINE_FIELD(QuickFight_ModerateWinMoney);
    ENGINE_FIELD(QuickFight_ModerateWinExp);
    ENGINE_FIELD(QuickFight_HardEnterFee);
    ENGINE_FIELD(QuickFight_HardWinMoney);
    ENGINE_FIELD(QuickFight_HardWinExp);
    ENGINE_FIELD(enemiesBlueprintRefs);
    ENGINE_FIELD(easyDifficultyFights);
    ENGINE_FIELD(moderateDifficultyFights);
    ENGINE_FIELD(hardDifficultyFights);
    ENGINE_FIELD(proDifficultyFights);
}
