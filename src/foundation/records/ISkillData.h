#pragma once

namespace App {

/// A skill as the player has learned it.
class ISkillData {
public:
    virtual ~ISkillData() = default;
    virtual const std::string& ID() const = 0;
    virtual int Level() const = 0;
    virtual bool IsAlwaysLearned() const = 0;
};

}
