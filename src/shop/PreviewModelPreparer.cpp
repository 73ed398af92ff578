/*
 * Pairs the preparing of a shown item with its undoing; both take the settings item and the
 * sceneling concerned.
 */
#include "shop/PreviewModelPreparer.h"
#include "engine/core/NotBuiltYet.h"
#include "settings/SettingsAsset.h"

namespace App {

void PreviewModelPreparer::PrepareItem(const engine::Ref<SettingsItem>&, const engine::Ref<engine::Sceneling>&) {
    engine::NotBuiltYet();
}
void PreviewModelPreparer::UnprepareItem(const engine::Ref<SettingsItem>&, const engine::Ref<engine::Sceneling>&) {
    engine::NotBuiltYet();
}

}
