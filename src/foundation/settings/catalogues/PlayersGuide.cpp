/*
 * Describes the guide's pages and the screens they can show. The fields common to all pages are
 * listed once on the base record, and the nested Page adds its own list of titles.
 */
#include "foundation/settings/catalogues/PlayersGuide.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Sprite.h"

ENGINE_DESCRIBE_ENUM(App::GuideViewType) {
    // These numbers repeat those of GuideViewType in the header, so both must change together.
    type.values = {{"None", 0},       {"AchievementsView", 1}, {"InvestmentView", 2}, {"ProgressTrackerView", 3},
                   {"SkillsView", 4}, {"StockExchangeView", 5}};
}
ENGINE_DESCRIBE(App::PlayersGuidePageBase) {
    // Names are written out here without the m_ prefix, so renaming a member leaves its described
    // name as it was.
    type.Field("ImageRef", &PlayersGuidePageBase::m_ImageRef);
    type.Field("TitleID", &PlayersGuidePageBase::m_TitleID);
    type.Field("DescriptionID", &PlayersGuidePageBase::m_DescriptionID);
    type.Field("ViewRef", &PlayersGuidePageBase::m_ViewRef);
    type.Field("ViewType", &PlayersGuidePageBase::m_ViewType);
    type.Field("NotSupportedPlatforms", &PlayersGuidePageBase::m_NotSupportedPlatforms);
}
ENGINE_DESCRIBE(App::PlayersGuide::Page) { type.Field("UnsuportedGames", &Page::m_UnsuportedGames); }
ENGINE_DESCRIBE(App::PlayersGuide) { ENGINE_FIELD(pages); }
