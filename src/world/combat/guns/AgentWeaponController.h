#pragma once
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"

namespace App {

enum class GunType : int32_t;
class IWeapon;
class WeaponBase;
class WeaponsComponent;

/// How a character fights without a weapon in hand.
enum class FightType : int32_t { Unarmed, Hammer, DoubleKatana };

/// The base of the gun and melee controllers: a character mode that runs while a weapon of its kind is in hand.
class AgentWeaponController : public AgentComponent, public ICharacterModeController {
    ENGINE_TYPE(AgentWeaponController)
public:
    App::CharacterMode CharacterMode() const final { return App::CharacterMode::Gun; }
    bool Running() const final { return m_IsRunning; }
    void Run() final;
    /// Leaves the component enabled: subclasses disable themselves once they have faded out.
    void Stop() final;
    /// Every frame: attack is held, attack went down in this frame, the hero aims over the shoulder.
    void Control(bool attackPressed, bool attackDownPressed, bool isAimingShooting);
    /// While paused the controller reports no gun type. A spawn clears it.
    void Pause(bool isPaused) { m_IsPaused = isPaused; }
    /// `Unknown` unless the weapon in hand is of this controller's kind.
    App::GunType GunType() const { return GetGunType_Internal(); }
    /// The weapon in hand, of whatever kind; null with empty hands.
    engine::Ref<IWeapon> GetWeapon() const;

    FightType defaultFightType = FightType::Unarmed;
    engine::Ref<engine::Sceneling> defaultWeapon; ///< model of the default fight type; unused with `Unarmed`

protected:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnSpawned() override { m_IsPaused = false; }
    virtual void OnRun() {}
    virtual void OnStop() {}
    virtual void OnControl(bool, bool, bool) {}
    virtual App::GunType GetGunType() const = 0;

    engine::Ref<WeaponBase> CurrentWeapon() const;
    /// Of the weapon in hand, whatever its kind and the pause.
    App::GunType CurrentWeaponType() const;
    void SetDefaultWeaponShown(bool isShown) const;

    bool m_IsRunning = false;
    engine::Ref<WeaponsComponent> m_WeaponsComponent; ///< may be missing
    bool isPlayer = false;

private:
    App::GunType GetGunType_Internal() const { return m_IsPaused ? App::GunType{} : GetGunType(); }

    bool m_IsPaused = false;
};

}
