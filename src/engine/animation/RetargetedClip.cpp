/*
 * Fits clips to other skeletons and adds them up into poses. For converts a clip once per skeleton
 * and keeps the result with the clip; AddTo then reads two neighbouring frames and adds them to a
 * pose by share. Rotations are summed as plain four-part vectors, which works only while their
 * signs agree, so much of the code keeps signs consistent. After all clips are added, Normalize
 * turns the sums into a valid pose. The root's movement is kept apart from the pose and read
 * through Travel.
 */
#include "engine/animation/RetargetedClip.h"
#include "engine/math/Math.h"

namespace engine {
namespace {

// Asks for no more alignment than a float has, and may alias, so quaternions in ordinary vectors
// can be read as one wide value.
typedef float Float4 __attribute__((vector_size(16), aligned(4), may_alias));
typedef int16_t Short4 __attribute__((vector_size(8), aligned(2), may_alias));

Float4& Wide(Quaternion& q) { return reinterpret_cast<Float4&>(q); }
/// Times `RotationKey::One`.
Float4 Unpack(const RotationKey& key) { return __builtin_convertvector(reinterpret_cast<const Short4&>(key), Float4); }
float Sum(Float4 v) { return (v[0] + v[1]) + (v[2] + v[3]); }

/// Where a normalized time lies between two frames.
struct Between {
    int frame = 0, next = 0;
    float part = 0;
    Between(float at, int frameCount) {
        // With 11 frames, 0.25 gives place 2.5: frames 2 and 3, half of each. From 1 on, both are
        // the last frame and the part is 0.
        const float place =
            at > 0 ? std::min(at, 1.0f) * float(frameCount - 1) : 0; // NaN is treated as the first frame
        frame = std::min(int(place), frameCount - 1);
        next = std::min(frame + 1, frameCount - 1);
        part = place - float(frame);
    }
};

}

template <class Rotation>
static void AddRotations(Pose& pose, BlendSigns& signs, Rotation rotation) {
    // The first call for a clip chooses the signs; later calls repeat them.
    const bool isChosen = std::exchange(signs.isChosen, true);
    for (size_t i = 0; i < pose.rotations.size(); ++i) {
        Float4& into = Wide(pose.rotations[i]);
        const Float4 added = rotation(i);
        const bool isKept = i < BlendSigns::Kept;
        // A quaternion and its negative are the same rotation but cancel out in a sum, so the one
        // on the side of the sum is added. Choosing anew each frame could make a bone jump when
        // two clips are about half a turn apart. Bones past the kept range are chosen anew each
        // time.
        const bool isNegative = isChosen && isKept ? signs.isNegative[i] : Sum(into * added) < 0;
        if (isKept) signs.isNegative[i] = isNegative;
        into += isNegative ? -added : added;
    }
}

void Pose::Add(const Pose& other, BlendSigns& signs) {
    AddRotations(*this, signs, [&](size_t i) { return reinterpret_cast<const Float4&>(other.rotations[i]); });
    // Both poses need the same number of bones.
    for (size_t i = 0; i < offsets.size(); ++i) offsets[i] += other.offsets[i], growths[i] += other.growths[i];
    weight += other.weight;
}

void Pose::Scale(float share) {
    for (Quaternion& rotation : rotations) Wide(rotation) *= share;
    for (Vector3& offset : offsets) offset *= share;
    for (Vector3& growth : growths) growth *= share;
    weight *= share;
}

// Rotations only need unit length again, whatever their weights were. Offsets and growths are
// divided by the total weight: shares of 1 and 0.5 are divided by 1.5.
void Pose::Normalize() {
    for (Quaternion& rotation : rotations) {
        const float length = std::sqrt(Sum(Wide(rotation) * Wide(rotation)));
        // Rotations that cancelled out, or were not added at all, have no direction left to scale
        // up.
        if (length > 1e-6f)
            Wide(rotation) /= length;
        else
            rotation = Quaternion::Identity;
    }
    const float sum = std::exchange(weight, 1.0f);
    if (sum <= 0 || std::abs(sum - 1) < 1e-5f) return;
    for (Vector3& offset : offsets) offset /= sum;
    for (Vector3& growth : growths) growth /= sum;
}

void RetargetedClip::AddTo(Pose& pose, double at, float share, BlendSigns& signs) const {
    if (share <= 0) return;
    // 2.25 is loop 2 at 0.25. A clip that does not loop is held at its ends by Between.
    const double loop = clip->isLooping ? std::floor(at) : 0;
    const Between frames(float(at - loop), frameCount);
    const RotationKey* keys = rotations.data();
    // The second half of the keys holds the same frames with some bones negated, for odd loops.
    // This also works for negative loops, where the remainder is -1.
    if (hasOddLoops && std::fmod(loop, 2) != 0) keys += size_t(frameCount) * boneCount;
    const RotationKey* a = keys + size_t(frames.frame) * boneCount;
    const RotationKey* b = keys + size_t(frames.next) * boneCount;
    const float ofA = share * (1 - frames.part), ofB = share * frames.part;
    // Unpacking leaves the keys' integer scale in, so it is divided out once here instead of for
    // each bone.
    const float keyOfA = ofA / RotationKey::One, keyOfB = ofB / RotationKey::One;
    AddRotations(pose, signs, [&](size_t i) { return Unpack(a[i]) * keyOfA + Unpack(b[i]) * keyOfB; });
    // Keys exist only for the listed bones, frame after frame; the list tells which bone of the
    // pose each belongs to.
    const auto add = [&](const std::vector<int>& bones, const std::vector<Vector3>& keys, std::vector<Vector3>& into) {
        const Vector3 *first = keys.data() + size_t(frames.frame) * bones.size(),
                      *second = keys.data() + size_t(frames.next) * bones.size();
        for (size_t i = 0; i < bones.size(); ++i) into[bones[i]] += first[i] * ofA + second[i] * ofB;
    };
    add(movedBones, offsets, pose.offsets);
    add(scaledBones, growths, pose.growths);
    pose.weight += share;
}

RetargetedClip::Root RetargetedClip::RootAt(float at) const {
    const Between frames(at, frameCount);
    return {Lerp(rootPositions[frames.frame], rootPositions[frames.next], frames.part),
            Lerp(rootRotations[frames.frame], rootRotations[frames.next], frames.part)};
}

RetargetedClip::Root RetargetedClip::Travel(double from, double to) const {
    if (rootRotations.empty() || from == to) return {};
    const auto inverse = [](Root root) {
        // Undoes a movement: put after the original, it leads back to the start.
        return Root{root.rotation.Inverse() * -root.position, root.rotation.Inverse()};
    };
    // Backwards is the inverse of the same way forwards, so the code below can rely on rising
    // time.
    if (to < from) return inverse(Travel(to, from));
    const auto then = [](Root a, Root b) {
        return Root{a.position + a.rotation * b.position, (a.rotation * b.rotation).Normalized()};
    };
    // The step is seen from the root's place at its start, so it can be applied to a figure
    // standing anywhere.
    const auto way = [&](double a, double b) { return then(inverse(RootAt(float(a))), RootAt(float(b))); };
    if (!clip->isLooping) return way(from, to);
    const double first = std::floor(from), last = std::floor(to);
    if (first == last) return way(from - first, to - last);
    // From 0.75 to 2.25 this joins 0.75 to 1, one whole loop, and 0 to 0.25. The cap keeps a huge
    // step to at most 15 whole loops.
    Root root = way(from - first, 1);
    for (int loops = int(std::min(last - first, 16.0)) - 1; loops > 0; --loops) root = then(root, way(0, 1));
    return then(root, way(0, to - last));
}

const RetargetedClip& RetargetedClip::For(const Clip& clip, const Skeleton& skeleton) {
    // Keyed by the skeleton's hash, so figures with equal skeletons share one result.
    for (const auto& [hash, fitted] : clip.fitted)
        if (hash == skeleton.Hash()) return *fitted;

    auto fitted = std::make_shared<RetargetedClip>();
    const Skeleton& source = *clip.skeleton;
    const bool isSame = source.Hash() == skeleton.Hash();
    const int boneCount = int(skeleton.Bones().size()), frameCount = clip.frameCount;
    fitted->clip = &clip;
    fitted->boneCount = boneCount;
    fitted->frameCount = frameCount;

    // Longer legs take longer steps.
    float size = 1;
    const int ownHips = skeleton.Find(HumanBone::Hips), hips = source.Find(HumanBone::Hips);
    // Source hips at 1 and own hips at 0.8 shrink offsets to 0.8 of their length. Without usable
    // hips on both sides the size stays 1.
    if (!isSame && ownHips >= 0 && hips >= 0 && source.RestPosition(hips).y > 0.01f)
        size = skeleton.RestPosition(ownHips).y / source.RestPosition(hips).y;

    std::vector<char> isReversed(boneCount); // at the end of a loop
    fitted->rotations.resize(size_t(frameCount) * boneCount);
    for (int bone = 0; bone < boneCount; ++bone) {
        const Skeleton::Bone& own = skeleton.Bones()[bone];
        // Bones are matched by name. One that the source lacks finds no channels below and stays
        // at rest.
        const int from = source.Find(own.name);
        const auto place = [&](const std::vector<int>& bones) {
            const auto found = std::ranges::find(bones, from);
            return from < 0 || found == bones.end() ? -1 : int(found - bones.begin());
        };
        const int turned = place(clip.turnedBones), moved = place(clip.movedBones), scaled = place(clip.scaledBones);

        // Bind poses may have different axes, so rotations are transferred in model space.
        const auto restOf = [](const Skeleton& s, int b) { return b < 0 ? Quaternion::Identity : s.RestRotation(b); };
        Quaternion before = Quaternion::Identity, after = Quaternion::Identity;
        if (!isSame && from >= 0) {
            // Chosen so that rest maps to rest: a source bone in its rest rotation comes out as
            // this skeleton's rest rotation, and other turns are carried over relative to that.
            before = restOf(skeleton, own.parent).Inverse() * restOf(source, source.Bones()[from].parent);
            after = restOf(source, from).Inverse() * restOf(skeleton, bone);
        }
        std::vector<Quaternion> turns(frameCount, own.rotation);
        std::vector<Vector3> offsets(frameCount), growths(frameCount);
        bool isMoved = false, isScaled = false;
        for (int frame = 0; frame < frameCount; ++frame) {
            if (turned >= 0)
                turns[frame] = (before * clip.rotations[frame * clip.turnedBones.size() + turned] * after).Normalized();
            // Keeps neighbouring frames on one side, so that mixing two of them takes the short
            // way.
            if (frame > 0 && Sum(Wide(turns[frame]) * Wide(turns[frame - 1])) < 0)
                Wide(turns[frame]) = -Wide(turns[frame]);
            if (moved >= 0)
                offsets[frame] =
                    before * (clip.positions[frame * clip.movedBones.size() + moved] - source.Bones()[from].position) *
                    size;
            if (scaled >= 0)
                growths[frame] = clip.scales[frame * clip.scaledBones.size() + scaled] - source.Bones()[from].scale;
            isMoved |= offsets[frame].LengthSquared() > 1e-8f;
            isScaled |= growths[frame].LengthSquared() > 1e-6f;
        }
        // The root's way goes into lists of its own and the bone itself is held at rest, so the
        // pose does not contain the travel as well. For a root that stays put the lists remain
        // empty, and Travel returns at once.
        if (own.name == RootBone && own.parent < 0) {
            const bool isTurned = std::ranges::any_of(turns, [&](Quaternion q) { return Angle(q, turns[0]) > 0.01f; });
            if (isMoved || isTurned) {
                fitted->rootPositions = offsets;
                for (Quaternion turn : turns) fitted->rootRotations.push_back(turn * own.rotation.Inverse());
            }
            std::ranges::fill(turns, own.rotation);
            isMoved = false;
        }
        for (int frame = 0; frame < frameCount; ++frame)
            fitted->rotations[size_t(frame) * boneCount + bone] = turns[frame];
        // Following the signs through the frames can end on the negative of the first frame. Going
        // on at the first would then flip against the sign kept for the clip, so the next loop
        // needs negated keys; after two loops the signs match again.
        isReversed[bone] = clip.isLooping && Sum(Wide(turns.front()) * Wide(turns.back())) < 0;
        // Channels that stay at rest are omitted, so code can move or scale those bones.
        const auto keep = [&](std::vector<int>& bones, std::vector<Vector3>& keys, const std::vector<Vector3>& added) {
            std::vector<Vector3> all;
            all.reserve(size_t(frameCount) * (bones.size() + 1));
            for (int frame = 0; frame < frameCount; ++frame) {
                const auto old = keys.begin() + ptrdiff_t(frame * bones.size());
                all.insert(all.end(), old, old + ptrdiff_t(bones.size()));
                all.push_back(added[frame]);
            }
            keys = std::move(all);
            bones.push_back(bone);
        };
        if (isMoved) keep(fitted->movedBones, fitted->offsets, offsets);
        if (isScaled) keep(fitted->scaledBones, fitted->growths, growths);
    }
    fitted->hasOddLoops = std::ranges::count(isReversed, true) > 0;
    if (fitted->hasOddLoops)
        for (size_t key = 0, count = fitted->rotations.size(); key < count; ++key) {
            Quaternion turn = fitted->rotations[key];
            if (isReversed[key % boneCount]) Wide(turn) = -Wide(turn);
            fitted->rotations.push_back(turn);
        }
    // The clip's list shares ownership, so the returned reference stays valid after this function
    // ends.
    clip.fitted.emplace_back(skeleton.Hash(), fitted);
    return *fitted;
}

}
