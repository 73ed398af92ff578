#include "activities/shop/lists/PreviewEntryControl.h"
#include "engine/core/Describe.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

namespace App {

/// An entry of the showroom's list.
class VehicleBatchableItemControl final : public PreviewEntryControl<VehicleSettingsItem> {
    ENGINE_TYPE(VehicleBatchableItemControl)
private:
    void PlaceModel(engine::Sceneling& model) const override {
        ShopModel::Place(model, Settings()->transformSetting, true, m_ScaleDivide);
    }

    float m_ScaleDivide = 2.25f; ///< the entry is this much smaller than a row of the shop
};

}

ENGINE_DESCRIBE(App::VehicleBatchableItemControl) {
    ENGINE_FIELD(m_SpawnPosition);
    ENGINE_FIELD(m_TextLoading);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_ImageSelected);
    ENGINE_FIELD(m_ScaleDivide);
}
