#pragma once
#include "foundation/input/InputActionsDefinition.h"
#include "foundation/input/InputService.h"

namespace App {

/// Says which mode of the definitions is played.
class AbstractModeProvider : public InputService {
    ENGINE_TYPE(AbstractModeProvider)
public:
    /// One without names when content does not know it.
    const InputModeDefinition& Get() {
        Init();
        return m_mode;
    }

protected:
    virtual std::string GetModeName() const = 0;

private:
    void OnInit() override;

    InputModeDefinition m_mode;
};

/// For which kind of device the game is played. Everything that differs between phones and computers asks here.
class InputModeProvider final : public AbstractModeProvider {
    ENGINE_TYPE(InputModeProvider)
public:
    static constexpr const char *MOBILE = "Mobile", *PC = "PC", *SWITCH = "Switch";
    static inline std::string CurrentMode = MOBILE; ///< of the scene's mode; stays until the next scene
    static inline std::string DeviceMode = PC;      ///< which mode scenes start in; ./play --touch sets another

    static bool IsMobilePlatform() { return CurrentMode == MOBILE; }
    static bool IsPCPlatform() { return CurrentMode == PC; }
    static bool IsSwitchPlatform() { return CurrentMode == SWITCH; }
    static bool IsSwitchOrPC() { return IsSwitchPlatform() || IsPCPlatform(); }
    static bool IsCurrentPlatform(std::string_view name) { return CurrentMode == name; }
    static bool IsAnyOfPlatforms(const engine::List<std::string>& names) { return names.Contains(CurrentMode); }

    const std::string& GetCurrentModeName() { return Get().platformGroup; }

private:
    std::string GetModeName() const override { return DeviceMode; }
    void OnObjectEnabled() override { CurrentMode = GetCurrentModeName(); }
};

}
