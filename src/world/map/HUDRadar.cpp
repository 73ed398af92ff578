#include "world/map/HUDRadar.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/ActiveScreen.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/OccupiedPlaces.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputModeProvider.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/gui/HeroPicture.h"
#include "world/jobs/MissionManager.h"
#include "world/map/QuestMarkManager.h"
#include "world/map/WayMark.h"
#include "world/player/PlayerController.h"

ENGINE_DESCRIBE(App::HUDRadar) {}

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

namespace {

constexpr float FadeSpeed = 6; ///< a second

Ref<IView> ActiveView() {
    const auto app = ServiceLocator::Get<MvcApp>(false);
    return app && app->ViewsManager() ? app->ViewsManager()->GetActiveView() : nullptr;
}

/// On foot, the powers and what he can use fill the right half of a touch screen.
bool HasThumbsInTheWay() {
    const auto view = ActiveView();
    return InputModeProvider::IsMobilePlatform() && view && view->GetViewType() == PanelType::Game;
}

bool IsFighting() {
    constexpr float Lasts = 6; // seconds
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    return hero && ((hero->Health() && hero->Health()->AttackedRecently(Lasts)) ||
                    (hero->PlayerController() && hero->PlayerController()->IsAimingShooting()));
}

/// Where the job leads that he does; a quest waits until it is done.
Ref<engine::Sceneling> TargetOfJob() {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto jobs = director ? director->GetManager<MissionManager>() : nullptr;
    return jobs ? jobs->MarkedTarget() : nullptr;
}

bool IsGoal(const HUDRadarItem& item) { return item.Owner.Is<QuestMark>() || item.Owner.Is<WayMark>(); }

}

void HUDRadar::Initialize() {
    ServiceLocator::SubscribeMessage(MessageID::GUI::RadarItemRegistered, this, &HUDRadar::OnRadarItemRegistered);
    ServiceLocator::SubscribeMessage(MessageID::GUI::RadarItemUnregistered, this, &HUDRadar::OnRadarItemUnregistered);
}

/// Markers cover neither what people say nor the interface.
void HUDRadar::OnFirstFrame() { Sceneling()->SetSiblingIndex(0); }

void HUDRadar::OnRadarItemRegistered(const Payload& sender, const Payload&) {
    ShowRadarItem(sender.As<IHUDRadarItem>());
}

void HUDRadar::OnRadarItemUnregistered(const Payload& sender, const Payload&) {
    HideRadarItem(sender.As<IHUDRadarItem>());
}

void HUDRadar::ShowRadarItem(const Ref<IHUDRadarItem>& owner) {
    if (!owner || GetActiveItem(owner)) return;
    const Ref<HUDRadarItem> item = GetOrCreateRadarItem(owner);
    if (!item) return;
    item->Owner = owner;
    item->Sceneling()->SetLocalScale(Vector3::One * owner->Scale());
    if (IsGoal(*item)) item->Clearance = 1; // names fade in
    activeItems.Add(item);
    item->Show();
}

void HUDRadar::HideRadarItem(const Ref<IHUDRadarItem>& owner) {
    if (const Ref<HUDRadarItem> item = GetActiveItem(owner)) ReturnToCache(item);
}

Ref<HUDRadarItem> HUDRadar::GetActiveItem(const Ref<IHUDRadarItem>& owner) const {
    for (const auto& item : activeItems)
        if (item && item->Owner == owner) return item;
    return {};
}

Ref<HUDRadarItem> HUDRadar::GetOrCreateRadarItem(const Ref<IHUDRadarItem>& owner) {
    const auto blueprint = owner->Blueprint();
    if (!blueprint) return {};
    const int index = GetIndexOfCachedItem(blueprint);
    if (index < 0) return CreateRadarItem(blueprint);
    const Ref<HUDRadarItem> item = cachedItems[index];
    cachedItems.RemoveAt(index);
    return item;
}

Ref<HUDRadarItem> HUDRadar::CreateRadarItem(const engine::Held<engine::Blueprint>& blueprint) {
    const auto item = blueprint->Instantiate(Sceneling())->FindComponent<HUDRadarItem>();
    item->Initialize(blueprint);
    item->Sceneling()->SetActive(false);
    return item;
}

int HUDRadar::GetIndexOfCachedItem(const engine::Held<engine::Blueprint>& blueprint) const {
    for (int i = 0; i < cachedItems.Count(); ++i)
        if (cachedItems[i]->Blueprint == blueprint) return i;
    return -1;
}

void HUDRadar::ReturnToCache(Ref<HUDRadarItem> item) {
    item->Hide();
    item->Owner = {};
    activeItems.Remove(item);
    cachedItems.Add(item);
}

