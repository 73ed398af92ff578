#pragma once

namespace App {

/// A part of a scene whose start the scene's director waits for.
class IOnStartInitialize {
public:
    virtual ~IOnStartInitialize() = default;
    virtual bool IsOnStartInitialized() const = 0;
    virtual void OnStartInitialize() = 0;
};

class IInitializeOnCommand : public IOnStartInitialize {
public:
    virtual bool IsStartCompleted() const = 0;
};

}
