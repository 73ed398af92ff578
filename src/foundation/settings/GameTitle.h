#pragma once

namespace App {

/// The titles of the family: each selects its own content and its own keys of stored progress.
enum class GameTitle : int32_t {
    Unspecified = 0,
    Vandrel = 1,
    Oskiro = 2,
    Pelmar = 3,
    Tuvesk = 4,
    Morrid = 5,
    Calvene = 6,
    Brisolt = 7,
    Yentar = 8,
    Dumaru = 9,
    Keshwin = 10,
    Olvatra = 11,
    Zenquil = 12,
    Raskeb = 13,
    Fennick = 14,
    Ulvaris = 15,
    Grevont = 16,
    Iskandel = 17,
    Porwick = 18,
    Wendrak = 20
};

}
