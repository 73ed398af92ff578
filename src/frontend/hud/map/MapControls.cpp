#include "activities/quests/QuestProvider.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ListenerScope.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/touch/ScreenPad.h"
#include "world/characters/PlayerAgent.h"
#include "world/map/CityMapRenderers.h"
#include "world/map/MapView.h"
#include "world/map/WayMark.h"

namespace App {

namespace {

/// Metres around the middle of the map that count as there; more while it shows a wide area.
float ReachAt(const Zt::Map::Main::CityMapRenderer& map) { return engine::Lerp(8, 50, map.TargetZoom()); }

}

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

/// A button of the map's ribbon: centres the map on the icon of its kinds that is nearest to the hero, and with each
/// further press on the next one.
class MapCategoryButton final : public engine::Component {
    ENGINE_TYPE(MapCategoryButton)
public:
    void Focus() {
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>();
        const auto hero = FindInParents<MapViewController>()->GameplayDirector()->Player();
        if (!map || !hero) return;
        std::vector<engine::Vector3> places;
        for (const auto& kind : m_Kinds) {
            const auto found = Zt::Map::MapUtility::Icons().find(kind->id);
            if (found == Zt::Map::MapUtility::Icons().end()) continue;
            for (const auto& icon : found->second.icons)
                if (icon.Transform()) places.push_back(icon.Transform()->Position());
        }
        if (places.empty()) return;
        std::ranges::sort(places, {}, [&](engine::Vector3 place) { return Distance(place, hero->Position()); });
        const engine::Vector3 place = places[m_Next++ % places.size()];
        map->SetPosition({place.x, map->Position().y, place.z});
    }

private:
    void OnObjectEnabled() override { m_Next = 0; }

    engine::List<engine::Held<Zt::Map::MapIconDataform>> m_Kinds;
    size_t m_Next = 0; ///< the place that the next press shows, counted from the hero outwards
};

/// Marks the place in the middle of the map as the player's own goal; pressed over that mark, it removes it.
class WayMarkButton final : public engine::Component {
    ENGINE_TYPE(WayMarkButton)
public:
    void Toggle() {
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>(false);
        if (!map) return;
        const bool wasHere = IsMarkHere();
        if (m_Mark) m_Mark->Remove();
        m_Mark = {};
        if (wasHere) return;
        m_Mark = m_Blueprint->Instantiate(GroundBelow(map->Position()), {})->FindComponent<WayMark>();
        m_Mark->Remember();
    }

private:
    void OnObjectEnabled() override {
        m_Mark = engine::Scenes::Find<WayMark>(); // it may be older than this screen
        m_Input.OnClick(ServiceLocator::GetInput()->AltGUI, [this] { Toggle(); });
    }
    void OnObjectDisabled() override { m_Input.Clear(); }
    void OnFrame(float) override {
        const int textID = IsMarkHere() ? m_RemoveText : m_MarkText;
        if (textID == m_Text->TextID()) return;
        m_Text->SetTextID(textID);
        m_Text->ReloadText();
    }

