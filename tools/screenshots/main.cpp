// Renders reference screenshots without a window: screenshots street|walker|clips FOLDER
#include "Shots.h"

// Looks up the first argument in a table of picture sets and runs that set on the folder, created
// beforehand; wrong arguments return 2.
int main(int argc, char** argv) {
    const std::map<std::string, void (*)(const std::string&)> sets = {
        {"street", StreetShots}, {"walker", WalkerShots}, {"clips", ClipShots}};
    if (argc != 3 || !sets.contains(argv[1])) {
        std::fputs("usage: screenshots street|walker|clips FOLDER\n", stderr);
        return 2;
    }
    std::filesystem::create_directories(argv[2]);
    sets.at(argv[1])(argv[2]);
}
