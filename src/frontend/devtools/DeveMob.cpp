/*
 * Counts presses of Escape until the console is armed, then uses each further press to open or
 * close it. Toggle only asks the console to show or hide; its Opened and Closed events come back
 * here to set isConsoleEnabled and to slow or restore the game. The field time links the two ends:
 * it is saved on opening, may be overwritten by Cas in between, and is applied on closing. Code
 * entry runs beside this, from keyboardEvent through Type, once a frame.
 */
#include "frontend/devtools/DeveMob.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/devtools/DebugConsole.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/crime/CrimeManager.h"

ENGINE_DESCRIBE(App::DeveMob) {
    type.Order(engine::Hook::Frame, -2000); // gets the key before the game does
    ENGINE_FIELD(Canvas);
    ENGINE_FIELD(txt);
    ENGINE_FIELD(OpenIOSTestbutton);
    ENGINE_FIELD(FPSCanvas);
    type.Operation("Cas", &DeveMob::Cas);
    type.Operation("Penize", &DeveMob::Penize);
    type.Operation("Skilly", &DeveMob::Skilly);
    type.Operation("Level", &DeveMob::Level);
    type.Operation("Fake_Kriminalita", &DeveMob::Fake_Kriminalita);
    type.Operation("Odvolat_Kriminalitu", &DeveMob::Odvolat_Kriminalitu);
    type.Operation("Police_Zabasnuty", &DeveMob::Police_Zabasnuty);
    type.Operation("ResetStorages", &DeveMob::ResetStorages);
    type.Operation("Smazani", &DeveMob::Smazani);
    type.Operation("PridatStaty", &DeveMob::PridatStaty);
    type.Operation("Buh_Mod", &DeveMob::Buh_Mod);
    type.Operation("KillPlayer", &DeveMob::KillPlayer);
    type.Operation("HP_Armor_Player", &DeveMob::HP_Armor_Player);
    type.Operation("AddAllWeaponsAndAmmo", &DeveMob::AddAllWeaponsAndAmmo);
    type.Operation("RagdolledPlayer", &DeveMob::RagdolledPlayer);
    type.Operation("DeleteFinishedQuest", &DeveMob::DeleteFinishedQuest);
    type.Operation("DeleteHouses", &DeveMob::DeleteHouses);
    type.Operation("DumpSaved", &DeveMob::DumpSaved);
    type.Operation("ConsoleActivaded", &DeveMob::ConsoleActivaded);
    type.Operation("Activaded", &DeveMob::Activaded);
    type.Operation("keyboardEvent", &DeveMob::keyboardEvent);
}