void HUDRadar::OnLateFrame(float deltaTime) {
    constexpr float BesideJob = 0.35f; // opacity of what waits until the job is done
    m_Goal = {};
    if (activeItems.IsEmpty()) return;
    if (!m_Camera) m_Camera = ServiceLocator::GetCamera();
    if (!m_Camera) return;
    for (int i = activeItems.Count(); i-- > 0;)
        if (!activeItems[i]->Owner) ReturnToCache(activeItems[i]); // destroyed without withdrawing
    const Vector3 eye = m_Camera->Sceneling()->Position(), forward = m_Camera->Sceneling()->Forward().Flat();
    for (const Ref<HUDRadarItem>& item : activeItems)
        UpdateItem(*item, deltaTime, engine::Angle(forward, (item->Owner->Target()->Position() - eye).Flat()));

    Ref<HUDRadarItem> quest, own;
    float nearest = std::numeric_limits<float>::infinity();
    const auto ofJob = TargetOfJob();
    for (const Ref<HUDRadarItem>& item : activeItems) {
        if (!IsGoal(*item)) continue;
        const bool isOfJob = ofJob && item->Owner->Target()->Parent() == ofJob;
        const float distance = isOfJob ? 0 : Distance(item->Owner->Target()->Position(), eye);
        if (item->Owner.Is<WayMark>())
            own = item;
        else if (distance < nearest)
            std::tie(quest, nearest) = std::tuple(item, distance);
    }
    if (const auto& goal = quest ? quest : own) m_Goal = goal->Owner->Target()->Position();
    if (IsMenuShown() || IsGameOver()) {
        for (const Ref<HUDRadarItem>& item : activeItems) item->SetAlpha(0);
        return;
    }
    m_Badges.clear();
    for (const Ref<HUDRadarItem>& item : {quest, own}) // the player's own mark makes room for the quest's
        if (item) KeepOnScreen(*item, deltaTime);
    for (const Ref<HUDRadarItem>& item : activeItems) {
        if (item == quest || item == own) continue;
        item->PointTo({});
        if (ofJob && IsGoal(*item)) item->SetAlpha(item->GetAlpha() * BesideJob);
        if (IsGoal(*item) && item->GetAlpha() > 0) HideCovered(*item);
    }
    FadeCovered(deltaTime);
}

engine::Rect HUDRadar::BadgeAt(engine::Vector2 place, engine::Vector2 side) const {
    constexpr float Metres = 64;         // they stand beside it if the pointer does, canvas units
    engine::Rect badge{-42, -8, 84, 90}; // with its pointer and the metres, from its own place
    if (side.x != 0) badge.width += Metres;
    if (side.x > 0) badge.x -= Metres;
    const float scale = engine::Canvas::Of(Sceneling())->ScaleFactor();
    return {place.x + badge.x * scale, place.y + badge.y * scale, badge.width * scale, badge.height * scale};
}

/// One of several goals: where it would lie on a text or on a nearer one, it tells nothing.
void HUDRadar::HideCovered(HUDRadarItem& item) {
    constexpr float Touch = 1; // pixel
    const Vector3 place = item.Sceneling()->Position();
    engine::Rect badge = BadgeAt({place.x, place.y}, {});
    const float metres = badge.height * 0.35f, margin = badge.width * 0.2f; // which only those farther away show
    badge = {badge.x + margin, badge.y, badge.width - 2 * margin, badge.height - metres};
    if (OccupiedPlaces::WayOut(badge, Touch, m_Badges))
        m_Badges.push_back(badge);
    else
        item.SetAlpha(0);
}

/// Names and gauges of creatures and things are the least important: they give way to the interface, to goals, to
/// the hero, in a fight to his aim, and to each other.
void HUDRadar::FadeCovered(float deltaTime) {
    constexpr float Touch = 1; // pixel
    m_Names.clear();
    for (const Ref<HUDRadarItem>& item : activeItems)
        if (!IsGoal(*item)) m_Names.push_back(item.Get());
    if (const engine::Rect hero = HeroPicture(); hero.width > 0) m_Badges.push_back(hero);
    if (IsFighting()) {
        constexpr float AimHeight = 0.6f, AroundAim = 0.05f; // of the screen's height
        const engine::Vector2 screen = engine::Canvas::ScreenSize();
        const float around = screen.y * AroundAim;
        m_Badges.push_back({screen.x / 2 - around, screen.y * AimHeight - around, 2 * around, 2 * around});
    }
    const Vector3 eye = m_Camera->Sceneling()->Position();
    std::ranges::sort(m_Names, {}, [&](const HUDRadarItem* item) { return Distance(item->Owner->HUDPosition(), eye); });
    for (HUDRadarItem* item : m_Names) {
        const engine::Rect area = OccupiedPlaces::AreaOf(*item->Sceneling());
        const bool isClear = area.width > 0 && OccupiedPlaces::WayOut(area, Touch, m_Badges);
        if (isClear) m_Badges.push_back(area);
        item->Clearance = engine::MoveTowards(item->Clearance, isClear ? 1.0f : 0.0f, FadeSpeed * deltaTime);
        item->SetAlpha(item->GetAlpha() * item->Clearance);
    }
}

/// He stands before it.
bool HUDRadar::IsAtHand(const HUDRadarItem& item) const {
    constexpr float Reach = 6; // metres
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    return hero && !hero->GetVehicle() && Distance(hero->Position(), item.Owner->Target()->Position()) < Reach;
}

