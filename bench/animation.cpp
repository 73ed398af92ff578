/*
 * Compares a hand-written blend of two clips with 200 full animators doing their update. Both
 * functions keep clips, figures and buffers in function statics, so the first call loads and
 * builds them and later calls do only the work. The object at the end registers the pair when the
 * program starts.
 */
#include "Side.h"
#include "engine/animation/Animator.h"
#include "engine/animation/RetargetedClip.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"

using namespace engine;

namespace {

constexpr int Figures = 200;

/// All keys of two clips mixed by hand, bone by bone, and nothing else.
void MixPlainly() {
    static const Held<Clip> walk = Assets::Load<Clip>("Assets/meshes/hero.glb#walk"),
                            run = Assets::Load<Clip>("Assets/meshes/hero.glb#run");
    // Both clips are fitted to walk's skeleton, so a bone index means the same bone in each.
    static const RetargetedClip &a = RetargetedClip::For(*walk, *walk->skeleton),
                                &b = RetargetedClip::For(*run, *walk->skeleton);
    static const std::vector<Quaternion> allA(a.rotations.begin(), a.rotations.end()),
        allB(b.rotations.begin(), b.rotations.end());
    static std::vector<Quaternion> poses(size_t(Figures) * a.boneCount);
    static float at = 0;
    // Stays below 0.91, so the key after the current one exists in any clip of two or more frames.
    at = at < 0.9f ? at + 0.01f : 0;
    for (int figure = 0; figure < Figures; ++figure) {
        const float placeA = at * float(a.frameCount - 1), placeB = at * float(b.frameCount - 1);
        // Keys lie frame after frame. With 50 bones and a place of 3.25, the two keys start at 150
        // and 200 and mix by 0.25.
        const Quaternion *keysA = &allA[size_t(placeA) * a.boneCount], *keysB = &allB[size_t(placeB) * b.boneCount];
        for (int bone = 0; bone < a.boneCount; ++bone)
            poses[size_t(figure) * a.boneCount + bone] =
                Lerp(Lerp(keysA[bone], keysA[bone + a.boneCount], placeA - std::floor(placeA)),
                     Lerp(keysB[bone], keysB[bone + b.boneCount], placeB - std::floor(placeB)), 0.3f);
    }
}

void Animate() {
    static const std::vector<Ref<Animator>> figures = [] {
        std::vector<Ref<Animator>> made;
        const Held<Blueprint> hero = Assets::Load<Blueprint>("Assets/meshes/hero.glb");
        const Held<AnimatorController> controller = Assets::Load<AnimatorController>("Assets/animators/human.json");
        for (int i = 0; i < Figures; ++i) {
            // Rows of twenty, 2 apart: figure 45 stands at x 10, z 4.
            made.push_back(hero->Instantiate({float(i % 20) * 2, 0, float(i / 20) * 2}, {})->FindComponent<Animator>());
            made.back()->SetController(controller);
            made.back()->SetFloat("Forward", 0.65f);
        }
        return made;
    }();
    for (const Ref<Animator>& figure : figures) figure->Evaluate(1 / 60.0f);
}

const SideBySide s_Walkers("animation: 200 walking figures", 1.5, MixPlainly, Animate);

}
