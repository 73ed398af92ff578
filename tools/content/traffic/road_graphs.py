"""Runs the game's road generator over every NAME.roads.json beside this script, and builds the game for that if there is none yet."""

import json
import os
import re
import subprocess
import sys
from pathlib import Path

from json_text import write_json
from world import streets

OUTPUT = 'roads'
HERE = Path(__file__).resolve().parent
ROOT = HERE.parents[2]
GAME = ROOT / 'build/dev/bin/vandrel'


def describe_town():
    """The old town and the mainland are one network, so that cars drive over the bridges."""
    old_town = json.loads(re.sub(r'//.*', '', (HERE / '../world/old_town_roads.json').read_text()))
    note = 'Generated from world/old_town_roads.json and world/streets.py by road_graphs.py.'
    write_json(HERE / 'Town.roads.json', note, streets.add_lanes(old_town))


def main(folder):
    describe_town()
    if not GAME.exists():
        subprocess.run(['tools/build', 'vandrel'], cwd=ROOT, env=os.environ | {'PRESET': 'dev'}, check=True)
    for description in sorted(HERE.glob('*.roads.json')):
        output = Path(folder) / description.name.replace('.roads.', '.blueprint.')
        subprocess.run([GAME, '--generate-roads', description, output], check=True)


if __name__ == '__main__':
    main(sys.argv[1])
