"""The shelves on which both vehicle shops sort their goods, and the figures by which buyers compare them."""
import catalogues

# Name, the showroom's icon, and the kinds: in the catalogue's categories, and in its lists
GROUPS = {
    'Cars': (51048, 'Car', 'CommonCar Limusine Rusted Funny', 'commonCars limusineCars rusted funnyCars'),
    'Sport': (76010, 'Race', 'SportCar Futuristic RaceKarts', 'sportCars futuristicCars raceKarts'),
    'Trucks': (
        76012,
        'Truck',
        'Van FoodTruck Trucks MonsterTrucks Construction',
        'vanCars foodTruckCars trucks monsterTrucks construction',
    ),
    'Bikes': (76064, 'Bike', 'Motorbike Bicycle', 'motorbikes bicycles'),
    'Service': (
        51050,
        'Police',
        'PoliceCar PoliceMotorbike TaxiCar AmbulanceCar FiretruckCar GarbageTruckCar',
        'policeCars policeMotorbikes taxiCars ambulanceCars firetruckCars garbageTruckCars',
    ),
    'Boards': (76027, 'SkateShop', 'Skateboard Gyroboard Unicycle', 'skateboards gyroboards unicycles'),
    'Farming': (76026, 'Farm', 'FarmingVehicles', 'farmingVehicles'),
    'Mounts': (76024, 'Mount', 'Mount Animal', 'mounts animals'),
    'Tanks': (76021, 'Tank', 'Tank', 'tanks'),
    'Robots': (76022, 'Mech', 'Mech Transformer', 'mechs transformers'),
    'Helicopters': (76028, 'Helicopter', 'Helicopters Glider', 'helicopters gliders'),
    'Drones': (76025, 'Drone', 'Drones', 'drones'),
}
OWNED = 76149

# Kilometres an hour at full throttle on a level way, measured where no single value of the template says it
MEASURED = {
    'Vehicle.CityBicycle': 29,
    'Vehicle.MountainBike': 32,
    'Vehicle.Gyroboard': 27,
    'Vehicle.Unicycle': 18,
    'Vehicle.Skateboard': 40,
    'Vehicle.ProSkateboard': 50,
    'Vehicle.Scooter': 90,
    'Vehicle.Motorbike': 170,
    'Vehicle.PoliceMotorbike': 170,
    'Vehicle.Horse': 43,
    'Vehicle.TRex': 36,
    'Vehicle.Triceratops': 32,
    'Vehicle.JetWolf': 47,
    'Vehicle.JetMech': 23,
    'Vehicle.RollerMech': 65,
    'Vehicle.Robot': 32,
    'Vehicle.Speedboat': 65,
    'Vehicle.Hovercraft': 50,
    'Vehicle.Tugboat': 34,
    'Vehicle.Kayak': 16,
    'Vehicle.PaddleBoat': 13,
    'Vehicle.Helicopter': 83,
    'Vehicle.Glider': 72,
    'Vehicle.PropellerPlane': 140,
    'Vehicle.Jet': 195,
}


def component(address, name):
    """Of the root of a template, or of the one that it is based on."""
    root = catalogues.parse(catalogues.CONTENT / address.removeprefix('Assets/').split('#')[0])
    own = root.get('components', {}).get(name)
    base = root.get('base', '')
    return own or (component(base, name) if base.endswith('.json') else {})


def figure(vehicle):
    template = vehicle['blueprintReference']
    drives = {**component(template, 'TankController'), **component(template, 'CarController')}
    speed = MEASURED.get(vehicle['id']) or drives.get('m_Topspeed') or drives.get('maxSpeed')
    health = component(template, 'Health').get('maxHealth', 0)
    return speed and {'id': vehicle['id'], 'kilometresPerHour': round(speed), 'health': round(health)}


def figures():
    lists = [item for item in catalogues.load('VehicleSettings').values() if isinstance(item, list)]
    return [made for vehicles in lists for item in vehicles if item.get('prices') and (made := figure(item))]
