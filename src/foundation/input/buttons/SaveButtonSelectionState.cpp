#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/gui/BaseView.h"
#include "foundation/input/hints/InputHelperManager.h"

namespace App {

/// The button beside it is selected again when its screen comes back.
class SaveButtonSelectionState final : public engine::Component, public engine::ISubmit {
    ENGINE_TYPE(SaveButtonSelectionState)
public:
    void OnSubmit(const engine::SelectionEvent&) override {
        const auto view = FindInParents<BaseView>(true);
        if (view && InputHelperManager::IsGamepad()) view->SetLastSelectedButton(FindComponent<engine::Button>());
    }
};

}

ENGINE_DESCRIBE(App::SaveButtonSelectionState) {}
