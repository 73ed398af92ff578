#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/platform/Platform.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/app/scene/SceneObject.h"

namespace App {

using engine::Preferences;

/// Shows the pictures of our other games in turn. One that was clicked never comes back, until an update of the game.
class Poutac final : public SceneObject {
    ENGINE_TYPE(Poutac)
public:
    void Odkliknuto(); ///< the picture was clicked
    void NextReklama();

protected:
    int GetOrder() const override { return InitOrder::GUI; }
    void OnInitilize() override;
    void OnFrame(float) override {
        if (isInitialized && engine::Input::WentDown(engine::KeyCode::Escape)) NextReklama();
    }
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override {
        if (scene) scene->UnregisterSceneObject(this);
    }

private:
    static std::string OffKey(int panel) { return "vypnout" + std::to_string(panel); }
    static bool IsOff(int panel) { return Preferences::Shared().GetInt(OffKey(panel)) == 1; }
    /// Takes itself away when nothing is left to show.
    bool EndsWithAllOff();
    void GoOn();
    void DropOff();
    void Kontrola();
    void ShowAd();
    void invisible();

    engine::List<engine::Ref<engine::Sceneling>> poutac; ///< the pictures; those that are off become nothing
    engine::List<std::string> ID_hry;                    ///< what each one's game is called in the shop
    int Index = 0, Index2 = 0;                           ///< the picture shown; how often it was begun, 0..2
    int PocetPoutacu = 0;
    int PoutacIndex = 0;                     ///< 0 at the very first start
    bool amazon = false, automatika = false; ///< shows nothing
    bool tizen = false;
    bool reset = false;
    engine::CallHandle m_Next, m_Invisible;
};

}

ENGINE_DESCRIBE(App::Poutac) {
    ENGINE_FIELD(poutac);
    ENGINE_FIELD(ID_hry);
    ENGINE_FIELD(amazon);
    ENGINE_FIELD(tizen);
    ENGINE_FIELD(automatika);
    type.Operation("Odkliknuto", &Poutac::Odkliknuto);
    type.Operation("NextReklama", &Poutac::NextReklama);
}

namespace App {

void Poutac::OnInitilize() {
    if (amazon || automatika) return;
    Preferences& store = Preferences::Shared();
    PocetPoutacu = poutac.Count();
    reset = store.GetInt("Updates") == 0;
    if (reset) {
        store.SetInt("Updates", 1);
        store.Delete("Update");
        for (int i = 0; i < PocetPoutacu; ++i) store.SetInt(OffKey(i), 0);
        for (const char* key : {"poutac", "index", "indexNahoda"}) store.SetInt(key, 0);
    }
    if (EndsWithAllOff()) return;
    CallLater(1, [] { Preferences::Shared().SetInt("poutac", 1); });
    PoutacIndex = store.GetInt("poutac");
    if (PoutacIndex == 1) {
        Index2 = store.GetInt("indexNahoda") >= 2 ? 0 : store.GetInt("indexNahoda") + 1;
        store.SetInt("indexNahoda", Index2);
        GoOn();
    } else {
        Index = 0;
        store.SetInt("index", 0);
    }
    DropOff();
    Kontrola();
    CallLater(0.2f, [this] { ShowAd(); });
}

bool Poutac::EndsWithAllOff() {
    for (int i = 0; i < PocetPoutacu; ++i)
        if (!IsOff(i)) return false;
    Sceneling()->SetActive(false);
    engine::Log::Info("vypnuto");
    return true;
}

void Poutac::GoOn() {
    Index = Preferences::Shared().GetInt("index") + 1;
    if (Index >= PocetPoutacu) Index = 0;
    Preferences::Shared().SetInt("index", Index);
}

void Poutac::DropOff() {
    for (int i = 0; i < PocetPoutacu; ++i)
        if (IsOff(i)) poutac[i] = nullptr;
}

/// Past the pictures that are off.
void Poutac::Kontrola() {
    for (int i = 0; i < PocetPoutacu; ++i)
        if (i == Index && !poutac[i]) ++Index;
    if (Index >= PocetPoutacu) Index = 0;
    Preferences::Shared().SetInt("index", Index);
}

void Poutac::ShowAd() {
    m_Next.Cancel();
    m_Next = CallLater(7, [this] { NextReklama(); });
    if (!poutac[Index]) Kontrola();
    if (!poutac[Index]) Kontrola(); // began anew from the first
    if (poutac[Index])
        poutac[Index]->SetActive(true);
    else
        invisible(); // authored without any
}

void Poutac::NextReklama() {
    if (amazon) return;
    m_Next.Cancel();
    if (Index < PocetPoutacu && poutac[Index]) poutac[Index]->SetActive(false);
    if (EndsWithAllOff()) return;
    GoOn();
    DropOff();
    Kontrola();
    ShowAd();
}

void Poutac::Odkliknuto() {
    m_Invisible = CallLater(1, [this] { invisible(); });
    const std::string page = (tizen ? "tizenstore://ProductDetail/" : "market://details?id=") + ID_hry[Index];
    if (tizen) engine::Log::Info("{0}", page);
    engine::Platform::OpenLink(page);
    Preferences::Shared().SetInt(OffKey(Index), 1);
}

void Poutac::invisible() {
    m_Invisible.Cancel();
    m_Next.Cancel();
    Sceneling()->SetActive(false);
}

void Poutac::OnObjectDisabled() {
    if (Sceneling()->IsActiveSelf()) return; // only its screen was hidden, as at every start of the menu
    m_Next.Cancel();
    Sceneling()->Destroy();
}

}
