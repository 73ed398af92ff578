#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/input/touch/ScreenPad.h"
#include "world/characters/PlayerAgent.h"
#include "world/map/CityMapRenderers.h"
#include "world/map/MapView.h"

namespace App {

/// Zooms the map of the controller beside it with two fingers.
class MapPinchToZoomHandler final : public engine::Component {
    ENGINE_TYPE(MapPinchToZoomHandler)
private:
    static constexpr float SmallestPinch = 0.1f; ///< pixels

    void OnObjectCreated() override { m_Controller = FindComponent<IZoomableMap>(); }
    void OnFrame(float) override { HandlePinch(); }

    void HandlePinch() const {
        const auto& touches = engine::Input::Touches();
        if (touches.Count() != 2) return;
        const engine::Touch &a = touches[0], &b = touches[1];
        if (!IsTouchInsideScreenPad(a.position) || !IsTouchInsideScreenPad(b.position)) return;
        const float delta =
            ((a.position - a.delta) - (b.position - b.delta)).Length() - (a.position - b.position).Length();
        if (std::abs(delta) > SmallestPinch) m_Controller->ZoomMap(delta * sensitivity);
    }

    bool IsTouchInsideScreenPad(engine::Vector2 point) const {
        if (!m_Controller || !m_Controller->ScreenPad()) return false;
        return m_Controller->ScreenPad()->FindComponent<engine::RectTransform>()->WorldRect().Contains(point);
    }

    float sensitivity = 0.01f; ///< zoom per pixel
    engine::Ref<IZoomableMap> m_Controller;
};

/// A place that the map shows with an icon.
struct MapPlace {
    engine::Ref<engine::Sceneling> object;
    engine::Vector3 iconPosition;
    int nameID = 0; ///< text
};

/// Names the place under the mouse. Rings and names one that a button of the ribbon has found, or whose icon is
/// clicked; the ring also leads him there on the minimap.
class ChosenMapPlace final : public engine::Component,
                             public engine::IPointerClick,
                             public engine::IPointerEnter,
                             public engine::IPointerExit {
    ENGINE_TYPE(ChosenMapPlace)
public:
    void Choose(const MapPlace& place);
    void Release();

private:
    static constexpr float Reached = 25; ///< metres

    void OnPointerClick(const engine::PointerEvent& event) override;
    void OnPointerEnter(const engine::PointerEvent&) override { m_IsPointed = true; }
    void OnPointerExit(const engine::PointerEvent&) override { m_IsPointed = false; }
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { m_IsPointed = false; }
    void OnObjectDestroyed() override { m_Ring.OnDisable(); }
    void OnLateFrame(float) override;
    std::optional<MapPlace> PlaceAt(engine::Vector2 screenPoint) const;
    engine::Ref<PlayerAgent> Hero() const { return FindInParents<MapViewController>()->GameplayDirector()->Player(); }

    engine::Held<Zt::Map::MapIconDataform> m_RingKind;
    engine::Ref<LocalizedText> m_Name;
    engine::Ref<engine::Sceneling> m_NamePlate;
    Zt::Map::NativeMapIcon m_Ring;
    MapPlace m_Chosen;
    bool m_IsPointed = false;        ///< the pointer is over the map and nothing lies above it
    engine::Vector2 m_MouseAtChoice; ///< pixels; it points at another place once it has moved
};

/// A button of the map's ribbon: centres the map on the icon of its kinds that is nearest to the hero, and with each
/// further press on the next one.
class MapCategoryButton final : public engine::Component {
    ENGINE_TYPE(MapCategoryButton)
public:
    struct Kind {
        ENGINE_RECORD(Kind)
        engine::Held<Zt::Map::MapIconDataform> icon;
        int nameID = 0; ///< text
    };

    void Focus() {
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>();
        const auto screen = FindInParents<MapViewController>();
        const auto hero = screen->GameplayDirector()->Player();
        std::vector<MapPlace> places = Places();
        if (!map || !hero || places.empty()) return;
        std::ranges::stable_sort(
            places, {}, [&](const auto& place) { return Distance(place.object->Position(), hero->Position()); });
        const MapPlace& place = places[m_Next++ % places.size()];
        map->SetPosition({place.object->Position().x, map->Position().y, place.object->Position().z});
        screen->FindInChildren<ChosenMapPlace>()->Choose(place);
    }

