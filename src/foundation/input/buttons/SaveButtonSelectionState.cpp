#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/gui/BaseView.h"
#include "foundation/input/hints/InputHelperManager.h"

namespace App {

/// The button beside it is selected again when its screen comes back.
class SaveButtonSelectionState final : public engine::Component {
    ENGINE_TYPE(SaveButtonSelectionState)
private:
    void OnObjectCreated() override {
        FindComponent<engine::Button>()->Clicked().Add(this, &SaveButtonSelectionState::Save);
    }
    /// Before the view answers the click, which may close it.
    void Save() {
        const auto view = FindInParents<BaseView>(true);
        if (view && InputHelperManager::IsGamepad()) view->SetLastSelectedButton(FindComponent<engine::Button>());
    }
};

}

ENGINE_DESCRIBE(App::SaveButtonSelectionState) {}
