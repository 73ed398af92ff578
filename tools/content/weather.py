"""Rain, puddles, splashes and the desert's air: textures, sounds, templates and the managers of the city."""

import math
import sys

import numpy as np
from PIL import Image

import fx
import sounds
from sounds import fall, mix, noise, sound, times, tone
from world import sites

OUTPUT = 'weather'

MAP_CENTRE, MAP_SIZE, MAP_PIXELS = (680, 715), 1600, 32
SHOWROOM = (-100, -100)  # it opens high above this corner of the sea
MAP_WETNESS = 105  # red of the weather map; from 128 on, water would stand without rain
MASK_PIXELS, MASK_METRES = 64, 14
RIPPLE_PIXELS, RIPPLE_FRAMES, RIPPLE_METRES = 64, 8, 1.6
SAND = (0.9, 0.76, 0.53)
SCREENS_WITHOUT_RAIN = ['ClothesShop', 'GunShop', 'Map', 'MainMenu', 'Options', 'DogShop', 'SkateShop', 'LootGame']

sounds.SOUNDS.clear()


@sound('rain_loop', -8, loop=True)
def rain_loop(rng):
    x = noise(len(times(5)), rng, 500, 9000, -2) * 0.7
    t = times(0.03)
    for at in rng.random(500) * 5:
        mix(x, tone(t, rng.uniform(1500, 5000)) * fall(t, 0.03), at, rng.random() ** 3 * 0.5)
    return x


@sound('desert_wind_loop', -10, loop=True)
def desert_wind_loop(rng):
    t = times(8)
    gusts = 0.6 + 0.25 * np.sin(2 * np.pi * t / 8) + 0.15 * np.sin(2 * np.pi * t * 3 / 8)
    return noise(len(t), rng, 120, 900, -3) * gusts + 0.15 * noise(len(t), rng, 2000, 6000) * gusts**3


def puddle(rng):
    t = times(0.25)
    bubble = tone(t, rng.uniform(350, 550), 1100) * fall(t, 0.09)
    return noise(len(t), rng, 700, 7000, -2) * fall(t, 0.24, 0.008) + 0.25 * bubble


for number in (1, 2, 3):
    sound(f'puddle_{number}')(puddle)


def save_mask(folder):
    """Smooth relief that tiles. Water covers about an eighth of it: more would look like camouflage."""
    frequency = np.hypot(*np.meshgrid(*[np.fft.fftfreq(MASK_PIXELS, 1 / MASK_PIXELS)] * 2))
    phases = np.exp(2j * np.pi * np.random.default_rng(3).random(frequency.shape))
    relief = np.fft.ifft2(phases * (frequency > 1) / (1 + (frequency / 4) ** 3)).real
    rank = relief.argsort(axis=None).argsort().reshape(relief.shape) / relief.size
    Image.fromarray((np.clip(rank**0.45, 0, 1) * 255).astype('uint8')).save(f'{folder}/mask.png')


def save_ripples(folder):
    """A column of frames in which rings grow and fade."""
    x, y = np.meshgrid(*[np.arange(RIPPLE_PIXELS) / RIPPLE_PIXELS] * 2)
    frames = np.zeros((RIPPLE_FRAMES, RIPPLE_PIXELS, RIPPLE_PIXELS))
    for at_x, at_y, start in np.random.default_rng(5).random((14, 3)):
        distance = np.hypot((x - at_x + 0.5) % 1 - 0.5, (y - at_y + 0.5) % 1 - 0.5)
        for i, frame in enumerate(frames):
            age = (start - i / RIPPLE_FRAMES) % 1
            frame += np.exp(-(((distance - 0.13 * age) * RIPPLE_PIXELS) ** 2)) * (1 - age)
    Image.fromarray((np.clip(np.vstack(frames), 0, 1) * 255).astype('uint8')).save(f'{folder}/ripples.png')


def asset(name, comment, kind, **fields):
    return fx.write(f'{OUTPUT}/{name}.asset', comment, {'type': kind, **fields})


def template(name, comment, root):
    return fx.save(f'{OUTPUT}/{name}', comment, {key: value for key, value in root.items() if key != 'name'})


