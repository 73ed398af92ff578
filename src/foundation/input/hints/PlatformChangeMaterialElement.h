/*
 * Declares a component with the platform groups and the material that a manager has it apply.
 */
#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
}

namespace App {

/// Gives the image beside it another material on some platforms.
class PlatformChangeMaterialElement final : public engine::Component {
    ENGINE_TYPE(PlatformChangeMaterialElement)
public:
    const engine::List<std::string>& Groups() const { return groups; }
    void ChangeMaterial();

private:
    void OnObjectCreated() override;

    // Unlike with PlatformElement, an empty list matches no platform, so the image keeps its
    // material.
    engine::List<std::string> groups;
    engine::Held<engine::Material> material;
};

}
