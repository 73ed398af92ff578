"""What the tornado and the black hole can lift, by the level of their skill."""

LIGHT = (
    'CommonCar SportCar PoliceCar TaxiCar AmbulanceCar FoodTruck Van Limusine Futuristic Rusted RaceKarts Funny '
    'Motorbike PoliceMotorbike Skateboard Bicycle Gyroboard Unicycle Glider Mount Animal Drones'
).split()
HEAVY = 'FiretruckCar GarbageTruckCar MonsterTrucks Trucks Construction FarmingVehicles Trailers'.split()
ON_RAILS = 'Locomotives', 'Wagoons'


def lifted(skill):
    """Fields of the power: people and light vehicles at once, heavy ones from level 2, everything else from level 3."""

    def kinds(names):
        return [{'m_VehicleCategory': name} for name in names]

    return {
        'm_InteractSkillID': f'Skill.{skill}',
        'm_VehicleInteractSettings': {
            'm_LevelSettings': [
                {'m_Level': 0, 'm_IsAllowedAll': True, 'm_Vehicles': kinds(LIGHT)},
                {'m_Level': 2, 'm_Vehicles': kinds(HEAVY)},
                {'m_Level': 3, 'm_IsAllowedAll': True, 'm_ExcludeVehicles': kinds(ON_RAILS)},
            ]
        },
    }
