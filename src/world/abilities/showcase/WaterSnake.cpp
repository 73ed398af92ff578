/*
 * Runs one flight of the water snake as a runlet. ConfigureSpline lays a random coil of nodes
 * around the object and a last node at the target, and SplineBender measures it. Then the puddle
 * grows, the mesh stretches out of it, slides along the curve and shrinks away at the target,
 * where the ability is told of the hit and the object is given back. A new WaterBend stops a
 * flight still under way.
 */
#include "world/abilities/showcase/WaterSnake.h"

#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "world/abilities/showcase/SplineBender.h"
#include "world/abilities/waves/WaterAbilities.h"
#include "world/projectiles/effects/SpawnTimed.h"

ENGINE_DESCRIBE(App::WaterSnake) {
    ENGINE_FIELD(_PointCount);
    ENGINE_FIELD(_Radius);
    ENGINE_FIELD(_Scale);
    ENGINE_FIELD(_ContortAlong);
    ENGINE_FIELD(_SpeedDelta);
    ENGINE_FIELD(_AnimSpeed);
    ENGINE_FIELD(_PuddleParticle);
    ENGINE_FIELD(_SplashParticle);
    ENGINE_FIELD(_SplashActivationOffset);
    ENGINE_FIELD(_PuddleScaleSpeed);
}

namespace App {

using engine::NextFrame, engine::Quaternion, engine::Random, engine::Ref, engine::Runlet, engine::Time, engine::Vector3;

void WaterSnake::WaterBend(Vector3 target, const Ref<AbilityWaterSnake>& ability) {
    Sceneling()->SetParent({});
    // Set before the runlet starts, because ConfigureSpline reads it.
    _target = target;
    StopAllRunlets();
    StartRunlet(Runlet_WaterBend(target, ability));
}

void WaterSnake::ConfigureSpline() {
    const auto whole = [](int from, int to) { return float(Random::Range(from, to)); };
    // Turned before the target is converted to local space below, as the nodes are in this
    // object's frame. A target straight above or below leaves no direction to face, so the old one
    // stays.
    if (const Vector3 way = (_target - Sceneling()->Position()).Flat(); way != Vector3::Zero)
        Sceneling()->SetForward(way);
    auto& nodes = _ContortAlong->Nodes;
    nodes.Clear();
    const float side = Random::Range(0, 2) ? 1.0f : -1.0f;
    // The nodes stand a quarter turn apart, all winding to the same random side. A _PointCount of
    // 3.5 gives four nodes.
    for (int i = 0; float(i) < _PointCount; ++i) {
        const Vector3 outwards = Quaternion::Euler(0, side * 90 * float(i + 1), 0) * Vector3::Forward;
        // The first node sends the snake straight up out of the puddle; the others send it roughly
        // along the circle, with a random tilt.
        const Vector3 onwards =
            i == 0 ? Vector3::Up
                   : Quaternion::Euler(whole(-30, 30), side * whole(60, 120), whole(-30, 30)) * outwards * 0.5f;
        nodes.Add({outwards * _Radius, (outwards + onwards) * _Radius});
    }
    const Vector3 end = Sceneling()->PointToLocal(_target);
    // Shapes just the arrival: SplineBender mirrors it through the end, so a point 3 m past the
    // target pulls the curve in from 3 m before it.
    Vector3 beyond = end + Quaternion::Euler(whole(0, 90), whole(-40, 40), 0) * Vector3::Forward *
                               (end.Length() * Random::Range(0.2f, 1.0f));
    beyond.y = std::max(beyond.y, 0.0f);
    nodes.Add({end, beyond});
}

Runlet WaterSnake::Runlet_WaterBend(Vector3 target, Ref<AbilityWaterSnake> ability) {
    const auto body = _ContortAlong->Sceneling(), puddle = _PuddleParticle->Sceneling(),
               splash = _SplashParticle->Sceneling();
    for (const auto& part : {body, puddle, splash}) part->SetActive(false);
    ConfigureSpline();
    _ContortAlong->Initialize();
    // A mesh without length counts as 1 m, so the division by meshLength below holds.
    const float sourceLength = _ContortAlong->SourceLength() * _Scale.z,
                meshLength = sourceLength > 0 ? sourceLength : 1;
    // The way the tail's end needs: a 6 m mesh on a 20 m curve makes 26. Up to 6 the mesh grows at
    // the start; at 16 its tail is at (16 - 6) / 20, half the curve.
    const float totalLength = meshLength + _ContortAlong->Length();

    // Read once, since a flight that is cut short leaves the puddle partly grown.
    if (!m_PuddleScale) m_PuddleScale = puddle->LocalScale();
    puddle->SetLocalPosition(_ContortAlong->Nodes.First().position);
    puddle->SetActive(true);
    for (float u = 0; u < 1; u += Time::Delta() * _PuddleScaleSpeed) {
        puddle->SetLocalScale(*m_PuddleScale * u);
        co_await NextFrame();
    }
    // The loop ends before it has drawn full size, so that is set here.
    puddle->SetLocalScale(*m_PuddleScale);
    body->SetActive(true);
    _PuddleParticle->Play();

    for (float length = 0, pace = 0; length < totalLength; pace += _SpeedDelta * Time::Delta()) {
        if (length < meshLength) {
            _ContortAlong->Contort({_Scale.x, _Scale.y, _Scale.z * length / meshLength}, 0);
        } else {
            if (_PuddleParticle->IsPlaying()) _PuddleParticle->Stop();
            _ContortAlong->Contort(_Scale, (length - meshLength) / _ContortAlong->Length());
        }
        // True once the head has reached the end of the curve: in the example above, at length 20
        // with no offset.
        if (length + meshLength > totalLength + _SplashActivationOffset && !_SplashParticle->IsPlaying()) {
            splash->SetPosition(target);
            splash->SetActive(true);
            _SplashParticle->Play();
        }
        // The pace grows from zero, so the snake speeds up: with the default values it covers
        // about 5 m in the first second and 20 m in two.
        length += Time::Delta() * _AnimSpeed * pace;
        co_await NextFrame();
    }
    body->SetActive(false);
    _SplashParticle->Stop();
    if (ability) ability->Collision(target);
    PushToPool();
}

void WaterSnake::PushToPool() { ReturnOrDestroy(Sceneling(), 3); }

}
