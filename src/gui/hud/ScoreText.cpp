#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Text.h"
#include "gui/AbstractSnippet.h"
#include "gui/GlobalVars.h"

namespace App {

/// The game's money, on the text beside it.
class ScoreText final : public AbstractSnippet {
    ENGINE_TYPE(ScoreText)
private:
    void OnRefresh(bool) override {
        if (VarIsDirty(vars->player.score)) FindComponent<engine::Text>()->SetText(engine::Format("{0:N0} $", vars->player.score.Value()));
    }
};

}

ENGINE_DESCRIBE(App::ScoreText) {}
