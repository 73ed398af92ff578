#pragma once

namespace App {

class SaveEntities;

/// The billboards of a scene, as the adverts start them.
class IBillboards {
public:
    virtual ~IBillboards() = default;
    virtual void Init(const SaveEntities& saves) = 0;
};

}
