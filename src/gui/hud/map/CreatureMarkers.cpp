/*
 * Runs the HUD markers over the hero's dog and over animals, with name, level and health. Both
 * kinds take their creature from Owner when shown, read it again on each update and hand its
 * health to the shared base, which drives the bar. They then set their alpha from the viewing
 * angle, and for animals from the camera's distance as well.
 */
#include "activities/side/dogs/Dog.h"
#include "agents/Health.h"
#include "ai/machines/animals/Animal.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "gui/hud/ProgressBar.h"
#include "gui/hud/map/HUDRadarItem.h"

namespace App {

/// A name and a health bar; the dead have no bar.
class CreatureHUDRadarItem : public HUDRadarItem {
    ENGINE_TYPE(CreatureHUDRadarItem)
protected:
    void ShowHealth(float fraction) {
        // Stores the new value and compares the old one in a single step, so the bar is touched
        // just on a change.
        if (std::exchange(lastHP, fraction) != fraction) progressBar->SetProgress(fraction);
        // Set on each call, so the bar comes back once a dead creature is revived.
        progressBar->Sceneling()->SetActive(fraction > 0);
    }

    engine::Ref<engine::Text> textName;
    engine::Ref<engine::CanvasGroup> healthCanvasGroup;

private:
    engine::Ref<ProgressBar> progressBar;
    // Lies below any health from 0 up, so the first call sets the bar even for a dead creature.
    float lastHP = -1;
};

/// Over the hero's dog; for a dead one it counts down to its return.
class DogHUDRadarItem final : public CreatureHUDRadarItem {
    ENGINE_TYPE(DogHUDRadarItem)
private:
    void OnShow() override {
        dog = Owner.As<Dog>();
        RefreshInfo();
    }

    void OnUpdate(float, float angle) override {
        RefreshInfo();
        // The health bar has its own narrower angle and stays partly transparent: a factor of 1
        // becomes 0.6, one of 0.3 stays 0.3.
        healthCanvasGroup->SetAlpha(std::min(AngleFactor(angle, healthMaxVisibleAngle), 0.6f));
        SetAlpha(AngleFactor(angle, maxVisibleAngle));
    }

    void RefreshInfo() {
        // Empty when the owner is not a dog.
        if (!dog) return;
        const float health = dog->Health()->GetCurrentHealth();
        textLevel->SetText(std::to_string(dog->Level));
        textName->SetText(dog->DisplayName());
        ShowHealth(health);
        reviveInfo->SetActive(health <= 0);
        // Without time left the text keeps its last value. 95 seconds read as 01:35.
        if (const engine::TimeSpan left = dog->RemainingReviveTime(); health <= 0 && left.ticks != 0)
            textReviveTime->SetText(engine::FormatFixed("{0:00}:{1:00}", left.Minutes(), left.Seconds()));
    }

    float healthMaxVisibleAngle = 15, maxVisibleAngle = 40; ///< degrees
    engine::Ref<engine::Text> textLevel, textReviveTime;
    engine::Ref<engine::Sceneling> reviveInfo;
    engine::Ref<Dog> dog;
};

/// Over an animal; it fades with distance too.
class AnimalHUDRadarItem : public CreatureHUDRadarItem {
    ENGINE_TYPE(AnimalHUDRadarItem)
protected:
    void OnShow() override {
        animal = Owner.As<Animal>();
        RefreshInfo();
    }

    void OnUpdate(float, float angle) override {
        RefreshInfo();
        // Looked up on first use, and again if the reference has become empty.
        if (!mainCamera) mainCamera = engine::Camera::Main();
        if (!animal || !mainCamera) return;
        const float distance = Distance(mainCamera->Sceneling()->Position(), animal->Position());
        // The factors multiply, so either one at 0 hides the marker, and two halves give 0.25.
        SetAlpha(AngleFactor(angle, maxVisibleAngle) *
                 DistanceFactor(distance, minVisibleDistance, maxVisibleDistance));
    }

    engine::Ref<Animal> animal;

private:
    void RefreshInfo() {
        if (!animal) return;
        textName->SetText(engine::FormatFixed("Lvl. {0} {1}", animal->Level(), animal->DisplayName()));
        ShowHealth(animal->Health()->GetCurrentHealth());
    }

    float maxVisibleAngle = 60;                             ///< degrees
    float minVisibleDistance = 12, maxVisibleDistance = 30; ///< metres
    engine::Ref<engine::Camera> mainCamera;
};

}

ENGINE_DESCRIBE(App::CreatureHUDRadarItem) {
    ENGINE_FIELD(textName);
    ENGINE_FIELD(healthCanvasGroup);
    ENGINE_FIELD(progressBar);
}
ENGINE_DESCRIBE(App::DogHUDRadarItem) {
    ENGINE_FIELD(healthMaxVisibleAngle);
    ENGINE_FIELD(maxVisibleAngle);
    ENGINE_FIELD(textLevel);
    ENGINE_FIELD(textReviveTime);
    ENGINE_FIELD(reviveInfo);
}
ENGINE_DESCRIBE(App::AnimalHUDRadarItem) {
    ENGINE_FIELD(maxVisibleAngle);
    ENGINE_FIELD(minVisibleDistance);
    ENGINE_FIELD(maxVisibleDistance);
}
