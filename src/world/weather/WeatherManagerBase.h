#pragma once
#include "engine/core/Event.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {
class PlayerAgent;
}

namespace App::Weathers {

/// Flags: a zone may carry both.
enum class WeatherType : int32_t { Rain = 1, Desert = 2 };

namespace WeatherTypeExt {
inline bool IsSet(WeatherType type, WeatherType flag) { return (int(type) & int(flag)) == int(flag); }
}

/// A trigger that knows whether the player is inside.
class WeatherZone final : public engine::Component {
    ENGINE_TYPE(WeatherZone)
public:
    Weathers::WeatherType WeatherType() const { return m_WeatherType; }
    bool IsPlayerInZone() const { return m_IsPlayerInZone; }

    /// On the player's entry and exit, and in every physics step between.
    engine::Event<const WeatherZone&> m_OnTriggerAction;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override { Report(other, true); }
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override { Report(other, true); }
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override { Report(other, false); }
    void OnPhysicsStep(float) override;
    void Report(const engine::Ref<engine::Collider>& other, bool isInside);
    void SetPlayerInZone(bool isInside);

    Weathers::WeatherType m_WeatherType = Weathers::WeatherType::Rain;
    engine::Ref<PlayerAgent> m_Player; ///< who came last
    bool m_IsPlayerInZone = false;
};

/// Runs one type of weather and hears the zones of that type below it. At the lowest quality it destroys its object.
class WeatherManagerBase : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(WeatherManagerBase)
public:
    virtual Weathers::WeatherType WeatherType() const = 0;
    bool IsAllowedByQuality() const;
    bool IsPlayerInWeatherZone() const;

    bool CanUpdate() const final { return OnCanUpdate(); }
    void Update(float deltaTime) final { OnUpdate(deltaTime); }

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;
    virtual bool OnCanUpdate() const { return IsInitialized(); }
    virtual void OnUpdate(float) {}
    virtual void OnWeatherZoneAction(const WeatherZone&) {}
    virtual void LoadWeatherZones();

private:
    engine::List<engine::Ref<WeatherZone>> m_WeatherZones;
};

}
