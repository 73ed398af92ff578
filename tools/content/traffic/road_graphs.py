"""Runs the game's road generator over every NAME.roads.json beside this script. Build the game first."""

import subprocess
import sys
from pathlib import Path

OUTPUT = 'roads'
HERE = Path(__file__).resolve().parent
GAME = HERE.parents[2] / 'build/dev/bin/vandrel'


def main(folder):
    for description in sorted(HERE.glob('*.roads.json')):
        output = Path(folder) / description.name.replace('.roads.', '.blueprint.')
        subprocess.run([GAME, '--generate-roads', description, output], check=True)


if __name__ == '__main__':
    main(sys.argv[1])