namespace App {

using engine::ConsoleVariable, engine::Input, engine::KeyCode;

namespace {

// Relies on Raise not coming back, since no value is returned after it. A caller that assigns the
// result therefore keeps its old value when the text is no number.
template <class T>
T Read(const ConsoleVariable& variable) {
    if (const std::optional<T> number = engine::ReadNumber<T>(variable.text)) return *number;
    engine::Raise("\"" + variable.text + "\" is no number");
}

// Removes bytes from the end up to and including the first byte of a UTF-8 letter. For "ž", C5 BE,
// the BE masks to 80 and the loop goes on; C5 masks to C0 and ends it. Empty text stays empty.
void DropLetter(std::string& text) {
    while (!text.empty()) {
        const bool isInside = (text.back() & 0xc0) == 0x80; // letters may take several bytes
        text.pop_back();
        if (!isInside) return;
    }
}

// Reads first, so that text which is no number neither changes the value nor sets the flag. Only
// the flag goes to the preferences here; the number stays in memory.
void Remember(int& value, const ConsoleVariable& variable) {
    value = Read<int>(variable);
    engine::Preferences::Shared().SetInt("Console", 1);
}

}

// Matters only while the console is open: opening it overwrites time, and closing it applies time.
void DeveMob::Cas(ConsoleVariable variable) { time = Read<float>(variable); }
void DeveMob::Penize(ConsoleVariable variable) { Remember(penize, variable); }
void DeveMob::Skilly(ConsoleVariable variable) { Remember(skilly, variable); }
void DeveMob::Level(ConsoleVariable variable) { Remember(levely, variable); }

void DeveMob::Fake_Kriminalita() {
    const auto crime = ServiceLocator::Get<CrimeManager>();
    crime->SetCrime(crime->maxCrime);
}
void DeveMob::Odvolat_Kriminalitu() { ServiceLocator::Get<CrimeManager>()->SetCrime(0); }
void DeveMob::Police_Zabasnuty() { ServiceLocator::Get<CrimeManager>()->SetBusted(true); }
void DeveMob::ResetStorages() { engine::Preferences::Shared().DeletePrefix(""); }

void DeveMob::OnObjectCreated() {
    SetActiveSafe(OpenIOSTestbutton, false);
    Console = FindComponent<engine::DebugConsole>();
    Actions = FindComponent<engine::ConsoleCommands>();
    // Toggle learns the console's state from these two events alone, so they are connected before
    // anything can open it.
    Console->Opened.Add(this, &DeveMob::OnConsoleOpened);
    Console->Closed.Add(this, &DeveMob::OnConsoleClosed);
}

void DeveMob::OnObjectEnabled() { engine::Scenes::Loaded().AddUnique(this, &DeveMob::OnSceneLoaded); }
void DeveMob::OnObjectDisabled() { engine::Scenes::Loaded().Remove(this, &DeveMob::OnSceneLoaded); }
void DeveMob::OnFirstFrame() { Console->SetEnabled(false); }

void DeveMob::OnFrame(float) {
    if (Input::WentDown(KeyCode::Escape)) {
        // Tested before the counting below, so the fifth press only arms and the sixth is the
        // first to open the console.
        if (Enable == Armed) {
            Input::Use(KeyCode::Escape); // it closes nothing else
            ConsoleActivaded();
            Toggle();
            return SetActiveSafe(Canvas, false);
        }
        // The count has no time limit: presses far apart add up as well.
        if (++counter >= 5) {
            Enable = Armed;
            if (const auto sound = FindComponent<engine::AudioSource>()) sound->Play();
        }
    }
    // The optional doubles as the switch for typing: filled by keyboardEvent, emptied by Enter.
    if (keyboard) Type();
}

void DeveMob::ConsoleActivaded() {
    SetActiveSafe(FPSCanvas, true);
    Console->SetEnabled(true);
    // The exchange returns the former value, so the memory is logged on the first call only.
    if (!std::exchange(open, true))
        engine::Log::Info("RAM {0} VRAM  {1}", engine::Platform::SystemMemory(), engine::Platform::GraphicsMemory());
}

void DeveMob::Activaded() {
    Console->SetEnabled(true);
    Toggle();
}

// Leaves isConsoleEnabled alone. The events change it, which keeps it right when the console is
// hidden from elsewhere, as on entering the menu.
void DeveMob::Toggle() {
    if (isConsoleEnabled)
        Console->Hide();
    else
        Console->Show();
}

void DeveMob::OnConsoleOpened() {
    isConsoleEnabled = true;
    // Has to be read before the next line, or closing would bring back the slowed scale. At 0.0001
    // one second of game time takes 10,000 real ones.
    time = engine::Time::Scale();
    engine::Time::SetScale(0.0001f);
}

void DeveMob::OnConsoleClosed() {
    isConsoleEnabled = false;
    engine::Time::SetScale(time);
}

void DeveMob::keyboardEvent() {
    Canvas->SetActive(true);
    keyboard.emplace();
    txt->SetText("Vlož Kód");
    Input::SetTyping(true);
}

void DeveMob::Type() {
    // Goes byte by byte, so a letter of several bytes is put together over several rounds; a
    // backspace takes it off whole.
    for (const char letter : Input::TypedText()) {
        if (letter != '\b')
            *keyboard += letter;
        else
            DropLetter(*keyboard);
    }
    if (!Input::TypedText().empty()) txt->SetText(*keyboard);
    if (!Input::WentDown(KeyCode::Enter)) return;
    keyboard.reset();
    Canvas->SetActive(false);
    Input::SetTyping(false);
}

void DeveMob::OnSceneLoaded(engine::Ref<engine::Scene> scene) {
    const std::string& name = scene->Name();
    // Unless armed by then, the object goes with the first scene outside these three, so the five
    // presses must come before that.
    if (Enable != Armed && name != "Menu" && name != "LoadingStart" && name != "AssetsDownloaderScene")
        Sceneling()->Destroy();
    if (name == "Menu") Console->Hide(); // the game goes on as before it was opened
}

}
