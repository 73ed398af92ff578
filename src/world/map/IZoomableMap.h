#pragma once
#include "engine/core/Ref.h"

namespace App {

class ScreenPad;

/// The controller of a full-screen map that two fingers can zoom.
class IZoomableMap {
public:
    virtual ~IZoomableMap() = default;
    /// Positive values zoom out.
    virtual void ZoomMap(float value) = 0;
    /// The area in which fingers count; may be missing.
    virtual engine::Ref<App::ScreenPad> ScreenPad() const = 0;
};

}
