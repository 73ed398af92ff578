"""Photographs the city for the players' guide. Needs a built game; `guide.py cars` takes only that picture.

Each picture is the city's own scene with the camera held still."""
import pathlib, re, subprocess, sys

ROOT = pathlib.Path(__file__).parents[2]
CITY = ROOT / 'content/scenes/SmallCity (Simple).scene.json'
SIZE = '800x450'
# name: where the camera stands, its pitch and yaw, its field of view, and how many frames the street has lived before
SHOTS = {
    'cars': ((99.2, 6.25, 77.2), (9, 38), 50, 30),
    'shops': ((97, 7.4, 92), (3, 28), 52, 120),
    'police': ((99.0, 6.2, 70.5), (6, -14), 46, 200),
    'hero': ((106.1, 6.1, 79.6), (3, 165), 42, 60),
    'park': ((114, 7.0, 75), (5, 42), 50, 90),
    'traffic': ((101, 7.0, 104), (6, 200), 46, 150),
}


def shoot(name):
    place, (pitch, yaw), view, frames = SHOTS[name]
    scene = re.sub(
        r'"position": \[108, 7, 72\],',
        f'"position": {list(place)}, "rotation": [{pitch}, {yaw}, 0],',
        CITY.read_text(),
        count=1,
    )
    scene = re.sub(
        r'"Camera": \{"m_Far": 400\}', f'"Camera": {{"m_Far": 400, "m_FieldOfView": {view}}}', scene, count=1
    )
    scene, count = re.subn(r',\n\s*"DemoCamera": \{[^}]*\}', '', scene, count=1)
    assert count == 1, 'the city\'s camera is written in another way now'
    file = ROOT / f'content/scenes/photo_{name}.scene.json'
    file.write_text(scene)
    try:
        subprocess.run(
            [
                ROOT / 'build/dev/bin/vandrel',
                '--scene',
                f'Assets/scenes/{file.name}',
                '--headless',
                '--size',
                SIZE,
                '--seed',
                '7',
                '--frames',
                str(frames),
                '--screenshot',
                ROOT / f'content/gui/guide/{name}.png',
            ],
            check=True,
        )
    finally:
        file.unlink()


(ROOT / 'content/gui/guide').mkdir(parents=True, exist_ok=True)
for shot in sys.argv[1:] or SHOTS:
    shoot(shot)
