// Components that show and hide parts of a scene as the player moves and clicks, and aids for those who build scenes.
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/Tags.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Preferences, engine::Ref;

// A null collider counts as not the player, so the trigger handlers can pass on what they receive
// without a test of their own.
static bool IsTaggedPlayer(const Ref<engine::Collider>& collider) {
    return collider && collider->Sceneling()->Tag() == Tags::Player;
}

/// Goes when the player enters it.
class HideTrigger final : public engine::Component {
    ENGINE_TYPE(HideTrigger)
private:
    void OnFirstFrame() override {
        // Just the value 1 switches the object off; 0 or 2 leaves it in place.
        if (Preferences::Shared().GetInt("tutorial") == 1) Sceneling()->SetActive(false);
    }
    void OnTriggerEnter(const Ref<engine::Collider>& other) override {
        // Nothing is stored here, so the object goes for this life of the scene only, unlike in
        // saveHidingScript.
        if (IsTaggedPlayer(other)) Sceneling()->SetActive(false);
    }
};

/// Switches objects when the player enters: once, or with `optimalization` for as long as he stays.
class HideTriggers final : public engine::Component {
    ENGINE_TYPE(HideTriggers)
public:
    void Hide() { Sceneling()->SetActive(false); }

private:
    void OnFirstFrame() override {
        // With `optimalization` the objects start hidden and wait for the first visit. Without it
        // they keep the state the scene gave them until the player comes.
        if (optimalization) HideObjects();
    }
    void OnTriggerStay(const Ref<engine::Collider>& other) override {
        // Stay events repeat, so work is done only in frames whose number divides by 5: frame 12
        // is skipped, frame 15 counts. `Enter` then blocks the rest of the visit.
        if (engine::Time::Frame() % 5 != 0 || Enter || !IsTaggedPlayer(other)) return;
        Enter = true;
        // The lists are paired by index and the shorter one sets the limit: with three objects and
        // two choices the third object is left as it is. A false choice hides its object.
        for (size_t i = 0; i < std::min(objekty.size(), volba.size()); ++i) objekty[i]->SetActive(volba[i]);
        // Without `optimalization` the switch is final: the trigger puts itself away and the
        // objects keep their new state.
        if (!optimalization) Hide();
    }
    void OnTriggerExit(const Ref<engine::Collider>& other) override {
        // Leaving hides the whole list, whatever `volba` says, and the next visit applies `volba`
        // again.
        if (optimalization && IsTaggedPlayer(other)) HideObjects();
    }
    void HideObjects() {
        // Must be reset here, or OnTriggerStay would return early on the next visit and the
        // objects would stay hidden.
        Enter = false;
        for (const auto& object : objekty) object->SetActive(false);
    }

    engine::List<Ref<engine::Sceneling>> objekty;
    engine::List<bool> volba; ///< whether each is shown
    bool optimalization = false, Enter = false;
};

/// Once the player has entered it, later visits do not have it.
class saveHidingScript final : public engine::Component {
    ENGINE_TYPE(saveHidingScript)
private:
    void OnObjectCreated() override {
        // Read when the object is created, so a visit stored earlier takes effect before the
        // player can reach it again.
        if (Preferences::Shared().GetInt(Nazev) == 1) Sceneling()->SetActive(false);
    }
    void OnTriggerEnter(const Ref<engine::Collider>& other) override {
        // Tests for a PlayerAgent up the hierarchy instead of the tag. It only stores the visit;
        // the object stays active now and is switched off when it is next created.
        if (other->FindInParents<PlayerAgent>()) Preferences::Shared().SetInt(Nazev, 1);
    }

    std::string Nazev; ///< the preference that remembers it
};

/// Draws attention to its button three times at most, and never after a click.
class Saving_tip final : public engine::Component {
    ENGINE_TYPE(Saving_tip)
private:
    static constexpr int MaxShowings = 3;

