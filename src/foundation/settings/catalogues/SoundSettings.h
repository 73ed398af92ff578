/*
 * Groups the sound clips for shops and boosters in one asset, so that code can reach them without
 * a scene object holding them.
 */
#pragma once
#include "engine/audio/AudioClip.h"

namespace App {

/// Sounds that the code plays by itself.
class SoundSettings final : public engine::Asset {
    ENGINE_TYPE(SoundSettings)
public:
    struct Shop {
        ENGINE_RECORD(Shop)
        engine::Held<engine::AudioClip> Buy, NoMoney, Slide, CollectMoney;
    };
    struct Booster {
        ENGINE_RECORD(Booster)
        engine::Held<engine::AudioClip> Activate, Deactivate;
    };
    Shop ShopSettings;
    Booster BoosterSettings;
};

}
