#pragma once
#include "world/characters/AgentComponent.h"
#include "world/player/ICharacterModeProvider.h"
#include <ranges>

namespace App {

class PlayerController;

/// Knows which modes a human is in.
class CharacterModesHandler final : public AgentComponent {
    ENGINE_TYPE(CharacterModesHandler)
public:
    /// Whether a mode in the mask is running. If none runs: with `Default` in the mask, whether the
    /// player controls the hero (always true for others); with an empty mask, whether he does not.
    bool ContainsRunningProvidersFlags(CharacterMode runningFlags) const;
    /// The text that says which of these modes he is in; 0 for none.
    int ObstacleTextID(CharacterMode modes) const;
    bool CanRunShotController() const;
    bool CanRunMeleeWeaponController() const;

    /// The first that reports exactly this mode.
    engine::Ref<ICharacterModeProvider> FindCharacterModeProvider(CharacterMode characterMode) const;
    // Lazy: each provider is checked when it is reached.
    template <class T>
    auto GetCharacterModeProviders(bool isOnlyRunning) const {
        const auto isWanted = [isOnlyRunning](const engine::Ref<ICharacterModeProvider>& provider) {
            return provider.As<T>() && (!isOnlyRunning || provider->Running());
        };
        return m_CharacterModeProviders | std::views::filter(isWanted) |
               std::views::transform([](const auto& provider) { return provider.template As<T>(); });
    }
    auto GetRunningCharacterModeProvider() const { return GetCharacterModeProviders<ICharacterModeProvider>(true); }

    /// Whether at least one driver got out.
    bool StopRunningVehicleDrivers();
    bool IsRunningAnyVehicleDrivers() const;
    /// Whether one of them got in.
    bool TryRunVehicleDrivers(bool useTargetTrigger);
    void TryStopAll();
    /// Only those in the mask.
    void Stop(CharacterMode modes);

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;

    engine::List<engine::Ref<ICharacterModeProvider>> m_CharacterModeProviders; ///< in the order of the components
    engine::Ref<PlayerController> m_PlayerController;                           ///< only the hero has one
    bool m_HasPlayerController = false;
};

}
