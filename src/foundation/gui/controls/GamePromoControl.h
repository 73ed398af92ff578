#pragma once
#include "foundation/app/scene/SceneObject.h"
#include "foundation/services/misc/GamePromoSettings.h"

namespace engine {
class Button;
class Image;
}

namespace App {

class InputActions;
class SaveEntities;

/// Recommends our other games over whatever screen is open, one picture at a time. It goes on after the game it showed
/// last, and leaves out this game and those that the player has opened.
class GamePromoControl final : public SceneObject {
    ENGINE_TYPE(GamePromoControl)
public:
    static constexpr const char* GOOGLE_URL = "https://play.google.com/store/apps/details?id=";
    static constexpr int PRELOAD_AMOUNT = 3;

    struct Data {
        GamePromoData Settings;
        engine::Held<engine::Sprite> Image; ///< once it is loaded
        engine::RunletHandle Runlet;        ///< loads it
    };

    /// Stays hidden if there is nothing to show.
    void TryShow();
    /// False when it was not open.
    bool TryClose();
    bool IsAvailablePromo() const { return !m_GameData.IsEmpty(); }
    const Data& CurrentGameData() const { return m_GameData[m_Index]; }
    /// Not before the next picture is loaded.
    void LoadNextPromo();
    void ShowGame(const Data& data);
    static const std::string& GetGameID(const GamePromoData& entry) { return entry.GoogleStoreID; }

protected:
    int GetOrder() const override { return 5; }
    void OnInitilize() override;
    void OnRun() override {
        if (!m_IsOnDemand) TryShow();
    }
    void OnDeinitialize() override;

private:
    void OnFrame(float) override;
    void OnButtonCloseClicked();
    void OnButtonShowGameClicked();
    void SetGame(int index, bool preloadNextBatch);
    engine::Ref<SaveEntities> Saves();
    void PreloadNextImages(int currentIndex);
    void LoadImage(int index);
    static engine::Runlet LoadImage_Runlet(engine::Ref<GamePromoControl> self, int index);
    static void ReleaseData(Data& data);
    int GetNextValidIndex(int desiredIndex) const {
        return desiredIndex + 1 < m_GameData.Count() ? desiredIndex + 1 : 0;
    }

    engine::Ref<engine::Button> m_ButtonClose, m_ButtonNext, m_ButtonShowGame;
    engine::Ref<engine::Image> m_Image; ///< on the button that shows the game
    int m_Index = 0;
    engine::Ref<SaveEntities> m_Saves; ///< of the scene; see Saves
    engine::List<Data> m_GameData;
    bool m_IsDontDestroy = true; ///< one for the whole game
    bool m_IsOnDemand = true;    ///< otherwise each scene begins with it

    static engine::Ref<GamePromoControl> s_Instance;
};

}
