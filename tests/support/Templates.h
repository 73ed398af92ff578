#pragma once
#include "engine/core/Json.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"

namespace support {

/// Instantiates a template given as text, for components that no shipped template carries.
inline engine::Ref<engine::Sceneling> InstantiateJson(const std::string& json,
                                                      const engine::Ref<engine::Sceneling>& parent = {}) {
    const engine::Held<engine::Blueprint> blueprint =
        engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Thing");
    return blueprint->Instantiate(parent);
}

}
