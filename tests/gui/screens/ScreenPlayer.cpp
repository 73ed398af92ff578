/*
 * Drives the game through simulated keys, pad, mouse or touch and measures what its screens show.
 * The constructor sets window, margins, device and language from the test's parameter; once a
 * scene runs, `ApplySetup` shows the first screen again under these settings. `Point`, `Do`,
 * `Activate` and `Push` then send input, and `Reaches` waits for a screen and runs the checks that
 * suit the device. These turn the corners of elements into pixels and, for a touch screen, into
 * millimetres. `s_KeysOfHud` outlives a single test: runs with a keyboard fill it, and later touch
 * runs in the same process compare their controls with it.
 */
#include "ScreenPlayer.h"
#include "engine/core/Text.h"
#include "engine/core/Value.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/CanvasScalerModifierService.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/input/touch/EasyButton.h"
#include "foundation/input/touch/JoystickScript.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/gui/Screen.h"

namespace support {

using App::PanelType;
using engine::KeyCode, engine::MoveDirection, engine::Ref, engine::Sceneling, engine::Selectable, engine::Vector2;

namespace {

constexpr float InputDelay = 0.6f; ///< seconds for which a closed screen keeps the buttons quiet

// The root of the interface. A scene with an `MvcApp` has to be running, since the result of the
// search is used unchecked.
Ref<Sceneling> Gui() { return engine::Scenes::Find<App::MvcApp>()->Sceneling(); }

template <class T>
engine::List<Ref<T>> AllBelow(const Ref<Sceneling>& root) {
    engine::List<Ref<T>> found;
    root->FindAllInChildren(found);
    return found;
}

// Needs an object with a parent. The parent's name tells apart the many elements that share a
// name, as in "Popup/closeButton".
std::string PathOf(const Ref<Sceneling>& object) { return object->Parent()->Name() + "/" + object->Name(); }

/// Where a point of an element's canvas is seen, in pixels.
Vector2 ToScreen(engine::Vector3 point, const Ref<Sceneling>& element) {
    // An overlay canvas already measures in pixels. On any other the point lies in the world and
    // goes through the camera of the canvas, or through the main camera if it has none.
    if (const auto canvas = engine::Canvas::Of(element); !canvas->IsOverlay())
        point = (canvas->GetCamera() ? canvas->GetCamera() : engine::Camera::Main())->WorldToScreen(point);
    return {point.x, point.y};
}

Vector2 CentreOf(const Ref<Sceneling>& element) {
    // Corners 0 and 2 are the lower left and the upper right, so their mean is the middle even if
    // the element is rotated.
    const auto corners = engine::RectTransform::Of(element)->WorldCorners();
    return ToScreen((corners[0] + corners[2]) / 2, element);
}

/// Rows of a list may be scrolled out of sight.
bool IsInList(const Ref<Sceneling>& object) { return bool(object->FindInParents<engine::RectMask>()); }

/// The pixels that a text's letters cover: lower left and upper right.
std::pair<Vector2, Vector2> InkOf(const engine::Text& text) {
    // The layout must have at least one line, or the next division has no meaning; `CheckTextsOf`
    // removes texts without glyphs beforehand.
    const engine::TextLayout& layout = text.Layout();
    const float lineHeight = layout.size.y / float(layout.lines.size());
    // The bounds start inverted, so the first line replaces both of them.
    Vector2 low{1e9f, 1e9f}, high = -low;
    for (const auto& line : layout.lines) {
        const Vector2 start = text.LineStart(line);
        low = {std::min(low.x, start.x), std::min(low.y, start.y)};
        // Only 0.55 of the line height counts as ink above the start of a line, which leaves out
        // the empty space between lines. Two lines in 40 units make a line height of 20, of which
        // 11 count.
        high = {std::max(high.x, start.x + line.width), std::max(high.y, start.y + lineHeight * 0.55f)};
    }
    const auto& object = text.Sceneling();
    return {ToScreen(object->PointToWorld({low.x, low.y, 0}), object),
            ToScreen(object->PointToWorld({high.x, high.y, 0}), object)};
}

/// Whether a line ends inside a word. Only Latin and Cyrillic letters count: other scripts may break anywhere.
bool SplitsAWord(const engine::Text& text) {
    // Takes the index of any byte of a character. For the second byte of "ß" (C3 9F) it steps back
    // to C3.
    const auto isLetter = [&](size_t byte) {
        const std::string& letters = text.GetText();
        while (byte > 0 && (uint8_t(letters[byte]) & 0xC0) == 0x80) --byte; // to the first byte of its character
        const uint8_t first = uint8_t(letters[byte]);
        // First bytes below 0xE0 begin characters of at most two bytes, among them accented Latin
        // and Cyrillic letters. Chinese or Japanese characters start at 0xE0 or above and so never
        // count as split.
        return first < 0x80 ? std::isalpha(first) != 0 : first < 0xE0;
    };
    return std::ranges::any_of(text.Layout().lines, [&](const auto& line) {
        // A break is wrong only with a letter on both sides; a space or hyphen before it makes it
        // right. The test for 0 comes first because nothing precedes the first byte and the
        // subtraction would wrap around.
        return line.firstLetter > 0 && isLetter(line.firstLetter - 1) && isLetter(line.firstLetter);
    });
}

bool IsTouched() { return App::InputModeProvider::IsMobilePlatform(); }

/// A phone of 6.3 inches or a tablet of 10, held in both hands.
Vector2 ScreenInMillimetres() {
    // The proportions decide the device, and its diagonal gives the scale. 1560 x 720 has a
    // diagonal of 1718 pixels, which stand for 160 mm, so the screen measures 145.3 x 67.1 mm.
    // 1024 x 768 is below the ratio of 1.7 and becomes a tablet of 203.2 x 152.4 mm.
    const Vector2 pixels{float(engine::Window::Width()), float(engine::Window::Height())};
    return pixels * ((pixels.x > pixels.y * 1.7f ? 160 : 254) / pixels.Length());
}

/// What camera and rounded corners take from the left and the right edge of a phone, in millimetres.
float NotchOf(Vector2 screen) { return screen.x > screen.y * 1.9f ? 9 : 0; }

constexpr float SmallestCapitals = 1.585f; ///< millimetres; 1.6 when rounded

/// The height of its capital letters in millimetres.
float CapitalsOf(const engine::Text& text) {
    // Capitals are taken to be three quarters as high as the distance from the top of the first
    // line to its baseline.
    constexpr float CapitalsPerAscent = 0.75f;
    const auto corners = text.Frame()->WorldCorners(); // as drawn, whatever scales it
    const Vector2 height = ToScreen(corners[1], text.Sceneling()) - ToScreen(corners[0], text.Sceneling());
    // The height of the frame in pixels divided by its height in units gives the scale at which
    // the text is drawn. A baseline of 24 units makes capitals of 18; at one pixel per unit on a
    // screen 720 pixels high these are 1.68 mm, which passes. 17 pixels would be 1.583 mm and
    // fail.
    return text.Layout().lines[0].baseline * CapitalsPerAscent * height.Length() / text.Frame()->Height() /
           float(engine::Window::Height()) * ScreenInMillimetres().y;
}

/// In drawing order, without those behind the backdrop of a screen or popup.
engine::List<Ref<engine::Text>> ShownTexts(const Ref<Sceneling>& screen) {
    // A screen with a graphic of its own is its own backdrop, so only the texts below it matter.
    // Otherwise the canvases have to be walked, since texts of several may be visible together.
    if (screen->FindComponent<engine::Graphic>()) return AllBelow<engine::Text>(screen);
    engine::List<Ref<engine::Text>> texts;
    const bool isInCity = bool(engine::Scenes::Find<App::CityGameplayDirector>());
    for (const engine::Canvas* canvas : engine::Canvas::InDrawingOrder({})) {
        if (isInCity && canvas->Mode() == engine::CanvasMode::World) continue; // signs, not the table of a game
        for (const auto& graphic : AllBelow<engine::Graphic>(canvas->Sceneling())) {
            const engine::Vector2 size = engine::RectTransform::Of(graphic->Sceneling())->Size();
            const engine::Vector2 whole = canvas->Frame()->Size();
            const auto text = graphic.As<engine::Text>();
            if (text) texts.Add(text);
            // A large, sufficiently opaque graphic that catches hits and fills its canvas hides
            // what was drawn before it, also on earlier canvases. The texts collected so far are
            // dropped, and those drawn after it are kept. This works only in drawing order.
            if (!text && graphic->IsHitTarget() && graphic->Alpha() > 0.3f && size.x >= whole.x && size.y >= whole.y)
                texts.Clear();
        }
    }
    return texts;
}

void CheckTextsOf(const Ref<Sceneling>& screen) {
    constexpr float Slack = 2; // canvas units
    auto texts = ShownTexts(screen);
    // Has to come before the measurements, which read the first line of a layout and divide by the
    // number of lines. Texts that are more than half transparent or scaled to nothing count as not
    // shown.
    texts.RemoveAll([](const auto& text) {
        return !text->IsEnabled() || text->Alpha() < 0.5f || text->Layout().glyphs.empty() ||
               text->Sceneling()->Scale().x == 0;
    });
    for (int i = 0; i < texts.Count(); ++i) {
        const engine::Text& text = *texts[i];
        SCOPED_TRACE(PathOf(text.Sceneling()) + ": " + text.GetText());
        // Negative when the text needs more room than its frame offers. With the slack of 2, a
        // text of 101 units in a frame of 100 passes and one of 102 fails.
        const Vector2 spare = text.Frame()->Size() - text.Layout().size;
        EXPECT_TRUE(spare.x > -Slack && spare.y > -Slack) << "is larger than its rectangle";
        EXPECT_FALSE(SplitsAWord(text));
        if (IsTouched()) EXPECT_GE(CapitalsOf(text), SmallestCapitals) << "has letters too small for a phone";
        // Rows of a list are still checked for size and split words, but their position says
        // nothing while they can be scrolled.
        if (IsInList(text.Sceneling())) continue;
        const auto [low, high] = InkOf(text);
        // Only x and z, the left and right margins, are used; upwards and downwards the whole
        // window is allowed.
        const engine::Vector4 margins = engine::SafeArea::Margins();
        EXPECT_TRUE(low.x >= margins.x && low.y >= 0 && high.x <= engine::Window::Width() - margins.z &&
                    high.y <= engine::Window::Height())
            << "is cut off by the edge of the screen";
        // Comparing only with earlier texts tests each pair once. Boxes that merely touch do not
        // overlap, because the comparisons are strict.
        for (int j = 0; j < i; ++j) {
            const auto [otherLow, otherHigh] = InkOf(*texts[j]);
            EXPECT_FALSE(!IsInList(texts[j]->Sceneling()) && low.x < otherHigh.x && otherLow.x < high.x &&
                         low.y < otherHigh.y && otherLow.y < high.y)
                << "overlaps " << PathOf(texts[j]->Sceneling());
        }
    }
}

/// Each control gets the press on its middle.
void CheckPointerReach(const Ref<Sceneling>& screen) {
    // A screen with its own backdrop is judged alone; otherwise the controls of the whole
    // interface have to be reachable beside it.
    const Ref<Sceneling> root = screen->FindComponent<engine::Graphic>() ? screen : Gui();
    engine::List<Ref<Sceneling>> controls;
    // A control without a graphic that catches hits cannot be pressed itself, so it is left out.
    // `AddUnique` matters because one object may carry both a `Selectable` and an `EasyButton`.
    for (const auto& each : AllBelow<Selectable>(root))
        if (each->IsEnabled() && each->IsInteractable() && each->Target() && each->Target()->IsHitTarget())
            controls.AddUnique(each->Sceneling());
    for (const auto& each : AllBelow<App::EasyButton>(root)) controls.AddUnique(each->Sceneling());
    for (const auto& control : controls) {
        if (IsInList(control) || control->Scale().x == 0) continue;
        const auto corners = engine::RectTransform::Of(control)->WorldCorners();
        const float left = ToScreen(corners[0], control).x, right = ToScreen(corners[2], control).x,
                    width = float(engine::Window::Width());
        const engine::Vector4 margins = engine::SafeArea::Margins();
        // One pixel is allowed for rounding. A control wider than half the window, over 780 of
        // 1560 pixels, may run below the notch, since enough of it stays free.
        EXPECT_TRUE((left >= margins.x - 1 && right <= width - margins.z + 1) || right - left > width / 2)
            << PathOf(control) << " lies below the notch";
        // The hit may be a child, such as the label of a button. No hit at all means that the
        // middle lies where nothing can be pressed.
        const Ref<Sceneling> hit = engine::EventSystem::TopHit(CentreOf(control)).object;
        EXPECT_TRUE(hit && (hit == control || hit->IsChildOf(control)))
            << PathOf(control) << " is covered by " << (hit ? PathOf(hit) : "the edge of the screen");
    }
}

/// On a phone each control is as large as a thumb needs, wherever it lies: in menus, popups, tables and talks.
void CheckSizes() {
    constexpr float Smallest = 6.9f; // millimetres
    // A screen without room for a notch, such as a tablet or 1280 x 720, is not checked for these
    // sizes.
    if (!IsTouched() || NotchOf(ScreenInMillimetres()) == 0) return;
    const float millimetres = ScreenInMillimetres().x / float(engine::Window::Width());
    for (const engine::Canvas* canvas : engine::Canvas::InDrawingOrder({}))
        for (const auto& each : AllBelow<Selectable>(canvas->Sceneling())) {
            const auto& control = each->Sceneling();
            // Scrollbars may be thin.
            if (!each->IsEnabled() || !each->IsInteractable() || each.As<engine::Scrollbar>()) continue;
            const Ref<Sceneling> hit = engine::EventSystem::TopHit(CentreOf(control)).object;
            if (!hit || (hit != control && !hit->IsChildOf(control)))
                continue; // below a popup, or scrolled out of sight
            const auto corners = engine::RectTransform::Of(control)->WorldCorners();
            // The shorter side decides. At 1560 x 720 a pixel is 0.0931 mm, so 74 pixels are 6.89
            // mm and fail, while 75 pass.
            const Vector2 size = (ToScreen(corners[2], control) - ToScreen(corners[0], control)) * millimetres;
            EXPECT_GE(std::min(size.x, size.y), Smallest)
                << PathOf(control) << " is too small for a thumb: " << size.x << " x " << size.y << " mm";
        }
}

/// The D-pad presses that lead from the selection to each control.
std::map<const Selectable*, std::vector<KeyCode>> PadRoutes() {
    constexpr std::pair<MoveDirection, KeyCode> moves[] = {{MoveDirection::Up, KeyCode::JoystickButton11},
                                                           {MoveDirection::Down, KeyCode::JoystickButton12},
                                                           {MoveDirection::Left, KeyCode::JoystickButton13},
                                                           {MoveDirection::Right, KeyCode::JoystickButton14}};
    const auto& selected = engine::EventSystem::Selected();
    // Without an active selection there is no place to start from, and the map stays empty.
    const auto start = selected && selected->IsActive() ? selected->FindComponent<Selectable>() : nullptr;
    if (!start) return {};
    std::map<const Selectable*, std::vector<KeyCode>> routes{{start.Get(), {}}};
    // Searches breadth first, so the first route found to a control is also one of the shortest.
    // The start has an empty route; each new control gets a copy of its predecessor's route and
    // one more key. Controls already in the map are skipped, which ends the search even when the
    // neighbours form a circle.
    for (std::deque<Ref<Selectable>> open{start}; !open.empty(); open.pop_front())
        for (const auto& [direction, key] : moves) {
            const bool isSideways = direction == MoveDirection::Left || direction == MoveDirection::Right;
            if (isSideways && open.front().As<engine::Slider>()) continue; // changes its value
            const auto next = open.front()->FindNeighbour(direction);
            if (!next || routes.contains(next.Get())) continue;
            (routes[next.Get()] = routes[open.front().Get()]).push_back(key);
            open.push_back(next);
        }
    return routes;
}

// If nothing is selected there are no routes, and every control that takes part in navigation
// fails. Controls that are not interactable or have navigation switched off are excused.
void CheckPadReach(const Ref<App::IView>& view) {
    if (view->IgnoreEventSystem()) return;
    const auto routes = PadRoutes();
    for (const auto& control : AllBelow<Selectable>(view->GetTransform()))
        EXPECT_TRUE(routes.contains(control.Get()) || !control->IsInteractable() ||
                    control->NavigationMode() == Selectable::Navigation::None)
            << PathOf(control->Sceneling()) << " cannot be selected";
}

// --- What the player can do

/// On each HUD with keys: the actions whose keys it shows. The same screen has to offer them to a finger.
std::map<PanelType, std::set<std::string>> s_KeysOfHud;

/// Each key on the screen works there.
void CheckKeys(const App::IView& view) {
    if (view.GetViewType() == PanelType::OptionsControls) return; // which lists the keys of the game
    const auto input = App::ServiceLocator::GetInput();
    // A reference into the map, so what is inserted here stays for later tests. If no keyboard run
    // has shown this HUD before the touch run, the set is empty and `CheckThumbs` demands no
    // actions from it.
    std::set<std::string>& shown = s_KeysOfHud[view.GetViewType()];
    for (const auto& helper : AllBelow<App::InputHelper>(Gui())) {
        const std::string& name = helper->InputActionName();
        if (name.empty()) continue;
        EXPECT_TRUE(input->CanUseAction(name))
            << PathOf(helper->Sceneling()) << " shows the key of " << name << ", which does nothing here";
        if (!App::InputHelperManager::IsGamepad()) shown.insert(name);
    }
}

/// Something for a thumb, measured on a 6.3-inch phone.
struct Control {
    Ref<Sceneling> object;
    // `half` is half of width and height; for a round control its x is the radius.
    Vector2 centre, half; ///< millimetres
    bool isRound;

