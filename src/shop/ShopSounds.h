/*
 * Holds the clips for sliding, buying and lacking money as plain component fields.
 */
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace App {

/// What shops sound like.
class ShopSounds final : public engine::Component {
    ENGINE_TYPE(ShopSounds)
public:
    engine::Held<engine::AudioClip> slideSound, buySound, NoMoneySound;
};

}
