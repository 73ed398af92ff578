#pragma once
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
class ConsoleCommands;
class DebugConsole;
class Scene;
class Text;
struct ConsoleVariable;
}

namespace App {

/// The testers' console on a phone. Five presses of the back key arm it, with a sound; from then on each one opens or
/// closes it. The game stands still while it is open.
class DeveMob final : public engine::Component {
    ENGINE_TYPE(DeveMob)
public:
    // Commands
    void Cas(engine::ConsoleVariable variable); ///< the speed at which the game goes on when the console closes
    void Penize(engine::ConsoleVariable variable);
    void Skilly(engine::ConsoleVariable variable);
    void Level(engine::ConsoleVariable variable);
    void Fake_Kriminalita();
    void Odvolat_Kriminalitu();
    void Police_Zabasnuty();
    void ResetStorages(); ///< all progress on the device
    void Smazani() {}
    void PridatStaty() {}
    void Buh_Mod() {}
    void KillPlayer() {}
    void HP_Armor_Player() {}
    void AddAllWeaponsAndAmmo() {}
    void RagdolledPlayer() {}
    void DeleteFinishedQuest() {}
    void DeleteHouses() {}
    void DumpSaved() {}

    void ConsoleActivaded();
    void Activaded();
    void OnConsoleOpened();
    void OnConsoleClosed();
    /// Lets a code be typed.
    void keyboardEvent();
    void OnSceneLoaded(engine::Ref<engine::Scene> scene);

private:
    static constexpr int Armed = 2;

    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFirstFrame() override;
    void OnFrame(float) override;
    void Toggle();
    void Type();

    int counter = 0; ///< presses until it is armed
    int Enable = 0;
    std::optional<std::string> keyboard; ///< what was typed so far, while somebody types
    bool isConsoleEnabled = false;
    int penize = 0, skilly = 0, levely = 0;
    float time = 0; ///< the time scale from before
    engine::Ref<engine::DebugConsole> Console;
    engine::Ref<engine::ConsoleCommands> Actions;
    bool open = false;                     ///< the device's memory was logged
    engine::Ref<engine::Sceneling> Canvas; ///< shown while a code is typed
    engine::Ref<engine::Text> txt;
    engine::Ref<engine::Sceneling> OpenIOSTestbutton;
    engine::Ref<engine::Sceneling> FPSCanvas;
};

}
