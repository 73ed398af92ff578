#pragma once

namespace App {

/// How far the player has come in the prison club.
class PrisonFightSaveEntity {
public:
    int wins = 0;
};

}
