"""The models of the car kit: measures in metres (+z forwards, +x to the driver's left) and how each one drives."""
from dataclasses import dataclass, field, replace


@dataclass(frozen=True)
class Handling:
    mass: float = 1250  # kg
    acceleration: float = 8.7  # m/s2 from rest
    top_speed: float = 120  # km/h
    braking: float = 10  # m/s2
    steer: float = 28  # degrees
    steer_helper: float = 0.25  # share of each turn that its velocity takes at once; with more it never slides
    grip: float = 1.7  # of the front tyres, in g
    rear_grip: float = 0.89  # share of the front's; with less the tail steps out when it brakes in a bend
    drift: float = 0.24  # the slip at which the rear tyres grip best; more lets the tail swing wide
    centre_height: float = 0.38
    spring: float = 100  # newtons per metre and kilogram: soft bodies sway and dive, hard ones follow the wheel at once
    sound: str = 'car'
    accessories: tuple = ()
    health: float = 500
    hardness: float = 0.5  # of the bodywork


@dataclass(frozen=True)
class Model:
    name: str
    id: str
    category: str  # the list of the vehicle catalogue that holds it
    text: int
    price: int
    half: float = 0.885  # half the width
    nose: float = 2.1
    tail: float = -2.14
    axles: tuple = (1.32, -1.30)
    radius: float = 0.33  # of the wheels
    front_radius: float = 0  # of a tractor, whose front wheels are smaller
    track: float = 0  # from the middle to a wheel; 0 keeps the wheels below the wings
    sill: float = 0.2  # the underside
    nose_top: float = 0.74  # the front edge of the bonnet
    belt: float = 0.93  # the lower edge of the windows
    glass_top: float = 1.39
    roof: float = 1.46
    roof_share: float = 0.7  # of the width
    cowl: float = 0.88  # the foot of the windscreen
    roof_front: float = 0.14
    roof_back: float = -1.0
    deck: float = -1.64  # the foot of the rear window
    door: tuple = (0.80, -0.24)  # hinge and rear edge
    seat: tuple = (0.37, 0.425, -0.05)
    corner: float = 0.86  # share of the width that is left at both ends
    rear: str = 'boot'  # boot, hatch, panel (no windows), bed (open), chassis (the shell ends with the cab)
    is_open: bool = False  # a kart: neither doors nor roof nor glass
    paint: str = ''  # a palette colour; without one it gets any of `paints` when it spawns
    door_paint: str = ''
    paints: tuple = ('coral', 'teal', 'chalk', 'blue', 'slate', 'leaf', 'plum', 'sand')
    extras: tuple = ()  # names of functions in car_extras.py
    variants: tuple = ()  # of those, one or none is shown at each spawn
    siren: str = ''
    has_hitch: bool = False
    icon: str = 'Car'
    view: tuple = ()  # distance and height of the camera, unless they follow from the size
    handling: Handling = field(default_factory=Handling)

    @property
    def shell_end(self):
        return self.deck if self.rear == 'chassis' else self.tail

    @property
    def is_heavy(self):
        return self.handling.mass > 3000


SEDAN = Model('sedan', 'Vehicle.Car', 'commonCars', 50020, 900)

HATCHBACK = Model(
    'hatchback',
    'Vehicle.Hatchback',
    'commonCars',
    65001,
    700,
    half=0.85,
    nose=1.8,
    tail=-1.72,
    axles=(1.18, -1.14),
    radius=0.31,
    cowl=0.84,
    roof_back=-1.25,
    deck=-1.68,
    door=(0.76, -0.3),
    rear='hatch',
    paints=('amber', 'mint', 'red', 'sky', 'chalk', 'leaf'),
    handling=Handling(
        mass=1000,
        acceleration=8.3,
        top_speed=115,
        steer=32,
        spring=115,
        grip=1.7,
        rear_grip=1,
        health=400,
    ),
)

ESTATE = replace(
    SEDAN,
    name='estate',
    id='Vehicle.CarB',
    text=50021,
    price=1200,
    tail=-2.3,
    roof_back=-1.92,
    deck=-2.26,
    rear='hatch',
    paints=('moss', 'navy', 'cream', 'brick', 'steel'),
    variants=('roof_box',),
    handling=Handling(mass=1400, acceleration=8.5, top_speed=120),
)

