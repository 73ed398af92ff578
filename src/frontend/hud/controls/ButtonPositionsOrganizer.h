#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace App {

/// A button of a column, and the slot that it sits in.
struct ButtonPosition {
    ENGINE_RECORD(ButtonPosition)
    /// Only the first call counts.
    void Initialize(std::string id, engine::Vector2 anchoredPosition);
    /// Keeps the recorded position when the button is gone.
    void RefreshAnchoredPosition();

    engine::Ref<engine::Button> buttonControl;
    std::string Id;
    engine::Vector2 AnchoredPosition; ///< canvas units, inside the button's parent
    bool isInitialized = false;
};

/// Keeps a column of HUD buttons without gaps: when one is removed, the later ones move up.
class ButtonPositionsOrganizer {
public:
    virtual ~ButtonPositionsOrganizer() = default;

    /// Takes the column in order, once. With a missing button it stays uninitialised.
    void Initialize(engine::List<ButtonPosition>& positions);
    /// Closes the gap and destroys the object at once. One whose id is not in the column is left alone.
    void RemoveButton(engine::Ref<engine::Sceneling> button);

protected:
    virtual std::string GetStringId(const engine::Sceneling& button) const;

private:
    static constexpr int invalidIndex = -1;

    int FindIndex(const std::string& id) const;

    bool isInitialized = false;
    engine::List<ButtonPosition> buttonPositions;
};

}
