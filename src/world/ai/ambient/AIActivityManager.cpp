/*
 * Puts NPCs on the activity points of the scene and spawns pairs who chat. The manager collects
 * the points below the director once, offers the nearest free one and then ties NPC and point
 * together: the NPC's blackboard names the point, and the point holds the NPC. Both halves must
 * agree, and a point lets go of a lost NPC only when somebody next asks whether it is assigned.
 * Benches throw off their sitters when a vehicle rams them, and street points show or clear away
 * the things that belong to them.
 */
#include "world/ai/ambient/AIActivityManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/render/Renderer.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/ambient/AIDialogManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/population/PlainView.h"
#include "world/vehicles/Drivers.h"

ENGINE_DESCRIBE_ENUM(App::StreetAct) {
    // The numbers follow the order of the enum, from None as 0 to Panic as 38. An act inserted in
    // the middle shifts all later ones, so this table and the animator have to change with it.
    type.values = {{"None", 0},     {"Guitar", 1},   {"Sweep", 2},   {"Film", 3},     {"Paint", 4},    {"Scatter", 5},
                   {"Browse", 6},   {"Await", 7},    {"Quarrel", 8}, {"Clap", 9},     {"Wipe", 10},    {"Angle", 11},
                   {"Jog", 12},     {"Yoga", 13},    {"Statue", 14}, {"Dance", 15},   {"Cheer", 16},   {"Notes", 17},
                   {"Seek", 18},    {"Toprock", 19}, {"Kicks", 20},  {"Listen", 21},  {"Explain", 22}, {"Sunbathe", 23},
                   {"Carry", 24},   {"Nod", 25},     {"Refuse", 26}, {"Sit", 27},     {"Yawn", 28},    {"Eat", 29},
                   {"DrySwim", 30}, {"Sleep", 31},   {"Pump", 32},   {"Conduct", 33}, {"Hail", 34},    {"Climb", 35},
                   {"Sway", 36},    {"Revive", 37},  {"Panic", 38}};
}
ENGINE_DESCRIBE(App::AIActivityPoint) { ENGINE_FIELD(m_BehaviorID); }
ENGINE_DESCRIBE(App::StreetActivityPoint) {
    ENGINE_FIELD(m_Acts);
    ENGINE_FIELD(m_Prop);
    ENGINE_FIELD(m_Stay);
    ENGINE_FIELD(m_Things);
    ENGINE_FIELD(m_IsSeat);
    ENGINE_FIELD(m_FirstTextID);
    ENGINE_FIELD(m_Lines);
    ENGINE_FIELD(m_Voice);
}
ENGINE_DESCRIBE(App::GroupAIActivityPoint) { ENGINE_FIELD(m_Positions); }
ENGINE_DESCRIBE(App::AIActivityContainer) {}
ENGINE_DESCRIBE(App::AIActivityManager) {}

