/*
 * Keeps a camera on the fighters and supplies the point it looks at. CentroidBetweenFighters moves
 * its own object to the middle of the living fighters each frame; PrisonMainMenuCamera measures
 * from fightersCentroid to its candidate points, picks one and places the camera between that
 * point and the centre.
 */
#include "activities/prison/ArenaCameras.h"
#include "activities/prison/Fighters.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::PrisonMainMenuCamera) {
    ENGINE_FIELD(fightersCentroid);
    ENGINE_FIELD(centerPoint);
    ENGINE_FIELD(cornerPoints);
    ENGINE_FIELD(maxPointDistance);
    ENGINE_FIELD(distanceOffset);
    ENGINE_FIELD(moveSpeed);
    ENGINE_FIELD(distanceZoomLerp);
}
ENGINE_DESCRIBE(App::CentroidBetweenFighters) { ENGINE_FIELD(pivot); }

namespace App {

using engine::Clamp01, engine::Lerp, engine::Vector3;

void PrisonMainMenuCamera::OnObjectCreated() {
    CameraAnimationBase::OnObjectCreated();
    targetPoint = centerPoint;
    // The centre goes first, and ChooseVantagePoint lets the earlier point win a tie, so it is
    // preferred to an equally far corner.
    testedPoints = cornerPoints;
    testedPoints.Insert(0, centerPoint);
}

void PrisonMainMenuCamera::Play() {
    if (!cameraPoint) {
        cameraPoint = engine::Sceneling::Create("CameraPoint", Sceneling());
        cameraPoint->SetPosition(centerPoint->Position());
    }
    // A look-at target that is already set is kept; the centroid is only the default.
    if (!LookAtTarget) LookAtTarget = fightersCentroid;
    ChooseVantagePoint();
    CameraAnimationBase::Play();
    LookAt(1); // from the vantage point, where the camera is only now
}

// The offset keeps the camera from flipping between two similar points. With an offset of 1 and
// the current point 7 m away, another at 7.5 m counts as 6.5 and loses, while one at 8.5 m counts
// as 7.5 and wins. The distance is written even when the result is false.
bool PrisonMainMenuCamera::PointUsable(const Point& point, float& distance) const {
    distance = Distance(fightersCentroid->Position(), point->Position()) - (point == targetPoint ? 0 : distanceOffset);
    return distance > maxPointDistance;
}

void PrisonMainMenuCamera::ChooseVantagePoint() {
    // Starts from the current point, which therefore stays if no point is usable.
    Point best = targetPoint;
    float farthest = 0;
    for (const Point& point : testedPoints) {
        float distance = 0;
        if (!PointUsable(point, distance) || distance <= farthest) continue;
        farthest = distance;
        best = point;
    }
    targetPoint = best;
}

void PrisonMainMenuCamera::UpdateAnimation(float deltaTime) {
    CameraAnimationBase::UpdateAnimation(deltaTime);
    if (!isPlaying || !camera) return;
    ChooseVantagePoint();
    const float away = Distance(fightersCentroid->Position(), targetPoint->Position());
    const Vector3 desired =
        Lerp(targetPoint->Position(), centerPoint->Position(), Clamp01(away / std::max(distanceZoomLerp, 0.01f)));
    cameraPoint->SetPosition(Lerp(desired, cameraPoint->Position(), Clamp01(deltaTime * moveSpeed)));
    camera->Sceneling()->SetPosition(cameraPoint->Position());
}

void CentroidBetweenFighters::OnFrame(float) {
    Vector3 sum;
    int standing = 0;
    for (const auto& fighter : fighters) {
        // Empty entries, fighters not yet spawned and the dead do not pull on the average. Two
        // fighters at x 2 and 6 give 4; when one dies, the point moves to the other.
        if (!fighter || !fighter->Agent->IsSpawned() || fighter->Health->Dead()) continue;
        sum += fighter->Hips ? fighter->Hips->Position() : fighter->Position();
        ++standing;
    }
    if (standing > 0)
        Sceneling()->SetPose(sum / float(standing), fighters[0]->Sceneling()->Rotation());
    else
        Sceneling()->SetPosition(pivot->Position());
}

}