    void OnObjectCreated() override {
        const int shown = Preferences::Shared().GetInt(Nazev);
        // Returns before the tint and the click handler are set up, so a used-up tip leaves the
        // button with its usual colours.
        if (shown >= MaxShowings) return End();
        Tint({1, 0.92156863f, 0.015686275f});
        // Counted as soon as it is shown. Stored values 0, 1 and 2 each show the tip and become 1,
        // 2 and 3; the next creation reads 3 and ends at once.
        Preferences::Shared().SetInt(Nazev, shown + 1);
        // Hides the tip alone. The tint, `trida` and the click handler stay until the button is
        // clicked.
        CallLater(8, [this] { obj->SetActive(false); });
        FindComponent<engine::Button>()->Clicked().Add(this, [this] {
            End();
            // Comes after End() has disabled `trida`, which may have left the button at some other
            // scale.
            Sceneling()->SetLocalScale(engine::Vector3::One);
            // Jumps straight to the limit: a click during the first showing turns the stored 1
            // into 3, so no later creation shows the tip.
            Preferences::Shared().SetInt(Nazev, MaxShowings);
            Tint({0, 1, 0});
        });
    }
    void End() {
        obj->SetActive(false);
        if (trida) trida->SetEnabled(false);
    }
    void Tint(engine::Color color) {
        const auto button = FindComponent<engine::Button>();
        engine::ColorBlock colors = button->Colors();
        // Only the normal colour changes in this local block, so it has to be handed back with
        // SetColors. The other states keep their colours.
        colors.normal = color;
        button->SetColors(colors);
        if (const auto image = FindComponent<engine::Image>()) image->SetColor(color);
    }

    std::string Nazev;            ///< the preference that counts
    Ref<engine::Component> trida; ///< animates the button
    Ref<engine::Sceneling> obj;   ///< the tip
};

// Turns a held screen button into a number to poll: `buttonPressed` equals `direction` from press
// to release and is 0 otherwise. A `direction` of 0 would look the same as no press.
class MobileButtonHandler final : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_TYPE(MobileButtonHandler)
public:
    void OnPointerDown(const engine::PointerEvent&) override { buttonPressed = direction; }
    void OnPointerUp(const engine::PointerEvent&) override { buttonPressed = 0; }

    int buttonPressed = 0, direction = 0;
};

// Looks scene objects up by name once, in the first frame. Until then `FindObjects` is empty;
// afterwards entry i belongs to name i in `Find`, as misses are added too.
class SearchCustomObjects final : public engine::Component {
    ENGINE_TYPE(SearchCustomObjects)
public:
    engine::List<std::string> Find;
    engine::List<Ref<engine::Sceneling>> FindObjects; ///< one for each name; null if not found

private:
    void OnFirstFrame() override {
        for (const std::string& name : Find) FindObjects.Add(engine::Scenes::FindByName(name));
    }
};

class ComputeTrackLength final : public engine::Component {
    ENGINE_TYPE(ComputeTrackLength)
public:
    /// Logs the length of the way from child to child.
    void Compute() {
        float length = 0;
        // Starts at the second child and measures back to the one before, so none or one child
        // gives 0. Children at 0, 3 and 7 on one axis give 3 + 4 = 7; the way back to the first is
        // not added.
        for (int i = 1; i < Sceneling()->ChildCount(); ++i)
            length += (Sceneling()->Child(i)->Position() - Sceneling()->Child(i - 1)->Position()).Length();
        engine::Log::Info("{0}", length);
    }
};

// Writes the names of colliders that touch this trigger to the log. Stay events are not thinned
// out, so the log grows for as long as something remains inside.
class ColliderTester final : public engine::Component {
    ENGINE_TYPE(ColliderTester)
private:
    void OnTriggerEnter(const Ref<engine::Collider>& other) override {
        engine::Log::Info("Enter {0}", other->Sceneling()->Name());
    }
    void OnTriggerStay(const Ref<engine::Collider>& other) override {
        engine::Log::Info("Stay {0}", other->Sceneling()->Name());
    }
};

}

ENGINE_DESCRIBE(App::HideTrigger) {}
ENGINE_DESCRIBE(App::HideTriggers) {
    ENGINE_FIELD(objekty);
    ENGINE_FIELD(volba);
    ENGINE_FIELD(optimalization);
    // Offers the public Hide by name, beside the call that OnTriggerStay makes itself.
    type.Operation("Hide", &HideTriggers::Hide);
}
ENGINE_DESCRIBE(App::saveHidingScript) { ENGINE_FIELD(Nazev); }
ENGINE_DESCRIBE(App::Saving_tip) {
    ENGINE_FIELD(Nazev);
    ENGINE_FIELD(trida);
    ENGINE_FIELD(obj);
}
ENGINE_DESCRIBE(App::MobileButtonHandler) { ENGINE_FIELD(direction); }
// `FindObjects` is left out because OnFirstFrame fills it by adding; entries already there would
// shift the pairing with `Find`.
ENGINE_DESCRIBE(App::SearchCustomObjects) { ENGINE_FIELD(Find); }
ENGINE_DESCRIBE(App::ComputeTrackLength) { type.Operation("Compute", &ComputeTrackLength::Compute); }
ENGINE_DESCRIBE(App::ColliderTester) {}
