#pragma once
#include "engine/ui/RectTransform.h"

namespace engine {

/// Insets its object from a phone's notch and rounded corners; an image on it still covers the screen. Its parent
/// covers the whole screen.
class SafeArea final : public Builtin {
    ENGINE_TYPE(SafeArea)
public:
    /// What the device takes from its edges, pixels: left, bottom, right, top. Called by whoever starts the game there.
    static void SetMargins(Vector4 margins);
    static Vector4 Margins();

private:
    void OnObjectEnabled() override { OnFrame(0); }
    void OnFrame(float) override;
};

}
