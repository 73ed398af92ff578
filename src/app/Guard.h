#pragma once
#include "engine/scene/Component.h"

namespace App {

/// One entry of a list of the frame: its failure is logged with its name and ends only its own call.
template <class T, class F>
bool Guard(const engine::Ref<T>& entry, const char* what, F&& call) {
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
