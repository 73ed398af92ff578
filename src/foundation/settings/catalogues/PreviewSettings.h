#pragma once
#include "engine/core/Type.h"
#include "engine/math/Vector.h"
#include "foundation/settings/Setting.h"

namespace engine {
class Sceneling;
}

namespace App {

/// Where something stands in a preview.
struct TransformSetting {
    ENGINE_RECORD(TransformSetting)
    APP_SETTING(engine::Vector3, position, Position)
    APP_SETTING(engine::Vector3, rotation, Rotation) ///< Euler angles, degrees
    APP_SETTING(engine::Vector3, scale, Scale, 1, 1, 1)

    /// For authors: the local angles of a placed object as they are written here, with signs.
    static engine::Vector3 TranslateRotation(const engine::Sceneling& object);
};

struct PreviewModelSettings {
    ENGINE_RECORD(PreviewModelSettings)
    APP_SETTING(int, m_CameraSize, CameraSize, 90)
    APP_SETTING(App::TransformSetting, m_TransformSetting, TransformSetting)
};

/// How a shop takes the picture of a product.
struct PreviewSettings {
    ENGINE_RECORD(PreviewSettings)
    APP_SETTING(App::PreviewModelSettings, m_PreviewDiscountSettings, PreviewModelSettings)
};

}
