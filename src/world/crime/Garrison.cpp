/*
 * Mans a set of posts when the hero comes near, clears them when he is far away, and in between
 * watches what he does. A look every 0.4 seconds drives everything: it compares distances, spawns
 * or despawns, and then checks for a warning or an alarm. Soldiers arrive through a callback and
 * join one shared list, which the warning, the alarm and the sending home all use. An alarm is
 * raised once for each manning and turns the soldiers, the pursuit and the crime value against
 * him.
 */
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/VehicleType.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;
using Key = EnemyBlackboardKey;

/// Soldiers beside the army's machines. They are there while the hero is near, and take it ill when he drives off with
/// one.
class Garrison final : public BaseBehaviour {
    ENGINE_TYPE(Garrison)
private:
    static constexpr float Interval = 0.4f; ///< seconds

    // The object must stand below the director in the scene; without one OnFrame does nothing.
    void OnObjectCreated() override { m_Director = FindInParents<GameplayDirector>(); }
    void OnFrame(float deltaTime) override {
        // The gap keeps soldiers from coming and going at a border. At 100 metres nothing changes:
        // whoever approaches finds the posts still empty, whoever leaves still has the soldiers
        // behind him.
        constexpr float Arrive = 85, Leave = 140; // metres from the hero
        const auto hero = m_Director ? m_Director->Player() : nullptr;
        // The countdown is the first operand, so it runs on while there is no hero, and the first
        // frame with one gets a look at once.
        if ((m_UntilLook -= deltaTime) > 0 || !hero) return;
        m_UntilLook = Interval;
        const float distance = Distance(hero->Position(), Position());
        if (distance > Leave && m_IsManned) SendHome();
        if (distance < Arrive && !m_IsManned) Man();
        Watch(*hero);
    }

    void Man() {
        // Set before anybody has arrived, or the next look would spawn a second set while the
        // first is still on its way.
        m_IsManned = true;
        // Leaving and coming back therefore wipes out an earlier alarm.
        m_IsAlarmed = false;
        for (const Vector3 post : m_Posts)
            m_Director->GetManager<HumanSpawner>()->SpawnForce(
                m_SoldierID, post, engine::Quaternion::Look(Sceneling()->Forward()), false,
                [self = Ref(this), post](const Ref<EnemyAgent>& soldier) {
                    // The spawn may yield nobody, and the garrison may be gone by the time the
                    // answer comes. The post is captured by value because the loop variable does
                    // not outlive its round.
                    if (soldier && self) self->Place(soldier, post);
                });
    }

    void Place(const Ref<EnemyAgent>& soldier, Vector3 post) {
        constexpr float Range = 60; // metres that he follows a thief
        EnemyBlackboard& notes = *soldier->Blackboard();
        notes.SetValue(Key::QuestID, Sceneling()->Name()); // nothing scares him away
        notes.SetValue(Key::IgnoreDespawnDistance, true);
        notes.SetValue(Key::IsQuestTarget, true);
        notes.SetValue(Key::GuardPosition, post);
        notes.SetValue(Key::GuardRange, Range);
        m_Soldiers.Add(soldier);
    }

    void SendHome() {
        m_IsManned = false;
        // The list is emptied first and the loop walks its old contents, so nothing that happens
        // during Despawn can disturb the iteration.
        for (const auto& soldier : std::exchange(m_Soldiers, {}))
            if (soldier && soldier->IsSpawned()) soldier->Despawn();
    }

    void Watch(const PlayerAgent& hero) {
        constexpr float Yard = 70, Near = 11; // metres
        const auto vehicle = hero.GetVehicle();
        const bool hasMachine = vehicle && (vehicle->type == VehicleType::Tank || vehicle->type == VehicleType::Mech);
        // Spots the moment of taking: false then true is a theft, true then true is not. It has to
        // stand before the early return below, or a tank taken 200 metres away would count as
        // stolen here once it rolled into the yard.
        const bool hadMachine = std::exchange(m_HasMachine, hasMachine), hasTaken = hasMachine && !hadMachine;
        // Clears out the dead and the vanished, so that FindSpeaker and RaiseAlarm can use each
        // entry without a test. If nobody is left, there is no alarm either.
        m_Soldiers.RemoveAll([](const Ref<EnemyAgent>& soldier) { return !soldier || !soldier->IsAlive(); });
        if (m_IsAlarmed || m_Soldiers.IsEmpty() || Distance(hero.Position(), Position()) > Yard) return;
        const auto speaker = FindSpeaker();
        if (hasTaken)
            RaiseAlarm();
        else if (!vehicle && speaker && Distance(speaker->Position(), hero.Position()) < Near)
            Speech::SayRarely(speaker->Component::Sceneling(), m_WarningID);
    }

    /// The nearest whom the player sees.
    Ref<EnemyAgent> FindSpeaker() const {
        constexpr float HalfAngle = 36; // degrees
        const auto camera = m_Director->Camera() ? m_Director->Camera()->Sceneling() : nullptr;
        Ref<EnemyAgent> speaker;
        float nearest = std::numeric_limits<float>::infinity();
        for (const auto& soldier : m_Soldiers) {
            const Vector3 way = camera ? soldier->Position() - camera->Position() : Vector3();
            if (way.Length() >= nearest || Angle(way.Flat(), camera->Forward().Flat()) > HalfAngle) continue;
            speaker = soldier;
            nearest = way.Length();
        }
        return speaker;
    }

    void RaiseAlarm() {
        constexpr float Anger = 150, Beyond = 1.3f;
        constexpr int Stars = 3;
        // From now on Watch returns early, so neither the alarm nor a warning comes again until
        // the posts are manned anew.
        m_IsAlarmed = true;
        // From high above he would not hear them.
        ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this,
                                    LocalizationManager::GetLocalizedText(m_AlarmID));
        for (const auto& soldier : m_Soldiers)
            soldier->TargetsManager()->SetAggression(m_Director->Player(), AggressionType::Theft, Anger);
        if (const auto pursuit = m_Director->GetManager<CrimePolicePursuitManager>()) pursuit->PlayerIsSeenNow();
        // The maximum keeps a higher value from being lowered. If Threshold(2) were 100, a value
        // of 60 would rise to 130, while 200 would stay.
        if (const auto crimes = m_Director->GetManager<CrimeManager>())
            crimes->SetCrime(std::max(crimes->CriminalityValue(), Beyond * crimes->Threshold(Stars - 1)));
    }

    std::string m_SoldierID;
    engine::List<Vector3> m_Posts;
    int m_WarningID = 0, m_AlarmID = 0; ///< texts
    engine::List<Ref<EnemyAgent>> m_Soldiers;
    Ref<GameplayDirector> m_Director;
    // Starts at 0, so the first frame already takes a look.
    float m_UntilLook = 0; ///< seconds
    bool m_IsManned = false, m_IsAlarmed = false, m_HasMachine = false;
};

}

ENGINE_DESCRIBE(App::Garrison) {
    ENGINE_FIELD(m_SoldierID);
    ENGINE_FIELD(m_Posts);
    ENGINE_FIELD(m_WarningID);
    ENGINE_FIELD(m_AlarmID);
}