/// Clear of the controls at the edges, with its pointer towards a target beyond them.
void HUDRadar::KeepOnScreen(HUDRadarItem& item, float deltaTime) {
    constexpr float LeftControls = 330, UpperLeftControls = 500, RightControls = 580; // canvas units, under thumbs
    constexpr engine::Vector2 Reach{0.38f, 0.24f};                                    // of the screen, from its middle
    constexpr float AboveButtons = 0.17f, Climb = 100; // of the screen, from its middle; canvas units
    constexpr engine::Vector2 Minimap{220, 315};       // canvas units, from the lower left
    const engine::Vector2 screen = engine::Canvas::ScreenSize(), middle = screen * 0.5f;
    const Vector3 point = CalculateScreenPosition(item);
    const bool isBehind = point.z <= 0;
    engine::Vector2 way = engine::Vector2{point.x, point.y} - middle;
    if (isBehind) way = {way.x < 0 ? screen.x : -screen.x, 0}; // there everything is mirrored
    engine::Vector2 reach{screen.x * Reach.x, screen.y * Reach.y};
    const float scale = engine::Canvas::Of(Sceneling())->ScaleFactor();
    float lowest = -reach.y;
    if (HasThumbsInTheWay()) {
        const float above = engine::Clamp01((way.y / screen.y - 0.02f) / 0.06f);
        if (way.x < 0) reach.x = middle.x - engine::Lerp(LeftControls, UpperLeftControls, above) * scale;
        // On the right it climbs over the buttons; between them and the hero there is no room.
        const float behind = engine::Clamp01((way.x - middle.x) / scale / Climb + RightControls / Climb);
        lowest = engine::Lerp(lowest, screen.y * AboveButtons, behind);
    } else
        reach.y -= 16 * scale; // its pointer, which else lies on the money
    engine::Vector2 place{std::clamp(way.x, -reach.x, reach.x), std::clamp(way.y, lowest, reach.y)};
    if (place.x < Minimap.x * scale - middle.x) place.y = std::max(place.y, Minimap.y * scale - middle.y);
    const bool isOver = std::abs(way.y) > middle.y; // what is only near the edge is still seen below its marker
    engine::Vector2 side{place.x == way.x ? 0 : way.x, isOver ? way.y : 0};
    constexpr float Farthest = 240; // canvas units
    const auto aside = OccupiedPlaces::WayOut(BadgeAt(middle + place, side), Farthest * scale, m_Badges);
    constexpr float BelowMark = 1.2f; // metres: what it marks
    const Vector3 thing = m_Camera->WorldToScreen(item.Owner->HUDPosition() - Vector3::Up * BelowMark);
    item.Clearance = engine::MoveTowards(item.Clearance, 1, FadeSpeed * deltaTime);
    if (IsAtHand(item) && thing.z > 0 && engine::Rect{0, 0, screen.x, screen.y}.Contains({thing.x, thing.y})) {
        // Right above it or nowhere: else it would only cover him, or what he hears
        constexpr float Beside = 40, Above = 30; // canvas units
        const engine::Vector2 there = middle + place + aside.value_or(engine::Vector2());
        const engine::Rect badge = BadgeAt(there, {});
        const auto covers = [&](const engine::Rect& words) { return badge.Touches(words); };
        if (!aside || std::abs(there.x - thing.x) > Beside * scale || there.y < thing.y + Above * scale ||
            std::ranges::any_of(OccupiedPlaces::Spoken, covers)) {
            item.Clearance = 0;
            return item.SetAlpha(0);
        }
    }
    if (aside && *aside != engine::Vector2()) {
        place += *aside;
        if (side == engine::Vector2()) side = engine::Vector2{thing.x, thing.y} - middle - place;
    }
    m_Badges.push_back(BadgeAt(middle + place, side));
    item.PointTo(side);
    if (place == way) return item.SetAlpha(item.GetAlpha() * item.Clearance);
    item.Sceneling()->SetPosition({middle.x + place.x, middle.y + place.y, 0});
    item.SetAlpha(item.Clearance);
}

void HUDRadar::UpdateItem(HUDRadarItem& item, float deltaTime, float angle) const {
    const Vector3 point = CalculateScreenPosition(item);
    item.Sceneling()->SetPosition({point.x, point.y, 0});
    item.UpdateControl(deltaTime, angle);
    if (point.z <= 0) item.SetAlpha(0); // behind the camera the projection is mirrored
}

Vector3 HUDRadar::CalculateScreenPosition(const HUDRadarItem& item) const {
    return m_Camera->WorldToScreen(item.Owner->HUDPosition());
}

Vector3 HUDRadar::GetCenterPosition(Vector3 point, engine::Vector2 size, engine::Vector2 pivot) {
    const engine::Vector2 shift = (PIVOT_CENTER - pivot) * size;
    return point + Vector3{shift.x, shift.y, 0};
}

}
