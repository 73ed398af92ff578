/*
 * Keeps a marked place in the city until the hero reaches it, and stores it in the preferences so
 * that it can return. A mark shows itself to the radar only when he is well away from it; from
 * then on each frame tests for his arrival, which shows a text and removes the mark. Remember
 * writes the position under three keys, and the keeper builds a new mark from them in a game
 * scene. Remove deletes the keys together with the object.
 */
#include "world/map/WayMark.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::WayMark) {
    ENGINE_FIELD(hudRadarBlueprint);
    ENGINE_FIELD(m_ArrivalDistance);
}

ENGINE_DESCRIBE(App::WayMarkKeeper) { ENGINE_FIELD(m_Blueprint); }

namespace App {

static constexpr const char* PlaceKeys[]{"wayMarkX", "wayMarkY", "wayMarkZ"};

engine::Vector3 WayMark::HUDPosition() const { return Sceneling()->Position() + engine::Vector3::Up * 3; }

// Sent also when the mark was not registered yet, since m_HasLeft is not asked here.
void WayMark::OnObjectDisabled() { ServiceLocator::SendMessage(MessageID::GUI::RadarItemUnregistered, this); }

void WayMark::OnFrame(float) {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    if (!hero) return;
    // Height is left out of the distance and judged apart, in IsAboveOrOnWayUp.
    const float distance = (hero->Position() - Sceneling()->Position()).Flat().Length();
    // With the default of 12 metres the mark registers beyond 18. The wider ring keeps a mark set
    // at his feet from ending at once, and m_HasLeft is not taken back, so the message goes out
    // once.
    if (!m_HasLeft && distance > 1.5f * m_ArrivalDistance) {
        m_HasLeft = true;
        ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, this);
    }
    constexpr float OnFoot = 0.4f; // of the distance: he walks up to what he looks for
    // With 12 metres he arrives within 12 in a vehicle, but within 4.8 on foot.
    const float reach = m_ArrivalDistance * (hero->GetVehicle() ? 1 : OnFoot);
    if (!m_HasLeft || distance >= reach || IsAboveOrOnWayUp(*hero)) return;
    constexpr int ArrivedTextID = 70029;
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, LocalizationManager::GetLocalizedText(ArrivedTextID));
    Remove();
}

/// He flies over the place, or climbs or flies towards a roof. Whoever stands below the mark is under a bridge, and has
/// arrived.
bool WayMark::IsAboveOrOnWayUp(const PlayerAgent& hero) const {
    // At 11 metres above the mark he has not arrived. At 5 below he has if he stands on the ground
    // or sits in a vehicle, but not while he climbs or flies.
    constexpr float Reach = 3, Above = 10; // metres
    const float height = hero.Position().y - Sceneling()->Position().y;
    return height > Above || (height < -Reach && !hero.IsGrounded() && !hero.GetVehicle());
}

void WayMark::Remove() {
    // The stored place must go too, or the keeper would put the mark back at the next start.
    for (const char* key : PlaceKeys) engine::Preferences::Shared().Delete(key);
    Sceneling()->Destroy();
}

void WayMark::Remember() const {
    const engine::Vector3 place = Sceneling()->Position();
    const float parts[]{place.x, place.y, place.z};
    for (int i = 0; i < 3; ++i) engine::Preferences::Shared().SetFloat(PlaceKeys[i], parts[i]);
}

void WayMarkKeeper::OnFirstFrame() {
    const auto& stored = engine::Preferences::Shared();
    // One key stands for the three, because Remember writes them together and Remove deletes them
    // together.
    if (SceneHelper::GetActiveSceneType() != SceneType::Game || !stored.Has(PlaceKeys[0])) return;
    m_Blueprint->Instantiate(
        {stored.GetFloat(PlaceKeys[0]), stored.GetFloat(PlaceKeys[1]), stored.GetFloat(PlaceKeys[2])}, {});
}

}
