/*
 * Registers the element at creation and swaps the image's material when the manager finds the
 * current platform group among its groups, at once or after a later change of group.
 */
#include "foundation/input/hints/PlatformChangeMaterialElement.h"
#include "engine/core/Describe.h"
#include "engine/render/Material.h"
#include "engine/ui/Image.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/hints/PlatformManagers.h"

ENGINE_DESCRIBE(App::PlatformChangeMaterialElement) {
    ENGINE_FIELD(groups);
    ENGINE_FIELD(material);
}

namespace App {

void PlatformChangeMaterialElement::OnObjectCreated() {
    if (const auto manager = ServiceLocator::Get<PlatformChangeMaterialManager>()) manager->RegisterElement(this);
}

void PlatformChangeMaterialElement::ChangeMaterial() {
    // The former material is not kept, so there is no way back.
    if (const auto image = FindComponent<engine::Image>()) image->SetMaterial(material);
}

}