    bool IsMarkHere() const {
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>(false);
        return map && m_Mark && (m_Mark->Sceneling()->Position() - map->Position()).Flat().Length() < ReachAt(*map);
    }
    static engine::Vector3 GroundBelow(engine::Vector3 place) {
        constexpr float Sky = 500;
        const auto ground = engine::Physics::CastRay({place.x, Sky, place.z}, engine::Vector3::Down, 2 * Sky,
                                                     {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
        return ground ? ground.point : engine::Vector3{place.x, 0, place.z};
    }

    engine::Held<engine::Blueprint> m_Blueprint;
    engine::Ref<LocalizedText> m_Text;
    int m_MarkText = 0, m_RemoveText = 0;
    engine::Ref<WayMark> m_Mark; ///< gone once he has arrived
    ListenerScope m_Input{this};
};

/// Names the icon in the middle of the map.
class MapIconCaption final : public engine::Component {
    ENGINE_TYPE(MapIconCaption)
public:
    struct Name {
        ENGINE_RECORD(Name)
        engine::Held<Zt::Map::MapIconDataform> kind;
        int textID = 0;
    };

    /// All icons that have a name.
    void VisitIcons(const std::function<void(const engine::Sceneling& object, int textID)>& visit) const {
        for (const Name& name : m_Names) {
            const auto found = Zt::Map::MapUtility::Icons().find(name.kind->id);
            if (found == Zt::Map::MapUtility::Icons().end()) continue;
            for (const auto& icon : found->second.icons)
                if (icon.Transform()) visit(*icon.Transform(), name.textID);
        }
    }

private:
    void OnObjectEnabled() override { m_Shown.clear(), m_Card->SetActive(false); }
    void OnFrame(float) override {
        const std::string name = FindName();
        if (name == m_Shown) return;
        m_Shown = name;
        m_Card->SetActive(!name.empty());
        if (name.empty()) return;
        m_Text->SetText(name);
        // No wider than its text, or it hides the neighbours.
        const auto card = engine::RectTransform::Of(m_Card);
        const float margin = card->Width() - m_Text->Frame()->Width(), widest = card->Parent()->Width();
        card->SetWidth(std::min(m_Text->PreferredSize().x + margin, widest));
    }

    /// Of those who give quests, who it is and what there is to do. The hero is only named where nothing else is.
    std::string FindName() const {
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>(false);
        if (!map) return {};
        constexpr int HeroTextID = 70000;
        int textID = 0;
        engine::Ref<QuestProvider> giver;
        const float reach = ReachAt(*map);
        float nearest = 2 * reach;
        VisitIcons([&](const engine::Sceneling& object, int name) {
            const float distance = (object.Position() - map->Position()).Flat().Length();
            const float rank = distance + (name == HeroTextID ? reach : 0);
            if (distance >= reach || rank >= nearest) return;
            nearest = rank;
            textID = name;
            giver = object.FindInChildren<QuestProvider>(true);
        });
        if (textID == 0) return {};
        if (!giver) return LocalizationManager::GetLocalizedText(textID);
        const std::string quests = giver->QuestNames();
        return quests.empty() ? giver->Name() : giver->Name() + ": " + quests;
    }

    engine::List<Name> m_Names;
    engine::Ref<engine::Sceneling> m_Card;
    engine::Ref<engine::Text> m_Text;
    std::string m_Shown;
};

/// A tap on the map brings that place into its middle, where it is named and can be marked. Near an icon it means the
/// icon.
class MapTap final : public engine::Component, public engine::IPointerClick {
    ENGINE_TYPE(MapTap)
private:
    void OnPointerClick(const engine::PointerEvent& event) override {
        constexpr float Reach = 40; // canvas units
        const auto map = ServiceLocator::Get<Zt::Map::Main::CityMapRenderer>(false);
        if (!map || Distance(event.position, event.pressPosition) > engine::EventSystem::DragThreshold()) return;
        const engine::Vector2 half = engine::Canvas::ScreenSize() * 0.5f;
        const engine::Vector2 point{event.position.x / half.x - 1, event.position.y / half.y - 1};
        engine::Vector3 place = map->PlaceAt(point);
        float nearest = Reach * engine::Canvas::Of(Sceneling())->ScaleFactor();
        m_Names->VisitIcons([&](const engine::Sceneling& object, int) {
            const float distance = ((map->PointOf(object.Position()) - point) * half).Length();
            if (distance >= nearest) return;
            nearest = distance;
            place = object.Position();
        });
        map->GlideTo(place);
    }

    engine::Ref<MapIconCaption> m_Names;
};

}

ENGINE_DESCRIBE(App::MapTap) { ENGINE_FIELD(m_Names); }
ENGINE_DESCRIBE(App::MapPinchToZoomHandler) { ENGINE_FIELD(sensitivity); }
ENGINE_DESCRIBE(App::MapIconCaption::Name) {
    ENGINE_FIELD(kind);
    ENGINE_FIELD(textID);
}
ENGINE_DESCRIBE(App::MapIconCaption) {
    ENGINE_FIELD(m_Names);
    ENGINE_FIELD(m_Card);
    ENGINE_FIELD(m_Text);
}
ENGINE_DESCRIBE(App::WayMarkButton) {
    ENGINE_FIELD(m_Blueprint);
    ENGINE_FIELD(m_Text);
    ENGINE_FIELD(m_MarkText);
    ENGINE_FIELD(m_RemoveText);
    type.Operation("Toggle", &WayMarkButton::Toggle);
}
ENGINE_DESCRIBE(App::MapCategoryButton) {
    ENGINE_FIELD(m_Kinds);
    type.Operation("Focus", &MapCategoryButton::Focus);
}