    std::vector<MapPlace> Places() const {
        std::vector<MapPlace> places;
        for (const Kind& kind : m_Kinds) {
            const auto found = Zt::Map::MapUtility::Icons().find(kind.icon->id);
            if (found == Zt::Map::MapUtility::Icons().end()) continue;
            const auto& [icons, slots] = found->second;
            for (size_t i = 0; i < icons.size(); ++i)
                if (const auto object = icons[i].Transform())
                    places.push_back({object, Zt::Map::MapUtility::RefArrayTransforms()[size_t(slots[i])].finalPosition,
                                      kind.nameID});
        }
        return places;
    }

private:
    void OnObjectEnabled() override { m_Next = 0; }

    engine::List<Kind> m_Kinds;
    size_t m_Next = 0; ///< the place that the next press shows, counted from the hero outwards
};

void ChosenMapPlace::Choose(const MapPlace& place) {
    Release();
    if (place.object == Hero()->Sceneling()) return; // the map's own arrow says where he is
    m_Chosen = place;
    m_MouseAtChoice = engine::Input::MousePosition();
    m_Ring = Zt::Map::NativeMapIcon(m_RingKind, place.object);
    m_Ring.OnEnable();
}

void ChosenMapPlace::Release() {
    m_Ring.OnDisable();
    m_Ring = {};
}

std::optional<MapPlace> ChosenMapPlace::PlaceAt(engine::Vector2 screenPoint) const {
    constexpr float Reach = 45; // canvas units around an icon
    const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>();
    if (!map) return {};
    float nearest = Reach * engine::Canvas::Of(Sceneling())->ScaleFactor();
    std::optional<MapPlace> hit;
    engine::List<engine::Ref<MapCategoryButton>> ribbon;
    FindInParents<MapViewController>()->Sceneling()->FindAllInChildren(ribbon);
    for (const auto& button : ribbon)
        for (const MapPlace& place : button->Places())
            if (const float distance = Distance(map->ScreenPoint(place.iconPosition), screenPoint);
                distance < nearest) {
                nearest = distance;
                hit = place;
            }
    return hit;
}

void ChosenMapPlace::OnPointerClick(const engine::PointerEvent& event) {
    if (Distance(event.position, event.pressPosition) > engine::EventSystem::DragThreshold()) return;
    const auto hit = PlaceAt(event.position);
    hit ? Choose(*hit) : Release();
}

void ChosenMapPlace::OnObjectEnabled() {
    const auto place = m_Ring.Transform();
    if (!place || Distance(place->Position(), Hero()->Position()) < Reached) Release();
}

void ChosenMapPlace::OnLateFrame(float) {
    constexpr engine::Vector2 Below{0, -46}; // canvas units from the icon
    const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>();
    const engine::Vector2 mouse = engine::Input::MousePosition();
    const bool isPointing = m_IsPointed && InputHelperManager::IsKeyboard() && mouse != m_MouseAtChoice;
    std::optional<MapPlace> named = isPointing ? PlaceAt(mouse) : std::nullopt;
    if (!named && m_Ring.Transform()) named = m_Chosen;
    m_NamePlate->SetActive(map && named);
    if (!map || !named) return;
    if (m_Name->TextID() != named->nameID) {
        m_Name->SetTextID(named->nameID);
        m_Name->ReloadText();
    }
    const auto canvas = engine::Canvas::Of(Sceneling());
    m_NamePlate->SetPosition(canvas->PointAt(map->ScreenPoint(named->iconPosition) + Below * canvas->ScaleFactor()));
}

}

ENGINE_DESCRIBE(App::MapPinchToZoomHandler) { ENGINE_FIELD(sensitivity); }
ENGINE_DESCRIBE(App::MapCategoryButton::Kind) {
    ENGINE_FIELD(icon);
    ENGINE_FIELD(nameID);
}
ENGINE_DESCRIBE(App::MapCategoryButton) {
    ENGINE_FIELD(m_Kinds);
    type.Operation("Focus", &MapCategoryButton::Focus);
}
ENGINE_DESCRIBE(App::ChosenMapPlace) {
    ENGINE_FIELD(m_RingKind);
    ENGINE_FIELD(m_Name);
    ENGINE_FIELD(m_NamePlate);
}
