#pragma once
#include "engine/ui/RectTransform.h"

namespace engine {

/// Insets its object from a phone's notch and rounded corners; an image on it still covers the screen. Its parent
/// covers the whole screen.
class SafeArea final : public Builtin {
    ENGINE_TYPE(SafeArea)
public:
    /// The device's insets in pixels: left, bottom, right, top. Called by the platform's start-up code.
    static void SetMargins(Vector4 margins);
    static Vector4 Margins();

private:
    void OnObjectEnabled() override { OnFrame(0); }
    void OnFrame(float) override;
};

}
