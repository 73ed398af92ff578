/*
 * Runs the screens on which authors try items on a character. The base controller owns the
 * catalogue, the chosen look `_currentInfo` and the builder; buttons, sliders and panels change
 * that look and then call BuildCurrentWrestler, which builds the character from it. OnFirstFrame
 * of the base must run first, since it loads the catalogue and creates the builder that each build
 * dereferences. The simple screen also overrides the build step to show the resulting textures,
 * and a separate component turns the character by dragging.
 */
#include "world/clothes/baking/CustomizationScreens.h"
#include "engine/core/Log.h"

#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/IListExt.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::CustomizationController) {
    ENGINE_FIELD(Skeleton);
    ENGINE_FIELD(AssetsPath);
}
ENGINE_DESCRIBE(App::CustomSimpleUICntrl) {
    ENGINE_FIELD(TexPlaneTorso);
    ENGINE_FIELD(TexPlaneHead);
    ENGINE_FIELD(buttonBlueprint);
}
ENGINE_DESCRIBE(App::CustomComplexUICntrl) {
    ENGINE_FIELD(clothesPanel);
    ENGINE_FIELD(headPanel);
    ENGINE_FIELD(legPanel);
    ENGINE_FIELD(armPanel);
    ENGINE_FIELD(bodyPanel);
    ENGINE_FIELD(scrollViewBlueprint);
    ENGINE_FIELD(gridBlueprint);
    ENGINE_FIELD(buttonBlueprint);
    ENGINE_FIELD(textHeightValue);
    ENGINE_FIELD(textMassValue);
    // The described name `OnButton` leads to OnItemButton, the variant with one argument, not to
    // the method that is called OnButton.
    type.Operation("OnButton", &App::CustomComplexUICntrl::OnItemButton);
    type.Operation("OnSliderMassValueChanged", &App::CustomComplexUICntrl::OnSliderMassValueChanged);
    type.Operation("OnSliderHeightValueChanged", &App::CustomComplexUICntrl::OnSliderHeightValueChanged);
}
ENGINE_DESCRIBE(App::UICustomizationRotateCharacter) {
    ENGINE_FIELD(RotateTarget);
    ENGINE_FIELD(RotateSpeed);
}

