#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class SettingsItem;

/// Makes a model stand still and look good, as its kind needs it.
class PreviewModelPreparer {
public:
    void PrepareItem(const engine::Ref<SettingsItem>& item, const engine::Ref<engine::Sceneling>& model);
    void UnprepareItem(const engine::Ref<SettingsItem>& item, const engine::Ref<engine::Sceneling>& model);
};

}
