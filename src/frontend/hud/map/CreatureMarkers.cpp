/*
 * Fills and fades the labels of creatures on the HUD. OnShow casts the owner to the kind that the
 * label is for, and OnUpdate refreshes the texts and the health before it sets the alpha from the
 * view angle, and for animals from the distance too. A breeding label runs the animal's update
 * first and then adds its own details. Animal labels also share the fields manager, through which
 * one in clear view reports its animal as selected.
 */
#include "activities/farming/AnimalSaveEntity.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/FieldsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/ProgressBar.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/map/HUDRadarItem.h"

namespace App {

/// A name and a health bar; the dead have no bar.
class CreatureHUDRadarItem : public HUDRadarItem {
    ENGINE_TYPE(CreatureHUDRadarItem)
protected:
    void ShowHealth(float fraction) {
        // The bar is set only when the value changes, but its object is switched on or off at each
        // call. lastHP starts at -1, so a first value of 0 or more gets through.
        if (std::exchange(lastHP, fraction) != fraction) progressBar->SetProgress(fraction);
        progressBar->Sceneling()->SetActive(fraction > 0);
    }

    engine::Ref<engine::Text> textName;
    engine::Ref<engine::CanvasGroup> healthCanvasGroup;

private:
    engine::Ref<ProgressBar> progressBar;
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
        // The bar has its own angle, 15 degrees by default against 40 for the whole label, and its
        // group never goes above 0.6.
        healthCanvasGroup->SetAlpha(std::min(AngleFactor(angle, healthMaxVisibleAngle), 0.6f));
        SetAlpha(AngleFactor(angle, maxVisibleAngle));
    }

    void RefreshInfo() {
        if (!dog) return;
        const float health = dog->Health()->GetCurrentHealth();
        textLevel->SetText(std::to_string(dog->Level));
        textName->SetText(dog->DisplayName());
        ShowHealth(health);
        reviveInfo->SetActive(health <= 0);
        // A time of zero leaves the old text in place. 1 minute and 5 seconds gives 01:05.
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
        fieldsManager = ServiceLocator::Get<FieldsManager>(false);
        RefreshInfo();
    }

    void OnUpdate(float, float angle) override {
        RefreshInfo();
        // Looked up again whenever the reference is empty. Without a camera the texts are still
        // refreshed, but the alpha keeps its last value.
        if (!mainCamera) mainCamera = engine::Camera::Main();
        if (!animal || !mainCamera) return;
        const float distance = Distance(mainCamera->Sceneling()->Position(), animal->Position());
        // The factors multiply, so 0.9 for the angle and 0.5 for the distance give 0.45.
        SetAlpha(AngleFactor(angle, maxVisibleAngle) *
                 DistanceFactor(distance, minVisibleDistance, maxVisibleDistance));
        if (!fieldsManager) return;
        constexpr float SelectionAlpha = 0.95f;
        // This has to come before the test below: an animal of a pen that is not active gets alpha
        // 0 and so is not selected. One without a pen keeps its alpha.
        if (const auto pen = animal->Enclosure(); pen && pen != fieldsManager->ActiveEnclosure()) SetAlpha(0);
        // Set here but not cleared: when several labels are this clear, the last one to update
        // wins.
        if (GetAlpha() >= SelectionAlpha) fieldsManager->SelectedAnimal = animal;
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
    engine::Ref<FieldsManager> fieldsManager; ///< missing in scenes without a farm
};

/// Adds the time to the next level, the hunger and the mood of an animal that the player breeds.
class BreedAnimalHUDRadarItem final : public AnimalHUDRadarItem {
    ENGINE_TYPE(BreedAnimalHUDRadarItem)
private:
    void OnUpdate(float deltaTime, float angle) override {
        AnimalHUDRadarItem::OnUpdate(deltaTime, angle);
        // The animal can be null here, since the base update returns early without one.
        const AnimalSaveEntity* record = animal ? animal->SaveEntity() : nullptr;
        hungerStatus->Sceneling()->Parent()->SetActive(record != nullptr); // wild ones of the same breed have none
        if (record) RefreshBreedingInfo(*record);
    }

    void RefreshBreedingInfo(const AnimalSaveEntity& record) {
        const auto say = [](int textID, const std::string& value) {
            return engine::Format(LocalizationManager::GetLocalizedText(textID), value);
        };
        // A hungry animal shows no time, nor does one that has reached its top level.
        const bool isGrowing = !record.ReachedMaxLevel(*animal->Settings()) && !record.isHungry;
        // Whole seconds, with no hours split off below: 125 gives 2:05 and 3725 gives 62:05.
        const int seconds = int(record.GetSecondsToNextLevel(*animal->Settings()));
        nextLevelText->SetText(
            isGrowing ? say(nextLevelLocalizationID, engine::FormatFixed("{0}:{1:00}", seconds / 60, seconds % 60))
                      : "");
        // The percentage is cut, not rounded: 0.458 gives 45%.
        hungerText->SetText(say(hungerLocalizationID, engine::FormatFixed("{0}%", int(record.hungerPercentage * 100))));
        // Sadness, or fright after an attack, goes before the other moods. A mood besides Sad and
        // VeryHappy gets the happy picture.
        if (record.currentEmotion == AnimalEmotion::Sad || (animal->WasAttacked && animal->IsScared()))
            hungerStatus->SetSprite(sadSprite);
        else
            hungerStatus->SetSprite(record.currentEmotion == AnimalEmotion::VeryHappy ? veryHappySprite : happySprite);
    }

    int nextLevelLocalizationID = 19321, hungerLocalizationID = 19320;
    engine::Ref<engine::Image> hungerStatus;
    engine::Held<engine::Sprite> veryHappySprite, happySprite, sadSprite;
    engine::Ref<engine::Text> nextLevelText, hungerText;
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
// The two text ids are left out here, so they keep the values set in the class.
ENGINE_DESCRIBE(App::BreedAnimalHUDRadarItem) {
    ENGINE_FIELD(hungerStatus);
    ENGINE_FIELD(veryHappySprite);
    ENGINE_FIELD(happySprite);
    ENGINE_FIELD(sadSprite);
    ENGINE_FIELD(nextLevelText);
    ENGINE_FIELD(hungerText);
}
