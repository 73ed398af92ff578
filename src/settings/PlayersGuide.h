/*
 * Holds the guide as a list of pages, each with an image link and number ids for its title and
 * description.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Sprite.h"

namespace App {

/// Tips for the player.
struct PlayersGuide {
    ENGINE_RECORD(PlayersGuide)
    struct Page {
        ENGINE_RECORD(Page)
        engine::AssetLink<engine::Sprite> ImageRef;
        int TitleID = 0, DescriptionID = 0;
    };
    engine::List<Page> pages;
};

}
