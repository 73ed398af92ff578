#pragma once
#include "engine/math/Rotation.h"

namespace App {

/// A place to arrive at after a scene change: a named one, or a stored position of the player.
class PlaceData {
public:
    PlaceData() = default;
    PlaceData(std::string sceneID, std::string placeID) { Init(std::move(sceneID), std::move(placeID)); }
    PlaceData(std::string sceneID, engine::Vector3 position, engine::Quaternion rotation) {
        Init(std::move(sceneID), position, rotation);
    }

    /// The position, when there is one, stays.
    void Init(std::string sceneID, std::string placeID) {
        m_SceneID = std::move(sceneID);
        m_PlaceID = std::move(placeID);
    }
    void Init(std::string sceneID, engine::Vector3 position, engine::Quaternion rotation) {
        Init(std::move(sceneID), std::string());
        m_PlayerPosition = position;
        m_PlayerRotation = rotation;
        m_IsFromPlayerPosition = true;
    }

    const std::string& SceneID() const { return m_SceneID; }
    const std::string& PlaceID() const { return m_PlaceID; }
    bool IsFromPlayerPosition() const { return m_IsFromPlayerPosition; }
    engine::Vector3 PlayerPosition() const { return m_PlayerPosition; }
    engine::Quaternion PlayerRotation() const { return m_PlayerRotation; }

private:
    std::string m_SceneID, m_PlaceID;
    bool m_IsFromPlayerPosition = false;
    engine::Vector3 m_PlayerPosition;
    engine::Quaternion m_PlayerRotation;
};

}
