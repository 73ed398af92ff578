#pragma once
#include "engine/scene/Sceneling.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class PlayerAgent;

/// Whether that one fights the hero, or a quest wants him defeated.
bool IsOpponentOf(const engine::Ref<engine::Sceneling>& one, const engine::Ref<PlayerAgent>& hero);
/// The nearest one alive who fights the hero, within that distance.
engine::Ref<engine::Sceneling> NearestOpponent(const engine::Ref<PlayerAgent>& hero, float distance);
/// Whoever fights the hero at arm's length, where no thumb or stick can aim in time. Nobody when the player aims at
/// another opponent, or has switched the help off. The mouse also decides while it is on a vehicle or zooms.
engine::Ref<engine::Sceneling> AttackerToShoot(const engine::Ref<PlayerAgent>& hero);
bool IsOpponentNear(const engine::Ref<PlayerAgent>& hero, float distance);

/// Whom the hero's blows may go for. In a fight, and while the player strikes on after it, they choose among opponents
/// only. Anybody else has to be meant plainly, and whom a quest needs is spared.
class BlowTargets {
public:
    /// In each frame in which he may strike.
    void Update(const engine::Ref<PlayerAgent>& hero, bool isAttackHeld, bool isAttackPressed);
    bool Permits(const engine::Ref<engine::Sceneling>& one) const;
    /// Whether a blow at his target may also meet that one. Officers who come between him and the opponent of a quest
    /// are spared.
    bool PermitsBeside(const engine::Ref<engine::Sceneling>& one, const engine::Ref<engine::Sceneling>& target) const;
    /// Metres that somebody seems away; the least is struck. Whom the player pushes towards comes first, else whoever
    /// is at the crosshair, in view or about to strike, and whoever lies comes last.
    float DistanceTo(const engine::Ref<engine::Sceneling>& one) const;
    /// Also while the player strikes on after the last opponent has fallen. Nobody dead is struck meanwhile.
    bool IsFighting() const { return m_Afterwards.InProgress(); }
    bool IsOpponentClose() const;
    /// Somebody near who is out of reach, but before the camera.
    engine::Ref<engine::Sceneling> OpponentInView() const;
    /// No fight is on, and the player aims at a gangster: other people beside him are spared.
    bool MeansAnother(const engine::Ref<engine::Sceneling>& one) const;
    /// The last opponent has fallen, and the player has not let go yet.
    bool IsFightOver() const { return !m_Opponent && m_Afterwards.InProgress(); }

private:
    /// Where the player pushes the stick, in the world; zero while it rests.
    engine::Vector3 PushedWay() const;
    /// Whether he stands where the player pushes, or else before or behind the crosshair.
    bool IsAimedAt(const engine::Ref<engine::Sceneling>& one) const;
    engine::Ref<engine::Sceneling> GangsterAimedAt() const;

    engine::Ref<PlayerAgent> m_Hero;
    engine::Ref<engine::Sceneling> m_Opponent; ///< the nearest one
    engine::Ref<engine::Sceneling> m_Gangster; ///< at whom he aims in peace
    DurationTimer m_UntilLook;
    DurationTimer m_Afterwards; ///< runs in a fight, and for a while after the last blow
    bool m_IsPressed = false;
};

}
