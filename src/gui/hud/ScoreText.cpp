/*
 * Writes the player's money, formatted with its currency symbol, to the text component it finds,
 * and does so when the score variable is reported as changed.
 */
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "gui/AbstractSnippet.h"
#include "gui/GlobalVars.h"
#include "save/CurrencyType.h"

namespace App {

/// The game's money, on the text beside it.
class ScoreText final : public AbstractSnippet {
    ENGINE_TYPE(ScoreText)
private:
    void OnRefresh(bool) override {
        if (VarIsDirty(vars->player.score))
            FindComponent<engine::Text>()->SetText(
                CurrencyTypeExt::GetFormatWithSymbol(CurrencyType::GameMoney, vars->player.score.Value()));
    }
};

}

ENGINE_DESCRIBE(App::ScoreText) {}
