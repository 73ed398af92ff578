"""The engine-sound object of a car template, with its accessories."""
import fx

RISING = [[0, 0.1], [1, 0.9]]


def clip(name):
    return fx.clips(f'vehicles/{name}')[0]


MUFFLER = {
    'playTime': 0.35,
    'masterVolume': 0.35,
    'mufflerOnVolCurve': [[0.4, 0], [1, 0.6]],
    'mufflerOffVolCurve': [[0.3, 0], [1, 1]],
}
GEARBOX = {
    'masterVolume': 0.08,
    'onLoopClip': clip('whine_loop'),
    'offLoopClip': clip('whine_loop'),
    'loopVolCurve': [[0, 0], [0.6, 1]],
    'loopPitchCurve': [[0, 0.4], [0.7, 1.6]],
}
GEARBOX_SOURCES = ('onLoop', 'offLoop', 'oneShotOn', 'oneShotOff')
CLUNKS = [clip('shift_1'), clip('shift_2')]
POPS = [clip('pops_1'), clip('pops_2')]

# class: (its settings, the names of its audio sources)
ACCESSORIES = {
    'Muffler': (MUFFLER | {'onClip': POPS[0], 'offClip': POPS[1]}, ('onLoop', 'offLoop')),
    'MufflerRandom': (MUFFLER | {'onClip': POPS, 'offClip': POPS}, ('onLoop', 'offLoop')),
    'ShiftingSound': ({'masterVolume': 0.3, 'shiftingSoundClip': CLUNKS[0]}, ('shiftingSound',)),
    'ShiftingSoundRandom': ({'masterVolume': 0.3, 'shiftingSoundClips': CLUNKS}, ('shiftingSound',)),
    'StraightCutGearbox': (GEARBOX | {'oneShotOnClip': CLUNKS[0], 'oneShotOffClip': CLUNKS[1]}, GEARBOX_SOURCES),
    'StraightCutRandomGearbox': (GEARBOX | {'oneShotOnClips': CLUNKS, 'oneShotOffClips': CLUNKS}, GEARBOX_SOURCES),
    'SuperCharger': (
        {
            'masterVolume': 0.12,
            'chargerOnLoopClip': clip('whine_loop'),
            'chargerOffLoopClip': clip('whine_loop'),
            'chargerVolCurve': [[0.1, 0], [1, 1]],
            'chargerPitchCurve': [[0, 0.8], [1, 2.2]],
        },
        ('chargerOnLoop', 'chargerOffLoop'),
    ),
    'TurboCharger': (
        {
            'masterVolume': 0.25,
            'turboLoopClip': clip('turbo_loop'),
            'maxRpmLoopClip': clip('turbo_loop'),
            'longShotClips': [clip('blow_off_long')],
            'shortShotClips': [clip('blow_off_short')],
            'chargerVolCurve': [[0.2, 0], [1, 0.6]],
            'chargerPitchCurve': [[0, 0.6], [1, 1.5]],
            'oneShotVolCurve': RISING,
            'oneShotPitchCurve': [[0, 0.9], [1, 1.1]],
        },
        ('turboLoop', 'maxTurboLoop', 'oneShot'),
    ),
}


def accessory(name):
    settings, sources = ACCESSORIES[name]
    references = {source: f'#{name}_{source}/AudioSource' for source in sources}
    children = {f'{name}_{source}': {'components': {'AudioSource': {'m_PlaysByItself': False}}} for source in sources}
    return {'components': {name: settings | references | {'destroyAudioSources': True}}, 'children': children}


# How much faster than when idling an engine fires at the most, and in the recording of each band
FASTEST = 3.55
BANDS = {'low': 1.5, 'med': 2.25, 'high': 3.25}


def pitches(recorded):
    """All bands follow the same revolutions: where they overlap, they have the same pitch."""
    return [[0, round(1 / recorded, 3)], [1, round(FASTEST / recorded, 3)]]


def motor(kind):
    return f'Motor.{kind.title()}'


def motor_record(kind):
    """Each band has recordings of its own, loaded and coasting."""
    sound = {
        'id': motor(kind),
        'audioRolloffMode': 'Logarithmic',
        'minDistance': 6,  # the player hears his own from behind
        'idleClipAd': clip(f'engine_{kind}_idle'),
        'idleVolCurve': [[0, 0.7], [0.2, 0]],
        'idlePitchCurve': pitches(1),
        'lowVolCurve': [[0, 0, 0, 5], [0.2, 0.9, 0, 0], [0.5, 0, 0, 0]],
        'medVolCurve': [[0.2, 0, 0, 0], [0.5, 1, 0, 0], [0.8, 0, 0, 0]],
        'highVolCurve': [[0.5, 0, 0, 0], [0.8, 1.1, 0, 0]],
        'maxRPMClipAd': clip('limiter_loop'),
        'maxRPMVolCurve': [[0.95, 0], [1.03, 0.6]],
        'reversingClipAd': clip('whine_loop'),
        'reversingVolCurve': [[0, 0.05], [0.4, 0.3]],
        'reversingPitchCurve': [[0, 0.4], [0.6, 1.3]],
    }
    for band, recorded in BANDS.items():
        sound[f'{band}PitchCurve'] = pitches(recorded)
        for load in ('On', 'Off'):
            sound[f'{band}{load}ClipAd'] = clip(f'engine_{kind}_{band}_{load.lower()}')
    return sound


def motor_sounds():
    return {'type': 'MotorSoundSettings', 'items': [motor_record(kind) for kind in ('car', 'truck', 'sport')]}


def engine_layers(kind):
    """The layers are those of the vehicle's motor."""
    return {'engineShakeSetting': 'Random'} if kind == 'sport' else {}


def engine_sound(handling):
    made = {'components': {'RealisticEngineSound': engine_layers(handling.sound), 'SetRPMFromVelmoCar': {}}}
    return made | (
        {'children': {name: accessory(name) for name in handling.accessories}} if handling.accessories else {}
    )
