"""The panels of the developers' two scenes: the workshop and the benchmark flight."""
import sys
from pathlib import Path

from widgets import *

OUTPUT = 'devtools/panels'
TWEAKED = {
    'maxHumans': 'People',
    'despawnDistHumans': 'People go at',
    'objMaxDist': 'Props rest at',
    'minDistance': 'Cars come from',
    'maxDistance': 'Cars come up to',
    'destroyDistance': 'Cars go at',
    'maxBikeCount': 'Bikes',
    'maxVehicleCount1': 'Cars, many roads',
    'maxVehicleCount2': 'Cars, some roads',
    'maxVehicleCount3': 'Cars, few roads',
    'minRouteCount1': 'Many roads from',
    'minRouteCount2': 'Some roads from',
}
ROW = 40


def canvas(children, **components):
    return {
        **node(None, children, RectTransform={}, Canvas={'m_Order': 50}, CanvasScaler={}, **components),
        'name': 'DeveloperPanel',
    }


def frame_rate(at, anchor):
    return label(place((160, 36), at, anchor), 'FPS', 24, 'MiddleCenter', FPSCounterSimple={'text': '#frameRate/Text'})


def calls(operation):
    return {'on': {'Clicked': operation}}


def switch(at, text, target):
    made = toggle(place((230, ROW), at, 'top'), text, 20)
    made['components']['Toggle'] = {'m_IsOn': False, 'on': {'Changed': f'{target}.SetActive'}}
    return made


def tweaker():
    rows, fields = {}, {}
    for index, (key, name) in enumerate(TWEAKED.items()):
        y = -28 - index * ROW
        rows[f'{key}Name'] = label(place((190, ROW), (-90, y), 'top'), name, 18)
        rows[f'{key}Minus'] = button(place((44, ROW - 4), (36, y), 'top'), '-')
        rows[key] = label(place((70, ROW), (95, y), 'top'), '', 20, 'MiddleCenter')
        rows[f'{key}Plus'] = button(place((44, ROW - 4), (154, y), 'top'), '+')
        fields.update({key: f'#{key}/Text', f'{key}Minus': f'#{key}Minus/Button', f'{key}Plus': f'#{key}Plus/Button'})
    return (
        card(place((390, 16 + len(TWEAKED) * ROW), (0, -20), 'center'), rows, CARD, hit=True, startDisableObj={}),
        fields,
    )


def workshop():
    panel, fields = tweaker()
    explosions = {
        'projectileBlueprints': [template('templates/projectiles/rocket')],
        'randomDelayMin': 0.2,
        'randomDelayMax': 0.5,
        'minDistanceFromPlayer': 20,
        'maxDistanceFromPlayer': 55,
    }
    switches = {
        'showTweaker': switch((0, -28), 'Population', '#tweaker'),
        'startExplosions': switch((0, -28 - ROW), 'Explosions', '#explosions'),
        'frameRate': frame_rate((0, -28 - 2 * ROW), 'top'),
        'events': label(place((60, 36), (95, -28 - 2 * ROW), 'top'), '', 24, 'MiddleCenter', AMBER),
    }
    children = {
        'switches': card(place((260, 16 + 3 * ROW), (0, -12), 'top', 'top'), switches),
        'tweaker': panel,
        'explosions': node(active=False, Editor_RandomExplosionSpawner=explosions),
    }
    return canvas(children, QualitySchemeTweakerTool=fields, DebugSensor={'text': '#events/Text'})


def benchmark():
    """The scene binds the buttons to its flight."""
    results = {
        key: label(place((420, 36), (0, 70 - 38 * index)), '', 24, 'MiddleCenter')
        for index, key in enumerate(('frameCount', 'averageFps', 'minMaxFPS'))
    }
    controls = {
        'showFrameRate': toggle(place((300, ROW), (0, -56)), 'Show the frame rate'),
        'begin': button(place((200, 60), (-110, -124)), 'Fly', True),
        'switchTime': button(place((200, 60), (110, -124)), 'Day / night'),
    }
    body = panel((520, 360), 'Benchmark', {**results, **controls})
    return canvas({**body, 'frameRate': frame_rate((0, -30), 'top')})


if __name__ == '__main__':
    out = Path(sys.argv[1])
    save(out / 'Workshop.blueprint.json', 'Switches for the tools of the workshop.', workshop())
    save(out / 'Benchmark.blueprint.json', 'Starts the flight and shows its result.', benchmark())