namespace App {

// The catalogue is loaded first, because the random look is drawn from it. It is refilled in
// place, so the pointer to it that `_currentInfo` keeps stays valid.
void CustomizationController::OnFirstFrame() {
    using enum CustomizationItemTypes;
    _assetsManager.ReLoadCustomItems(AssetsPath);
    _builderWrestler.emplace(Skeleton, _assetsManager);
    _currentInfo = CustomInfo::Random(_assetsManager);
    // Starts with a bare upper body and no hair or beard. Trousers are not in this list, so those
    // that were drawn stay on.
    for (const auto type : {Torso, TattoArm, TatooTorsoFront, TattoTorsoBack, Haircut, Beard})
        _currentInfo.RemoveItemsType(type);
    // This call is virtual, so a derived screen's override already runs here, before the rest of
    // its own OnFirstFrame.
    BuildCurrentWrestler();
}

void CustomizationController::BuildRandomWrestler() {
    _currentInfo = CustomInfo::Random(_assetsManager);
    BuildCurrentWrestler();
}

// KShorts stands for trousers of any type here, because RemoveItemsType removes them all together.
// Tattoos, hair and the other items stay.
void CustomizationController::BuildUndressedWrestler() {
    _currentInfo.RemoveItemsType(CustomizationItemTypes::Torso);
    _currentInfo.RemoveItemsType(CustomizationItemTypes::KShorts);
    BuildCurrentWrestler();
}

// Each chosen item draws its own colour, so two may get the same one. The colours belong to the
// current look, and BuildRandomWrestler replaces them along with it.
void CustomizationController::RandomColor() {
    static constexpr engine::Color colors[] = {{0, 0, 1, 1}, {0, 0, 0, 0}, {0, 1, 1, 1},
                                               {1, 0, 0, 1}, {1, 1, 1, 1}, {1, 235 / 255.f, 4 / 255.f, 1},
                                               {0, 1, 0, 1}, {1, 0, 1, 1}, {128 / 255.f, 128 / 255.f, 128 / 255.f, 1}};
    for (CustomInfo::DataItem& chosen : _currentInfo.ListItems())
        chosen.HilightColor = colors[engine::Random::Range(0, int(std::size(colors)))];
    BuildCurrentWrestler();
}

// --- Buttons

void CustomSimpleUICntrl::OnFirstFrame() {
    using enum CustomizationItemTypes;
    CustomizationController::OnFirstFrame();
    const auto canvas = engine::Canvas::Create()->Sceneling();
    canvas->SetParent(Sceneling(), false);
    // Anchors and pivot are at the top left, where y grows upwards, so the distance from the top
    // is negated. Buttons are 25 high and mostly 30 apart, which leaves a gap of 5.
    const auto add = [&](float y, const char* label, std::function<void()> action) {
        const auto button = buttonBlueprint->Instantiate(canvas);
        const auto rect = button->FindComponent<engine::RectTransform>();
        rect->SetAnchors({0, 1}, {0, 1});
        rect->SetPivot({0, 1});
        rect->SetAnchoredPosition({10, -y});
        rect->SetSizeDelta({120, 25});
        button->FindInChildren<engine::Text>()->SetText(label);
        AddClickListener(button->FindComponent<engine::Button>(), this, std::move(action));
    };
    add(10, "Random Wrestler", [this] { BuildRandomWrestler(); });
    add(40, "Random Color", [this] { RandomColor(); });
    add(100, "Undressed", [this] { BuildUndressedWrestler(); });
    add(130, "Body Mass Next", [this] { NextMass(); });
    add(160, "Body Height Next", [this] { NextHeight(); });
    add(190, "Haircut Next", [this] { NextItem(Haircut); });
    add(220, "Beard Next", [this] { NextItem(Beard); });
    add(250, "Torso Next", [this] { NextItem(Torso); });
    add(280, "Tatoo Face Next", [this] { NextItem(TattoFace); });
    add(310, "Tatoo Front Next", [this] { NextItem(TatooTorsoFront); });
    add(340, "Tatoo Back Next", [this] { NextItem(TattoTorsoBack); });
    add(370, "Tatoo Arms Next", [this] { NextItem(TattoArm); });
    add(400, "Pants Next", [this] { NextPants(); });
}

// The textures are read after the build, since they come from the body parts that it has just
// made. The base's first build comes through here too, so both planes must be assigned by then.
void CustomSimpleUICntrl::BuildCurrentWrestler() {
    CustomizationController::BuildCurrentWrestler();
    ShowTexture(CustomizationItemTypes::Torso, *TexPlaneTorso);
    ShowTexture(CustomizationItemTypes::TatooHead, *TexPlaneHead);
}

// Shows the texture of the first matching part. If there is none, the plane keeps its previous
// picture. The part's shared material is only read, while the plane gets its own material, so
// other users of the plane's material keep their texture.
void CustomSimpleUICntrl::ShowTexture(CustomizationItemTypes type, engine::Renderer& plane) const {
    const auto parts = _builderWrestler->FindBodyParts(type);
    if (parts.IsEmpty()) return engine::Log::Warning("No body part of type {0} is shown.", engine::EnumText(type));
    const auto material = parts.First()->FindComponent<engine::Renderer>()->SharedMaterial();
    plane.OwnMaterial()->Values().SetTexture("_MainTex", material->Values().GetTexture("_MainTex"));
}

void CustomSimpleUICntrl::NextItem(CustomizationItemTypes type) {
    const auto items = _assetsManager.FindItems(type);
    if (items.IsEmpty()) return;
    // Steps through the items in catalogue order and wraps around: with four items, index 3 leads
    // to (3 + 1) % 4 = 0. An index of -1, for an item that is not in the list, would also lead to
    // 0.
    _currentInfo.SetItemId(type, items[(items.IndexOf(_currentInfo.FindItemByType(type)) + 1) % items.Count()]->Id());
    BuildCurrentWrestler();
}

void CustomSimpleUICntrl::NextMass() {
    BodyTypes& body = _currentInfo.BodyType;
    // The enum values are 2, 4 and 8, so the next one is chosen by name instead of by adding one.
    // The cycle is Normal, Fat, Slim, and None also leads to Normal.
    body = body == BodyTypes::Normal ? BodyTypes::Fat : body == BodyTypes::Fat ? BodyTypes::Slim : BodyTypes::Normal;
    BuildCurrentWrestler();
}

void CustomSimpleUICntrl::NextHeight() {
    // The values run from 0 to 2 without gaps, so Tall gives (2 + 1) % 3 = 0, which is Small. A
    // new stature needs a larger divisor.
    _currentInfo.StatureType = StatureType((int(_currentInfo.StatureType) + 1) % 3);
    BuildCurrentWrestler();
}

// Changes the category and leaves the list of items alone. The cycle is middle, long, short, and
// any other value leads to middle.
void CustomSimpleUICntrl::NextPants() {
    using enum ItemSubTypes;
    ItemSubTypes& pants = _currentInfo.PantsType;
    pants = pants == PantsMiddle ? PantsLong : pants == PantsLong ? PantsShort : PantsMiddle;
    BuildCurrentWrestler();
}

// --- Panels

void CustomComplexUICntrl::OnFirstFrame() {
    using enum CustomizationItemTypes;
    // Must come before the panels, because CreatePanel counts items of the loaded catalogue.
    CustomizationController::OnFirstFrame();
    CreatePanel(bodyPanel, {Head});
    CreatePanel(clothesPanel, {Torso, TatooTorsoFront, TattoTorsoBack});
    CreatePanel(headPanel, {Haircut, Beard, Glass, TattoFace});
    CreatePanel(armPanel, {TattoArm, Arms, Elbow});
    CreatePanel(legPanel, {Trousers});
    clothesPanel->Parent()->SetActive(true);
}

void CustomComplexUICntrl::CreatePanel(const engine::Ref<engine::Sceneling>& parent,
                                       std::initializer_list<CustomizationItemTypes> types) const {
    constexpr int ItemsInRow = 3, RowHeight = 100, Margin = 20;
    const auto scrollView = scrollViewBlueprint->Instantiate(parent);
    const auto content = scrollView->FindChild("ScrollRect/VertGroup");
    int height = 0;
    for (const CustomizationItemTypes type : types) {
        gridBlueprint->Instantiate(content);
        // Rounds up to whole rows: 7 items give (7 + 2) / 3 = 3 rows, so 300 plus a margin of 20.
        // A type without items adds the margin alone.
        height += (_assetsManager.FindItems(type).Count() + ItemsInRow - 1) / ItemsInRow * RowHeight + Margin;
    }
    content->FindComponent<engine::RectTransform>()->SetHeight(float(height));
    scrollView->SetLocalPosition({15, 5, 0});
}

void CustomComplexUICntrl::OnButton(CustomizationItemTypes type, const std::string& id) {
    if (type == CustomizationItemTypes::Head)
        _currentInfo.HeadId = id;
    else
        _currentInfo.SetItemId(type, id);
    BuildCurrentWrestler();
}

void CustomComplexUICntrl::OnItemButton(std::string id) {
    // An id that the catalogue does not know is ignored, without a new build.
    if (const auto item = _assetsManager.FindItem(id)) OnButton(item->GetCustomType(), id);
}

void CustomComplexUICntrl::OnSliderMassValueChanged(float value) {
    // The fraction is cut off, so 1.9 still counts as 1. Whatever is neither 0 nor 1 counts as
    // heavy. The label and the body type test the same step and must be changed together.
    const int step = int(value);
    textMassValue->SetText(step == 0 ? "LIGHT" : step == 1 ? "MEDIUM" : "HEAVY");
    _currentInfo.BodyType = step == 0 ? BodyTypes::Slim : step == 1 ? BodyTypes::Normal : BodyTypes::Fat;
    BuildCurrentWrestler();
}

void CustomComplexUICntrl::OnSliderHeightValueChanged(float value) {
    // Works like the mass slider: the value is cut to a whole step, and anything other than 0 or 1
    // means tall.
    const int step = int(value);
    textHeightValue->SetText(step == 0 ? "SHORT" : step == 1 ? "AVERAGE" : "TALL");
    _currentInfo.StatureType = step == 0 ? StatureType::Small : step == 1 ? StatureType::Normal : StatureType::Tall;
    BuildCurrentWrestler();
}

// A drag lasts from a press on the collider until the button is released. The stored pointer
// position marks a running drag, so the pointer may leave the collider meanwhile without ending
// it.
void UICustomizationRotateCharacter::OnFrame(float) {
    using engine::Input, engine::KeyCode;
    const engine::Vector2 pointer = Input::MousePosition();
    if (!Input::IsHeld(KeyCode::MouseLeft)) return m_PointerX.reset();
    if (m_PointerX) {
        // Turns by the movement since the last frame, against its sign: 10 pixels to the right at
        // a speed of 0.5 give -5 degrees about the y axis.
        RotateTarget->Rotate({0, (pointer.x - *m_PointerX) * -RotateSpeed, 0});
        // Without this update the whole distance since the press would be added again in each
        // frame.
        m_PointerX = pointer.x;
    } else if (const auto camera = engine::Camera::Main(); camera && Input::WentDown(KeyCode::MouseLeft)) {
        const engine::Ray ray = camera->ScreenRay(pointer);
        const engine::RayHit hit = engine::Physics::CastRay(ray.origin, ray.direction);
        // The ray is cast only in the frame of the press, so a press that began elsewhere does not
        // start a drag when it slides over the collider. Another collider that the ray hits
        // instead prevents it as well.
        if (hit && hit.collider->Sceneling() == Sceneling()) m_PointerX = pointer.x;
    }
}

}