    // The free space between two edges. A rectangle is subtracted from the way along each axis, a
    // circle from the length of the rest. Two circles of radius 4 with centres 10 apart leave 2;
    // so do a square of half width 4 and such a circle side by side. Overlapping circles give a
    // negative result, overlapping rectangles 0.
    float DistanceTo(const Control& other) const {
        const Vector2 way{std::abs(centre.x - other.centre.x), std::abs(centre.y - other.centre.y)};
        const Vector2 square = (isRound ? Vector2{} : half) + (other.isRound ? Vector2{} : other.half);
        const Vector2 between{std::max(0.0f, way.x - square.x), std::max(0.0f, way.y - square.y)};
        return between.Length() - (isRound ? half.x : 0) - (other.isRound ? other.half.x : 0);
    }
};

std::vector<Control> ControlsOfHud() {
    const float millimetres = ScreenInMillimetres().x / float(engine::Window::Width());
    std::vector<Control> controls;
    const auto add = [&](const Ref<Sceneling>& object) {
        // An object can be both an `EasyButton` and a `Selectable`, and a second entry would lie
        // at no distance from the first. Controls scaled to nothing are hidden.
        if (object->Scale().x == 0 || std::ranges::count(controls, object, &Control::object)) return;
        // Used directly as pixels, without `ToScreen`, so this relies on the HUD lying on an
        // overlay canvas.
        const engine::Rect rect = engine::RectTransform::Of(object)->WorldRect();
        controls.push_back({object, rect.Center() * millimetres, rect.Size() * (millimetres / 2),
                            std::abs(rect.width - rect.height) < 1 && !object->FindInChildren<engine::RawImage>()});
    };
    for (const auto& button : AllBelow<App::EasyButton>(Gui())) add(button->Sceneling());
    for (const auto& each : AllBelow<Selectable>(Gui()))
        if (each->IsEnabled() && each->Target() && each->Target()->IsHitTarget()) add(each->Sceneling());
    return controls;
}

/// Two thumbs reach each control and hit no other, and there is one for whatever has a key.
void CheckThumbs(const App::IView& view) {
    // The two limits are compared with 0.05 mm of tolerance below, so that rounding to whole
    // pixels does not fail a control.
    constexpr float Smallest = 7, Gap = 2; // millimetres
    const Vector2 screen = ScreenInMillimetres();
    const bool isPhone = NotchOf(screen) > 0;
    // Both hands hold a larger screen higher up. What opens a menu stays at its upper edge, and so does the radio.
    const float reach = isPhone ? 65 : 80;
    // The spaces around each name let the search below match whole names only: " play " is not
    // found for a control called "player".
    constexpr std::string_view AtUpperEdge =
        " frame shopButton boosterButton pause pauseButton badge enter playersGuideButton vehicleShopButton "
        "wheel prev play stop next ";
    constexpr float Body = 12; // of the hero or his vehicle, to each side of the middle
    const std::vector<Control> controls = ControlsOfHud();
    // The other forms of a vehicle have their pictures instead of directions, and so has what the quick menu opens.
    std::set<std::string> offered{"Joystick", "DPadLeft", "DPadUp", "DPadRight", "DPadDown", "HotMenu"};
    if (view.GetViewType() == PanelType::Airplane || AllBelow<App::JoystickScript>(Gui()).Count() > 1)
        offered.insert("RightJoystick"); // an airplane follows the swipes
    for (size_t i = 0; i < controls.size(); ++i) {
        const Control& one = controls[i];
        SCOPED_TRACE(PathOf(one.object));
        // The distance from the middle, so that left and right are treated alike and one formula
        // serves both thumbs.
        const float aside = std::abs(one.centre.x - screen.x / 2);
        // The distance from the nearer side, with the notch taken off. A control at 20 mm on a
        // screen 145.3 mm wide is 52.6 from the middle, and 72.6 - 52.6 - 9 leaves 11. At a height
        // of 30 the thumb has to reach 32 mm from the lower corner.
        const float corner = screen.x / 2 - aside - NotchOf(screen); // the hand reaches over the notch
        if (isPhone || AtUpperEdge.find(" " + one.object->Name() + " ") == std::string_view::npos)
            EXPECT_LE((Vector2{corner, one.centre.y}).Length(), reach) << "is out of reach";
        EXPECT_GE(std::min(one.half.x, one.half.y) * 2, Smallest - 0.05f) << "is too small";
        // Measured from the inner edge of the control, not from its centre, so a wide one has to
        // stay further out.
        EXPECT_GE(aside - one.half.x, Body) << "covers what the player looks at";
        for (size_t j = 0; j < i; ++j)
            if (controls[j].object->Parent() != one.object->Parent() || one.isRound) // halves of one plate touch
                EXPECT_GE(one.DistanceTo(controls[j]), Gap - 0.05f) << "is too near to " << PathOf(controls[j].object);
        // An action counts as offered in three ways: by the axis of the button, by the name of the
        // object, or by a key hint on its plate.
        if (const auto button = one.object->FindComponent<App::EasyButton>()) offered.insert(button->GetAxisRaw());
        std::string name = one.object->Name(); // those that stay down are called like their actions
        // "pause" is offered as "Pause", to match the spelling of the actions.
        name[0] = char(std::toupper(name[0]));
        offered.insert(name);
        engine::List<Ref<App::InputHelper>> keys; // hidden on a phone
        // If the parent has an image, it is the plate that several buttons may share, and the
        // hints are looked for on all of it. The `true` includes the inactive ones.
        const auto plate = one.object->Parent()->FindComponent<engine::Image>() ? one.object->Parent() : one.object;
        plate->FindAllInChildren(keys, true);
        for (const auto& key : keys) offered.insert(key->InputActionName());
    }
    const auto input = App::ServiceLocator::GetInput(); // a quest may lock an action, which hides its button
    for (const std::string& name : s_KeysOfHud[view.GetViewType()])
        EXPECT_TRUE(offered.contains(name) || input->GetActionByName(name)->IsLocked()) << "no finger can " << name;
}

}

// Gives touch_de_1560x720, for example. `Devices` has to follow the order of the enum. GoogleTest
// accepts only letters, digits and underscores in the name of a parameter, so a language with a
// hyphen would not do.
std::string Setup::Name() const {
    constexpr const char* Devices[] = {"keyboard", "gamepad", "touch"};
    return engine::Format("{0}_{1}_{2}x{3}", Devices[int(device)], language, width, height);
}

ScreenPlayer::ScreenPlayer() {
    // One window without a display serves all tests of the process; each test only changes its
    // size.
    if (!engine::Window::IsOpen()) engine::Window::Open({.isHeadless = true});
    engine::Window::SetSize(GetParam().width, GetParam().height);
    // Has to follow the change of size, because the millimetres are computed from the window. On
    // 1560 x 720 the 9 mm become about 97 pixels on each side.
    const float notch = NotchOf(ScreenInMillimetres()) / ScreenInMillimetres().x * float(GetParam().width);
    if (Uses(Device::Touch)) engine::SafeArea::SetMargins({notch, 0, notch, 0});
    App::InputModeProvider::DeviceMode =
        Uses(Device::Touch) ? App::InputModeProvider::MOBILE : App::InputModeProvider::PC;
    // In every frame, because the start scene loads the language of the machine.
    engine::Loop::Add(engine::Phase::Input, "language",
                      [](float) { App::LocalizationManager::Instance().Load(GetParam().language); });
}

// Margins, device mode and language are global, so they go back to their defaults for the next
// test. The window stays open at its last size.
ScreenPlayer::~ScreenPlayer() {
    engine::Loop::Remove("language");
    engine::SafeArea::SetMargins({});
    App::InputModeProvider::DeviceMode = App::InputModeProvider::PC;
    App::LocalizationManager::Instance().Load(App::LocalizationManager::DEFAULT_LANGUAGE);
}

void ScreenPlayer::ApplySetup() {
    if (!App::CanvasScalerModifierService::Instance()) // of the start scene, which a direct start skips
        Sceneling::Create("canvases")->AddComponent<App::CanvasScalerModifierService>();
    // The current screen has to be remembered before `Unknown` replaces it; showing the same
    // screen again without that step might change nothing.
    const PanelType first = Shown(); // again, at this scale
    Views()->ShowView(PanelType::Unknown);
    Views()->ShowView(first);
    if (!Uses(Device::Touch))
        Press(Uses(Device::Gamepad) ? KeyCode::JoystickButton9 : KeyCode::LeftShift); // both sprint
}

Ref<App::ViewsManager> ScreenPlayer::Views() { return engine::Scenes::Find<App::MvcApp>()->ViewsManager(); }

// Gives `Unknown` while no view is active, so it can be polled during a change of screens.
PanelType ScreenPlayer::Shown() {
    return Views()->GetActiveView() ? Views()->GetActiveView()->GetViewType() : PanelType::Unknown;
}

// Searches the active view before the whole interface, so a name that occurs on both means the one
// on the screen. A missing element fails the test and gives an empty reference, which `Point`
// ignores.
Ref<Sceneling> ScreenPlayer::Element(std::string_view name) {
    for (const Ref<Sceneling>& root : {Views()->GetActiveView()->GetTransform(), Gui()})
        for (const auto& rect : AllBelow<engine::RectTransform>(root))
            if (rect->Sceneling()->Name() == name) return rect->Sceneling();
    ADD_FAILURE() << name << " is not on " << engine::EnumText(Shown());
    return {};
}

// A multiset, so an action that is hinted at twice is counted twice.
std::multiset<std::string> ScreenPlayer::Hints() {
    std::multiset<std::string> actions;
    for (const auto& hint : AllBelow<App::InputHelper>(engine::Scenes::Find<App::HintsBarManager>(true)->Sceneling()))
        actions.insert(hint->ActionName()->GetText());
    return actions;
}

void ScreenPlayer::Point(const Ref<Sceneling>& element) {
    if (!element) return;
    const Vector2 centre = CentreOf(element);
    if (!Uses(Device::Touch)) {
        // The mouse arrives one frame before the press, so that the element below it is known by
        // then.
        engine::Input::SimulateMouse(centre);
        StepFrames();
        return Press(KeyCode::MouseLeft);
    }
    // Start and end of the touch need frames of their own, or the game would never see the finger
    // down.
    for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
        engine::Input::SimulateTouch(1, phase, centre);
        StepFrames();
    }
}

