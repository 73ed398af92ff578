/*
 * Hands out button, axis and two-axis controls by name and leaves their source to a derived class.
 * The public getters run Init before they pass the name on, so a request works even if it comes
 * before OnObjectCreated.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/input/touch/TouchInputs.h"

namespace App {

class TouchInputContainer;

/// Where actions get the controls of the screen from.
class AbstractTouchInputProvider : public engine::Component {
    ENGINE_TYPE(AbstractTouchInputProvider)
public:
    engine::Ref<IButtonTouchInput> GetButton(const std::string& name) {
        Init();
        return OnGetButton(name);
    }
    engine::Ref<IAxisTouchInput> GetAxis(const std::string& name) {
        Init();
        return OnGetAxis(name);
    }
    engine::Ref<IAxes2TouchInput> GetAxes2(const std::string& name) {
        Init();
        return OnGetAxes2(name);
    }

protected:
    // Runs once; what the derived getters need has to be ready when it returns.
    virtual void OnInit() {}
    virtual engine::Ref<IButtonTouchInput> OnGetButton(const std::string& name) = 0;
    virtual engine::Ref<IAxisTouchInput> OnGetAxis(const std::string& name) = 0;
    virtual engine::Ref<IAxes2TouchInput> OnGetAxes2(const std::string& name) = 0;

private:
    void OnObjectCreated() override { Init(); }
    void Init() {
        // The flag is set before OnInit runs, so a request made from within it doesn't start it
        // again.
        if (!std::exchange(m_initialized, true)) OnInit();
    }

    bool m_initialized = false;
};

class TouchInputProvider final : public AbstractTouchInputProvider {
    ENGINE_TYPE(TouchInputProvider)
private:
    void OnInit() override;
    engine::Ref<IButtonTouchInput> OnGetButton(const std::string& name) override;
    engine::Ref<IAxisTouchInput> OnGetAxis(const std::string& name) override;
    engine::Ref<IAxes2TouchInput> OnGetAxes2(const std::string& name) override;

    engine::Ref<TouchInputContainer> m_inputContainer;
};

}
