#pragma once
#include "gui/DialogBaseController.h"
#include "gui/Screen.h"

namespace App {

/// Reads the progress that the cloud holds, and closes.
class CloudSaveLoadingViewController final : public DialogBaseController<Screen, CloudSaveLoadingViewContext> {
    ENGINE_TYPE(CloudSaveLoadingViewController)
private:
    void OnShow(bool resume) override;
    void RiseOnViewResult() override { context->OnViewResult.Raise(context); }
};

}
