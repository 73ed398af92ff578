#pragma once
#include "engine/core/Ref.h"

namespace App {

class CloudSaveSlots;
enum class CloudResolveType : int32_t;

/// Asks the player which side is right, the device or the cloud.
class CloudSaveResolverViewContext final : public engine::Object {
public:
    CloudSaveResolverViewContext(const engine::Ref<CloudSaveSlots>& cloudSave,
                                 std::function<void(CloudResolveType)> selectedResult)
        : CloudSave(cloudSave), SelectedResult(std::move(selectedResult)) {}

    const engine::Ref<CloudSaveSlots> CloudSave;
    const std::function<void(CloudResolveType)> SelectedResult;
};

}
