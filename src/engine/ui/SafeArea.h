#pragma once
#include "engine/ui/RectTransform.h"

namespace engine {

/// Insets its descendants from a phone's notch and rounded corners. Its parent covers the whole screen.
class SafeArea final : public Builtin {
    ENGINE_TYPE(SafeArea)
public:
    /// What the device takes from its edges, pixels: left, bottom, right, top. Called by whoever starts the game there.
    static void SetMargins(Vector4 margins);

private:
    void OnObjectEnabled() override { OnFrame(0); }
    void OnFrame(float) override;
};

}
