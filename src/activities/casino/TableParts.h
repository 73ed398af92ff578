#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

/// The kinds of reference that the casino's tables are wired with.
namespace App::Table {

using Node = engine::Ref<engine::Sceneling>;
using Nodes = engine::List<Node>;
using Label = engine::Ref<engine::Text>;
using Button = engine::Ref<engine::Button>;
using Renderer = engine::Ref<engine::MeshRenderer>;
using Sound = engine::Held<engine::AudioClip>;
using Template = engine::Held<engine::Blueprint>;

constexpr engine::Color Dimmed{0.5f, 0.5f, 0.5f, 1};

inline Label LabelOf(const Node& node) { return node->FindInChildren<engine::Text>(true); }
/// A component of the active scene object with this name.
template <class T>
engine::Ref<T> Named(std::string_view name) {
    return engine::Scenes::FindByName(name)->FindComponent<T>();
}
inline Nodes Tagged(engine::Name tag) {
    Nodes found;
    engine::Scenes::FindAllByTag(tag, found);
    return found;
}

}
