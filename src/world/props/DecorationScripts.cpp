// Components that vary the animation, sound and look of decorations.
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "world/vehicles/AnimationBehaviour.h"

namespace App {

using engine::Random, engine::Ref;

/// Picks the next idle animation; with `anchor` it first drifts back to where it started.
class RandomAnim final : public engine::Component {
    ENGINE_TYPE(RandomAnim)
private:
    void OnObjectCreated() override {
        animator = FindComponent<engine::Animator>();
        // Taken once at creation, so enabling the object again somewhere else does not move the
        // anchor.
        anchorPosition = Sceneling()->Position();
    }
    void OnObjectEnabled() override {
        defaultAnimBehaviour = animator->FindBehaviour<AnimationBehaviour>();
        // Entering the watched state triggers the choice: at once without an anchor, otherwise
        // after OnFrame has brought the object home.
        if (defaultAnimBehaviour)
            defaultAnimBehaviour->OnEnter = [this](const auto&) { anchor ? void(m_IsReturning = true) : Pick(); };
    }
    void OnObjectDisabled() override {
        // The callback captures this component, so it must not stay behind on the behaviour while
        // the component is disabled.
        if (defaultAnimBehaviour) defaultAnimBehaviour->OnEnter = {};
        m_IsReturning = m_HasMoved = false;
    }
    void OnFrame(float deltaTime) override {
        if (!m_IsReturning) return;
        const engine::Vector3 way = anchorPosition - Sceneling()->Position();
        // A return starts only for a drift above 0.1, but once moving it goes on to within 0.01.
        // An object 0.05 away picks at once; one 0.5 away closes to 0.01 first. Arrival clears
        // both flags, so the wider threshold applies again next time.
        m_IsReturning = m_HasMoved = way.Length() > (m_HasMoved ? 0.01f : 0.1f);
        // Each frame covers a share deltaTime of the remaining way, 2% at 0.02 s, so the approach
        // slows as it nears; the clamp keeps a frame longer than a second from overshooting.
        m_IsReturning ? Sceneling()->Translate(way * std::clamp(deltaTime, 0.f, 1.f), false) : Pick();
    }
    void Pick() {
        if (!animParams.IsEmpty())
            animator->SetInteger("RandomIdle", animParams[size_t(Random::Range(0, animParams.Count()))]);
    }

    bool anchor = true;
    // Values for the animator's RandomIdle parameter; one listed twice is picked twice as often,
    // and an empty list leaves the parameter as it is.
    engine::List<int> animParams{0, 1, 2, 3, 4, 5};

    Ref<engine::Animator> animator;
    Ref<AnimationBehaviour> defaultAnimBehaviour;
    engine::Vector3 anchorPosition;
    bool m_IsReturning = false, m_HasMoved = false;
};

/// Sets "PlayingAnim" while its state plays.
class CheckAnimationStatus final : public engine::StateBehaviour {
    ENGINE_TYPE(CheckAnimationStatus)
public:
    void OnStateEnter(engine::Animator& animator, const engine::StateInfo&, int) override {
        animator.SetBool("PlayingAnim", true);
    }
    void OnStateExit(engine::Animator& animator, const engine::StateInfo&, int) override {
        animator.SetBool("PlayingAnim", false);
    }
};

class RandomSoundsScript final : public engine::Component {
    ENGINE_TYPE(RandomSoundsScript)
public:
    void Play() {
        if (audioSources.IsEmpty()) return;
        const auto source = FindComponent<engine::AudioSource>();
        source->SetClip(audioSources[size_t(Random::Range(0, audioSources.Count()))]);
        // An offset of 0.1 gives a pitch between 0.9 and 1.1; 0 keeps it at 1.
        source->SetPitch(1 + Random::Range(-randomPitchOffset, randomPitchOffset));
        source->Play();
    }

private:
    void OnObjectEnabled() override {
        if (playOnEnable) Play();
    }

    engine::List<engine::Held<engine::AudioClip>> audioSources;
    float randomPitchOffset = 0;
    bool playOnEnable = true;
};

/// Shows fewer shards the farther away it breaks.
class ShatterLODOnExplode final : public engine::Component {
    ENGINE_TYPE(ShatterLODOnExplode)
private:
    void OnObjectEnabled() override {
        const auto camera = engine::Camera::Main();
        // Without a main camera the distance counts as 0, which shows every shard.
        const float distance = camera ? (camera->Sceneling()->Position() - Sceneling()->Position()).Length() : 0;
        engine::Log::Info("distance {0}", distance);
        const float share = distance <= fullDetailDistance ? 1 : distance <= halfDetailDistance ? 0.5f : 0.2f;
        // Shuffles the whole list, since Show keeps the first ones: otherwise the same shards
        // would be left at every break.
        for (int i = shards.Count() - 1; i > 0; --i)
            std::swap(shards[size_t(i)], shards[size_t(Random::Range(0, i + 1))]);
        // With the default distances, ten shards give 10 at 15 m, 5 at 20 m and 2 at 40 m.
        Show(std::lrint(share * float(shards.Count())));
    }
    void OnObjectDisabled() override { Show(shards.Count()); }
    void Show(long count) {
        // A missing shard does not use up the count, which is lowered only for shards that exist.
        for (const auto& shard : shards)
            if (shard) shard->SetActive(count-- > 0);
    }

    float fullDetailDistance = 15, halfDetailDistance = 30; ///< metres
    engine::List<Ref<engine::Sceneling>> shards;
};

class ParticlesOff final : public engine::Component {
    ENGINE_TYPE(ParticlesOff)
private:
    void OnFirstFrame() override {
        // The layers are gathered when the delay ends, so ones added meanwhile are stopped too.
        CallLater(time, [this] {
            engine::List<Ref<engine::Particles>> layers;
            Sceneling()->FindAllInChildren(layers);
            for (const auto& layer : layers) layer->Stop(false);
        });
    }

    float time = 10; ///< seconds
};

/// Chooses a design from the board's sheet of pictures.
class SkateBoardOffsetTexture final : public engine::Component {
    ENGINE_TYPE(SkateBoardOffsetTexture)
private:
    void OnObjectEnabled() override {
        // The first two numbers are the texture's scale and the last two its offset, so an offset
        // of 0.25 shifts the picture by a quarter of the sheet.
        FindComponent<engine::Renderer>()->Values().SetVector("_MainTex_ST", {1, 1, offsetX, offsetY});
    }

    float offsetX = 0, offsetY = 0;
};

}

ENGINE_DESCRIBE(App::RandomAnim) {
    ENGINE_FIELD(anchor);
    ENGINE_FIELD(animParams);
}
ENGINE_DESCRIBE(App::CheckAnimationStatus) {}
ENGINE_DESCRIBE(App::RandomSoundsScript) {
    ENGINE_FIELD(audioSources);
    ENGINE_FIELD(randomPitchOffset);
    ENGINE_FIELD(playOnEnable);
    type.Operation("Play", &RandomSoundsScript::Play);
}
ENGINE_DESCRIBE(App::ShatterLODOnExplode) {
    ENGINE_FIELD(fullDetailDistance);
    ENGINE_FIELD(halfDetailDistance);
    ENGINE_FIELD(shards);
}
ENGINE_DESCRIBE(App::ParticlesOff) { ENGINE_FIELD(time); }
ENGINE_DESCRIBE(App::SkateBoardOffsetTexture) {
    ENGINE_FIELD(offsetX);
    ENGINE_FIELD(offsetY);
}
