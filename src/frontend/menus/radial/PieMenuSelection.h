#pragma once
#include "engine/math/Vector.h"

namespace App {

class PieMenu;
struct PieMenuInfo;

/// Where the player points: with the mouse or a finger, or with the stick, whichever moved last.
class InputDeviceGetter {
public:
    static bool IsAnyInputSelectionPressed();
    static bool IsAnyInputClosePressed();
    /// In pixels from `centre`; zero until a device has moved, and close to the centre.
    engine::Vector2 GetInputsPosition(engine::Vector2 centre);
    void ResetInputs();

private:
    engine::Vector2 m_lastMousePos;
    bool isPointerActive = false;
};

struct SelectionCalculator {
    /// The position of the item in the ring, or -1. `constraintMaxDistance` is the radius of a dead zone.
    static int CalculateSelection(const PieMenuInfo& menu, int itemCount, engine::Vector2 position,
                                  int constraintMaxDistance);
    /// Degrees clockwise from the left.
    static float CalculateAngle(engine::Vector2 position);
    /// The gap between two slices is shared between them.
    static int AdjustSelection(const PieMenuInfo& menu, int itemCount, int selection, float angle);
};

/// Samples the pointing position ten times a second and looks for a click in every frame.
class MenuItemSelectionHandler {
public:
    explicit MenuItemSelectionHandler(PieMenu& menu) : pieMenu(menu) {}

    bool SelectionEnabled() const { return isEnabled; }
    /// Either way nothing is selected afterwards.
    void ToggleSelection(bool enabled);
    /// One click is allowed after each call.
    void EnableClickDetecting() { canBeClicked = true; }
    void DetectClick();
    void Update();

private:
    void HandleSelection();
    void SelectMenuItem(int position);

    PieMenu& pieMenu;
    InputDeviceGetter inputDevices;
    bool isEnabled = false, canBeClicked = false;
    int selection = -1;
    float untilSample = 0; ///< real seconds
};

}
