#pragma once
#include "engine/assets/Assets.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/PlatformRestrictionSettings.h"

namespace engine {
class Blueprint;
class Sprite;
}

namespace App {

/// Screens that are drawn as the picture of a page.
enum class GuideViewType : int32_t {
    None = 0,
    AchievementsView = 1,
    InvestmentView = 2,
    ProgressTrackerView = 3,
    SkillsView = 4,
    StockExchangeView = 5
};

/// A page of tips.
class IPlayersGuidePage {
public:
    virtual ~IPlayersGuidePage() = default;
    virtual const engine::AssetLink<engine::Sprite>& ImageRef() const = 0;
    virtual int TitleID() const = 0;                                    ///< text
    virtual int DescriptionID() const = 0;                              ///< text
    virtual const engine::List<GameTitle>& UnsuportedGames() const = 0; ///< titles that leave the page out
    virtual const engine::AssetLink<engine::Blueprint>&
    ViewRef() const = 0; ///< drawn in place of the picture; may be missing
    virtual GuideViewType ViewType() const = 0;
    virtual const engine::List<PlatformType>& NotSupportedPlatforms() const = 0; ///< platforms that leave the page out
};

/// What every kind of page is written with.
struct PlayersGuidePageBase : IPlayersGuidePage {
    ENGINE_RECORD(PlayersGuidePageBase)
    engine::AssetLink<engine::Sprite> m_ImageRef;
    int m_TitleID = 0, m_DescriptionID = 0;
    engine::AssetLink<engine::Blueprint> m_ViewRef;
    GuideViewType m_ViewType = GuideViewType::None;
    engine::List<PlatformType> m_NotSupportedPlatforms;

    const engine::AssetLink<engine::Sprite>& ImageRef() const override { return m_ImageRef; }
    int TitleID() const override { return m_TitleID; }
    int DescriptionID() const override { return m_DescriptionID; }
    const engine::AssetLink<engine::Blueprint>& ViewRef() const override { return m_ViewRef; }
    GuideViewType ViewType() const override { return m_ViewType; }
    const engine::List<PlatformType>& NotSupportedPlatforms() const override { return m_NotSupportedPlatforms; }
};

/// The tips that the player can read at any time.
struct PlayersGuide {
    ENGINE_RECORD(PlayersGuide)
    struct Page final : PlayersGuidePageBase {
        ENGINE_RECORD(Page)
        engine::List<GameTitle> m_UnsuportedGames;
        const engine::List<GameTitle>& UnsuportedGames() const override { return m_UnsuportedGames; }
    };
    APP_SETTING(engine::List<Page>, pages, Pages)
};

}