void ScreenPlayer::Do(const Action& action) {
    StepSeconds(InputDelay);
    if (Uses(Device::Touch)) return Point(Element(action.element));
    Press(Uses(Device::Gamepad) ? action.padButton : action.key);
}

// Presses a control by name. With a gamepad it walks there with the D-pad as a player would; a
// keyboard setup uses the mouse and a touch setup the finger.
void ScreenPlayer::Activate(std::string_view name) {
    StepSeconds(InputDelay);
    const auto element = Element(name);
    if (!element || !Uses(Device::Gamepad)) return Point(element);
    // Computed after the wait, because the routes start from what is selected at this moment.
    const auto routes = PadRoutes();
    const auto route = routes.find(element->FindComponent<Selectable>().Get());
    ASSERT_NE(route, routes.end()) << name << " cannot be selected";
    for (const KeyCode key : route->second) Press(key);
    // The routes were only predicted from the neighbours. This proves that the real presses have
    // led to the control before it is confirmed.
    ASSERT_EQ(engine::EventSystem::Selected(), element) << name;
    Press(KeyCode::JoystickButton0);
}

// Holds a thumb on the stick, moved by `by` pixels from its middle, and lets go at that same place
// after the given time.
void ScreenPlayer::Push(std::string_view stick, Vector2 by, float seconds) {
    const Vector2 centre = CentreOf(Element(stick));
    engine::Input::SimulateTouch(1, engine::TouchPhase::Began, centre);
    StepFrames();
    engine::Input::SimulateTouch(1, engine::TouchPhase::Moved, centre + by);
    StepSeconds(seconds);
    engine::Input::SimulateTouch(1, engine::TouchPhase::Ended, centre + by);
    StepFrames();
}

