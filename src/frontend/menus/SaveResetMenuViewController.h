#pragma once
#include "world/gui/BaseController.h"

namespace App {

class IDataManager;
class SaveResetMenuView;
enum class SlotType : int32_t;
struct YesNoViewContext;

/// Erases the progress of one activity, after asking.
class SaveResetMenuViewController final : public BaseController<SaveResetMenuView> {
    ENGINE_TYPE(SaveResetMenuViewController)
public:
    struct ItemData {
        std::string Name;
        IDataManager* DataManager = nullptr; ///< lives as long as all saves; nothing when the title lacks the activity
        App::SlotType SlotType{};            ///< its place in the cloud
    };

private:
    void OnInitialize() override;
    void OnShow(bool) override;
    void OnItemSelected(const ItemData& item);
    void OnYesNoViewResult();

    ItemData selectedData;
    std::shared_ptr<YesNoViewContext> yesNoContext;
};

}
