#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/catalogues/PlayersGuide.h"

namespace engine {
class Button;
class Image;
class Text;
}

namespace App {

class GuideViewCamera;
class InputActions;

/// Leafs through tips. Every text, button and picture of it may be missing.
class PlayersGuideControl final : public engine::Component {
    ENGINE_TYPE(PlayersGuideControl)
public:
    using PageList = engine::List<const IPlayersGuidePage*>;

    /// Only the first call counts.
    void Initialize(GameTitle gameTitle);
    /// Without a list, those of the game settings. What the title or the platform leaves out is not shown, and without
    /// any page the guide stays away. The pages are copied.
    void Show(const PageList* source = nullptr, bool shuffle = true);
    template <class Page>
        requires std::is_base_of_v<IPlayersGuidePage, Page>
    void Show(const engine::List<Page>* source, bool shuffle) {
        if (!source) return Show(nullptr, shuffle);
        PageList list;
        for (const Page& page : *source) list.Add(&page);
        Show(&list, shuffle);
    }
    void Hide();
    /// Beyond either end it goes on at the other.
    void SetPage(int newPageIndex);
    void OnButtonPrevClicked() { SetPage(pageIndex - 1); }
    void OnButtonNextClicked() { SetPage(pageIndex + 1); }

private:
    void OnFrame(float) override {
        if (!input) RegisterInputs(); // a new scene has come, whose shaders are still to be compiled
    }
    void LoadPages(const PageList* source, bool shuffle);
    void AddPage(const IPlayersGuidePage* page);
    void RegisterInputs();
    void UnregisterInputs();
    void SetPicture(const engine::Held<engine::Sprite>& sprite);

    engine::Ref<engine::Text> textTitle, textDescription, textPages;
    engine::Ref<engine::Image> image;
    engine::Ref<engine::Button> buttonPrev, buttonNext;
    engine::Held<engine::Blueprint> viewsCameraBlueprint; ///< made once for the whole game
    bool lockInputActions = false;                        ///< only the buttons on the screen leaf
    bool isInitialized = false;
    int pageIndex = 0;
    GameTitle gameTitle{};
    engine::List<PlayersGuide::Page> pages;
    engine::List<engine::Held<engine::Sprite>> imageData; ///< by page
    int showings = 0;                ///< counts the pages shown, so that views which arrive late can be dropped
    engine::Ref<InputActions> input; ///< goes with its scene
    engine::Ref<GuideViewCamera> viewsCamera;
};

}