void ScreenPlayer::Back(const char* element) { Do({KeyCode::Escape, KeyCode::JoystickButton1, element}); }

testing::AssertionResult ScreenPlayer::Returns(PanelType screen, float seconds) {
    if (!StepUntil([&] { return Shown() == screen; }, seconds))
        return testing::AssertionFailure()
               << "waited for " << engine::EnumText(screen) << " on " << engine::EnumText(Shown());
    // Arriving also means that time runs as it should: at full speed on a gameplay view and at the
    // paused scale on any other.
    if (engine::Time::Scale() != (Views()->GetActiveView()->IsGameplayView() ? 1 : App::ViewsManager::PausedTimeScale))
        return testing::AssertionFailure() << "the time scale is " << engine::Time::Scale();
    return testing::AssertionSuccess();
}

void ScreenPlayer::CheckFocus() {
    const auto& selected = engine::EventSystem::Selected();
    // Concerns only views that leave the event system alone and have no active selection. On these
    // no control may be ready to take the focus.
    if (!Views()->GetActiveView()->IgnoreEventSystem() || (selected && selected->IsActive())) return;
    const Selectable* first = Selectable::First();
    EXPECT_FALSE(first) << PathOf(first->Sceneling()) << " can take the focus, which Confirm does not follow";
}