namespace App {

using engine::Ref;
using engine::Vector3;

// Asking also cleans up: the owner is dropped as soon as one condition fails. An NPC that is alive
// but whose blackboard names another point counts as gone.
bool AIActivityPoint::KeepIfValid(AIActivityMember& member) {
    const auto agent = member.Owner ? member.Owner->Owner() : nullptr;
    const bool isValid =
        agent && agent->IsSpawned() && agent->IsAlive() &&
        member.Owner->Blackboard()->GetValue<Ref<AIActivityPoint>>(EnemyBlackboardKey::ActivityPoint) == this;
    if (!isValid) member.Owner = {};
    return isValid;
}

// Searches only below the parent of this point, so both voices of a talk must be placed under the
// same parent.
bool StreetActivityPoint::HasPartner() const {
    constexpr float Near = 1; // metres from his place; he may still be on his way
    engine::List<Ref<StreetActivityPoint>> points;
    Sceneling()->Parent()->FindAllInChildren(points);
    return points.Find([this](const Ref<StreetActivityPoint>& other) {
        // IsAssigned has to come before the distance: it drops a stale owner, and only after it
        // returned true can Owner and its agent be followed without a null check.
        return other->m_FirstTextID == m_FirstTextID && other->m_Voice != m_Voice && other->IsAssigned() &&
               Distance(other->Member().Owner->Owner()->Position(), other->Position()) < Near;
    });
}

void StreetActivityPoint::ShowThings(bool areShown) {
    if (!m_Things) return;
    // A clearing that still waits from the last visitor would otherwise hide the things under the
    // new one.
    m_Clearing.Cancel();
    // The obstacle goes at once, even when the things themselves stay visible for a while.
    if (const auto obstacle = m_Things->FindComponent<engine::NavObstacle>()) obstacle->SetEnabled(areShown);
    if (areShown) // also what a vehicle knocked over
        for (const auto& thing : m_Things->Children()) thing->SetActive(true);
    // Without a renderer nobody can see the things vanish, so they are switched off without
    // waiting.
    if (areShown || !m_Things->FindInChildren<engine::Renderer>())
        m_Things->SetActive(areShown);
    else
        ClearAway();
}

// Asks again every second while the spot is in plain view. Without a director there is nobody to
// ask, and the things go at once.
void StreetActivityPoint::ClearAway() {
    constexpr float Interval = 1, HalfWidth = 1, Reach = 60; // seconds, metres
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    if (director && IsInPlainView(director, Position(), HalfWidth, Reach))
        m_Clearing = CallLater(Interval, [this] { ClearAway(); });
    else
        m_Things->SetActive(false);
}

engine::List<AIActivityMember>& GroupAIActivityPoint::GetMembers() {
    // Filled on first use from the authored positions. Without positions the list stays empty and
    // IsAssigned reports a full point, so the manager does not offer it.
    if (m_Members.IsEmpty())
        for (const auto& position : m_Positions) m_Members.Add({position, {}});
    return m_Members;
}

bool GroupAIActivityPoint::IsAssigned() {
    bool isFull = true;
    // No short cut here: `&=` checks each member, where `&&` would stop at the first free place
    // and leave stale owners behind it. If the second of three has left, all three are still
    // checked and the result is false.
    for (AIActivityMember& member : GetMembers()) isFull &= KeepIfValid(member);
    return isFull;
}

// Relies on stale owners having been dropped, as AssignActivityPoint does by asking IsAssigned
// first. If all places are taken, nothing changes.
void GroupAIActivityPoint::Assign(const Ref<IAIEntityBT>& entity) {
    if (auto* free = GetMembers().Find([](const AIActivityMember& member) { return !member.Owner; }))
        free->Owner = entity;
}

Ref<engine::Sceneling> GroupAIActivityPoint::PlaceOf(const Ref<IAIEntityBT>& entity) {
    const auto* member = GetMembers().Find([&](const AIActivityMember& one) { return one.Owner == entity; });
    return member ? member->Position : Sceneling();
}

void AIActivityContainer::OnContactEnter(const engine::Contact& contact) {
    // From m/s to km/h, the unit of MIN_SPEED: 1 m/s gives 3.6 and is ignored, 2 m/s gives 7.2 and
    // counts.
    const float speed = contact.relativeVelocity.Length() * 3.6f;
    if (contact.object->Tag() != Tags::Vehicle || speed < MIN_SPEED) return;
    const auto zone = contact.collider->FindComponent<HitZone>();
    auto vehicle = zone ? zone->Owner().As<VehicleComponents>() : nullptr;
    // The collider may have no hit zone, or one whose owner is no vehicle; then the parents of the
    // object are searched.
    if (!vehicle) vehicle = contact.object->FindInParents<VehicleComponents>();
    if (!vehicle || vehicle->IsStreetVehicle()) return;

    const auto driver = vehicle->GetCurrentDriver();
    for (const auto& point : m_ActivityPoints) {
        const auto sitter = point && point->IsAssigned() ? point->Member().Owner.As<EnemyAgent>() : nullptr;
        if (!sitter) continue;
        AgentExtensions::SetRagdollState(sitter, true);
        AgentExtensions::SetRagdollStandUpTimer(sitter, 3);
        sitter->RagdollHelper()->SetRagdollVelocity(0.5f * contact.relativeVelocity);
        // Grows with speed up to the full health at 50 km/h: 25 km/h costs half of the maximum, 80
        // km/h no more than 50.
        const float damage = std::min(speed, 50.0f) / 50 * sitter->Health()->MaxHealth();
        sitter->Health()->ApplyDamage(damage, DamageTypes::HitByVehicle, driver ? driver->Sceneling() : nullptr, {}, 0);
        // Without a driver the damage names no aggressor, and there is nobody to turn on.
        if (driver) sitter->TargetsManager()->SetAggression(driver->Owner(), DamageTypes::HitByVehicle, 0);
    }
}

void AIActivityManager::OnInitialize() {
    GameplayManager::OnInitialize();
    m_ActivityPoints.Clear();
    m_GameplayDirector->Sceneling()->FindAllInChildren(m_ActivityPoints);
    m_DialogManager = m_GameplayDirector->GetManager<AIDialogManager>();
    // Pivot is not set here. SpawnChattingCouple sets it before it scans with this input, and
    // ValidateScanResult measures from it.
    m_ScanInput = {
        .StartDirection = Vector3::Forward,
        .MinScanDistance = 1,
        .MaxScanDistance = 1.75f,
        .ScanAngle = 30,
        .ScanStep = 0.75f,
        .Validate = [this](Vector3 position) { return ValidateScanResult(position); },
        .NavmeshFilter = {NavMeshAgents::Humanoid(), 1u << NavMeshAreas::Walkable(), engine::NavFilter::AreasOwn}};
}

bool AIActivityManager::ValidateScanResult(Vector3 position) const {
    const float distance = Distance(position, m_ScanInput.Pivot);
    return distance >= 0.8f && distance <= 1.75f && !IsAtKerb(position);
}

/// Long vehicles run over the kerb where they turn, and who chats doesn't look out.
bool AIActivityManager::IsAtKerb(Vector3 position) {
    constexpr float Overrun = 1.2f; // metres
    // Roads() is a mask already, while FindArea gives an index that must be shifted into one.
    const int streets = NavMeshAreas::Roads() | 1 << engine::Navigation::FindArea("Crossing");
    return bool(engine::Navigation::Nearest(
        position, Overrun, {NavMeshAgents::Humanoid(), uint32_t(streets), engine::NavFilter::AreasOwn}));
}

// Two distances count: the one to `position` ranks the points, the one to the player only rules
// them out. With a maxDistance of 40, a point 3 m from `position` but 50 m from the player is
// dropped. Null if nothing is left.
Ref<AIActivityPoint> AIActivityManager::GetBestActivityPoint(Vector3 position, float maxDistance,
                                                             const Test& suits) const {
    constexpr float SeatRadius = 0.6f; // metres; any nearer, the player sits or stands on the point himself
    const Vector3 player = m_GameplayDirector->Player()->Position();
    Ref<AIActivityPoint> best;
    float bestDistance = std::numeric_limits<float>::max();
    for (const auto& point : m_ActivityPoints) {
        if (!point || point->IsAssigned()) continue;
        const float distance = Distance(point->Position(), position);
        const float fromPlayer = Distance(point->Position(), player);
        if (distance > bestDistance || fromPlayer > maxDistance || fromPlayer < SeatRadius) continue;
        // Asked last, so the caller's test runs only for points that could still win.
        if (suits && !suits(*point)) continue;
        best = point;
        bestDistance = distance;
    }
    return best;
}

bool AIActivityManager::AssignActivityPoint(const Ref<AIActivityPoint>& point, const Ref<IAIEntityBT>& entity) {
    if (!point || point->IsAssigned() || !entity->AICharacterController()->HasTree()) return false;
    // Both writes belong together: with Assign alone, the next IsAssigned would find that the
    // blackboard doesn't name this point, and free it again.
    entity->Blackboard()->SetValue(EnemyBlackboardKey::ActivityPoint, point);
    point->Assign(entity);
    // Only after Assign, since a group finds the place by its owner.
    const auto place = point->PlaceOf(entity);
    // Without its navigation agent, which would pull it back to its spawn point.
    entity->Owner()->SetPositionAndRotation(place->Position(), engine::Quaternion::Look(place->Forward()), false);
    // Comes last, so the new behaviour starts with the NPC in place and the blackboard filled.
    entity->AICharacterController()->SwitchBehaviour(point->BehaviorID());
    return true;
}

bool AIActivityManager::SpawnChattingCouple(EnemyType type, Vector3 position, const SpawnFunction& spawn) {
    // A start too near the road is moved 1.5 to 3 m away instead of being given up at once.
    if (IsAtKerb(position))
        position = NavMeshUtils::FindValidNavMeshPosition({.Pivot = position,
                                                           .StartDirection = Vector3::Forward,
                                                           .MinScanDistance = 1.5f,
                                                           .MaxScanDistance = 3,
                                                           .ScanAngle = 30,
                                                           .ScanStep = 1,
                                                           .Validate = [](Vector3 place) { return !IsAtKerb(place); },
                                                           .NavmeshFilter = m_ScanInput.NavmeshFilter});
    if (!IsSet(position)) return false;
    m_ScanInput.Pivot = position;
    // Without a dialog manager the spot stays unset, so the check below returns before the manager
    // is used.
    const Vector3 partnerSpot = m_DialogManager ? NavMeshUtils::FindValidNavMeshPosition(m_ScanInput) : Vector3();
    // The line runs one metre above both spots; anything it hits would stand between the two.
    if (!IsSet(partnerSpot) || engine::Physics::CastLine(position + Vector3::Up, partnerSpot + Vector3::Up))
        return false;

    auto first = spawn(EnemyType::Civil, position);
    if (!first) first = spawn(EnemyType::Police, position);
    // StartDialog would refuse somebody who already chats, so this stops before a partner is
    // spawned for nothing.
    if (!first || m_DialogManager->GetRunningDialogFor(first)) return false;
    const auto partner = spawn(type, partnerSpot);
    if (!partner) return false;
    // Flattened, so a height difference between the spots doesn't tilt them.
    first->Sceneling()->SetForward((partnerSpot - position).Flat());
    partner->Sceneling()->SetForward((position - partnerSpot).Flat());
    return m_DialogManager->StartDialog(first, partner);
}

}
