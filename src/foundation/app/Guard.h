#pragma once
#include "engine/loop/Profiler.h"
#include "engine/scene/Component.h"

namespace App {

/// For the profiler, which needs the object only while it is on.
template <class T>
const engine::Object* ObjectToProfile(const engine::Ref<T>& entry) {
    return engine::Profiler::IsCounting() ? entry.template As<engine::Component>().Get() : nullptr;
}

/// One entry of a list of the frame: its failure is logged with its name and ends only its own call.
template <class T, class F>
bool Guard(const engine::Ref<T>& entry, const char* what, F&& call) {
    const engine::Profiler::Scope scope(ObjectToProfile(entry), what);
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        engine::ReportFailure(entry.template As<engine::Component>().Get(), what, &error);
    } catch (...) {
        engine::ReportFailure(entry.template As<engine::Component>().Get(), what, nullptr);
    }
    return false;
}

}
