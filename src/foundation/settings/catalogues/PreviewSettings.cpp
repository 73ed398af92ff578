/*
 * Describes how a product is placed for its picture, and turns a placed object's angles into the
 * signed form stored in these settings.
 */
#include "foundation/settings/catalogues/PreviewSettings.h"
#include "engine/core/Describe.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(App::TransformSetting) {
    ENGINE_FIELD(position);
    ENGINE_FIELD(rotation);
    ENGINE_FIELD(scale);
}
ENGINE_DESCRIBE(App::PreviewModelSettings) {
    ENGINE_FIELD(m_CameraSize);
    ENGINE_FIELD(m_TransformSetting);
}
ENGINE_DESCRIBE(App::PreviewSettings) { ENGINE_FIELD(m_PreviewDiscountSettings); }

namespace App {

engine::Vector3 TransformSetting::TranslateRotation(const engine::Sceneling& object) {
    engine::Vector3 angles = object.LocalEulerAngles();
    // An angle of 350 becomes -10, while exactly 180 stays.
    if (angles.y > 180) angles.y -= 360;
    if (angles.z > 180) angles.z -= 360;
    // Upside down, x is mirrored about 90: 30 becomes 150 and 300 becomes -120. Upright, 350
    // becomes -10.
    if (object.Up().y < 0) {
        if (angles.x <= 90 || angles.x >= 270) angles.x = 180 - angles.x;
    } else if (angles.x >= 270) {
        angles.x -= 360;
    }
    return angles;
}

}
