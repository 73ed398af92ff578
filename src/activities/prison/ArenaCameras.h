#pragma once
#include "engine/core/List.h"
#include "world/player/camera/CameraAnimations.h"

namespace App {

class BaseFighter;

/// Watches the fighters behind the menus and in bets, from the vantage point that is farthest from them.
class PrisonMainMenuCamera final : public CameraAnimationBase {
    ENGINE_TYPE(PrisonMainMenuCamera)
public:
    using Point = engine::Ref<engine::Sceneling>;

    void Play() override;
    bool PointUsable(const Point& point, float& distance) const;

private:
    void OnObjectCreated() override;
    void UpdateAnimation(float deltaTime) override;
    void ChooseVantagePoint();

    Point fightersCentroid, centerPoint;
    engine::List<Point> cornerPoints;
    float maxPointDistance = 4; ///< metres; a nearer point is not usable
    float distanceOffset = 1;   ///< metres of handicap for every point but the current one
    float moveSpeed = 5;        ///< follow factor per second
    float distanceZoomLerp = 6; ///< metres at which the camera has moved all the way to the centre point
    Point targetPoint, cameraPoint;
    engine::List<Point> testedPoints;
};

/// Stays in the middle of the fighters who are still standing.
class CentroidBetweenFighters final : public engine::Component {
    ENGINE_TYPE(CentroidBetweenFighters)
public:
    engine::List<engine::Ref<BaseFighter>> fighters;

private:
    void OnFrame(float) override;

    engine::Ref<engine::Sceneling> pivot; ///< its place without fighters
};

}
