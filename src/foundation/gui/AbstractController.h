#pragma once
#include "engine/core/Error.h"
#include "engine/scene/Component.h"
#include "foundation/gui/IView.h"

namespace App {

/// What controllers do whatever their view and context are.
class ControllerBase : public engine::Component, public IViewController {
    ENGINE_TYPE(ControllerBase)
public:
    engine::Ref<IMvcApp> Frontend() const final;
    void Initialize(const engine::Ref<MvcApp>& app, const engine::Ref<ViewsManager>& viewsManager,
                    const engine::Ref<GlobalVars>& vars, const engine::Ref<VarsManager>& varsManager,
                    const engine::Ref<SharedGui>& shared) override;
    void Deinitialize() override { OnDeinitialize(); }
    void Show(const engine::Payload& newContext) override;
    void Hide() override;
    void Suspend() override;
    void Resume() override;
    void LateUpdateCall() override { Refresh(false); }

protected:
    // Errors in these are logged and go no further, except in the last.
    virtual void OnInitialize() {}
    virtual void OnShow(bool) {}    ///< whether the screen comes back from below another one
    virtual void OnHide(bool) {}    ///< whether it only makes room for another screen on top
    virtual void OnRefresh(bool) {} ///< every frame while the screen is active; forced when it is shown
    virtual void OnDeinitialize() {}

    virtual void TakeView(const engine::Ref<IView>& found) = 0;
    virtual void TakeContext(const engine::Payload& newContext) = 0;

    engine::Ref<MvcApp> app;
    engine::Ref<ViewsManager> viewsManager;
    engine::Ref<GlobalVars> vars;
    engine::Ref<VarsManager> varsManager;
    engine::Ref<SharedGui> shared;

private:
    void Refresh(bool force);
};

/// The base of every screen's controller. `ContextType` is a class or interface, a number, a text, or a payload for any
/// context.
template <class ViewType, class ContextType = engine::Payload>
class AbstractController : public ControllerBase {
    static constexpr bool IsAny = std::is_same_v<ContextType, engine::Payload>;
    static constexpr bool IsValue =
        std::is_arithmetic_v<ContextType> || std::is_enum_v<ContextType> || std::is_same_v<ContextType, std::string>;

public:
    engine::Payload GetContext() const override {
        if constexpr (IsAny || IsValue)
            return context;
        else
            return context == m_Given.AsObject() ? m_Given : engine::Payload(context.template As<engine::Object>());
    }

protected:
    engine::Ref<ViewType> view;
    /// What the screen was opened with: empty or 0 without one.
    std::conditional_t<IsAny || IsValue, ContextType, engine::Ref<ContextType>> context{};

private:
    void TakeView(const engine::Ref<IView>& found) override {
        view = found ? found.template Cast<ViewType>() : engine::Ref<ViewType>();
    }
    void TakeContext(const engine::Payload& given) override {
        if constexpr (IsAny) {
            context = given;
        } else if constexpr (IsValue) {
            const std::optional<ContextType> value = given.IsNothing() ? ContextType{} : given.Value<ContextType>();
            if (!value) engine::Raise("The screen was opened with a context of another kind");
            context = *value;
        } else {
            const engine::Ref<ContextType> object = given.As<ContextType>();
            if (!object && !given.IsNothing()) engine::Raise("The screen was opened with a context of another kind");
            context = object;
            m_Given = given;
        }
    }

    engine::Payload m_Given; ///< keeps the context alive
};

}
