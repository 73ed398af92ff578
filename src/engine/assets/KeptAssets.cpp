/*
 * Keeps one process-wide switch and tells whether an asset falls under it: the switch must be on
 * and the asset's type must be in a fixed list.
 */
#include "engine/assets/KeptAssets.h"
#include "engine/animation/Clip.h"
#include "engine/audio/AudioClip.h"
#include "engine/navigation/NavMesh.h"
#include "engine/render/Mesh.h"
#include "engine/render/Shader.h"
#include "engine/ui/Font.h"
#include "engine/ui/Sprite.h"

namespace engine {
namespace {

bool s_IsKeeping = false;

}

void KeepImmutableAssets(bool isKeeping) { s_IsKeeping = isKeeping; }
bool KeepsImmutableAssets() { return s_IsKeeping; }

bool IsKept(const Asset& asset) {
    static const Type* const immutable[] = {
        &Mesh::StaticType(),      &Texture::StaticType(),  &Sprite::StaticType(),
        &AudioClip::StaticType(), &Clip::StaticType(),     &Font::StaticType(),
        &Shader::StaticType(),    &Skeleton::StaticType(), &NavMesh::StaticType(),
    };
    // Compares addresses of types, so a type derived from a listed one does not count.
    return s_IsKeeping && std::ranges::find(immutable, &asset.DescribedType()) != std::end(immutable);
}

}
