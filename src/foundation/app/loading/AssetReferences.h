#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/ui/Sprite.h"

namespace App {

using AssetReferenceAudioClip = engine::AssetLink<engine::AudioClip>;
using AssetReferenceSprite = engine::AssetLink<engine::Sprite>;

}
