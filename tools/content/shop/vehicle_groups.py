"""The shelves on which both vehicle shops sort their goods."""
# Name, the showroom's icon, and the kinds: in the catalogue's categories, and in its lists
GROUPS = {
    'Cars': (51048, 'Car', 'CommonCar Limusine Rusted Funny', 'commonCars limusineCars rusted funnyCars'),
    'Farming': (76026, 'Farm', 'FarmingVehicles', 'farmingVehicles'),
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
    'Mounts': (76024, 'Mount', 'Mount Animal', 'mounts animals'),
    'Tanks': (76021, 'Tank', 'Tank', 'tanks'),
    'Robots': (76022, 'Mech', 'Mech Transformer', 'mechs transformers'),
    'Helicopters': (76028, 'Helicopter', 'Helicopters Glider', 'helicopters gliders'),
    'Drones': (76025, 'Drone', 'Drones', 'drones'),
}
OWNED = 76149
