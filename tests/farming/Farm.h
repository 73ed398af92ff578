/*
 * Puts the hero on plot 1 of a running scene and gives tests the means to play from there by
 * simulated input. Constructing the fixture switches off the animal herd, finds the plot and waits
 * until its plants exist, so a test body starts on a finished field. Commands go out by keyboard,
 * gamepad or finger according to s_Device, and are followed by a pause in which the screens can
 * change. The field helpers build on each other: Grow calls Sow, and WorkLanes needs a vehicle
 * such as Drive returns. They share plot and fields, which are found anew whenever Arrive runs.
 */
#pragma once
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/plants/FieldDetailsController.h"
#include "activities/farming/plants/PlantsManager.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/quests/TutorialManager.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/rows/GoodsShopItemControls.h"
#include "engine/physics/Body.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "loot/Screens.h"
#include "support/Devices.h"
#include "support/Vehicles.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"

namespace support {

/// One command on each device; `element` is what a finger taps.
struct Command {
    // Do sends key for the mouse player and padButton for the gamepad.
    engine::KeyCode key, padButton;
    const char* element;
};

/// The hero on the first plot of a scene's farm.
class Farm : protected PlayedWith, protected FixedDate, public VehicleGround {
protected:
    using KeyCode = engine::KeyCode;
    using Vector3 = engine::Vector3;

    // The device goes to the base first, so that it is known before the scene is played.
    explicit Farm(PlayerDevice device = PlayerDevice::Mouse, const char* scene = "SceneSettings.ProvingGround")
        : PlayedWith(device), VehicleGround(scene) {
        // Taken before Arrive, which teleports the hero away from this place.
        start = hero->Position();
        // The proving ground's beasts live beside the plot, and throw a driver they meet off his seat.
        if (const auto herd = engine::Scenes::FindByName("wildAnimals")) herd->SetActive(false);
        Arrive();
    }
    // Looks up the manager and the plot of the scene that now runs. A test that restarts the game
    // calls it again, because the old references belong to the scene that was shut down.
    void Arrive() {
        fields = engine::Scenes::Find<App::FieldsManager>();
        plot = fields->GetFieldInstanceByID(1);
        fields->TeleportPlayerOnField(plot);
        // The plants are made over several frames. Cutting or sowing before that would work on a
        // field that is not there yet.
        EXPECT_TRUE(StepUntil([&] { return plot->PlantsManager->detailsController->IsCreated(); }, 10));
        StepSeconds(0.6f);
    }
    int Money() const { return director->Saves()->playerSave.Score.Value(); }
    // The amount is set first, so that the refresh and the save both work on the new value.
    void SetMoney(int amount) const {
        director->Saves()->playerSave.Score.SetValue(amount);
        director->Saves()->playerSave.RefreshScoreMemory();
        director->Saves()->playerSave.Score.Save();
    }
    static engine::Ref<App::MvcApp> Gui() { return engine::Scenes::Find<App::MvcApp>(); }
    static App::PanelType Shown() { return Gui()->ViewsManager()->GetActiveView()->GetViewType(); }
    static std::string LastTutorial() { return engine::Preferences::Shared().GetText("lastTutorialID"); }
    /// The first visible element of that name.
    static engine::Ref<engine::Sceneling> Element(std::string_view name) {
        engine::List<engine::Ref<engine::RectTransform>> all;
        Gui()->Sceneling()->FindAllInChildren(all);
        const auto* found = all.Find([&](const auto& rect) { return rect->Sceneling()->Name() == name; });
        return found ? (*found)->Sceneling() : nullptr;
    }
    // The element must be visible and hold the Text itself, not in a child, as neither lookup is
    // checked.
    static std::string TextOf(std::string_view name) { return Element(name)->FindComponent<engine::Text>()->GetText(); }
    void Picture(const std::string& name) const { Screenshot(name + " " + testing::PrintToString(s_Device)); }

    static void Tap(const engine::Ref<engine::Sceneling>& element) {
        // A fatal assertion leaves this function but not the test, which goes on without the tap.
        ASSERT_TRUE(element);
        TapAt(ScreenPointOf(element));
        StepSeconds(0.6f);
    }
    /// Buttons are locked briefly after a screen change, so it waits afterwards.
    static void Tap(KeyCode key) {
        Press(key);
        StepSeconds(0.6f);
    }
    void Do(const Command& command) const {
        SCOPED_TRACE(command.element);
        if (s_Device == PlayerDevice::Touch) return Tap(Element(command.element));
        Tap(s_Device == PlayerDevice::Mouse ? command.key : command.padButton);
    }
    // Stays as set until the opposite call, so a true needs a later false. The flag becomes 1 or 0
    // on the trigger's axis, and finger 1 stays on the pedal between Began and Ended.
    void Throttle(bool isDown) const {
        if (s_Device == PlayerDevice::Mouse) Hold(KeyCode::W, isDown);
        if (s_Device == PlayerDevice::Gamepad) engine::Input::SimulateStick(engine::AxisSource::RightTrigger, isDown);
        if (s_Device == PlayerDevice::Touch)
            engine::Input::SimulateTouch(1, isDown ? engine::TouchPhase::Began : engine::TouchPhase::Ended,
                                         ScreenPointOf(Element("throttle")));
    }
    /// Answers the tutorial's dialogs, and tells how many there were.
    int ReadDialogs() const {
        // The pause before the first look gives a dialog time to appear. The limit of 10 ends the
        // loop if a dialog refuses to close, and the caller then sees a count of 10 where it
        // expected fewer.
        int count = 0;
        for (StepSeconds(0.6f); App::TutorialManager::Instance()->IsDialogVisible() && count < 10; ++count)
            Do({KeyCode::Enter, Pad::A, "close"});
        return count;
    }
    /// In a shop that has just opened.
    void Buy(std::string_view id) const {
        engine::List<engine::Ref<App::StandardShopItemControlBase>> rows;
        for (int i = 0;; ++i) {
            rows.Clear(); // more are made as the list scrolls
            Gui()->ViewsManager()->GetActiveView()->GetTransform()->FindAllInChildren(rows, true);
            // Also ends the search: once i has passed the last row, the product was not in the
            // list.
            ASSERT_LT(i, rows.Count()) << id << " is not sold here";
            const auto row = rows[i];
            if (s_Device != PlayerDevice::Touch && !rows.Find([](const auto& each) { return each->IsSelected(); }))
                Do({KeyCode::Enter, Pad::A, ""}); // from the categories to their goods
            const bool isWanted = row->VendorItem()->Product()->ID() == id;
            if (s_Device == PlayerDevice::Touch) {
                if (isWanted) return Tap(row->Sceneling()->FindDeep("ButtonPrice"));
            } else if (isWanted) {
                return Do({KeyCode::Enter, Pad::A, ""});
            } else if (s_Device == PlayerDevice::Mouse) {
                Press(KeyCode::Right);
                StepSeconds(0.5f); // it comes no sooner than a repetition
            } else {
                // The stick goes back to the middle after the push, so that the next row gets a
                // fresh push and not a held one.
                for (const float push : {1.0f, 0.0f}) {
                    PushLeftStick({push, 0});
                    StepSeconds(0.15f);
                }
            }
        }
    }

