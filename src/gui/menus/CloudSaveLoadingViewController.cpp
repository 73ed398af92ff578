/*
 * Loads the cloud save when shown, turns the outcome into OK or Close in the context and raises
 * the result.
 */
#include "gui/menus/CloudSaveLoadingViewController.h"
#include "app/scene/SceneBase.h"
#include "engine/core/Describe.h"
#include "gui/MvcApp.h"
#include "save/SaveEntities.h"
#include "save/cloud/ICloudDataSynchronizer.h"

ENGINE_DESCRIBE(App::CloudSaveLoadingViewController) {}

namespace App {

void CloudSaveLoadingViewController::OnShow(bool resume) {
    if (!context) return;
    if (resume) return CheckIsClose();    // the question that its answer led to has been answered
    // Holds a Ref and tests it, as the answer may come after the dialog is gone.
    const auto answer = [self = engine::Ref(this)](CloudLoadTypeState state) {
        if (!self) return;
        self->context->Result = state == CloudLoadTypeState::Success ? DialogResult::OK : DialogResult::Close;
        self->CheckIsClose();
        self->RiseOnViewResult();
    };
    if (const auto saves = app->Scene()->Saves()) saves->TryLoad(answer);
    else answer(CloudLoadTypeState::Failed);
}

}
