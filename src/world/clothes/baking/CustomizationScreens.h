#pragma once
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "world/clothes/baking/WrestlerBuilder.h"

namespace engine {
class Text;
}

namespace App {

/// For authors: builds a random character to try items on.
class CustomizationController : public engine::Component {
    ENGINE_TYPE(CustomizationController)
public:
    void BuildRandomWrestler();
    void BuildUndressedWrestler();
    void RandomColor();

protected:
    void OnFirstFrame() override;
    virtual void BuildCurrentWrestler() { _builderWrestler->Build(_currentInfo); }

    AssetsManager _assetsManager;
    CustomInfo _currentInfo{_assetsManager};
    std::optional<CustomDressedWrestlerBuilder> _builderWrestler;

private:
    engine::Ref<engine::Sceneling> Skeleton;
    std::string AssetsPath; ///< the folder of the items
};

/// A column of buttons that step through the items, and two planes that show the painted textures.
class CustomSimpleUICntrl final : public CustomizationController {
    ENGINE_TYPE(CustomSimpleUICntrl)
public:
    void NextItem(CustomizationItemTypes type);
    void NextMass();
    void NextHeight();
    void NextPants();

private:
    void OnFirstFrame() override;
    void BuildCurrentWrestler() override;
    void ShowTexture(CustomizationItemTypes type, engine::Renderer& plane) const;

    engine::Ref<engine::Renderer> TexPlaneTorso, TexPlaneHead;
    engine::Held<engine::Blueprint> buttonBlueprint;
};

/// Panels of items, and sliders for mass and height.
class CustomComplexUICntrl final : public CustomizationController {
    ENGINE_TYPE(CustomComplexUICntrl)
public:
    void OnButton(CustomizationItemTypes type, const std::string& id);
    /// For authored buttons, which pass one value: the item tells its type.
    void OnItemButton(std::string id);
    // 0, 1 or 2.
    void OnSliderMassValueChanged(float value);
    void OnSliderHeightValueChanged(float value);

private:
    void OnFirstFrame() override;
    void CreatePanel(const engine::Ref<engine::Sceneling>& parent,
                     std::initializer_list<CustomizationItemTypes> types) const;

    engine::Ref<engine::Sceneling> clothesPanel, headPanel, legPanel, armPanel, bodyPanel;
    engine::Held<engine::Blueprint> scrollViewBlueprint, gridBlueprint, buttonBlueprint;
    engine::Ref<engine::Text> textHeightValue, textMassValue;
};

/// Dragging over its collider turns the character.
class UICustomizationRotateCharacter final : public engine::Component {
    ENGINE_TYPE(UICustomizationRotateCharacter)
private:
    void OnFrame(float) override;

    engine::Ref<engine::Sceneling> RotateTarget;
    float RotateSpeed = 0; ///< degrees for each pixel

    std::optional<float> m_PointerX; ///< while it is dragged
};

}
