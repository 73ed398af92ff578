/*
 * Collects the mode providers found on an agent and answers questions about which of them run. The
 * queries read the providers afresh on each call, so no record of the current mode is kept here
 * that could go stale. Most permission checks come down to one mask test, which falls back on the
 * player's control flag when nothing runs. The remaining methods start or stop providers through
 * the same list.
 */
#include "world/player/CharacterModesHandler.h"
#include "engine/core/Describe.h"
#include "world/characters/HumanAgent.h"
#include "world/player/PlayerController.h"

ENGINE_DESCRIBE(App::CharacterModesHandler) {}

namespace App {

using engine::Ref;

void CharacterModesHandler::OnInitialize(const Ref<Agent>& owner) {
    m_PlayerController = owner->GetAgentComponent<PlayerController>();
    // Remembered apart from the reference, so that an agent without this component counts as
    // controlled in the mask test.
    m_HasPlayerController = bool(m_PlayerController);
    m_CharacterModeProviders.Clear();
    Sceneling()->FindAll(m_CharacterModeProviders);
}

bool CharacterModesHandler::ContainsRunningProvidersFlags(CharacterMode runningFlags) const {
    bool isOtherRunning = false;
    for (const auto& provider : m_CharacterModeProviders) {
        if (!provider->Running()) continue;
        // One match is enough, even if a mode outside the mask runs beside it.
        if (IsSet(runningFlags, provider->CharacterMode())) return true;
        isOtherRunning = true;
    }
    // A running mode outside the mask rules out both idle answers below: while he only swims, a
    // mask of `Default` gives false.
    if (isOtherRunning) return false;
    if (IsSet(runningFlags, CharacterMode::Default)) return !m_HasPlayerController || m_PlayerController->controlled;
    return runningFlags == CharacterMode::Uncontrolled && m_HasPlayerController && !m_PlayerController->controlled;
}

int CharacterModesHandler::ObstacleTextID(CharacterMode modes) const {
    constexpr int OnFootTextID = 207; // for vehicles
    // The order decides when several modes run: with climbing and swimming both asked for and both
    // running, the answer is 208.
    constexpr std::pair<App::CharacterMode, int> texts[] = {
        {CharacterMode::Climb, 208}, {CharacterMode::Fly, 209},  {CharacterMode::Swim, 210},
        {CharacterMode::Glide, 211}, {CharacterMode::Rope, 212}, {CharacterMode::Grenade, 92521}};
    for (const auto& [mode, textID] : texts)
        if (IsSet(modes, mode) && ContainsRunningProvidersFlags(mode)) return textID;
    // Modes without a text of their own end here, and so does `Default` while nothing runs and he
    // is controlled.
    return ContainsRunningProvidersFlags(modes) ? OnFootTextID : 0;
}

bool CharacterModesHandler::CanRunShotController() const {
    // Checked first, because the mask test would already be satisfied by a mount running together
    // with the gun.
    for (const auto& provider : m_CharacterModeProviders)
        if (provider->CharacterMode() == CharacterMode::Gun && provider->Running()) return false;
    return ContainsRunningProvidersFlags(CharacterMode::Default | CharacterMode::Glider | CharacterMode::Mount);
}

bool CharacterModesHandler::CanRunMeleeWeaponController() const {
    return ContainsRunningProvidersFlags(CharacterMode::Default);
}

Ref<ICharacterModeProvider> CharacterModesHandler::FindCharacterModeProvider(CharacterMode characterMode) const {
    const auto* found =
        m_CharacterModeProviders.Find([&](const auto& provider) { return provider->CharacterMode() == characterMode; });
    return found ? *found : nullptr;
}

bool CharacterModesHandler::StopRunningVehicleDrivers() {
    bool hasStopped = false;
    for (const auto& driver : GetCharacterModeProviders<ICharacterModeVehicleDriver>(true)) {
        if (!driver->CanStop()) continue;
        driver->Stop();
        hasStopped = true;
    }
    return hasStopped;
}

bool CharacterModesHandler::IsRunningAnyVehicleDrivers() const {
    return m_CharacterModeProviders.Find([](const auto& provider) {
        return provider->Running() && provider.template As<ICharacterModeVehicleDriver>();
    });
}

bool CharacterModesHandler::TryRunVehicleDrivers(bool useTargetTrigger) {
    for (const auto& driver : GetCharacterModeProviders<ICharacterModeVehicleDriver>(false)) {
        driver->Run(false, useTargetTrigger, false);
        // Asked after the call, since `Run` returns no result here; the first driver that runs
        // ends the search.
        if (driver->Running()) return true;
    }
    return false;
}

void CharacterModesHandler::TryStopAll() {
    for (const auto& provider : m_CharacterModeProviders)
        if (provider->Running()) provider->Stop();
}

void CharacterModesHandler::Stop(App::CharacterMode modes) {
    // `Running` is read just before each stop, so a provider that has ended in the meantime is
    // skipped.
    for (const auto& provider : m_CharacterModeProviders)
        if (IsSet(modes, provider->CharacterMode()) && provider->Running()) provider->Stop();
}

}