void ScreenPlayer::CheckTexts(const std::string& picture) {
    StepSeconds(InputDelay); // hints fade in
    Screenshot(GetParam().Name() + "-" + picture);
    // The measurements below read finished layouts, so pending changes have to be applied first.
    engine::Canvas::ForceLayout();
    CheckTextsOf(Views()->GetActiveView()->GetTransform());
    CheckSizes();
}

testing::AssertionResult ScreenPlayer::Reaches(PanelType screen, std::string picture) {
    // Returns at once if the screen has not come, since the checks would otherwise judge a
    // different one. Once it has come the result is a success, and the checks record their
    // failures themselves.
    if (const auto result = Returns(screen); !result) return result;
    if (picture.empty()) picture = engine::EnumText(screen);
    SCOPED_TRACE(picture);
    CheckTexts(picture);
    const auto view = Views()->GetActiveView();
    EXPECT_FALSE(view.As<App::Screen>()) << "is a stand-in";
    if (Uses(Device::Gamepad)) CheckFocus();
    // A pad has to reach the controls through their neighbours; mouse and finger need their
    // middles uncovered.
    Uses(Device::Gamepad) ? CheckPadReach(view) : CheckPointerReach(view->GetTransform());
    if (!Uses(Device::Touch)) CheckKeys(*view);
    // Only gameplay views in the city count as a HUD for the thumbs.
    const bool isHud = view->IsGameplayView() && engine::Scenes::Find<App::CityGameplayDirector>();
    if (IsTouched() && isHud) CheckThumbs(*view);
    return testing::AssertionSuccess();
}

}
