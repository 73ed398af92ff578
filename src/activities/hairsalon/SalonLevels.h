#pragma once
#include "activities/hairsalon/CustomerRequirement.h"
#include "engine/audio/AudioClip.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {
class CameraSounds;
class PlayerSaveEntity;
struct HUDLevelUpDataContext;
}

namespace App::HairDresser {

/// A copy of a plain record as the data of a message.
template <class T>
struct Boxed final : engine::Object {
    explicit Boxed(T value) : Value(std::move(value)) {}
    T Value;
};

class LevelProvider final : public SalonPiece<> {
    ENGINE_TYPE(LevelProvider)
public:
    void OnStartInitialize() override;
    const LevelSettings& GetLevel(int levelID, bool isEndGameOnLastLevel, bool isFirstLoad);
    const LevelSettings& GetNextLevel(bool isEndGameOnLastLevel) {
        return GetLevel(++currentLevelID, isEndGameOnLastLevel, false);
    }
    /// Rewrites `base` as that level: each step beyond it asks for a fifth more.
    static const LevelSettings& GetEndLessLevel(int levelID, LevelSettings& base);
    void SetLastLevel();
    void ResetLevel() { currentLevelID = 0; }

private:
    engine::List<LevelSettings> levels; ///< at least one
    bool isTestEndLessLevel = false;    ///< for developers: every level grows from the first
    int currentLevelID = 0;
};

/// The current level and the progress in it, which lasts for the visit. A haircut counts and pays as soon as it is
/// done, not when its result closes.
class LevelManager final : public SalonPiece<GameplayManager> {
    ENGINE_TYPE(LevelManager)
public:
    void OnStartInitialize() override;
    bool IsChildsInitialized() const override;
    void LoadLevel(bool isFirstLoad);
    bool IsEndGame() const { return isEndGameOnLastLevel && m_LevelSettings.IsLastLevel; }
    const App::LevelSettings& LevelSettings() const { return m_LevelSettings; }
    const App::LevelProgress& LevelProgress() const { return m_LevelProgress; }
    void Earn(int costs, int experience, int tip);
    void Pay(int money);

private:
    void OnFirstFrame() override {} ///< it starts with the director
    void OnInitialize() override { OnStartInitialize(); }
    void OnDeinitialize() override;
    void OnAcceptResult(const engine::Payload& sender, const engine::Payload& data);
    void CheckLevel();
    void ShowLevelUp();
    void SendProgress();
    bool IsLevelComplete() const;
    void SaveLevel(int levelID);

    engine::Ref<LevelProvider> levelProvider;
    engine::Ref<CustomerRequirementProvider> customerRequirementProvider;
    bool isEndGameOnLastLevel = true; ///< else endless levels follow
    engine::Held<engine::AudioClip> levelUpClip;
    engine::Ref<PlayerSaveEntity> playerSaveEntity;
    engine::Ref<CameraSounds> sounds;
    std::shared_ptr<HUDLevelUpDataContext> hudLevelUpDataContext;
    App::LevelSettings m_LevelSettings;
    App::LevelProgress m_LevelProgress;
};

}
