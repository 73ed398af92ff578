#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace App {

/// Settings that a scene or template brings along.
class SettingsContainer final : public engine::Component {
    ENGINE_TYPE(SettingsContainer)
public:
    /// The first of that class.
    template <class T>
    engine::Ref<T> GetSettings() const {
        for (const auto& asset : settings)
            if (T* found = dynamic_cast<T*>(asset.Get())) return found;
        return {};
    }

private:
    engine::List<engine::Held<engine::Asset>> settings;
};

}
