#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "foundation/util/extensions/OfType.h"

namespace App {

class GameData;
class IGameService;

/// What a game service is given: the data of the whole game and the scene's other services.
class IDataProvider {
public:
    virtual ~IDataProvider() = default;
    virtual engine::Ref<GameData> Data() const = 0;
    template <class T>
    engine::Ref<T> GetGameService() const {
        return FirstOfType<T>(GameServices());
    }

protected:
    virtual const engine::List<engine::Ref<IGameService>>& GameServices() const = 0;
};

/// A service of a scene, initialised before its scene objects; those on kept objects serve every scene.
class IGameService {
public:
    virtual ~IGameService() = default;
    virtual void Initialize(const engine::Ref<IDataProvider>& dataProvider) = 0;
    virtual void Deinitialize() = 0;
};

/// For classes that are something else with an `Initialize` and `Deinitialize` of its own as well.
class GameServiceBridge : public IGameService {
public:
    void Initialize(const engine::Ref<IDataProvider>& dataProvider) final { OnServiceInitialize(dataProvider); }
    void Deinitialize() final { OnServiceDeinitialize(); }

protected:
    virtual void OnServiceInitialize(const engine::Ref<IDataProvider>& dataProvider) = 0;
    virtual void OnServiceDeinitialize() {}
};

}
