#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class SettingsItem;

/// Freezes a model and adjusts its look, depending on its kind.
class PreviewModelPreparer {
public:
    void PrepareItem(const engine::Ref<SettingsItem>& item, const engine::Ref<engine::Sceneling>& model);
    void UnprepareItem(const engine::Ref<SettingsItem>& item, const engine::Ref<engine::Sceneling>& model);
};

}