    // Spawns the vehicle 12 south of the plot, outside the lanes, and seats the hero in it. He
    // must be on foot when this is called.
    Vehicle Drive(const char* id) {
        const Vehicle vehicle = SpawnVehicle(id, plot->Sceneling()->Position() - Origin + Vector3{0, 0.1f, -12});
        Seat(hero, vehicle);
        return vehicle;
    }
    /// Drives north over the plot, lane by lane, until its state changes.
    void WorkLanes(const Vehicle& vehicle) {
        // Kept from before the first lane, as the change away from it is what ends the work.
        const App::FieldState state = plot->State();
        const auto trailer =
            vehicle->playerTrailerControl ? vehicle->playerTrailerControl->ConnectedTrailer() : nullptr;
        // Four lanes, 3 apart and symmetrical about the middle of the plot.
        for (const float x : {-4.5f, -1.5f, 1.5f, 4.5f}) {
            if (plot->State() != state) return;
            const Vector3 lane = plot->Sceneling()->Position() + Vector3{x, 0.05f, -11};
            if (trailer) {
                // The trailer keeps its place relative to the vehicle, so it has to be moved while
                // the vehicle still stands at its old pose. A trailer 4 behind goes to z = -15
                // when the lane starts at -11.
                trailer->Sceneling()->SetPose(lane + vehicle->Sceneling()->PointToLocal(trailer->Position()), {});
                trailer->FindComponent<App::VehicleComponents>()->ResetVelocity();
            }
            vehicle->Sceneling()->SetPose(lane, {});
            // Speed left from the previous lane would carry over into this one.
            vehicle->ResetVelocity();
            StepSeconds(0.3f);
            Throttle(true);
            // With a trailer the vehicle drives 12 past the centre and not 4, because the
            // implement follows behind and has to cross the plot too.
            EXPECT_TRUE(
                StepUntil([&] { return vehicle->Position().z > plot->CenterPosition().z + (trailer ? 12 : 4); }, 10));
            // One picture for each call, in the second lane. The value comes unchanged from the
            // list above, so comparing floats for equality works.
            if (x == -1.5f) Picture("work" + std::to_string(int(state)));
            Throttle(false);
            vehicle->ResetVelocity();
            if (trailer) trailer->FindComponent<App::VehicleComponents>()->ResetVelocity();
            StepSeconds(0.6f);
        }
    }
    // Skips ploughing and planting by setting the watered state directly, then waits for the plot
    // to go on to Growing by itself.
    void Sow(const char* crop) {
        plot->SeedsBought(crop);
        ReadDialogs();
        plot->SwitchFieldState(App::FieldState::Watered, true, false);
        ASSERT_TRUE(StepUntil([&] { return plot->State() == App::FieldState::Growing; }, 6));
    }
    // Suits crops that ripen within one hour of game time, since no more is passed before the
    // check.
    void Grow(const char* crop) {
        Sow(crop);
        PassHours(1);
        ASSERT_TRUE(StepUntil([&] { return plot->State() == App::FieldState::Grown; }, 2));
        StepSeconds(0.3f);
    }
    // The order of breeds matters, as tests address SaveEntity->animals by index. The animals'
    // bodies appear later, so a test that needs them waits for AnimalInstances to fill.
    void KeepAnimals(std::initializer_list<const char*> breeds) {
        App::ServiceLocator::SendMessage(App::MessageID::Farming::NewEnclosureCreated, {}, plot);
        plot->SwitchFieldState(App::FieldState::Enclosure, true, false);
        for (const char* breed : breeds)
            plot->Enclosure()->CreateNewAnimal(App::SettingsManager::FarmingAnimalsSettings()->Find(breed));
        ReadDialogs();
    }

    const FrameRate rate{30};
    Vector3 start; ///< where the scene put the hero
    // Valid for the scene in which Arrive last ran, like plot.
    engine::Ref<App::FieldsManager> fields;
    engine::Ref<App::Field> plot;
};

class FarmOnEachDevice : public Farm, public testing::WithParamInterface<PlayerDevice> {
protected:
    // GetParam is static, so it can be read here although the parameter base is constructed after
    // Farm.
    FarmOnEachDevice() : Farm(GetParam()) {}
};

}