SUV = Model(
    'suv',
    'Vehicle.Suv',
    'commonCars',
    65003,
    2200,
    half=0.95,
    nose=2.2,
    tail=-2.15,
    axles=(1.42, -1.3),
    radius=0.41,
    sill=0.34,
    nose_top=1.04,
    belt=1.15,
    glass_top=1.66,
    roof=1.75,
    roof_share=0.8,
    cowl=0.9,
    roof_front=0.38,
    roof_back=-1.92,
    deck=-2.11,
    door=(0.84, -0.24),
    seat=(0.4, 0.62, -0.02),
    corner=0.92,
    rear='hatch',
    paints=('slate', 'chalk', 'moss', 'sand', 'navy', 'red'),
    extras=('spare_wheel',),
    variants=('roof_box',),
    has_hitch=True,
    handling=Handling(
        mass=1900,
        acceleration=8.7,
        top_speed=120,
        centre_height=0.5,
        spring=72,
        grip=1.5,
        rear_grip=1,
        health=650,
        hardness=0.6,
    ),
)

PICKUP = replace(
    SUV,
    name='pickup',
    id='Vehicle.Pickup',
    text=65004,
    price=1800,
    nose=2.4,
    tail=-2.55,
    axles=(1.56, -1.55),
    roof_back=-0.56,
    deck=-0.66,
    rear='bed',
    paints=('red', 'blue', 'terracotta', 'chalk', 'teal'),
    extras=(),
    variants=('crates',),
    handling=replace(SUV.handling, mass=1800, acceleration=8.2, top_speed=115),
)

COUPE = Model(
    'coupe',
    'Vehicle.Coupe',
    'sportCars',
    65005,
    3500,
    half=0.93,
    nose=2.4,
    tail=-2.1,
    axles=(1.55, -1.25),
    radius=0.35,
    nose_top=0.8,
    belt=0.9,
    glass_top=1.31,
    roof=1.37,
    cowl=0.72,
    roof_front=0.1,
    roof_back=-0.75,
    deck=-1.55,
    door=(0.7, -0.42),
    seat=(0.38, 0.37, -0.16),
    corner=0.92,
    paints=('amber', 'red', 'indigo', 'slate', 'leaf'),
    extras=('bonnet_scoop',),
    variants=('spoiler',),
    handling=Handling(
        mass=1450,
        acceleration=10.8,
        top_speed=150,
        spring=140,
        grip=1.75,
        steer_helper=0.3,
        drift=0.3,
        rear_grip=0.91,
        centre_height=0.34,
        sound='sport',
        accessories=('SuperCharger', 'Muffler', 'ShiftingSound', 'StraightCutGearbox'),
    ),
)

SPORTS = Model(
    'sports',
    'Vehicle.CarC',
    'sportCars',
    50022,
    6500,
    half=0.97,
    nose=2.2,
    tail=-2.05,
    axles=(1.36, -1.3),
    radius=0.34,
    sill=0.15,
    nose_top=0.52,
    belt=0.84,
    glass_top=1.23,
    roof=1.28,
    roof_share=0.62,
    cowl=1.0,
    roof_front=0.12,
    roof_back=-0.55,
    deck=-1.6,
    door=(0.86, -0.34),
    seat=(0.36, 0.3, -0.06),
    corner=0.8,
    paints=('red', 'amber', 'sky', 'white', 'leaf'),
    extras=('spoiler',),
    handling=Handling(
        mass=1200,
        acceleration=13.1,
        top_speed=180,
        braking=12,
        spring=190,
        grip=1.95,
        rear_grip=1,
        steer=31,
        steer_helper=0.36,
        centre_height=0.28,
        sound='sport',
        accessories=('TurboCharger', 'MufflerRandom', 'ShiftingSoundRandom', 'StraightCutRandomGearbox'),
        health=400,
    ),
)

VAN = Model(
    'van',
    'Vehicle.Van',
    'vanCars',
    65007,
    1500,
    half=0.98,
    nose=2.4,
    tail=-2.5,
    axles=(1.62, -1.5),
    radius=0.36,
    sill=0.27,
    nose_top=0.98,
    belt=1.22,
    glass_top=1.82,
    roof=2.1,
    roof_share=0.86,
    cowl=1.62,
    roof_front=0.95,
    roof_back=-2.42,
    deck=-2.47,
    door=(1.18, 0.16),
    seat=(0.44, 0.72, 0.42),
    corner=0.92,
    rear='panel',
    paints=('white', 'sky', 'amber', 'steel', 'teal'),
    has_hitch=True,
    handling=Handling(
        mass=1900,
        acceleration=6.8,
        top_speed=110,
        braking=8.5,
        spring=80,
        rear_grip=0.86,
        grip=1.4,
        steer=31,
        centre_height=0.55,
        sound='truck',
        health=700,
        hardness=0.6,
    ),
)