def weather_map():
    (desert_x, _, desert_z), radius = sites.DESERT
    offsets = [((i + 0.5) / MAP_PIXELS - 0.5) * MAP_SIZE for i in range(MAP_PIXELS)]
    dry = ((desert_x, desert_z), radius), (SHOWROOM, 100)
    places = [(MAP_CENTRE[0] + x, MAP_CENTRE[1] + z) for z in offsets for x in offsets]
    pixels = [MAP_WETNESS * all(math.dist(place, at) > size for at, size in dry) for place in places]
    size = dict(sceneOrigin=list(MAP_CENTRE), sceneScale=[MAP_SIZE] * 2, dimensions=[MAP_PIXELS] * 2)
    return asset(
        'Map', 'Water gathers everywhere but in the desert and in the showroom.', 'WeatherMapData', **size, map=pixels
    )


def loop(clip, volume):
    return {'m_Clip': f'Assets/{OUTPUT}/{clip}.ogg', 'm_Loops': True, 'm_SpatialBlend': 0, 'm_Volume': volume}


def rain():
    drops = fx.particles(
        'rain',
        color=(0.82, 0.88, 0.96, 0.42),
        rate=1,
        components={'AudioSource': loop('rain_loop', 0), 'RainSound': {}},
        Source='Box',
        Box=[22, 22, 2],
        Speed=[13, 17],
        Wind=[1.5, 0, 0.6],
        Lifetime=0.75,
        Size=[0.015, 0.025],
        Facing='Along',
        Stretch=0.045,
        MostWidth=0.0025,  # near ones would look like sticks
        Most=1200,
        Look=fx.look('Full', lit=0.7) | {'near': 5},
        rotation=(90, 0, 0),
    )
    return template('rain', 'Falls around the camera; the weather manager sets its rate.', drops)


def splash(name, volume, **motion):
    drops = fx.particles(
        name,
        color=(0.88, 0.93, 1, 0.55),
        Loops=True,
        Burst=0,
        SizeOverLife=[[0, 0.35], [1, 1]],
        ColorOverLife=[[0, 1], [1, 0]],
        **motion,
    )
    return asset(
        name,
        'One kind of splash.',
        'WeatherParticleDataDataform',
        particleSystemAsset=template(name, 'Emits single particles where it is told to.', drops),
        audioVolume=volume,
        cullAudioAtDistance=5,
        audioClipsAssets=[f'Assets/{OUTPUT}/puddle_{number}.ogg' for number in (1, 2, 3)],
    )


def rain_manager():
    def cycle(run, strength):
        return dict(
            WaitingOnDropsDuration=8,  # until clouds have covered the sky
            PuddleMinValue=0,
            StartPuddlesWaiting=4,
            StartPuddlesDuration=30,
            WaterPuddlesBlendSharpnessMinValue=0.02,
            WaterPuddlesBlendSharpnessMaxValue=0.1,
            WaterWetnessBlendSharpnessMinValue=0.3,
            WaterWetnessBlendSharpnessMaxValue=0.3,
            StartDuration=15,
            m_RunDuration=run,
            EndDuration=20,
            DryDuration=60,
            WeatherMaxValue=strength,
            RateOverTimeMaxValue=1200 * strength,
        )

    data = asset(
        'Weather',
        'The present weather; the rain cycle changes it.',
        'WeatherData',
        mask=f'Assets/{OUTPUT}/mask.png',
        maskTilingAndOffset=[MASK_METRES, MASK_METRES, 0, 0],
        ripples=f'Assets/{OUTPUT}/ripples.png',
        ripplesTilingAndOffset=[RIPPLE_METRES, RIPPLE_METRES, 0, 0],
    )
    spray = splash('spray', 0.08, Speed=[0.6, 1.8], Lifetime=[0.3, 0.5], Size=[0.6, 1], Look=fx.look('puff', lit=1))
    manager = {
        # A new game opens with the second entry: a minute of drizzle.
        'm_CycleSettings': {'Items': [cycle(100, 1), cycle(10, 0.4), cycle(60, 0.85)]},
        'm_RainBlueprint': rain(),
        'm_NotShowInPanelType': SCREENS_WITHOUT_RAIN,
        'm_ForceEndMultiplier': 14,  # a desert has no time for it
        'm_MinDelay': 240,
        'm_MaxDelay': 700,
        'm_IsAlwaysRaining': False,
        'm_IsActiveRayCast': True,
        'm_TargetLayer': ['Roof'],
    }
    components = {
        'CustomWeatherController': {'weatherData': data, 'weatherMapData': weather_map()},
        'WeatherManager': manager,
        'RainClouds': {},
        'WheelEffectsManager': {'Data': asset('Wheels', 'Spray.', 'WheelParticleEffectorData', effect=spray)},
    }
    return fx.node('rain', components, desert_zone('dryZone', 'Rain'))


