#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"

namespace App {

/// Clicks go through the parts of its image that can hardly be seen.
class ClickableByImageButton final : public engine::Component {
    ENGINE_TYPE(ClickableByImageButton)
private:
    void OnFirstFrame() override { FindComponent<engine::Image>()->SetAlphaThreshold(alphaTreshold); }

    float alphaTreshold = 0.1f; ///< 0..1
};

/// For developers: keys that catch the cursor and let it go. One key may do both.
class DevelLockCursorControl final : public engine::Component {
    ENGINE_TYPE(DevelLockCursorControl)
private:
    void OnFrame(float) override {
        const auto input = ServiceLocator::GetInput();
        if (input->LockCursor.GetButtonDown())
            input->TryLockCursor();
        else if (input->UnlockCursorButton.GetButtonDown())
            input->UnlockCursor();
    }
};

/// The game's own arrow.
class CustomCursor final : public GameplayManager {
    ENGINE_TYPE(CustomCursor)
private:
    void OnInitialize() override {
        const engine::Picture picture = cursor->ReadPicture();
        const size_t row = size_t(picture.width) * 4;
        std::vector<uint8_t> fromTop;
        for (size_t end = picture.pixels.size(); end >= row && row; end -= row)
            fromTop.insert(fromTop.end(), picture.pixels.begin() + (end - row), picture.pixels.begin() + end);
        engine::Input::SetCursorShape(fromTop, picture.width, picture.height, {});
    }

    engine::Held<engine::Texture> cursor;
};

/// On the button that takes players of phones back.
class MobileBackButton final : public engine::Component {
    ENGINE_TYPE(MobileBackButton)
};

}

ENGINE_DESCRIBE(App::ClickableByImageButton) { ENGINE_FIELD(alphaTreshold); }
ENGINE_DESCRIBE(App::DevelLockCursorControl) {}
ENGINE_DESCRIBE(App::CustomCursor) { ENGINE_FIELD(cursor); }
ENGINE_DESCRIBE(App::MobileBackButton) {}