TRUCK = Model(
    'truck',
    'Vehicle.Truck',
    'trucks',
    65008,
    3000,
    half=1.12,
    nose=3.2,
    tail=-3.3,
    axles=(2.4, -1.75),
    radius=0.47,
    sill=0.42,
    nose_top=1.36,
    belt=1.52,
    glass_top=2.2,
    roof=2.36,
    roof_share=0.88,
    cowl=2.75,
    roof_front=2.35,
    roof_back=0.68,
    deck=0.62,
    door=(1.82, 0.78),
    seat=(0.54, 1.08, 1.1),
    corner=0.94,
    rear='chassis',
    paints=('blue', 'red', 'moss', 'amber'),
    extras=('cargo_box',),
    handling=Handling(
        mass=3800,
        acceleration=5.6,
        top_speed=90,
        braking=7,
        spring=62,
        grip=1.25,
        steer=42,
        steer_helper=0.25,
        centre_height=0.7,
        sound='truck',
        health=1200,
        hardness=0.8,
    ),
)

USED_VAN = replace(
    VAN,
    name='used_van',
    id='Vehicle.UsedVan',
    text=65036,
    price=600,
    paint='sky*0.72',
    door_paint='sand*0.8',
    extras=('rust',),
    handling=replace(VAN.handling, health=VAN.handling.health // 4),  # fists, a ram and the first power suffice
)

ORDINARY = [SEDAN, HATCHBACK, ESTATE, SUV, PICKUP, COUPE, SPORTS, VAN, USED_VAN, TRUCK]


def service(base, name, id, category, text, price, paint, **changes):
    common = dict(
        name=name, id=id, category=category, text=text, price=price, paint=paint, variants=(), has_hitch=False
    )
    return replace(base, **common, **changes)


SERVICE = [
    service(SEDAN, 'taxi', 'Vehicle.Taxi', 'taxiCars', 50024, 1800, 'amber', extras=('taxi_sign',), icon='Taxi'),
    service(
        SEDAN,
        'police',
        'Vehicle.Police',
        'policeCars',
        50023,
        6000,
        'navy',
        door_paint='white',
        icon='PoliceCar',
        extras=('light_bar', 'push_bar'),
        siren='police',
        handling=Handling(mass=1700, acceleration=9.6, top_speed=105, braking=18, health=1000, hardness=1.2),
    ),
    service(
        VAN,
        'ambulance',
        'Vehicle.Ambulance',
        'ambulanceCars',
        65009,
        5000,
        'white',
        roof=2.3,
        siren='ambulance',
        extras=('light_bar', 'ambulance_livery'),
        handling=replace(VAN.handling, acceleration=8.4, top_speed=125),
    ),
    *[
        service(
            VAN,
            name,
            id,
            'foodTruckCars',
            text,
            2500,
            paint,
            door_paint=second,
            roof=2.25,
            extras=('food_stall', f'{sign}_sign'),
        )
        for name, id, text, paint, second, sign in (
            ('food_truck', 'Vehicle.FoodTruck', 65010, 'cream', 'coral', 'hot_dog'),
            ('candy_truck', 'Vehicle.CandyTruck', 95010, 'mint', 'violet', 'candy'),
            ('burger_truck', 'Vehicle.BurgerTruck', 95011, 'amber', 'red', 'burger'),
            ('pizza_truck', 'Vehicle.PizzaTruck', 95012, 'white', 'moss', 'pizza'),
            ('noodle_truck', 'Vehicle.NoodleTruck', 95013, 'teal', 'terracotta', 'noodle'),
        )
    ],
    service(
        TRUCK,
        'firetruck',
        'Vehicle.Firetruck',
        'firetruckCars',
        65011,
        8000,
        'red',
        extras=('light_bar', 'fire_lockers'),
        siren='firetruck',
        handling=replace(TRUCK.handling, mass=4800, acceleration=6.4, top_speed=100, health=1500),
    ),
    service(TRUCK, 'garbage_truck', 'Vehicle.GarbageTruck', 'garbageTruckCars', 65012, 4500, 'moss', extras=()),
    service(
        TRUCK,
        'bus',
        'Vehicle.Bus',
        'trucks',
        65013,
        7000,
        'teal',
        half=1.2,
        nose=4.3,
        tail=-4.4,
        axles=(2.1, -2.4),
        sill=0.34,
        nose_top=1.2,
        belt=1.36,
        glass_top=2.36,
        roof=2.8,
        roof_share=0.95,
        cowl=4.2,
        roof_front=4.02,
        roof_back=-4.3,
        deck=-4.36,
        door=(3.9, 2.8),
        seat=(0.62, 0.92, 3.15),
        corner=0.96,
        rear='hatch',
        extras=('bus_fittings',),
        handling=replace(TRUCK.handling, mass=5000, acceleration=5.2, top_speed=85, steer=46, health=1500),
    ),
    service(
        HATCHBACK,
        'clown_car',
        'Vehicle.ClownCar',
        'funnyCars',
        65014,
        9000,
        'amber',
        door_paint='sky',
        nose=1.72,
        tail=-1.6,
        axles=(1.2, -1.02),
        radius=0.36,
        nose_top=0.82,
        glass_top=1.5,
        roof=1.62,
        roof_front=0.36,
        roof_back=-1.0,
        deck=-1.55,
        corner=0.78,
        extras=('clown_face',),
    ),
]

MONSTER_LIFT = 0.86
MONSTER = replace(
    PICKUP,
    name='monster',
    id='Vehicle.MonsterTruck',
    category='monsterTrucks',
    text=78120,
    price=14000,
    nose=2.5,
    tail=-2.6,
    axles=(1.6, -1.65),
    radius=0.8,
    track=1.14,
    seat=(PICKUP.seat[0], PICKUP.seat[1] + MONSTER_LIFT, PICKUP.seat[2]),
    paints=('leaf', 'red', 'amber', 'plum'),
    extras=('monster_rig',),
    view=(10.5, 3.8),
    variants=(),
    has_hitch=False,
    handling=Handling(
        mass=2900,
        acceleration=9.7,
        top_speed=115,
        braking=9,
        spring=60,
        grip=1.4,
        rear_grip=1,
        drift=0.2,
        steer=34,
        centre_height=0.5,
        sound='truck',
        accessories=('SuperCharger',),
        health=1500,
        hardness=0.8,
    ),
    **{name: getattr(PICKUP, name) + MONSTER_LIFT for name in ('sill', 'nose_top', 'belt', 'glass_top', 'roof')},
)

LIMOUSINE = replace(
    SEDAN,
    name='limousine',
    id='Vehicle.Limousine',
    category='limusineCars',
    text=95000,
    price=12000,
    half=0.94,
    nose=2.45,
    tail=-4.35,
    axles=(1.65, -3.3),
    radius=0.35,
    roof_share=0.74,
    roof_back=-3.15,
    deck=-3.75,
    paint='ink*1.4',
    extras=('limousine_fittings',),
    handling=Handling(mass=2300, acceleration=8.6, top_speed=130, steer=38, spring=62, health=700),
)

RUST_BUCKET = replace(
    SEDAN,
    name='rust_bucket',
    id='Vehicle.RustBucket',
    category='rusted',
    text=95001,
    price=350,
    paint='mint*0.62',
    door_paint='brick*0.7',
    extras=('rust', 'holiday_luggage'),
    handling=Handling(
        mass=1150,
        acceleration=6.8,
        top_speed=105,
        braking=6.5,
        grip=1.4,
        drift=0.2,
        steer_helper=0.3,
        spring=58,
        health=250,
    ),
)

KART = Model(
    'kart',
    'Vehicle.RaceKart',
    'raceKarts',
    95002,
    2800,
    half=0.8,
    nose=1.12,
    tail=-1.02,
    axles=(0.76, -0.7),
    radius=0.23,
    sill=0.14,
    nose_top=0.4,
    belt=0.46,
    glass_top=0.9,
    roof=0.95,
    roof_share=0.6,
    cowl=0.5,
    roof_front=0.2,
    roof_back=-0.55,
    deck=-0.6,
    door=(0.35, -0.25),
    seat=(0.28, 0.24, -0.2),
    is_open=True,
    paints=('red', 'sky', 'amber', 'leaf'),
    handling=Handling(
        mass=420,
        acceleration=12.2,
        top_speed=125,
        braking=11,
        spring=250,
        grip=1.95,
        rear_grip=1.1,
        drift=0.24,
        steer=26,
        steer_helper=0.48,
        centre_height=0.16,
        sound='sport',
        health=250,
    ),
)

TIPPER = service(
    TRUCK, 'tipper', 'Vehicle.Tipper', 'construction', 95003, 5000, 'amber', extras=('tipper_bed', 'beacons')
)
MIXER = service(
    TRUCK, 'mixer', 'Vehicle.ConcreteMixer', 'construction', 95004, 5500, 'terracotta', extras=('mixer_drum', 'beacons')
)
MODELS = ORDINARY + SERVICE + [MONSTER, LIMOUSINE, RUST_BUCKET, KART, TIPPER, MIXER]
