#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Marks an object that only plays a sound, so that all of them can be removed at once.
class QvAudioObject final : public engine::Component {
    ENGINE_TYPE(QvAudioObject)
};

}
