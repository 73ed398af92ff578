/*
 * Describes how models are placed in previews, and converts an object's rotation into signed
 * angles.
 */
#include "settings/catalogues/PreviewSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(App::TransformSetting) {
    type.Field("position", &TransformSetting::position);
    type.Field("rotation", &TransformSetting::rotation);
    type.Field("scale", &TransformSetting::scale);
}
ENGINE_DESCRIBE(App::PreviewModelSettings) {
    type.Field("m_CameraSize", &PreviewModelSettings::m_CameraSize);
    type.Field("m_TransformSetting", &PreviewModelSettings::m_TransformSetting);
}
ENGINE_DESCRIBE(App::PreviewSettings) { type.Field("m_PreviewDiscountSettings", &PreviewSettings::m_PreviewDiscountSettings); }

namespace App {

// Turns angles from the 0 to 360 range into signed ones, so a y of 270 becomes -90.
engine::Vector3 TransformSetting::TranslateRotation(const engine::Sceneling& object) {
    engine::Vector3 angles = object.LocalEulerAngles();
    if (angles.y > 180) angles.y -= 360;
    if (angles.z > 180) angles.z -= 360;
    // When the object is upside down, an x of 30 really means a tilt past the vertical, so it
    // becomes 180 - 30 = 150, and 350 becomes -170. Upright, 350 simply becomes -10. An x between
    // 90 and 270 is left alone in both cases.
    if (object.Up().y < 0) {
        if (angles.x <= 90 || angles.x >= 270) angles.x = 180 - angles.x;
    } else if (angles.x >= 270) {
        angles.x -= 360;
    }
    return angles;
}

}
