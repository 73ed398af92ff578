#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"
#include "engine/scene/Component.h"

namespace engine {

class AudioClip;
class AudioSource;
class DemoCar;

/// What one hears of a car: its engine while somebody drives it, tyres that slide, the horn (H), and crashes.
class DemoCarSound final : public Component {
    ENGINE_TYPE(DemoCarSound)
public:
    void SetRunning(bool isRunning);
    void Honk();

private:
    void OnObjectCreated() override;
    void OnFrame(float delta) override;
    void OnContactEnter(const Contact& contact) override;

    Ref<AudioSource> m_Engine, m_Tyres, m_Horn;
    List<Held<AudioClip>> m_Crashes;
    Ref<DemoCar> m_Car;
    bool m_IsRunning = false;
    float m_SinceCrash = 0; ///< seconds
};

}
