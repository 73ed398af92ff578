#pragma once
#include "engine/render/Material.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Camera;
class CommandBuffer;
class Sceneling;
}

namespace App {

class EnviromentSettings;

/// Pictures of models for the shops.
namespace PreviewPicture {

engine::Held<EnviromentSettings> DefaultLighting();

/// The same hues, as bright as they get and a little more. `shader` replaces the model's own, unless it is empty.
void Brighten(const engine::Sceneling& model, const engine::Held<engine::Shader>& shader);

/// What `camera` sees on a transparent ground, after `lighting`. `restore` then gives the world its own light back.
engine::Held<engine::Sprite> Take(engine::Camera& camera, engine::Vector2 size, engine::Vector2 pivot,
                                  const engine::Held<engine::CommandBuffer>& lighting,
                                  const engine::Held<engine::CommandBuffer>& restore);

}
}