def desert_zone(name, kind):
    centre, radius = sites.DESERT
    components = {'SphereCollider': {'m_Radius': radius, 'm_IsTrigger': True}, 'WeatherZone': {'m_WeatherType': kind}}
    return fx.node(name, components, at=centre, layer='IgnoreRaycast')


def desert_manager():
    drift = fx.particles(
        'air',
        color=(*SAND, 0.8),
        rate=90,
        components={'DesertAir': {}, 'AudioSource': loop('desert_wind_loop', 0.4)},
        Source='Box',
        Box=[30, 6, 30],
        Speed=0,
        Wind=[7, 0, 2],
        Turbulence=1.5,
        Lifetime=2,
        Size=[0.02, 0.04],
        Facing='Along',
        Look=fx.look('Full', lit=1),
    )
    whirl = fx.particles(
        'whirl',
        color=(*SAND, 0.35),
        rate=12,
        Source='Cone',
        Radius=0.7,
        Angle=10,
        Speed=[3, 5],
        Orbit=240,
        Lifetime=3,
        Size=[3, 4],
        SizeOverLife=[[0, 0.3], [1, 1]],
        ColorOverLife=[[0, 0], [0.2, 1], [1, 0]],
        Look=fx.look('puff', lit=1),
        up=True,
    )
    air = template('desert_air', 'Haze, drifting sand and wind.', fx.effect(drift, components=fx.gameplay_effect()))
    devil = template('dust_devil', 'A whirl of sand.', fx.effect(whirl, components=fx.gameplay_effect()))
    (x, y, z), _ = sites.DESERT
    places = {'air': (air, 0, 0), 'devil1': (devil, -90, -40), 'devil2': (devil, 20, -110), 'devil3': (devil, 60, 50)}
    points = [
        fx.node(name, {'DesertEffectSpawnPoint': {'m_EffectReference': effect}}, at=(x + east, y, z + north))
        for name, (effect, east, north) in places.items()
    ]
    manager = {'m_SpawnPoints': [f'#{name}/DesertEffectSpawnPoint' for name in places]}
    return fx.node('desert', {'DesertWeatherManager': manager}, desert_zone('zone', 'Desert'), points)


def feet():
    ring = splash('step', 0.7, Speed=0, Lifetime=0.45, Size=[0.6, 0.8], Facing='Ground', Look=fx.look('Ring', lit=1))
    data = asset('Feet', 'Splashes.', 'AnimatorFootParticleEffectorData', layerMask=['Ground'], effect=ring)
    effector = {'data': data, 'm_CrouchingStateHash': 'Base Layer.Grounded'}
    fx.write(
        'templates/hero.blueprint.json.d/weather.json', '', {'components': {'AnimatorFootParticleEffector': effector}}
    )


def main(folder):
    sounds.main(folder)
    save_mask(folder)
    save_ripples(folder)
    feet()
    managers = template('Weather', 'The weather managers of the city.', fx.effect(rain_manager(), desert_manager()))
    below_director = {'director': {'children': {'weather': {'base': managers}}}}
    fx.write(
        'scenes/SmallCity (Simple).scene.json.d/weather.json', '', {'objects': {'scene': {'changes': below_director}}}
    )


if __name__ == '__main__':
    main(sys.argv[1])
