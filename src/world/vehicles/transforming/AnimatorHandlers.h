/*
 * Wraps animator parameters in typed getters and setters, so that callers never spell a parameter
 * name themselves. The base class finds the animator and offers a setup hook; the derived classes
 * add the parameters of their kind of form. Ridden animals share one set through a common base,
 * and their final classes differ in type alone. Reads and writes go straight to the animator, with
 * no copy kept here.
 */
#pragma once
// The animator parameters of robots and ridden animals, as typed properties.
#include "engine/animation/Animator.h"
#include "foundation/util/animation/AutoBlend.h"

// Speed with Float yields SpeedName(), a Speed() that calls Float on the animator and a SetSpeed()
// that calls SetFloat. The name is built on first use and then shared by getter and setter. The
// spelling given here is the parameter's name, so renaming one also changes what is looked up.
#define APP_FORM_PARAMETER(Type, Kind, Parameter)                          \
    static const engine::Name& Parameter##Name() {                         \
        static const engine::Name name(#Parameter);                        \
        return name;                                                       \
    }                                                                      \
    Type Parameter() const { return Animator()->Kind(Parameter##Name()); } \
    void Set##Parameter(Type value) { Animator()->Set##Kind(Parameter##Name(), value); }

namespace App {

class TransformableAnimatorHandler : public engine::Component {
    ENGINE_TYPE(TransformableAnimatorHandler)
public:
    const engine::Ref<engine::Animator>& Animator() const;
    // Runs the same hook as OnObjectCreated, so an override has to bear being called more than
    // once.
    void Initialize() { Inititalize_Internal(); }

protected:
    virtual void Inititalize_Internal() {}

private:
    void OnObjectCreated() override { Inititalize_Internal(); }

    // Mutable because the const getter fills it on first use.
    mutable engine::Ref<engine::Animator> m_Animator;
};

class AnimalAnimatorHandlerBase : public TransformableAnimatorHandler {
    ENGINE_TYPE(AnimalAnimatorHandlerBase)
public:
    APP_FORM_PARAMETER(float, Float, Speed) ///< m/s
    APP_FORM_PARAMETER(bool, Bool, Attack)
    APP_FORM_PARAMETER(bool, Bool, RunAttack)
    APP_FORM_PARAMETER(bool, Bool, UseAnimal)
    void Activate() { SetUseAnimal(true); }
    void Deactive();
};

class SimpleAnimatorHandler final : public AnimalAnimatorHandlerBase {
    ENGINE_TYPE(SimpleAnimatorHandler)
};
class TRexAnimatorHandler final : public AnimalAnimatorHandlerBase {
    ENGINE_TYPE(TRexAnimatorHandler)
};
class TriceratopsAnimatorHandler final : public AnimalAnimatorHandlerBase {
    ENGINE_TYPE(TriceratopsAnimatorHandler)
};

class EtasphereAnimatorHandler final : public TransformableAnimatorHandler {
    ENGINE_TYPE(EtasphereAnimatorHandler)
public:
    APP_FORM_PARAMETER(float, Float, Forward)
    APP_FORM_PARAMETER(float, Float, Turn)
    APP_FORM_PARAMETER(bool, Bool, OnGround)
    APP_FORM_PARAMETER(bool, Bool, Attack)
    APP_FORM_PARAMETER(bool, Bool, UseTransformer)
    float LaserHandLayerWeight() const { return Animator()->LayerWeight(1); }
    // Writes the same layer index that the getter reads; change both together.
    void SetLaserHandLayerWeight(float weight) { Animator()->SetLayerWeight(1, weight); }
    void Deactive();
    // Clip events that need a receiver
    void RightFootSplash() {}
    void LeftFootSplash() {}
};

class TransformerAnimatorHandler final : public TransformableAnimatorHandler {
    ENGINE_TYPE(TransformerAnimatorHandler)
public:
    APP_FORM_PARAMETER(float, Float, Forward)
    APP_FORM_PARAMETER(bool, Bool, Attack)
    APP_FORM_PARAMETER(bool, Bool, Dead)
    APP_FORM_PARAMETER(bool, Bool, UseTransformer)
    void Deactive();
    // Clip events that need a receiver
    void RightFootSplash() {}
    void LeftFootSplash() {}

    // Test before use; a repeated setup replaces the blends with new ones.
    std::optional<AutoBlend> WalkTreeBlend, StrafeX, StrafeY, IdleSubBlend; ///< only on a humanoid rig

private:
    void Inititalize_Internal() override;
};

}

#undef APP_FORM_PARAMETER
